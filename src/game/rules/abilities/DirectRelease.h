#pragma once

#include "game/rules/abilities/AbilityCenter.h"

namespace Qel::MapData::Strategy {

struct Direct;

// One use of a direct in the offline match; AbilityCenter makes it for the length of a call. A target that
// the direct destroys is left out of all its later steps.
class DirectRelease
{
public:
    using Object = std::shared_ptr<StrategyObject>;
    using Objects = std::vector<Object>;

    DirectRelease(AbilityCenter& center, const Direct& direct, Object releaser)
        : center(center), direct(direct), releaser(std::move(releaser))
    {
    }

    // Does what the direct's mode says, and reports the target as updated.
    void Execute(const Object& target);
    // Selects the targets at that object, runs the skill on them, then gives the buff or places the area.
    void Release(const Object& target);
    static void AddBuff(AbilityCenter& center, int32_t buffId, const Objects& targets);

private:
    Objects SelectTargets(const Object& target) const;
    void RunSkill(const Objects& targets, Vec2i position);
    void Attack(const Objects& targets);
    void RunExtension(Objects targets, Vec2i position);
    void AddArea(Vec2i position);
    void ChangeLevel(StrategyObject& target, UpdateResult& changes) const;
    void SetTransmit(StrategyObject& target, UpdateResult& changes) const;
    bool IsDestroyed(const Object& object) const;

    AbilityCenter& center;
    const Direct& direct;
    const Object releaser;
    Objects destroyed;
};

}
