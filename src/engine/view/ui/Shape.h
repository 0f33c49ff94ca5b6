#pragma once

#include "engine/base/Color.h"
#include "engine/view/DrawList.h"

#include <vector>

// The triangles of one graphic in its object's own space.
struct Shape
{
    std::vector<FlatVertex> vertices;
    std::vector<uint32_t> order;

    void Clear();
    void AddQuad(Vec2f low, Vec2f high, Vec2f uvLow, Vec2f uvHigh, uint32_t color);
    // A convex polygon, counter-clockwise.
    void AddPolygon(const std::vector<FlatVertex>& corners);
};

// Clamped, red in the lowest byte.
uint32_t PackColor(Color color);
uint32_t WithAlpha(uint32_t packed, float alpha);
