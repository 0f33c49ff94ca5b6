/*
 * Sets the skin's angle from the throw as the charge begins and again at the cast moment, when the
 * flight is computed anew from the current origin.
 */
#include "game/skills/shots/WreckEngine.h"

#include "framework/core/LogTools.h"

void WreckEngine::OnInitEffect()
{
    // The base must run first, as it sets `readying`.
    ShotEngine::OnInitEffect();
    if (readying)
        Elevate(Origin());
}

Qel::Flight WreckEngine::Aim(const Qel::Pose& origin)
{
    Qel::LogTools::NotAnError("{0} {1} {2}", origin.position, origin.Forward(), GetPosition());
    return Elevate(origin);
}

// Aims the throw and raises the skin to its angle.
Qel::Flight WreckEngine::Elevate(const Qel::Pose& origin) const
{
    const Qel::Flight flight = Qel::Flight::Thrown(origin, GetPosition(), skill->speed);
    if (Qel::CastSkin* skin = SkinOfCaster())
        skin->SetAngle(flight.Angle());
    return flight;
}

void WreckEngine::Fly()
{
    constexpr float sinkSeconds = 0.15f;
    // A throw of 1 second lands once more than 1.15 have flown.
    if (shot.IsPast(sinkSeconds))
        Land(GetPosition(), {0, 1, 0});
    else
        shot.Follow();
}
