/*
 * Fills a caller's MeshBuilder with land, open sea and borders. LandBuilder visits the cells row
 * by row: water goes to CoastMesh, while a land cell gets two hexagons, its cliffs and then its
 * growth. The random numbers come from one seeded stream, so the order of cells and of draws
 * within a cell decides how everything looks. AddBorders works seat by seat, from owned cells to
 * traced loops to a shade and a line for each loop.
 */
#include "game/terrain/looks/LandMesh.h"

#include "engine/base/maths/Random.h"
#include "game/terrain/looks/BorderMesh.h"
#include "game/terrain/looks/CoastMesh.h"
#include "game/terrain/looks/HexShape.h"

#include <algorithm>

using HexShape::Corner;
using HexShape::Shaded;

namespace {

constexpr float topRadius = 0.483f; // the rest shows as a fine dark line between the cells
constexpr int32_t openWater = 4;    // cells round the land whose shape still shows in the water
constexpr Color trunk = FromHex(0x7A4E3A);

class LandBuilder
{
public:
    // Keeps references to the builder and the land, the latter in the callback too, so both must
    // outlive this object.
    LandBuilder(MeshBuilder& builder, const Land& land, int32_t seed)
        : builder(builder), land(land), random(seed),
          coast(builder, [&land](Vec2i cell) { return land.GroundAt(cell) != Ground::Sea; })
    {
    }

    void AddAll()
    {
        // Starts at -4 and ends 4 cells past the land; out there GroundAt answers Sea, so these
        // cells become water.
        for (int32_t row = -openWater; row < land.Rows() + openWater; row++)
            for (int32_t column = -openWater; column < land.Columns() + openWater; column++)
                Add({column, row});
    }

private:
    // Dividing by 999 lets both ends occur: for 0.95 to 1.05, a draw of 0 gives 0.95 and a draw of
    // 999 gives 1.05.
    float Next(float from, float to) { return from + (to - from) * float(random.Next(1000)) / 999; }

    void Add(Vec2i cell)
    {
        centre = Qel::HexCube::FromOffset(cell).ToPosition();
        const Ground ground = land.GroundAt(cell);
        // Drawn before the ground is looked at, so water takes a number too. Turning bare grass
        // into sea thus leaves later cells as they were, while a wood cell takes 16 more numbers
        // and shifts whatever follows.
        const float shade = Next(0.95f, 1.05f);
        if (ground == Ground::Sea)
            return coast.AddWater(cell, shade);
        const Color top = Shaded(Top(ground), shade);
        // The dark hexagon has the full radius and lies a little lower, so the lighter top hides
        // it except for a rim that is 0.5 - 0.483 = 0.017 wide at the corners.
        Hexagon(HexShape::radius, -0.004f, Shaded(top, 0.72f));
        Hexagon(topRadius, ground == Ground::Rock ? 0.04f : 0, top);
        coast.AddCliffs(cell);
        AddGrowth(ground, cell);
    }

    static Color Top(Ground ground)
    {
        switch (ground)
        {
        case Ground::Meadow:
            return FromHex(0xA9CB67);
        case Ground::Field:
            return FromHex(0xE0BF5E);
        case Ground::Sand:
            return FromHex(0xEADB94);
        case Ground::Wood:
            return FromHex(0x7BAA50);
        case Ground::Rock:
            return FromHex(0xA79CB4);
        case Ground::Grass:
        case Ground::Sea:
            break;
        }
        // Grass ends up here. Sea does not reach this point, because Add has returned before
        // asking for a colour.
        return FromHex(0x93BF5C);
    }

    void Hexagon(float size, float height, Color color)
    {
        builder.At(centre + Vec3f{0, height, 0}).Paint(color).Face(HexShape::Top(size));
    }

    void AddGrowth(Ground ground, Vec2i cell)
    {
        // One tree in each quarter turn: the angles fall in 10 to 60, 100 to 150, 190 to 240 and
        // 280 to 330 degrees, so neighbouring trees stay at least 40 degrees apart.
        if (ground == Ground::Wood)
            for (int i = 0; i < 4; i++)
                AddTree(Corner(0, 0.26f), 90 * float(i) + Next(10, 60));
        else if (ground == Ground::Field)
            for (int i = -1; i <= 1; i++)
                builder.At(centre + Vec3f{0, 0.003f, 0.15f * float(i)})
                    .Paint(FromHex(0xB98F3A))
                    .Face({{-0.25f, 0, -0.01f}, {-0.25f, 0, 0.01f}, {0.25f, 0, 0.01f}, {0.25f, 0, -0.01f}});
        else if (ground == Ground::Rock)
            AddPeak();
        else if (ground != Ground::Sand && HasBush(cell))
            AddBush();
    }

