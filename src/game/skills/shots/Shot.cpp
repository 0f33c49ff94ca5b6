/*
 * Ties a projectile's effect to an entity that carries its flight. Launch writes the start place
 * and at most one trail record onto the entity, and Follow then copies the entity's place to the
 * effect. Arrival depends only on the clock that Advance feeds, not on where the entity is. Ray
 * requests and their answers are records on the same entity.
 */
#include "game/skills/shots/Shot.h"

#include "engine/base/Clock.h"
#include "engine/tree/entities/EntityTransforms.h"
#include "framework/shell/pool/ObjectService.h"

namespace Qel {

void Shot::Take(SceneObject* effectObject)
{
    Release();
    effect = CastEffect(effectObject);
    projectile = effect.Find<LaunchEffect>();
    entity = projectile ? projectile->GetEntity() : Entity();
    // This covers both a missing projectile effect and one whose entity no longer exists.
    if (!ObjectService::EntityManager().Exists(entity))
    {
        ownEntity = OwnedEntity::Create();
        entity = ownEntity;
    }
}

void Shot::Release()
{
    // An effect that somebody else gave back may already carry the records of another shot.
    if (Projectile())
        RemoveRecords();
    // After this the effect's entity may serve another shot, so its records had to go first. The
    // reset below also drops the shot's own entity.
    effect.Release();
    *this = {};
}

void Shot::RemoveRecords() const
{
    EntityWorld& world = ObjectService::EntityManager();
    world.Remove<CastShootTrailData>(entity);
    world.Remove<CastTargetTrailData>(entity);
    world.Remove<CastThrowTrailData>(entity);
    world.Remove<CastAutoTrailData>(entity);
    world.Remove<CastRayData>(entity);
    world.Remove<RayHitData>(entity);
}

void Shot::Launch(const Pose& from, const Flight& flight)
{
    // The time flown is not reset here but in Release, so each new launch needs a Take before it.
    seconds = flight.seconds;
    // Set before the entity is checked, so that the clock runs on and the cast can still finish
    // without an entity.
    isFlying = true;
    EntityWorld& world = ObjectService::EntityManager();
    // The entity is gone if the effect was destroyed while it charged.
    if (!world.Exists(entity))
        return;
    // Trails of different types are separate records, so an old one could otherwise stay beside
    // the new one.
    RemoveRecords();
    world.Set(entity, LocalTransform{from.position, 0, from.rotation});
    world.Set(entity, NextTranslation{from.position});
    std::visit(
        [&]<class Trail>(const Trail& trail) {
            // A flight without a trail only waits: its entity gets a place but no record to move
            // it.
            if constexpr (!std::is_same_v<Trail, std::monostate>)
                world.Set(entity, trail);
        },
        flight.trail);
    if (LaunchEffect* shown = Projectile())
        shown->Launch(from.position, from.rotation);
}

void Shot::Advance()
{
    flown += Clock::FrameTime();
}

Pose Shot::Place() const
{
    const auto* place = ObjectService::EntityManager().Find<LocalTransform>(entity);
    return place ? Pose{place->position, place->rotation} : Pose();
}

void Shot::Follow() const
{
    const Pose place = Place();
    if (LaunchEffect* shown = Projectile())
        shown->Move(place.position, place.rotation);
}

void Shot::FollowUnturned() const
{
    if (LaunchEffect* shown = Projectile())
        shown->Move(Place().position);
}

// A throw has neither of these two trails, so for it the call changes nothing.
void Shot::Retarget(Vec3f target) const
{
    const EntityWorld& world = ObjectService::EntityManager();
    if (auto* direct = world.Find<CastTargetTrailData>(entity))
        direct->target = target;
    if (auto* curved = world.Find<CastAutoTrailData>(entity))
        curved->target = target;
}

void Shot::Hit(Vec3f point, Vec3f normal, Entity struck) const
{
    if (LaunchEffect* shown = Projectile())
        shown->Hit({point, normal, struck});
}

void Shot::CastRay() const
{
    EntityWorld& world = ObjectService::EntityManager();
    // The ray spans the coming step: at x = 4 with the next place at x = 4.5, it covers the half
    // unit between.
    if (const auto* next = world.Find<NextTranslation>(entity))
        world.Set(entity, CastRayData{Place().position, next->Value});
}

std::optional<RayHitData> Shot::TakeRayHit() const
{
    EntityWorld& world = ObjectService::EntityManager();
    if (!world.Has<RayHitData>(entity))
        return std::nullopt;
    const RayHitData hit = world.Get<RayHitData>(entity);
    // Left on the entity, the same hit would be answered again in the next frame.
    world.Remove<RayHitData>(entity);
    return hit;
}

}
