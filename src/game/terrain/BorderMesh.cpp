/*
 * Draws the border lines of each player's land as flat, coloured strips. AddBorders takes the
 * seats in turn. For each one, Outlines collects the cell sides that face a different owner and
 * chains them into closed loops, and AddBand fills the strip between two copies of a loop that
 * Inset has shifted towards the land.
 */
#include "game/terrain/HexShape.h"
#include "game/terrain/LandMesh.h"

#include <map>
#include <vector>

namespace {

constexpr float height = 0.008f;

using Outline = std::vector<Vec3f>;

// Corners that several cells share differ by rounding.
Vec2i Key(Vec3f corner)
{
    // A corner at x 0.25 and z 0.43301 becomes {25, 43}. The end of one side has to give the same
    // key as the start of the next, or the chain in Outlines breaks.
    return {int32_t(std::lround(corner.x * 100)), int32_t(std::lround(corner.z * 100))};
}

// The closed lines round the cells of one owner, with the land to their left. Three cells meet at a corner,
// so at most one line leaves it.
std::vector<Outline> Outlines(const Land& land, uint8_t owner)
{
    std::map<std::pair<int32_t, int32_t>, std::pair<Vec3f, Vec3f>> sides;
    for (int32_t row = 0; row < land.Rows(); row++)
        for (int32_t column = 0; column < land.Columns(); column++)
        {
            if (land.OwnerAt({column, row}) != owner)
                continue;
            const Vec3f centre = Qel::HexCube::FromOffset({column, row}).ToPosition();
            // At the rim of the map this asks for the owner of cells outside it.
            for (int side = 0; side < 6; side++)
                if (land.OwnerAt(HexShape::Neighbour({column, row}, side)) != owner)
                {
                    const Vec3f from = centre + HexShape::Corner(side);
                    sides[{Key(from).x, Key(from).y}] = {from, centre + HexShape::Corner(side + 1)};
                }
        }
    std::vector<Outline> outlines;
    while (!sides.empty())
    {
        Outline outline;
        // Each side is stored under the key of its start, so the end of one finds the next. Used
        // sides are erased, which ends the loop when it comes back to its start. A single cell
        // gives one outline of six points; separate islands and holes give outlines of their own.
        for (auto next = sides.begin(); next != sides.end();)
        {
            // Read before the erase, which makes `next` invalid.
            const Vec2i end = Key(next->second.second);
            outline.push_back(next->second.first);
            sides.erase(next);
            next = sides.find({end.x, end.y});
        }
        outlines.push_back(std::move(outline));
    }
    return outlines;
}

// The outline moved inwards.
Outline Inset(const Outline& outline, float distance)
{
    const auto inward = [](Vec3f from, Vec3f to) {
        const Vec3f along = Normalised(to - from);
        // A quarter turn to the left: {1, 0, 0} gives {0, 0, 1}, the side on which the land lies.
        return Vec3f{-along.z, 0, along.x};
    };
    Outline moved;
    for (size_t i = 0, n = outline.size(); i < n; i++)
    {
        const Vec3f a = inward(outline[(i + n - 1) % n], outline[i]),
                    b = inward(outline[i], outline[(i + 1) % n]);
        // Puts the corner at `distance` from both of its sides. Where the line turns by 60 degrees
        // the dot product is 0.5, so the corner moves by 1.155 times the distance.
        moved.push_back(outline[i] + (a + b) * (distance / (1 + Dot(a, b))));
    }
    return moved;
}

struct Band
{
    float from;
    float to;
    Color outer;
    Color inner;
    float height;
};

void AddBand(MeshBuilder& builder, const Outline& outline, const Band& band)
{
    const Outline outer = Inset(outline, band.from), inner = Inset(outline, band.to);
    builder.At({0, band.height, 0});
    for (size_t i = 0, n = outline.size(); i < n; i++)
    {
        const size_t next = (i + 1) % n;
        const Vec3f corners[] = {outer[i], inner[i], inner[next], outer[next]};
        const Color colors[] = {band.outer, band.inner, band.inner, band.outer};
        builder.Face(corners, colors);
    }
}

Color WithAlpha(Color color, float alpha)
{
    return {color.r, color.g, color.b, alpha};
}

}

void AddBorders(MeshBuilder& builder, const Land& land, std::span<const Color> players)
{
    constexpr Color dark = FromHex(0x241640, 0.55f);
    for (size_t seat = 0; seat < players.size(); seat++)
    {
        const Color color = players[seat];
        // Owner values start at 1 for the first seat, so cells of owner 0 get no border.
        for (const Outline& outline : Outlines(land, uint8_t(seat + 1)))
        {
            // The bands overlap, so each layer lies 0.001 above the one before. The last two share
            // a height because their ranges, 0.04 to 0.115 and 0.165 to 0.195, do not meet.
            AddBand(builder, outline, {0.115f, 0.34f, WithAlpha(color, 0.5f), WithAlpha(color, 0), height});
            AddBand(builder, outline, {0.02f, 0.135f, dark, dark, height + 0.001f});
            AddBand(builder, outline, {0.04f, 0.115f, color, color, height + 0.002f});
            AddBand(builder, outline, {0.165f, 0.195f, color, color, height + 0.002f});
        }
    }
}
