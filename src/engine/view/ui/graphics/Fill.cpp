/*
 * Adds to a shape the part of a polygon that a fill of its box leaves in sight. The straight ways
 * cut it once, with an upright or level line; the round ways cut sectors around the middle of the
 * box. The cuts depend on the box alone, so several polygons in it fill as one picture.
 */
#include "engine/view/ui/graphics/Fill.h"

#include <algorithm>
#include <cmath>

namespace {

// Keeps what lies on the side of the line that the normal points to.
std::vector<FlatVertex> Cut(const std::vector<FlatVertex>& corners, Vec2f onLine, Vec2f normal)
{
    std::vector<FlatVertex> kept;
    for (size_t i = 0; i < corners.size(); i++)
    {
        const FlatVertex& a = corners[i];
        const FlatVertex& b = corners[(i + 1) % corners.size()];
        const float sideA = Dot(a.position - onLine, normal);
        const float sideB = Dot(b.position - onLine, normal);
        if (sideA >= 0)
            kept.push_back(a);
        if ((sideA > 0 && sideB < 0) || (sideA < 0 && sideB > 0))
        {
            // The crossing lies at a's share of both distances: 3 and -1 give 3 / 4 of the way to
            // b.
            const float t = sideA / (sideA - sideB);
            kept.push_back({LerpUnclamped(a.position, b.position, t), LerpUnclamped(a.uv, b.uv, t), a.color});
        }
    }
    return kept;
}

// Between two rays from the middle, at most half a turn apart; clockwise in radians from the top.
void AddSector(Shape& shape, const std::vector<FlatVertex>& corners, Vec2f middle, float from, float to)
{
    if (to <= from)
        return;
    // Each cut keeps a half plane, so two together can't hold more than half a turn, and the round
    // ways need two sectors. A start of 0 keeps the right half; an end at a quarter turn keeps the
    // upper one.
    const auto behindStart = Cut(corners, middle, {std::cos(from), -std::sin(from)});
    shape.AddPolygon(Cut(behindStart, middle, {-std::cos(to), std::sin(to)}));
}

}

std::span<const EnumName> NamesOf(FillWay)
{
    static constexpr EnumName names[] = {{int(FillWay::Right), "Right"},
                                         {int(FillWay::Left), "Left"},
                                         {int(FillWay::Up), "Up"},
                                         {int(FillWay::Down), "Down"},
                                         {int(FillWay::Clockwise), "Clockwise"},
                                         {int(FillWay::CounterClockwise), "CounterClockwise"}};
    return names;
}

void Fill::AddPolygon(Shape& shape, const std::vector<FlatVertex>& corners) const
{
    if (part >= 1)
        return shape.AddPolygon(corners);
    // Written this way, it also turns away a part that is not a number.
    if (!(part > 0))
        return;

    const Vec2f reach = (high - low) * part;
    const Vec2f middle = (low + high) * 0.5f;
    constexpr float half = 3.14159265f;
    const float angle = part * 2 * half;
    switch (way)
    {
    case FillWay::Right:
        return shape.AddPolygon(Cut(corners, low + reach, {-1, 0}));
    case FillWay::Left:
        return shape.AddPolygon(Cut(corners, high - reach, {1, 0}));
    case FillWay::Up:
        return shape.AddPolygon(Cut(corners, low + reach, {0, -1}));
    case FillWay::Down:
        return shape.AddPolygon(Cut(corners, high - reach, {0, 1}));
    // A part of 0.75 gives the half turn on the right, then a quarter beyond it. At 0.25 the
    // second sector would end before it starts, and AddSector adds nothing.
    case FillWay::Clockwise:
        AddSector(shape, corners, middle, 0, std::min(angle, half));
        return AddSector(shape, corners, middle, half, angle);
    case FillWay::CounterClockwise:
        AddSector(shape, corners, middle, std::max(2 * half - angle, half), 2 * half);
        return AddSector(shape, corners, middle, 2 * half - angle, half);
    }
}
