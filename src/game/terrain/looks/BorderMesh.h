#pragma once

#include "engine/view/art/MeshBuilder.h"

#include <span>
#include <vector>

// A closed line along cell sides, with the held land to its left as seen from above.
struct BorderLoop
{
    // x and y are a held cell, z is the number of its side, as HexShape counts them.
    std::vector<Vec3i> sides;

    std::vector<Vec3f> Corners() const;
    // Otherwise it runs round a hole.
    bool IsOuter() const;
};

// Every side that has one of the cells on one side only, each once. Repeated cells count once.
std::vector<BorderLoop> TraceBorders(std::span<const Vec2i> cells);

enum class BorderStyle
{
    Line,
    Double, // own land
    Beads,  // an ally's
    Teeth   // an enemy's
};

// A border lies inside the land, so that neighbours never overlap. It has two layers, both for see-through
// materials: first the dark band with the glow, then the line.
void AddBorderShade(MeshBuilder& builder, std::span<const Vec3f> corners, Color color);
void AddBorderLine(MeshBuilder& builder, std::span<const Vec3f> corners, Color color, BorderStyle style);
