#pragma once

#include "engine/base/maths/Extent.h"
#include "engine/view/DrawList.h"
#include "engine/view/art/Material.h"

#include <vector>

// The triangles of one graphic in its object's own space.
struct Shape
{
    std::vector<FlatVertex> vertices;
    std::vector<uint32_t> order;
    // Where parts are that were not made, since they don't show.
    Extent leftOut;

    void Clear();
    void AddQuad(Vec2f low, Vec2f high, Vec2f uvLow, Vec2f uvHigh, uint32_t color);
    // A convex polygon, counter-clockwise.
    void AddPolygon(const std::vector<FlatVertex>& corners);
};

// A packed colour, less solid.
uint32_t WithAlpha(uint32_t packed, float alpha);
