/*
 * Moves each projectile to the point that its trail gives for the time flown so far. An OnTrail
 * overload holds the formula of each kind of trail, and FlyTrails applies it to the entities that
 * also have a transform and a NextTranslation. Places come from the total time and not from the
 * last place, so errors do not add up.
 */
#include "game/objects/entities/CastTrailSystem.h"

#include "engine/base/Clock.h"
#include "engine/tree/entities/EntityTransforms.h"
#include "framework/core/geometry/MathTools.h"
#include "game/objects/entities/Share.h"
#include "game/objects/entities/TrailData.h"

#include <cmath>

namespace {

Vec3f OnTrail(const Qel::CastShootTrailData& trail, float time)
{
    return trail.origin + trail.direction * trail.speed * time;
}

Vec3f OnTrail(const Qel::CastTargetTrailData& trail, float time)
{
    return Lerp(trail.origin, trail.target, Qel::Share(time, trail.totalTime));
}

// Gravity is added, so it must be negative to pull down. At 30 degrees, speed 20 and gravity -10,
// the height after one second is 20 * 0.5 - 5 = 5.
Vec3f OnTrail(const Qel::CastThrowTrailData& trail, float time)
{
    const float angle = trail.angle * degreesToRadians;
    const float height = trail.speed * std::sin(angle) * time + trail.gravity / 2 * time * time;
    return trail.origin + trail.direction * (trail.speed * std::cos(angle) * time) + Vec3f{0, height, 0};
}

// A curve from origin to target, bent by the launch point.
Vec3f OnTrail(const Qel::CastAutoTrailData& trail, float time)
{
    return Qel::MathTools::SBLP(trail.origin, trail.launch, trail.target, Qel::Share(time, trail.totalTime));
}

template <class Trail>
void FlyTrails(EntityWorld& world, float dt)
{
    world.Query<Trail, LocalTransform, Qel::NextTranslation>().Each(
        [dt](Trail& trail, LocalTransform& place, Qel::NextTranslation& next) {
            trail.time += dt;
            place.position = OnTrail(trail, trail.time);
            // The point nextTime seconds ahead on the same trail; the line to it gives the
            // direction of flight.
            next.Value = OnTrail(trail, trail.time + trail.nextTime);
            place.rotation = LookRotation(next.Value - place.position);
        });
}

}

void CastTrailSystem::OnUpdate(EntityWorld& world)
{
    const float dt = Clock::FrameTime();
    FlyTrails<Qel::CastShootTrailData>(world, dt);
    FlyTrails<Qel::CastTargetTrailData>(world, dt);
    FlyTrails<Qel::CastThrowTrailData>(world, dt);
    FlyTrails<Qel::CastAutoTrailData>(world, dt);
}