    // One cell in five along a row, the same for every seed: columns 0, 5, 10 in row 0 and 1, 6,
    // 11 in row 1. The seed changes only where in the cell the bush stands.
    static bool HasBush(Vec2i cell) { return (cell.x * 2 + cell.y * 3) % 5 == 0; }

    void AddTree(Vec3f away, float yaw)
    {
        constexpr Color greens[] = {FromHex(0x4E8F4C), FromHex(0x3F7F50), FromHex(0x5E9C48)};
        const Color green = greens[random.Next(3)];
        const float height = Next(0.35f, 0.5f);
        const Vec3f foot = centre + FromEuler({0, yaw, 0}) * away;
        const float turn = Next(0, 60);
        builder.At(foot, turn).Paint(trunk).Prism(6, 0.025f, 0.025f, 0.07f);
        // The crown starts at 0.06, inside the 0.07 high trunk, so no gap shows. The upper cone
        // starts at 0.42 of the height and is 0.58 of it high, so its tip is exactly at height:
        // for 0.5 it runs from 0.21 to 0.5.
        builder.At(foot + Vec3f{0, 0.06f, 0}, turn).Paint(green).Prism(6, 0.125f, 0, height * 0.62f);
        builder.At(foot + Vec3f{0, height * 0.42f, 0}, turn)
            .Paint(Shaded(green, 1.06f))
            .Prism(6, 0.09f, 0, height * 0.58f);
    }

    void AddBush()
    {
        // The braces fix the order of the two draws, x before z; as arguments of a plain function
        // call they could be swapped and the same seed would give another picture.
        const Vec3f foot = centre + Vec3f{Next(-0.2f, 0.2f), 0, Next(-0.2f, 0.2f)};
        builder.At(foot, Next(0, 60)).Paint(FromHex(0x6FA34C)).Prism(6, 0.07f, 0.085f, 0.06f);
        // Takes its colour from the Paint above and starts where the lower half ends, with the
        // same radius of 0.085.
        builder.At(foot + Vec3f{0, 0.06f, 0}).Prism(6, 0.085f, 0.04f, 0.05f);
    }

    void AddPeak()
    {
        const float height = Next(0.5f, 0.9f), turn = Next(0, 60);
        // The snow starts at 0.68 of the height. Both parts have the radius 0.42 * 0.32 = 0.134
        // there, so the slope runs on without a step.
        constexpr float foot = 0.42f, snow = 0.68f;
        builder.At(centre, turn).Paint(FromHex(0xA093B4)).Prism(6, foot, foot * (1 - snow), height * snow);
        builder.At(centre + Vec3f{0, height * snow, 0}, turn)
            .Paint(FromHex(0xFFFBFF))
            .Prism(6, foot * (1 - snow), 0, height * (1 - snow));
    }

    MeshBuilder& builder;
    const Land& land;
    SeededRandom random;
    CoastMesh coast;
    // Add sets this first for each cell; the hexagons and the growth are placed from it.
    Vec3f centre;
};

}

void AddSea(MeshBuilder& builder, float size)
{
    builder.At({0, CoastMesh::deep - 0.01f, 0}).Paint(CoastMesh::deepWater);
    // Rows one unit deep from -size / 2 to size, the last one cut short: for a size of 2.5 they
    // start at -1.25, -0.25, 0.75 and 1.75, and the last ends at 2.5. A size of 0 gives no faces.
    for (float near = -size / 2, depth = 1; near < size; near += depth)
        for (float left = -size, width = size / 8; left < size; left += width)
        {
            const float right = left + width, far = std::min(near + depth, size);
            builder.Face({{left, 0, near}, {left, 0, far}, {right, 0, far}, {right, 0, near}});
        }
}

void AddLand(MeshBuilder& builder, const Land& land, int32_t seed)
{
    LandBuilder(builder, land, seed).AddAll();
}

void AddBorders(MeshBuilder& builder, const Land& land, std::span<const Color> players)
{
    // Seats count from 1 and colours from 0. Owner 0 gets no border, nor does a seat beyond the
    // list of colours.
    for (size_t seat = 1; seat <= players.size(); seat++)
    {
        std::vector<Vec2i> cells;
        for (int32_t row = 0; row < land.Rows(); row++)
            for (int32_t column = 0; column < land.Columns(); column++)
                if (land.OwnerAt({column, row}) == seat)
                    cells.push_back({column, row});
        for (const BorderLoop& loop : TraceBorders(cells))
        {
            AddBorderShade(builder, loop.Corners(), players[seat - 1]);
            AddBorderLine(builder, loop.Corners(), players[seat - 1], BorderStyle::Double);
        }
    }
}
