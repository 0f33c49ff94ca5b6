/*
 * Collects triangles as vertices and indices; new indices count from the vertices already there,
 * so pieces can be appended one after another.
 */
#include "engine/view/ui/graphics/Shape.h"

#include "engine/base/maths/Vectors.h"

void Shape::Clear()
{
    vertices.clear();
    order.clear();
    leftOut = {};
}

void Shape::AddQuad(Vec2f low, Vec2f high, Vec2f uvLow, Vec2f uvHigh, uint32_t color)
{
    const uint32_t first = uint32_t(vertices.size());
    vertices.push_back({low, uvLow, color});
    vertices.push_back({{high.x, low.y}, {uvHigh.x, uvLow.y}, color});
    vertices.push_back({high, uvHigh, color});
    vertices.push_back({{low.x, high.y}, {uvLow.x, uvHigh.y}, color});
    for (const uint32_t corner : {0, 1, 2, 0, 2, 3})
        order.push_back(first + corner);
}

void Shape::AddPolygon(const std::vector<FlatVertex>& corners)
{
    const uint32_t first = uint32_t(vertices.size());
    vertices.insert(vertices.end(), corners.begin(), corners.end());
    // A fan round the first corner: four corners give 0 1 2 and 0 2 3.
    for (uint32_t i = 2; i < corners.size(); i++)
        order.insert(order.end(), {first, first + i - 1, first + i});
}

uint32_t WithAlpha(uint32_t packed, float alpha)
{
    // Scales the top byte and leaves the colour bits; the half rounds, so 255 at 0.5 becomes 128.
    return (packed & 0xFFFFFF) | uint32_t(float(packed >> 24) * Clamp01(alpha) + 0.5f) << 24;
}
