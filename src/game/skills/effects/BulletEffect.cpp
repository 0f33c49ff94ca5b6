/*
 * Shows a projectile made of particles: the particle object is the body that the base class moves
 * and scales, and its player runs only while that body should be visible.
 */
#include "game/skills/effects/BulletEffect.h"

namespace Qel {

const FieldTable& BulletEffect::Fields()
{
    static const FieldTable table = FieldTable::Of<BulletEffect>("BulletEffect")
                                        .Base<ProjectileEffect>()
                                        .Add("projectileParticle", &BulletEffect::projectileParticle,
                                             "Plays while it charges and flies; its object is what moves");
    return table;
}

void BulletEffect::Size(float size)
{
    if (projectileParticle && !projectileParticle->IsPlaying())
        projectileParticle->Play();
    // Scales evenly from the template's x: 2 there and a size of 0.5 give 1.
    ProjectileEffect::Size(bodyScale.x * size);
}

void BulletEffect::ShowBody(bool shown)
{
    ProjectileEffect::ShowBody(shown);
    if (shown)
        Play(projectileParticle);
    else
        Stop(projectileParticle);
}

}
