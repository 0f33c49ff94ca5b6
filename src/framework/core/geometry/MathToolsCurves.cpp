/*
 * Answers questions about steps between hex cells, builds curved and stepped lines, and translates
 * between two numberings of easing curves. Cells are turned into HexCube values before directions
 * or positions are taken from them. SoftenOutline and GetBezierList sample the same quadratic
 * curve, through SBLP and CalculateCubicBezierPoint.
 */
#include "framework/core/geometry/MathTools.h"

#include "framework/core/hex/HexCube.h"

namespace Qel::MathTools {

uint8_t GetDirection(Vec2i c, Vec2i o)
{
    return HexCube::ToDirection(HexCube::FromOffset(c), HexCube::FromOffset(o));
}

Vec2i GetOffsetPoint(Vec2i c, Vec2i o, bool b)
{
    // Adding 5 is one direction back without going negative: from direction 0 it leads to 5, and
    // adding 1 leads to 1.
    const int32_t aside = (GetDirection(c, o) + (b ? 5 : 1)) % 6;
    return HexCube::Neighbor(HexCube::FromOffset(c), aside).ToOffset();
}

Vec3f GetMiddle(Vec2i start, Vec2i end)
{
    return Midpoint(HexCube::FromOffset(start).ToPosition(), HexCube::FromOffset(end).ToPosition());
}

bool IsTurn(Vec2i start, Vec2i middle, Vec2i end)
{
    const HexCube corner = HexCube::FromOffset(middle);
    const int32_t enter = HexCube::ToDirectionAll(HexCube::FromOffset(start), corner);
    const int32_t exit = HexCube::ToDirectionAll(corner, HexCube::FromOffset(end));
    // Cells with no direction between them count as no turn, whereas GetDirection throws.
    if (enter < 0 || exit < 0)
        return false;
    // Directions 0 to 5 are one kind of step, 6 to 11 the other. At the offsets 0, 3 and 9 the
    // path turns only if it changes from one kind to the other.
    const int32_t turn = HexDirectionExtensions::OffsetDouble(uint8_t(enter), uint8_t(exit));
    // Between steps of one kind these are straight on and straight back.
    if (turn == 0 || turn == 3 || turn == 9)
        return (enter < 6) != (exit < 6);
    return true;
}

Vec3f GetPoint(Vec3f start, Vec3f end, float distance)
{
    // The distance is not limited: it may go past the end, and a negative one goes behind the
    // start.
    return start + Normalised(end - start) * distance;
}

Vec3f CalculateCubicBezierPoint(float t, Vec3f p0, Vec3f p1, Vec3f p2)
{
    const float rest = 1 - t;
    // The weights add up to 1; at t = 0.5 they are 0.25, 0.5 and 0.25.
    return rest * rest * p0 + 2 * t * rest * p1 + t * t * p2;
}

Vec3f SBLP(Vec3f a, Vec3f b, Vec3f c, float t)
{
    // Interpolating twice gives the same curve as the weights of CalculateCubicBezierPoint.
    return LerpUnclamped(LerpUnclamped(a, b, t), LerpUnclamped(b, c, t), t);
}

std::vector<Vec3f> GetBezierList(Vec3f start, Vec3f control, Vec3f end, int32_t segments)
{
    std::vector<Vec3f> points = {start};
    // Four segments use t = 0.25, 0.5, 0.75 and 1. With none the loop is skipped, which leaves the
    // start alone and divides by nothing.
    for (int32_t i = 1; i <= segments; i++)
        points.push_back(CalculateCubicBezierPoint(float(i) / float(segments), start, control, end));
    return points;
}

std::vector<Vec3f> SoftenOutline(std::span<const Vec3f> outline)
{
    const size_t count = outline.size();
    // Without three corners there is nothing to cut, so the points come back unchanged.
    if (count < 3)
        return {outline.begin(), outline.end()};
    // The count is added before 1 is taken off because the index is unsigned: corner 0 would
    // otherwise wrap below zero. The result is half the corner plus a quarter of each neighbour.
    const auto cut = [&](size_t corner) {
        return SBLP(outline[(corner + count - 1) % count], outline[corner], outline[(corner + 1) % count],
                    0.5f);
    };
    // Four corners come out in the order 1, 1, 2, 3, 0.
    std::vector<Vec3f> points = {cut(1)};
    for (size_t corner = 1; corner < count; corner++)
        points.push_back(cut(corner));
    points.push_back(cut(0));
    return points;
}

std::vector<Vec3f> SerrationLine(Vec3f start, Vec3f end, int32_t times)
{
    const Vec3f step = Normalised(end - start) * (::Distance(end, start) / float(times));
    std::vector<Vec3f> points = {start};
    for (int32_t i = 1; i < times; i++)
    {
        // Each round adds a bend and the next point on the line, with z first in odd rounds and x
        // first in even ones. From zero to (3,0,3) in 3 times: (0,0,0), (0,0,1), (1,0,1), (2,0,1),
        // (2,0,2).
        const Vec3f last = points.back();
        points.push_back(last + (i % 2 == 0 ? Vec3f{step.x, 0, 0} : Vec3f{0, 0, step.z}));
        points.push_back(last + step);
    }
    return points;
}

// EaseType puts linear, spring and punch first; tweens have them further back, the rest in the same order.

float Compute(EaseType easeType, float start, float end, float value)
{
    const auto number = static_cast<int32_t>(easeType);
    // Must come first, as an enum can hold a number without a curve. Linear, spring and punch have
    // to be handled before the shift below, which would make linear -3.
    if (number < 0 || number > static_cast<int32_t>(EaseType::easeInOutElastic))
        return 0;
    if (easeType == EaseType::linear)
        return linear(start, end, value);
    if (easeType == EaseType::spring || easeType == EaseType::punch)
        return spring(start, end, value);
    // easeInQuad goes from 3 to 0, and easeInBounce from 24 to 23. ConvertEaseType applies the
    // opposite shifts.
    return Follow(TweenEase(easeType < EaseType::easeInBounce ? number - 3 : number - 1), start, end, value);
}

EaseType ConvertEaseType(TweenEase t)
{
    const auto number = static_cast<int32_t>(t);
    if (number < 0 || t > TweenEase::punch || t == TweenEase::linear)
        return EaseType::linear;
    if (t == TweenEase::spring)
        return EaseType::spring;
    if (t == TweenEase::punch)
        return EaseType::punch;
    return EaseType(t < TweenEase::linear ? number + 3 : number + 1);
}

LoopType ConvertLoopType(TweenLoop t)
{
    return t == TweenLoop::loop       ? LoopType::loop
           : t == TweenLoop::pingPong ? LoopType::pingPong
                                      : LoopType::none;
}

}
