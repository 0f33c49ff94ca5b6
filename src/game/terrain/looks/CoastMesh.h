#pragma once

#include "engine/view/art/MeshBuilder.h"

#include <functional>

// Where land meets water: any cell that is no land is water.
class CoastMesh
{
public:
    static constexpr float deep = -0.16f;
    static constexpr Color deepWater = FromHex(0x2C6E93);

    CoastMesh(MeshBuilder& builder, std::function<bool(Vec2i cell)> isLand)
        : builder(builder), isLand(std::move(isLand))
    {
    }

    bool IsShallow(Vec2i cell) const;
    // Cliffs and foam along the sides of a land cell that face water.
    void AddCliffs(Vec2i cell);
    // One cell of water, shallow beside land; the shade is about 1.
    void AddWater(Vec2i cell, float shade);
    // Deep water out to the reach, round land that lies between the two cells. It leaves the land out,
    // because without a GPU hidden pixels cost time too.
    void AddOpenSea(Vec2i low, Vec2i high, float reach);

private:
    void AddSeaRectangle(Vec2f from, Vec2f to);

    MeshBuilder& builder;
    std::function<bool(Vec2i cell)> isLand;
};
