/*
 * Builds the geometry where land meets water: upright cliffs with strips of foam at their foot,
 * flat water cells, and large rectangles for the sea beyond. The isLand callback alone decides
 * what is water. The methods append to one shared builder, and AddSeaRectangle relies on
 * AddOpenSea having set place and colour before it.
 */
#include "game/terrain/looks/CoastMesh.h"

#include "game/terrain/looks/HexShape.h"

#include <algorithm>
#include <utility>

namespace {

constexpr float shallowLevel = -0.12f;
constexpr float foamWidth = 0.07f;
// So much of the water behind a cliff is out of sight from the battle's camera.
constexpr Vec3f hidden = {0, 0, 0.08f};
constexpr Color cliffColor = FromHex(0xA8734E);
constexpr Color foamColor = FromHex(0xE8FFFA);
constexpr Color shallowWater = FromHex(0x3A93AA);

}

bool CoastMesh::IsShallow(Vec2i cell) const
{
    return !isLand(cell) && std::ranges::any_of(Qel::HexCube::BaseRange(cell), isLand);
}

void CoastMesh::AddCliffs(Vec2i cell)
{
    using HexShape::Corner;
    // Adding 6 keeps the remainder in range at both ends: side -1 becomes 5, and side 6 becomes 0.
    const auto facesWater = [&](int side) { return !isLand(HexShape::Neighbour(cell, (side + 6) % 6)); };
    builder.At(HexShape::Centre(cell));
    for (int side = 0; side < 6; side++)
    {
        if (!facesWater(side))
            continue;
        const Vec3f a = Corner(side), b = Corner(side + 1), down = {0, shallowLevel, 0};
        builder.Paint(cliffColor).Face({a + down, a, b, b + down});
        // 1 + 0.07 / 0.5 = 1.14 takes a corner from 0.5 out to 0.57. In a bay the corner moves by
        // the same 0.07 along the line that halves the water cell's angle, so the strips of both
        // land cells end at one point.
        const float wide = 1 + foamWidth / HexShape::radius;
        const Vec3f surface = {0, shallowLevel + 0.006f, 0};
        // In a bay the foam leans the other way, to meet that of the next cell.
        const Vec3f outA = facesWater(side - 1) ? a * wide : a + Corner(side + 1, foamWidth);
        const Vec3f outB = facesWater(side + 1) ? b * wide : b + Corner(side, foamWidth);
        builder.Paint(foamColor).Face({outA + surface, a + surface, b + surface, outB + surface});
        // True for sides 0 to 2, whose cliffs face away from the viewer and would cover their
        // foam, so a second strip continues it further out.
        if (a.z + b.z > 0)
            builder.Face({outA + surface + hidden, outA + surface, outB + surface, outB + surface + hidden});
    }
}

void CoastMesh::AddWater(Vec2i cell, float shade)
{
    const bool shallow = IsShallow(cell);
    builder.At(HexShape::Centre(cell) + Vec3f{0, shallow ? shallowLevel : deep, 0})
        .Paint(HexShape::Shaded(shallow ? shallowWater : deepWater, shade))
        .Face(HexShape::Top());
}

void CoastMesh::AddSeaRectangle(Vec2f from, Vec2f to)
{
    // Clockwise as seen from above, so that the face looks up. This needs from to be the lower one
    // on both axes.
    builder.Face({{from.x, 0, from.y}, {from.x, 0, to.y}, {to.x, 0, to.y}, {to.x, 0, from.y}});
}

void CoastMesh::AddOpenSea(Vec2i low, Vec2i high, float reach)
{
    constexpr float half = HexShape::radius;
    // Slightly below the deep cells of AddWater, so that those cover it where both are drawn.
    builder.At({0, deep - 0.01f, 0}).Paint(deepWater);
    AddSeaRectangle({-reach, -reach}, {HexShape::Centre(low).x, reach});
    AddSeaRectangle({HexShape::Centre(high).x, -reach}, {reach, reach});
    for (int32_t column = low.x; column <= high.x; column++)
    {
        const float x = HexShape::Centre({column, 0}).x;
        // Each stretch of water in the column, from the middle of the land before it to that of the land
        // after.
        float from = -reach;
        // True from the start, so that the first land cell closes the stretch that began at
        // -reach. With land in rows 2, 3 and 5, one rectangle ends at the middle of row 2 and the
        // next runs from row 3 to row 5.
        bool inWater = true;
        for (int32_t row = low.y; row <= high.y; row++)
        {
            if (!isLand({column, row}))
            {
                inWater = true;
                continue;
            }
            const float z = HexShape::Centre({column, row}).z;
            if (std::exchange(inWater, false))
                AddSeaRectangle({x - half, from}, {x + half, z});
            from = z;
        }
        // The stretch behind the last land; in a column without land it runs from -reach to reach.
        AddSeaRectangle({x - half, from}, {x + half, reach});
    }
}
