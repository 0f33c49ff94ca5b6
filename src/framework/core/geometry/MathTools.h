#pragma once

#include "engine/base/maths/Random.h"
#include "engine/base/maths/Vectors.h"
#include "engine/view/motion/Ease.h"
#include "engine/view/motion/TweenEase.h"
#include "framework/core/geometry/EaseType.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

// Cells are offset pairs of the default layout. The ground plane is x-z.
namespace Qel::MathTools {

// Between the ground plane and the world; the UI forms keep x and y instead.
constexpr Vec2f ToVector2(Vec3f v)
{
    return {v.x, v.z};
}
constexpr Vec2i ToVector2(Vec3i v)
{
    return {v.x, v.z};
}
constexpr Vec3f ToVector3(Vec2f v)
{
    return {v.x, 0, v.y};
}
constexpr Vec3i ToVector3(Vec2i v)
{
    return {v.x, 0, v.y};
}
constexpr Vec2f ToUIVector2(Vec3f v)
{
    return {v.x, v.y};
}
constexpr Vec3f ToUIVector3(Vec2f v)
{
    return {v.x, v.y, 0};
}

// A cell as text: "3,-4". Reading another text throws DataError.
std::string ToString(Vec2i cell);
Vec2i ToVector2(std::string_view text);

constexpr bool IsOdd(int32_t number)
{
    return number & 1;
}
// Down to a multiple of the size.
int32_t Rounding(float number, int32_t size);
constexpr double Radians(float degrees)
{
    return degrees * degreesToRadiansDouble;
}
// Takes off one full turn, no more.
constexpr int32_t FormatAngle(int32_t angle)
{
    return angle < 360 ? angle : angle - 360;
}
// Decibels for a volume of 0 to 100.
float FormatAudioFader(int32_t volume);
// An index below the length.
int32_t RandomIndex(SeededRandom& random, int32_t length);

// How far t is on the way from a to b, 0 to 1.
constexpr float Normalized(float a, float b, float t)
{
    return t < a ? 0 : t > b ? 1 : (t - a) / (b - a);
}
// Not clamped, unlike the Lerp of the vectors.
constexpr float Lerp(float a, float b, float t)
{
    return LerpUnclamped(a, b, t);
}
constexpr Vec2f Lerp(Vec2f a, Vec2f b, float t)
{
    return LerpUnclamped(a, b, t);
}
constexpr Vec3f Lerp(Vec3f a, Vec3f b, float t)
{
    return LerpUnclamped(a, b, t);
}
constexpr Vec4f Lerp(Vec4f a, Vec4f b, float t)
{
    return {Lerp(a.x, b.x, t), Lerp(a.y, b.y, t), Lerp(a.z, b.z, t), Lerp(a.w, b.w, t)};
}
constexpr Vec3f Midpoint(Vec3f a, Vec3f b)
{
    return (a + b) * 0.5f;
}
constexpr bool Equal(Vec3f a, Vec3f b)
{
    return Identical(a, b);
}
bool CheckSame(std::span<const Vec2i> a, std::span<const Vec2i> b);
// Along columns and rows.
int32_t Distance(Vec2i a, Vec2i b);

// Degrees at b between the ways to a and to c, 0 to 180.
float GetAngle(Vec2i a, Vec2i b, Vec2i c);
float GetAngle(Vec3f a, Vec3f b, Vec3f c);
// The direction from b to a in [0, 360), measured from +x towards +y; GetHAngle on the ground, towards +z.
float GetAngle(Vec2f a, Vec2f b);
float GetHAngle(Vec3f a, Vec3f b);
// The elevation of a seen from b: 90 straight above. 180 for one and the same point.
float GetVAngle(Vec3f a, Vec3f b);

// Turns +x towards +y, or +z: the other way round than a yaw. The result lies on the ground.
Vec2f Rotate(Vec2f point, double radians);
Vec3f Rotate(Vec3f point, double radians);
// The way from one to two, turned in the same sense.
Vec3f GetThreePoint(Vec3f one, Vec3f two, double radians);
// The point a turned about the vertical axis through c, as a yaw turns.
Vec3f RotationPoint(Vec3f c, Vec3f a, float degrees);

// 0 to 11, as HexCube numbers them. Throws std::logic_error for cells further apart.
uint8_t GetDirection(Vec2i c, Vec2i o);
// The cell that lies next to both c and its neighbour o, on either side.
Vec2i GetOffsetPoint(Vec2i c, Vec2i o, bool b);
Vec3f GetMiddle(Vec2i start, Vec2i end);
constexpr Vec3f GetMiddle(Vec3f start, Vec3f end)
{
    return Midpoint(start, end);
}
// Whether a path changes its direction in the middle. Doubling back is no turn.
bool IsTurn(Vec2i start, Vec2i middle, Vec2i end);

// At the distance from start towards end.
Vec3f GetPoint(Vec3f start, Vec3f end, float distance);
// On the curve from p0 to p2 that p1 draws to itself.
Vec3f CalculateCubicBezierPoint(float t, Vec3f p0, Vec3f p1, Vec3f p2);
Vec3f SBLP(Vec3f a, Vec3f b, Vec3f c, float t);
// So many segments, one point more.
std::vector<Vec3f> GetBezierList(Vec3f start, Vec3f control, Vec3f end, int32_t segments);
// A closed outline with its corners cut; the first point comes twice.
std::vector<Vec3f> SoftenOutline(std::span<const Vec3f> outline);
// A line in steps along the axes, without its last point.
std::vector<Vec3f> SerrationLine(Vec3f start, Vec3f end, int32_t times);

using Ease::easeInBack, Ease::easeOutBack, Ease::easeInOutBack;
using Ease::easeInBounce, Ease::easeOutBounce, Ease::easeInOutBounce;
using Ease::easeInCirc, Ease::easeOutCirc, Ease::easeInOutCirc;
using Ease::easeInCubic, Ease::easeOutCubic, Ease::easeInOutCubic;
using Ease::easeInElastic, Ease::easeOutElastic, Ease::easeInOutElastic;
using Ease::easeInExpo, Ease::easeOutExpo, Ease::easeInOutExpo;
using Ease::easeInQuad, Ease::easeOutQuad, Ease::easeInOutQuad;
using Ease::easeInQuart, Ease::easeOutQuart, Ease::easeInOutQuart;
using Ease::easeInQuint, Ease::easeOutQuint, Ease::easeInOutQuint;
using Ease::easeInSine, Ease::easeOutSine, Ease::easeInOutSine;
using Ease::linear, Ease::spring, Ease::punch, Ease::clerp;

// The curve of that name, but the spring for punch; 0 for an unknown number.
float Compute(EaseType easeType, float start, float end, float value);
// The same curve or loop by its other number; linear and none for an unknown one.
EaseType ConvertEaseType(TweenEase t);
LoopType ConvertLoopType(TweenLoop t);

}
