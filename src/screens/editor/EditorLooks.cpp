#include "screens/editor/EditorLooks.h"

#include "engine/view/scene/SceneView.h"
#include "game/terrain/blocks/BuildBlock.h"
#include "game/terrain/blocks/BuildTerrain.h"
#include "game/terrain/looks/CoastMesh.h"
#include "game/terrain/looks/HexShape.h"

const FieldTable& BlockSides::Fields()
{
    static const FieldTable table =
        FieldTable::Of<BlockSides>("BlockSides")
            .Base<Renderer>()
            .Add("middle", &BlockSides::middle, "Always shown")
            .Add("coast", &BlockSides::coast, "Shown towards each neighbour without land; made facing +z")
            .Add("joint", &BlockSides::joint, "Likewise towards each neighbour with the block's key");
    return table;
}

void BlockSides::OnCreate()
{
    block = Object().Find<Qel::BuildBlock>();
}

void BlockSides::Show(SceneView& view)
{
    using Qel::BlockPieces::hexSides;
    constexpr float reach = 3 * HexShape::radius;
    if (!block || !view.Sees(Object().Position(), reach))
        return;
    if (middle)
        view.Add(*middle, {}, Object().LocalToWorld());
    Qel::BuildTerrain* terrain = block->GetTerrain();
    // A preview lies on no map.
    if (!terrain || terrain->Main().sub)
        return;
    for (size_t side = 0; side < hexSides.size(); side++)
    {
        const Qel::BuildBlock* beside = terrain->GetBlock(block->GetHexDirection(hexSides[side].direction));
        const Mesh* mesh = !beside || beside->empty    ? coast.Get()
                           : beside->key == block->key ? joint.Get()
                                                       : nullptr;
        if (!mesh)
            continue;
        const float yaw = 60 * (float(side) - float(Qel::BlockPieces::topSide)) + float(terrain->angle);
        view.Add(*mesh, {}, Placement(Object().Position(), FromEuler({0, yaw, 0}), Object().Scale()));
    }
}

const FieldTable& EditorSea::Fields()
{
    static const FieldTable table = FieldTable::Of<EditorSea>("EditorSea")
                                        .Base<MeshBatch>()
                                        .Add("terrain", &EditorSea::terrain, "The map whose cells it shows");
    return table;
}

void EditorSea::OnStart()
{
    MeshBuilder builder;
    CoastMesh water(builder, [](Vec2i) { return false; });
    const Vec2i size = terrain->GridSize();
    for (int32_t column = -(size.x / 2); column < size.x - size.x / 2; column++)
        for (int32_t row = -(size.y / 2); row < size.y - size.y / 2; row++)
            if (const uint32_t shade = HexShape::Pick({column, row}, 0, 8); shade < 3)
                water.AddWater({column, row}, 1.03f + 0.03f * float(shade));
    Add(*builder.Build(), {}, Mat4());
}
