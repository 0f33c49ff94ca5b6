/*
 * Finds cells of shapes on a square grid: the points of a circle, the cells and rim of a filled
 * square, and the cells along a polyline.
 */
#include "game/terrain/areas/HotGrid.h"

#include "engine/base/maths/Rounding.h"

#include <algorithm>
#include <cmath>
#include <unordered_set>

namespace Qel::Framework::Scripts::MapData::HotGrid {

namespace {

constexpr Vec2i quadrantSigns[] = {{1, 1}, {1, -1}, {-1, -1}, {-1, 1}};

}

std::vector<Vec2f> GetEdge(Vec2i p, int32_t r)
{
    std::vector<Vec2i> quarter;
    for (int32_t a = 0, b = r; a <= r; a++)
    {
        // b only ever shrinks as a grows. For r = 3 the quarter is {3, 0}, {3, 1}, {2, 2}, {1, 3}.
        while (std::hypot(b, a) - r > 0.5)
            b--;
        quarter.push_back({b, a});
    }
    std::vector<Vec2f> points;
    for (const Vec2i sign : quadrantSigns)
    {
        // Each quadrant mirrors the one before, so reversing keeps the points running round the
        // circle. Points on an axis come twice, once from each quadrant.
        std::ranges::reverse(quarter);
        for (const Vec2i point : quarter)
            points.push_back({float(p.x + point.x * sign.x), float(p.y + point.y * sign.y)});
    }
    return points;
}

void Fill(Vec2i p, int32_t r, std::vector<Vec2i>& cells, std::vector<Vec2i>& edges)
{
    std::unordered_set<Vec2i> seenCells, seenEdges;
    for (const Vec2i sign : quadrantSigns)
        for (int32_t step = 0; step <= 2 * r; step++)
        {
            // Walks up one side and back along the top: for r = 2, {2, 0}, {2, 1}, {2, 2}, {1, 2},
            // {0, 2}. The rows repeat there and the quadrants share the axes, which is why both
            // sets are needed.
            const Vec2i rim = step <= r ? Vec2i{r, step} : Vec2i{2 * r - step, r};
            for (int32_t x = rim.x; x >= 0; x--)
            {
                const Vec2i cell = {p.x + x * sign.x, p.y + rim.y * sign.y};
                if (seenCells.insert(cell).second)
                    cells.push_back(cell);
                if (x == rim.x && seenEdges.insert(cell).second)
                    edges.push_back(cell);
            }
        }
}

std::vector<Vec2i> setLine(Vec2i a, Vec2i b)
{
    // The longer axis moves one cell per step. From {0, 0} to {4, 2} the line is {0, 0}, {1, 0},
    // {2, 1}, {3, 2}, without its end. Equal points give no cells and no division by zero.
    const int32_t count = std::max(std::abs(b.x - a.x), std::abs(b.y - a.y));
    std::vector<Vec2i> line;
    Vec2f at = {float(a.x), float(a.y)};
    for (int32_t i = 0; i < count; i++)
    {
        line.push_back({TruncToInt32(RoundEven(at.x)), TruncToInt32(RoundEven(at.y))});
        at += Vec2f{float(b.x - a.x), float(b.y - a.y)} / float(count);
    }
    return line;
}

std::vector<Vec2i> GetPayloy(std::span<const Vec2i> polyline)
{
    std::vector<Vec2i> cells;
    // As setLine leaves out the end, inner corners come once and the last point of the polyline is
    // missing.
    for (size_t i = 1; i < polyline.size(); i++)
        std::ranges::copy(setLine(polyline[i - 1], polyline[i]), std::back_inserter(cells));
    return cells;
}

}
