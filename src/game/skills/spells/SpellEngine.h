#pragma once

#include "game/skills/AimingEngine.h"
#include "game/skills/CastEffect.h"

namespace Qel {

// The base of the engines with a standing effect. By default it is taken at ignition, and each cast moment
// shows it and applies the cast. Such a cast ends only after the skill's `sustainedTime`, or by a cancel.
class SpellEngine : public AimingEngine
{
protected:
    // Below the parent, or below this engine, which stands where the caster stood.
    CastEffect& TakeEffect(SceneObject* parent = nullptr);
    void MoveEffects(Vec3f position) const;
    void ShowEffects() const;

    void OnInit() override { sign = true; }
    void OnInitEffect() override { TakeEffect(); }
    void Cast() override;
    void OnDestroyEffect() override;

    std::vector<CastEffect> effects;
};

}
