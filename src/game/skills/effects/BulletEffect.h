#pragma once

#include "game/skills/effects/ProjectileEffect.h"

namespace Qel {

// A projectile that consists of particles.
class BulletEffect final : public ProjectileEffect
{
public:
    static const FieldTable& Fields();

    Ref<ParticlePlayer> projectileParticle;

    // 1 is the size that the template gives it.
    void Size(float size) override;

private:
    SceneObject* Body() const override { return ObjectOf(projectileParticle.Get()); }
    void ShowBody(bool shown) override;
};

}
