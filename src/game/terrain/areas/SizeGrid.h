#pragma once

#include "engine/base/maths/Vectors.h"

#include <span>
#include <vector>

namespace Qel::Framework::Scripts::MapData {

// The window of a map whose cell (0, 0) lies in the middle: translates map cells to array indices and back.
// It starts at an even column, so that a cell has the same neighbours in both.
class SizeGrid
{
public:
    SizeGrid(Vec2i center, Vec2i size) : center(center), size(size), start(cent(size)) {}

    const Vec2i center; // plays no part in the conversions
    const Vec2i size;
    const Vec2i start; // the map cell at index (0, 0)

    static constexpr Vec2i cent(Vec2i p) { return {-(p.x / 2) & ~1, -(p.y / 2)}; }

    // Map to grid.
    Vec2i Tailor(Vec2i cell) const { return cell - start; }
    std::vector<Vec2i> Tailor(std::span<const Vec2i> cells) const { return Moved(cells, Vec2i() - start); }
    // Grid to map.
    Vec2i Restore(Vec2i cell) const { return cell + start; }
    std::vector<Vec2i> Restore(std::span<const Vec2i> cells) const { return Moved(cells, start); }
    Vec3i Restore3(Vec3i cell) const { return {cell.x + start.x, cell.y + start.y, cell.z}; }

    bool InBounds(int32_t x, int32_t y) const { return x >= 0 && x < size.x && y >= 0 && y < size.y; }
    // A key for a map cell.
    uint32_t ToIndex(Vec2i cell) const
    {
        return uint32_t(cell.x - start.x) * uint32_t(size.x) * 2 + uint32_t(cell.y - start.y);
    }
    std::vector<uint32_t> ToIndex(std::span<const Vec2i> cells) const
    {
        std::vector<uint32_t> keys;
        for (const Vec2i cell : cells)
            keys.push_back(ToIndex(cell));
        return keys;
    }

private:
    static std::vector<Vec2i> Moved(std::span<const Vec2i> cells, Vec2i by)
    {
        std::vector<Vec2i> moved;
        for (const Vec2i cell : cells)
            moved.push_back(cell + by);
        return moved;
    }
};

}
