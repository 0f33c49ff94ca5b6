#pragma once

#include "engine/base/maths/Vectors.h"

#include <cstdint>
#include <string_view>
#include <vector>

enum class Ground : uint8_t
{
    Sea,
    Grass,
    Meadow,
    Field,
    Sand,
    Wood,
    Rock
};

// What a piece of land looks like: a ground for each cell of the offset grid, and who owns it.
class Land
{
public:
    Land(int32_t columns, int32_t rows) : columns(columns), rows(rows), cells(size_t(columns) * size_t(rows))
    {
    }

    int32_t Columns() const { return columns; }
    int32_t Rows() const { return rows; }

    // Outside there is sea, owned by nobody.
    Ground GroundAt(Vec2i cell) const { return Has(cell) ? cells[Index(cell)].ground : Ground::Sea; }
    // 0 for nobody, else the player's seat.
    uint8_t OwnerAt(Vec2i cell) const { return Has(cell) ? cells[Index(cell)].owner : 0; }
    void SetGround(Vec2i cell, Ground ground) { cells[Index(cell)].ground = ground; }
    void SetOwner(Vec2i cell, uint8_t owner) { cells[Index(cell)].owner = owner; }

private:
    struct Cell
    {
        Ground ground = Ground::Sea;
        uint8_t owner = 0;
    };

    bool Has(Vec2i cell) const { return cell.x >= 0 && cell.y >= 0 && cell.x < columns && cell.y < rows; }
    size_t Index(Vec2i cell) const { return size_t(cell.y) * size_t(columns) + size_t(cell.x); }

    int32_t columns;
    int32_t rows;
    std::vector<Cell> cells;
};
