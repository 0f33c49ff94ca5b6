/*
 * Draws what the editor shows beyond the pieces themselves: coasts and road arms, the cells under
 * a patch, and the pattern of the sea. BlockSides and PatchCells ask the terrain anew each time
 * they are shown, so they follow edits without being told of them. EditorSea builds its mesh once,
 * when it starts.
 */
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
    // The reach of three radii keeps a block in the picture whose centre is just outside the view.
    if (!block || !view.Sees(Object().Position(), reach))
        return;
    // Comes before the question for the map, so that a preview has its middle too, though no
    // sides.
    if (middle)
        view.Add(*middle, {}, Object().LocalToWorld());
    Qel::BuildTerrain* terrain = block->GetTerrain();
    // A preview lies on no map.
    if (!terrain || terrain->Main().sub)
        return;
    for (size_t side = 0; side < hexSides.size(); side++)
    {
        const Qel::BuildBlock* beside = terrain->GetBlock(block->GetHexDirection(hexSides[side].direction));
        // A missing neighbour counts as one without land, so the coast also closes the edge of the
        // map. A neighbour with land but another key gets nothing, and neither does a side whose
        // mesh is not set.
        const Mesh* mesh = !beside || beside->empty    ? coast.Get()
                           : beside->key == block->key ? joint.Get()
                                                       : nullptr;
        if (!mesh)
            continue;
        // Each side is 60 degrees on from the one before, counted from topSide: two sides after it
        // the mesh turns by 120, plus the angle of the terrain. This yaw takes the place of the
        // object's own rotation.
        const float yaw = 60 * (float(side) - float(Qel::BlockPieces::topSide)) + float(terrain->angle);
        view.Add(*mesh, {}, Placement(Object().Position(), FromEuler({0, yaw, 0}), Object().Scale()));
    }
}

const FieldTable& PatchCells::Fields()
{
    static const FieldTable table = FieldTable::Of<PatchCells>("PatchCells")
                                        .Base<Renderer>()
                                        .Add("terrain", &PatchCells::terrain, "The map that patches go to")
                                        .Add("cell", &PatchCells::cell, "Shown on each of their cells")
                                        .Add("isFree", &PatchCells::isFree, "Its material where one fits")
                                        .Add("isTaken", &PatchCells::isTaken, "And where it does not");
    return table;
}

void PatchCells::Show(SceneView& view)
{
    const Qel::BuildTerrain* dragged = terrain->DraggedSub();
    const auto show = [&](Vec2i place) {
        // Decided for each cell by itself, so one patch can show free and taken cells side by
        // side.
        const Material* material = (terrain->AllowSub(place, dragged) ? isFree : isTaken).Get();
        view.Add(*cell, {&material, 1}, Placement(HexShape::Centre(place), {}, {1, 1, 1}));
    };
    // A dragged patch goes by where its own blocks are now, whatever the mode or the chosen
    // template.
    if (dragged)
    {
        for (const Ref<Qel::BuildBlock>& block : dragged->blockList)
            show(block->offset());
        return;
    }
    const SceneObject* chosen = terrain->Assets();
    if (terrain->GetMode() != Qel::BuildTerrain::Mode::SelectSub || !chosen)
        return;
    const Vec2i pointed = Qel::HexCube::FromPosition(Object().Position()).ToOffset();
    // A press there takes up the patch that it finds.
    if (const Qel::BuildBlock* block = terrain->GetBlock(pointed); block && block->GetTerrain()->sub)
        return;
    // Offsets of hexagons cannot be added number by number, as every other line of cells is
    // shifted, so AddOffset does it. Children without a block are passed over.
    for (size_t i = 0; i < chosen->ChildCount(); i++)
        if (const auto* block = chosen->Child(i)->Find<Qel::BuildBlock>())
            show(Qel::HexCube::AddOffset(pointed, block->localOffset));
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
    // Covers the full size, odd or even: 4 gives -2 to 1, and 5 gives -2 to 2. Only the shades 0,
    // 1 and 2 get water, with the values 1.03, 1.06 and 1.09, and the other cells stay gaps in the
    // pattern.
    for (int32_t column = -(size.x / 2); column < size.x - size.x / 2; column++)
        for (int32_t row = -(size.y / 2); row < size.y - size.y / 2; row++)
            if (const uint32_t shade = HexShape::Pick({column, row}, 0, 8); shade < 3)
                water.AddWater({column, row}, 1.03f + 0.03f * float(shade));
    Add(*builder.Build(), {}, Mat4());
}
