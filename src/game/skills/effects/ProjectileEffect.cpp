/*
 * Carries a projectile through its stages: an optional charge with Ready and Size, then Launch,
 * Move, Hit and Clear. Movement and scaling act on whatever Body returns, so the effect's own
 * object need not move. The explosion is detached once and reused, while Clear resets the rest for
 * the next flight.
 */
#include "game/skills/effects/ProjectileEffect.h"

#include "game/objects/entities/CastData.h"

namespace Qel {

const FieldTable& ProjectileEffect::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ProjectileEffect>("ProjectileEffect")
            .Add("explosionParticle", &ProjectileEffect::explosionParticle,
                 "Plays where it hits, its up axis along the normal")
            .Add("muzzleParticle", &ProjectileEffect::muzzleParticle, "Plays at the launch")
            .Add("explosionAudio", &ProjectileEffect::explosionAudio,
                 "Put it on the explosion's object, or it ends with the flight")
            .Add("muzzleAudio", &ProjectileEffect::muzzleAudio, "Plays with the muzzle particles");
    return table;
}

void ProjectileEffect::OnCreate()
{
    entity = OwnedEntity::Create();
    // Read before any charge changes the scale, since Clear restores this value.
    if (Body())
        bodyScale = Body()->LocalScale();
}

void ProjectileEffect::OnStart()
{
    Detach(ObjectOf(explosionParticle.Get()));
}

void ProjectileEffect::Detach(SceneObject* part)
{
    // The effect's own object must stay: it is what goes to the pool.
    if (!part || part == &Object())
        return;
    part->SetParent(nullptr, SceneObject::Keep::World);
    detached.emplace_back(part);
}

void ProjectileEffect::OnDestroy()
{
    // Detached parts are no longer children, so they would outlive the effect.
    for (const Ref<SceneObject>& part : detached)
        if (part)
            part->Destroy();
}

void ProjectileEffect::Ready(Vec3f position, Quat rotation)
{
    Move(position, rotation);
    // Named with its class to bypass overrides: BulletEffect's would start the particles before
    // ShowBody activates their object.
    ProjectileEffect::Size(0);
    ShowBody(true);
}

void ProjectileEffect::Size(float size)
{
    if (SceneObject* body = Body())
        body->SetLocalScale({size, size, size});
}

void ProjectileEffect::Launch(Vec3f position, Quat rotation)
{
    PlayAt(muzzleParticle, position, rotation);
    if (muzzleParticle)
        Play(muzzleAudio);
    // The scale is left alone, so a charged body flies at the size it reached.
    Move(position, rotation);
    ShowBody(true);
}

void ProjectileEffect::Move(Vec3f position)
{
    if (SceneObject* body = Body())
        body->SetPosition(position);
}

void ProjectileEffect::Move(Vec3f position, Quat rotation)
{
    if (SceneObject* body = Body())
        body->SetPlace(position, rotation);
}

void ProjectileEffect::Hit(const RayHitData& hit)
{
    PlayAt(explosionParticle, hit.point, FromTo({0, 1, 0}, hit.normal));
    Play(explosionAudio);
}

void ProjectileEffect::Clear()
{
    ShowBody(false);
    // The next cast may not charge.
    if (SceneObject* body = Body())
        body->SetLocalScale(bodyScale);
    // The explosion is not deactivated, as it may still be playing.
    Activate(ObjectOf(muzzleParticle.Get()), false);
    ReturnToPool();
}

}
