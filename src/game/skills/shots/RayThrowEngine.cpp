/*
 * Throws at the cast's position and requests targets by the point where terrain or a shield stops
 * the shot.
 */
#include "game/skills/shots/RayThrowEngine.h"

Qel::Flight RayThrowEngine::Aim(const Qel::Pose& origin)
{
    return Qel::Flight::Thrown(origin, GetPosition(), skill->speed);
}

bool RayThrowEngine::FlyOn()
{
    // The ground may lie lower than the aim point.
    constexpr float extraSeconds = 0.5f;
    shot.Follow();
    // A throw of 2 seconds is given up once more than 2.5 have flown.
    return !shot.IsPast(extraSeconds);
}

bool RayThrowEngine::Accept(const Qel::RayHitData& hit, Qel::EntityType type)
{
    if (!type.terrain && !type.shield)
        return false;
    CastTarget(hit.point);
    return true;
}
