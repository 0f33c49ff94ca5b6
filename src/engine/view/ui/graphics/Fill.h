#pragma once

#include "engine/base/text/EnumNames.h"
#include "engine/view/ui/graphics/Shape.h"

// How a picture that is only partly filled grows. The round ways begin at the top.
enum class FillWay : uint8_t
{
    Right,
    Left,
    Up,
    Down,
    Clockwise,
    CounterClockwise
};
std::span<const EnumName> NamesOf(FillWay);

// The filled part of pictures in one box.
struct Fill
{
    FillWay way = FillWay::Right;
    float part = 1; // 1 or more shows everything
    Vec2f low;
    Vec2f high;

    void AddPolygon(Shape& shape, const std::vector<FlatVertex>& corners) const;
};
