#pragma once

#include "game/objects/entities/TrailData.h"
#include "game/skills/Pose.h"

#include <variant>

namespace Qel {

// How a shot flies, and for how long: the straight distance divided by the speed. Without a speed, or when a
// throw cannot be aimed, it takes no time.
struct Flight
{
    using Trail = std::variant<std::monostate, CastShootTrailData, CastTargetTrailData, CastThrowTrailData,
                               CastAutoTrailData>;

    float seconds = 0;
    Trail trail = {}; // none for a shot that stays where it is

    // Through the aim point and on.
    static Flight Straight(Vec3f from, Vec3f to, int32_t speed);
    static Flight PointToPoint(Vec3f from, Vec3f to, int32_t speed);
    // Leaves towards a point that lies `reach` ahead of the origin, and bends to the target.
    static Flight Curved(const Pose& from, int32_t reach, Vec3f to, int32_t speed);
    // Aimed for the distance to the point, but thrown in the direction that the origin faces.
    static Flight Thrown(const Pose& from, Vec3f to, int32_t speed);

    // The same throw from another place and in another direction.
    Flight ThrownFrom(const Pose& from) const;
    // Degrees upwards; 0 for what is no throw.
    float Angle() const;
};

}
