/*
 * Flies a separate model as the projectile's body, detaching it at the start and wiping its trails
 * after each flight.
 */
#include "game/skills/effects/MissileEffect.h"

namespace Qel {

const FieldTable& MissileEffect::Fields()
{
    static const FieldTable table =
        FieldTable::Of<MissileEffect>("MissileEffect")
            .Base<ProjectileEffect>()
            .Add("projectile", &MissileEffect::projectile, "The object that flies; leave it inactive")
            .Add("trails", &MissileEffect::trails, "Are cleared after each flight");
    return table;
}

void MissileEffect::OnStart()
{
    ProjectileEffect::OnStart();
    Detach(projectile.Get());
}

void MissileEffect::Clear()
{
    // Done before the base class hands the effect to the pool, so no old trail reaches the next
    // flight.
    for (const Ref<TrailRenderer>& trail : trails)
        if (trail)
            trail->Clear();
    ProjectileEffect::Clear();
}

}
