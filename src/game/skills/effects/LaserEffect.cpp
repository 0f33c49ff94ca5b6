/*
 * Draws a beam between two points with particles at both ends. Show activates only the root; Fire
 * sets the line and lights the parts, and Hide darkens them for the next use.
 */
#include "game/skills/effects/LaserEffect.h"

namespace Qel {

const FieldTable& LaserEffect::Fields()
{
    static const FieldTable table =
        FieldTable::Of<LaserEffect>("LaserEffect")
            .Add("explosionParticle", &LaserEffect::explosionParticle, "Plays at the end of the beam")
            .Add("projectile", &LaserEffect::projectile, "The beam")
            .Add("muzzleParticle", &LaserEffect::muzzleParticle, "Plays at its start")
            .Add("audio", &LaserEffect::audio, "The effect does not play it; the source may play by itself");
    return table;
}

void LaserEffect::Fire(const SceneObject& start, Vec3f end)
{
    // Set before the line is activated, so the previous beam does not show.
    if (projectile)
        projectile->points = {start.Position(), end};
    Activate(ObjectOf(projectile.Get()), true);
    PlayAt(muzzleParticle, start.Position(), LookRotation(start.Rotation() * Vec3f{0, 0, 1}));
    // Checked here because its own rotation is read before PlayAt could find it missing.
    if (explosionParticle)
        PlayAt(explosionParticle, end, explosionParticle->Object().Rotation());
}

void LaserEffect::Hide()
{
    ReturnToPool();
    Activate(ObjectOf(projectile.Get()), false);
    Activate(ObjectOf(explosionParticle.Get()), false);
    Activate(ObjectOf(muzzleParticle.Get()), false);
}

}
