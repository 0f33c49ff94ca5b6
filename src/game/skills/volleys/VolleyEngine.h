#pragma once

#include "game/skills/AimingEngine.h"
#include "game/skills/shots/Shot.h"

namespace Qel {

// The base of the engines that fire one shot at each cast moment. By default there are `number` shots, each
// arrival applies the whole cast, and the arrival of the last one ends it.
class VolleyEngine : public AimingEngine
{
public:
    void OnUpdate() override;

protected:
    struct Item
    {
        Shot shot;
        Vec3f target;
        Ref<SceneObject> mark; // what a homing shot follows
    };

    virtual int32_t ShotCount() const { return skill->number; }
    // The shot has its effect already.
    virtual void Launch(Item& item) = 0;
    // In each frame before the arrival.
    virtual void Fly(Item& item) { item.shot.Follow(); }
    virtual void ShowImpact(Item& item) { item.shot.Hit(item.target, {0, 1, 0}); }

    // A shot that cannot be fired is finished at once, as a miss.
    virtual bool CanFire() const { return true; }
    virtual void Apply(int32_t index, bool hit);
    // Whether the cast is over, now that this shot has finished.
    virtual bool IsComplete(int32_t index) const { return size_t(index) + 1 == items.size(); }

    // The living members of the caster, in turn.
    int32_t NextMember();

    void OnInit() override;
    void OnInitEffect() override;
    void Cast() override;
    void OnDestroyEffect() override;

    std::vector<Item> items;
    size_t finished = 0;

private:
    // Returns whether the cast goes on.
    bool Finish(size_t index, bool hit);

    size_t nextShot = 0;
    int32_t nextMember = 0;
};

}
