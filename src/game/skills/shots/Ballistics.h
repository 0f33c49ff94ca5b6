#pragma once

#include "engine/base/maths/Vectors.h"
#include "engine/world/Gravity.h"

#include <array>
#include <optional>

class LineRenderer;

// The flight of thrown bodies. `force` is the launch speed, `angle` the degrees above the horizontal, and
// `gravityY` is negative downwards. Where there is no solution, a force or an angle is not a number.
namespace Qel::Ballistics {

struct Aim
{
    float angle = 0;
    float force = 0;
};

// `dir` is a horizontal unit vector.
Vec3f GetPositionAtTime(Vec3f startingPosition, Vec3f dir, float force, float angle, float time,
                        float gravityY = Gravity::Current().y);
// The steep and the flat angle; none when the target is out of reach.
std::optional<std::array<float, 2>> GetAngle(Vec3f startingPos, Vec3f targetPos, float force,
                                             float gravityY = Gravity::Current().y);
// The roots of a x² + b x + c.
std::optional<std::array<float, 2>> EquationSolve(float a, float b, float c);
float GetForce(Vec3f startPos, Vec3f targetPos, float angle, float gravityY = Gravity::Current().y);
Aim GetAngleAndForceWithTime(Vec3f startPos, Vec3f targetPos, float time,
                             float gravityY = Gravity::Current().y);

// Fills the line with points of the flight, `spaceBetweenPoint` seconds apart.
void TrajectoryProjection(Vec3f startingPos, Vec3f direction, float force, float angle, int32_t pointQuantity,
                          float spaceBetweenPoint, float gravityY, LineRenderer& lineRenderer);
void TrajectoryProjection(Vec3f startingPos, Vec3f direction, float force, float angle, int32_t pointQuantity,
                          float spaceBetweenPoint, LineRenderer& lineRenderer);

// False when a collider on one of the layers, other than the target's, is in the way. The projectile counts
// as a sphere of radius 0.5, whatever `projectileSize` says.
bool CanHitTarget(Vec3f startPos, Vec3f direction, Vec3f targetPos, float angle, float force,
                  float pointQuantity, float pointSpace, float projectileSize, float gravityY, int32_t layers,
                  bool drawDebug);
bool CanHitTarget(Vec3f startPos, Vec3f direction, Vec3f targetPos, float angle, float force,
                  float pointQuantity, float pointSpace, float projectileSize, int32_t layers,
                  bool drawDebug);

}
