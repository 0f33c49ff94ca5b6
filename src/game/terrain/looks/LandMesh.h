#pragma once

#include "engine/view/art/MeshBuilder.h"
#include "game/terrain/looks/Land.h"

#include <span>

// The land as solids: cells with what grows on them, cliffs and foam along the coast, shallow water round it.
// The same seed gives the same trees.
void AddLand(MeshBuilder& builder, const Land& land, int32_t seed);

// Open water to the horizon, in strips so that it fades evenly.
void AddSea(MeshBuilder& builder, float size);

// The closed double lines round what each player owns, seat by seat; drawn with a see-through material.
void AddBorders(MeshBuilder& builder, const Land& land, std::span<const Color> players);
