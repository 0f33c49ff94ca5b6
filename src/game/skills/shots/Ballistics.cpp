/*
 * Solves the flight of a thrown body without drag. Each problem is reduced to a plane, with the
 * ground distance as x and the height difference as y, and then uses the usual parabola. The
 * aiming functions find an angle or a force, and the line drawing and the obstacle check sample
 * the same path through GetPositionAtTime.
 */
#include "game/skills/shots/Ballistics.h"

#include "engine/tree/SceneObject.h"
#include "engine/view/effects/DebugLines.h"
#include "engine/view/renderers/LineRenderer.h"
#include "engine/world/Collider.h"

#include <cmath>

namespace Qel::Ballistics {

namespace {

constexpr Color debugYellow = {1, 0.92156863f, 0.015686275f, 1};
constexpr Color debugBlue = {0, 0, 1, 1};

// x along the ground, y upwards.
Vec2f WayBetween(Vec3f start, Vec3f target)
{
    // From (0, 0, 0) to (3, 2, 4) this gives x = 5 and y = 2.
    return {Length(Vec2f{target.x - start.x, target.z - start.z}), target.y - start.y};
}

Vec3f AlongGround(Vec3f direction)
{
    // Drops the height, since the launch angle alone decides how steep the throw is.
    return Normalised(Vec3f{direction.x, 0, direction.z});
}

}

Vec3f GetPositionAtTime(Vec3f startingPosition, Vec3f dir, float force, float angle, float time,
                        float gravityY)
{
    const float radians = angle * degreesToRadians;
    // With force 10, angle 30, gravity -10 and time 1, the height is 5 - 5 = 0 and the way along
    // the ground 8.66.
    const float height = std::sin(radians) * force * time + 0.5f * gravityY * time * time;
    return startingPosition + dir * (std::cos(radians) * force * time) + Vec3f{0, height, 0};
}

std::optional<std::array<float, 2>> GetAngle(Vec3f startingPos, Vec3f targetPos, float force, float gravityY)
{
    const auto [x, y] = WayBetween(startingPos, targetPos);
    // The parabola as a quadratic in the tangent of the angle. For x = 10, y = 0, gravity -10 and
    // force² = 125, the roots are 2 and 0.5, or about 63.4 and 26.6 degrees. The steep one comes
    // first because a is negative.
    auto roots =
        EquationSolve(x * x * gravityY, 2 * force * force * x, x * x * gravityY - 2 * force * force * y);
    if (roots)
        for (float& root : *roots)
            root = std::atan(root) * radiansToDegrees;
    return roots;
}

std::optional<std::array<float, 2>> EquationSolve(float a, float b, float c)
{
    const float discriminant = b * b - 4 * a * c;
    if (discriminant < 0)
        return std::nullopt;
    // A value that is not a number also fails the test above, so it needs its own branch.
    if (std::isnan(discriminant))
        return std::array{0.0f, 0.0f};
    const float root = std::sqrt(discriminant);
    return std::array{(-b - root) / (2 * a), (-b + root) / (2 * a)};
}

float GetForce(Vec3f startPos, Vec3f targetPos, float angle, float gravityY)
{
    const auto [x, y] = WayBetween(startPos, targetPos);
    const float slope = std::tan(angle * degreesToRadians);
    // The same parabola solved for the speed: x = 10, y = 0, 45 degrees and gravity -10 give the
    // root of 2000 / 20, which is 10. A target above the launch line makes the divisor negative
    // and the result not a number.
    return std::sqrt((-gravityY * x * x * slope * slope - gravityY * x * x) / (2 * x * slope - 2 * y));
}

Aim GetAngleAndForceWithTime(Vec3f startPos, Vec3f targetPos, float time, float gravityY)
{
    const auto [x, y] = WayBetween(startPos, targetPos);
    // Upward speed over forward speed. For x = 10, y = 0, time 1 and gravity -10 that is 5 / 10,
    // so about 26.6 degrees, and the force comes to about 11.2.
    const float angle = std::atan((y / time - 0.5f * gravityY * time) / (x / time)) * radiansToDegrees;
    return {angle, GetForce(startPos, targetPos, angle, gravityY)};
}

void TrajectoryProjection(Vec3f startingPos, Vec3f direction, float force, float angle, int32_t pointQuantity,
                          float spaceBetweenPoint, float gravityY, LineRenderer& lineRenderer)
{
    DebugLines::SetColor(debugYellow);
    // A negative quantity would turn into a huge unsigned count, so it becomes 0.
    lineRenderer.SetPointCount(size_t(std::max(pointQuantity, 0)));
    for (size_t i = 0; i < lineRenderer.PointCount(); i++)
        lineRenderer.SetPoint(i, GetPositionAtTime(startingPos, AlongGround(direction), force, angle,
                                                   float(i) * spaceBetweenPoint, gravityY));
}

void TrajectoryProjection(Vec3f startingPos, Vec3f direction, float force, float angle, int32_t pointQuantity,
                          float spaceBetweenPoint, LineRenderer& lineRenderer)
{
    TrajectoryProjection(startingPos, direction, force, angle, pointQuantity, spaceBetweenPoint,
                         Gravity::Current().y, lineRenderer);
}

bool CanHitTarget(Vec3f startPos, Vec3f direction, Vec3f targetPos, float angle, float force,
                  float pointQuantity, float pointSpace, float /*projectileSize*/, float gravityY,
                  int32_t layers, bool drawDebug)
{
    constexpr float radius = 0.5f;
    DebugLines::SetColor(debugYellow);
    Vec3f previous = startPos;
    for (int32_t step = 0; float(step) < pointQuantity; step++)
    {
        const Vec3f point = GetPositionAtTime(startPos, AlongGround(direction), force, angle,
                                              float(step) * pointSpace, gravityY);
        // The target counts as reached when it is no farther from the last point than the next
        // point is. This comes before the sphere cast, so nothing in that final stretch can block.
        if (Distance(previous, targetPos) <= Distance(previous, point))
            return true;
        if (drawDebug)
            DebugLines::Add(previous, point, debugBlue);
        const Collider* hit = Collider::SphereCast(previous, point, radius, layers);
        // A collider is taken for the target's when its object stands at the target position.
        if (hit && !Same(hit->Object().Position(), targetPos))
            return false;
        previous = point;
    }
    // Running out of points counts as a clear way, even if the target was not reached.
    return true;
}

bool CanHitTarget(Vec3f startPos, Vec3f direction, Vec3f targetPos, float angle, float force,
                  float pointQuantity, float pointSpace, float projectileSize, int32_t layers, bool drawDebug)
{
    return CanHitTarget(startPos, direction, targetPos, angle, force, pointQuantity, pointSpace,
                        projectileSize, Gravity::Current().y, layers, drawDebug);
}

}
