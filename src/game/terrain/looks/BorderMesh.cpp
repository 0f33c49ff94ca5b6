/*
 * Finds the borders of a set of hex cells and draws them as flat bands in a mesh. TraceBorders
 * walks the open sides into closed loops, Corners turns a loop into points, and the two Add
 * functions for shade and line lay bands along those points. Insets go to the side given by
 * Inward, so the points must keep the order of the walk.
 */
#include "game/terrain/looks/BorderMesh.h"

#include "game/terrain/looks/HexShape.h"

#include <unordered_set>

namespace {

// Below roads and shadows. The bands don't write depth, so they lie on each other in the order they are
// added.
constexpr Vec3f borderLift = {0, 0.005f, 0};

using Outline = std::vector<Vec3f>;

// A quarter turn on the ground: going along (1, 0, 0) gives (0, 0, 1). The points must differ, or
// there is no direction to turn.
Vec3f Inward(Vec3f from, Vec3f to)
{
    const Vec3f along = Normalised(to - from);
    return {-along.z, 0, along.x};
}

// The outline moved inwards.
Outline Inset(std::span<const Vec3f> outline, float distance)
{
    Outline moved;
    for (size_t i = 0, n = outline.size(); i < n; i++)
    {
        const Vec3f a = Inward(outline[(i + n - 1) % n], outline[i]),
                    b = Inward(outline[i], outline[(i + 1) % n]);
        // Moves the corner so that both its sides shift by exactly distance. At a hex corner the
        // normals are 60 degrees apart, Dot is 0.5, and the corner moves about 1.155 times
        // distance. Sides that fold straight back would divide by zero.
        moved.push_back(outline[i] + (a + b) * (distance / (1 + Dot(a, b))));
    }
    return moved;
}

// A strip between two distances inwards from the outline, with outer as the colour at from and
// inner at to.
struct Band
{
    float from;
    float to;
    Color outer;
    Color inner;
};

void AddBand(MeshBuilder& builder, std::span<const Vec3f> outline, const Band& band)
{
    const Outline outer = Inset(outline, band.from), inner = Inset(outline, band.to);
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

void AddTeeth(MeshBuilder& builder, std::span<const Vec3f> outline)
{
    constexpr float size = 0.17f;
    // The base lies at 0.11, just under the line's inner edge at 0.115, so no gap shows between
    // tooth and line.
    const Outline line = Inset(outline, 0.11f);
    for (size_t i = 0; i < line.size(); i++)
    {
        const Vec3f from = line[i], to = line[(i + 1) % line.size()];
        const Vec3f middle = (from + to) * 0.5f, half = Normalised(to - from) * (size / 2);
        builder.Face({middle - half, middle + Inward(from, to) * size, middle + half});
    }
}

void AddBeads(MeshBuilder& builder, std::span<const Vec3f> outline)
{
    const Outline line = Inset(outline, 0.095f);
    std::array<Vec3f, 8> bead;
    // Every second corner gets a bead. Loops on a hex grid have an even number of corners, so the
    // spacing also holds where the loop closes; a lone cell gets three.
    for (size_t i = 0; i < line.size(); i += 2)
    {
        for (size_t k = 0; k < bead.size(); k++)
            bead[k] = line[i] + FromEuler({0, 45 * float(k), 0}) * Vec3f{0, 0, 0.085f};
        builder.Face(bead);
    }
}

}

std::vector<Vec3f> BorderLoop::Corners() const
{
    std::vector<Vec3f> corners;
    // One corner for each side; the first is not repeated at the end, so users wrap round.
    for (const Vec3i side : sides)
        corners.push_back(Qel::HexCube::FromOffset({side.x, side.y}).ToPosition() + HexShape::Corner(side.z));
    return corners;
}

bool BorderLoop::IsOuter() const
{
    // An outer loop has six more turns to the left than to the right; a left turn stays on its cell.
    size_t leftTurns = 0;
    for (size_t i = 0; i < sides.size(); i++)
        leftTurns += sides[(i + 1) % sides.size()].z == (sides[i].z + 1) % 6;
    // A lone cell has 6 left turns on 6 sides, and 12 > 6 makes it outer. The loop around a
    // one-cell hole has none, and 0 > 6 fails.
    return leftTurns * 2 > sides.size();
}

std::vector<BorderLoop> TraceBorders(std::span<const Vec2i> cells)
{
    const std::unordered_set<Vec2i> held(cells.begin(), cells.end());
    // Shared by the loops: it ends a walk that is back at its start, and keeps a side from being
    // traced again from another cell.
    std::unordered_set<Vec3i> traced;
    std::vector<BorderLoop> loops;
    for (const Vec2i cell : cells)
        for (int first = 0; first < 6; first++)
        {
            if (held.contains(HexShape::Neighbour(cell, first)))
                continue;
            BorderLoop loop;
            // Three cells meet at a corner, so exactly one side goes on from there.
            for (Vec3i side = {cell.x, cell.y, first}; traced.insert(side).second;)
            {
                loop.sides.push_back(side);
                const Vec2i ahead = HexShape::Neighbour({side.x, side.y}, (side.z + 1) % 6);
                // From side 0 the cell ahead is neighbour 1. If it is held, the border goes on
                // along its side 5; if not, it turns to side 1 of the same cell.
                side = held.contains(ahead) ? Vec3i{ahead.x, ahead.y, (side.z + 5) % 6}
                                            : Vec3i{side.x, side.y, (side.z + 1) % 6};
            }
            // Empty when the starting side was already part of an earlier loop.
            if (!loop.sides.empty())
                loops.push_back(std::move(loop));
        }
    return loops;
}

void AddBorderShade(MeshBuilder& builder, std::span<const Vec3f> corners, Color color)
{
    constexpr Color dark = FromHex(0x241640, 0.55f);
    builder.At(borderLift);
    // The colour fades out towards the inside. The dark band comes second and so covers its outer
    // edge, from 0.115 to 0.135.
    AddBand(builder, corners, {0.115f, 0.34f, WithAlpha(color, 0.5f), WithAlpha(color, 0)});
    AddBand(builder, corners, {0.02f, 0.135f, dark, dark});
}

void AddBorderLine(MeshBuilder& builder, std::span<const Vec3f> corners, Color color, BorderStyle style)
{
    // Beads and teeth pass no colours of their own and rely on this paint.
    builder.At(borderLift).Paint(color);
    // Lies within the dark band of AddBorderShade, which spans 0.02 to 0.135, and leaves a dark
    // rim of 0.02 on either side if the shade was added first.
    AddBand(builder, corners, {0.04f, 0.115f, color, color});
    if (style == BorderStyle::Double)
        AddBand(builder, corners, {0.165f, 0.195f, color, color});
    else if (style == BorderStyle::Beads)
        AddBeads(builder, corners);
    else if (style == BorderStyle::Teeth)
        AddTeeth(builder, corners);
}
