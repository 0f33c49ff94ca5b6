#pragma once

#include "engine/view/scene/MeshBatch.h"
#include "game/terrain/maps/MapFile.h"

// Draws a map's land: the pieces below its object, merged, and what depends on neighbours and so can't be a
// piece: coast, sea and roads. What lies on the ground has fixed heights: borders 0.005, roads 0.01, shadows
// 0.012, route lines 0.02.
//
// A new variant of a piece is one template in "Pieces", named like its family with another number, and its
// line in "Terrains/Pieces".
class BattleLand : public MeshBatch
{
public:
    static const FieldTable& Fields();

    float seaReach = 300;
    // Shows between the cells. The picture is cleared to it: a second layer of ground would add half to the
    // land's time.
    Color seamColor = FromHex(0x6E8844);

    // Once the pieces stand. A road that is listed in both directions is drawn once.
    void Build(std::span<const Vec2i> blocks, const Qel::MapFile::CellLists& roads);

    void Show(SceneView& view) override;

private:
    void AddWater(std::span<const Vec2i> blocks);
    void AddRoads(const Qel::MapFile::CellLists& roads);

    std::unique_ptr<Mesh> sea;
};
