/*
 * Declares the projectile effect whose flying body is a scene object of its own, which the shared
 * base reaches through Body.
 */
#pragma once

#include "engine/view/effects/TrailRenderer.h"
#include "game/skills/effects/ProjectileEffect.h"

namespace Qel {

// A projectile that is a model with trails.
class MissileEffect final : public ProjectileEffect
{
public:
    static const FieldTable& Fields();

    Ref<SceneObject> projectile;
    std::vector<Ref<TrailRenderer>> trails;

    void Clear() override;

    void OnStart() override;

private:
    SceneObject* Body() const override { return projectile.Get(); }
};

}
