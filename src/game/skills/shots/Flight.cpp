/*
 * Builds the flight time and the trail data for each kind of shot. A throw gets its angle and
 * force from Ballistics and falls back to an instant point-to-point flight when those cannot be
 * used.
 */
#include "game/skills/shots/Flight.h"

#include "game/skills/shots/Ballistics.h"

#include <cmath>

namespace Qel {

namespace {

constexpr float lookAheadSeconds = 0.1f;
constexpr float throwGravity = -9.8f;

float FlightSeconds(Vec3f from, Vec3f to, int32_t speed)
{
    // 10 units at speed 5 take 2 seconds; a speed of 0 or less gives 0 instead of a division by
    // zero.
    return speed > 0 ? Distance(from, to) / float(speed) : 0;
}

}

Flight Flight::Straight(Vec3f from, Vec3f to, int32_t speed)
{
    // Only a direction is stored, no end point, so the path does not stop at the aim point.
    return {FlightSeconds(from, to, speed),
            CastShootTrailData{0, from, Normalised(to - from), float(speed), lookAheadSeconds}};
}

Flight Flight::PointToPoint(Vec3f from, Vec3f to, int32_t speed)
{
    const float seconds = FlightSeconds(from, to, speed);
    return {seconds, CastTargetTrailData{0, from, to, lookAheadSeconds, seconds}};
}

Flight Flight::Curved(const Pose& from, int32_t reach, Vec3f to, int32_t speed)
{
    const float seconds = FlightSeconds(from.position, to, speed);
    const Vec3f launch = from.position + from.Forward() * float(reach);
    return {seconds, CastAutoTrailData{0, from.position, launch, to, seconds, lookAheadSeconds}};
}

Flight Flight::Thrown(const Pose& from, Vec3f to, int32_t speed)
{
    const float seconds = FlightSeconds(from.position, to, speed);
    const Ballistics::Aim aim = Ballistics::GetAngleAndForceWithTime(from.position, to, seconds);
    // Speed 0 in the fallback makes the flight last 0 seconds, so no infinite or undefined aim
    // gets into the trail.
    if (seconds <= 0 || !std::isfinite(aim.angle) || !std::isfinite(aim.force))
        return PointToPoint(from.position, to, 0);
    return {seconds, CastThrowTrailData{0, from.position, from.Forward(), aim.force, aim.angle, throwGravity,
                                        lookAheadSeconds}};
}

Flight Flight::ThrownFrom(const Pose& from) const
{
    // Works on a copy. Force and angle stay, so the throw keeps its shape; other trails come back
    // unchanged.
    Flight moved = *this;
    if (auto* thrown = std::get_if<CastThrowTrailData>(&moved.trail))
    {
        thrown->origin = from.position;
        thrown->direction = from.Forward();
    }
    return moved;
}

float Flight::Angle() const
{
    const auto* thrown = std::get_if<CastThrowTrailData>(&trail);
    return thrown ? thrown->angle : 0;
}

}
