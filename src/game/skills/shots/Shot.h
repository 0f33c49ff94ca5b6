#pragma once

#include "engine/tree/entities/OwnedEntity.h"
#include "framework/core/interfaces/Effects.h"
#include "game/objects/entities/CastData.h"
#include "game/skills/CastEffect.h"
#include "game/skills/shots/Flight.h"

#include <optional>

namespace Qel {

// One projectile of a cast: its effect, the entity that CastTrailSystem moves, and its clock.
class Shot
{
public:
    // Without a projectile effect the shot flies unseen, on an entity of its own.
    void Take(SceneObject* effectObject);
    // Takes the records off the entity and gives the effect back. The shot can then be taken again.
    void Release();

    // None when it shows nothing of that kind.
    template <class T>
    T* Shown() const
    {
        return effect.Find<T>();
    }

    void Launch(const Pose& from, const Flight& flight);
    bool IsFlying() const { return isFlying; }
    // Adds the frame's time to the time flown.
    void Advance();
    bool IsDue() const { return flown >= seconds; }
    // A flight that takes no time is past at once, whatever the extra seconds.
    bool IsPast(float extraSeconds = 0) const { return seconds <= 0 || flown > seconds + extraSeconds; }

    Pose Place() const;
    // Moves the effect to the entity, with or without turning it.
    void Follow() const;
    void FollowUnturned() const;
    // Moves the end of a point-to-point or curved flight. The time of arrival stays.
    void Retarget(Vec3f target) const;
    void Hit(Vec3f point, Vec3f normal, Entity struck = {}) const;

    // Asks what lies just ahead. TakeRayHit has the answer from the next frame on, once.
    void CastRay() const;
    std::optional<RayHitData> TakeRayHit() const;

private:
    LaunchEffect* Projectile() const { return effect.Get() ? projectile.Get() : nullptr; }
    void RemoveRecords() const;

    CastEffect effect;
    Ref<LaunchEffect> projectile;
    Entity entity;
    OwnedEntity ownEntity;
    float flown = 0;
    float seconds = 0;
    bool isFlying = false;
};

}
