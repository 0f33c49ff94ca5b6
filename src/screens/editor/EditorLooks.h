#pragma once

#include "engine/view/scene/MeshBatch.h"

namespace Qel {
class BuildBlock;
class BuildTerrain;
}

// What a block shows in the editor beyond its piece: its coast, or the arms of a road. In a battle that is
// BattleLand's work, which cannot follow edits.
class BlockSides : public Renderer
{
public:
    static const FieldTable& Fields();

    Ref<Mesh> middle;
    Ref<Mesh> coast;
    Ref<Mesh> joint;

    void OnCreate() override;
    void Show(SceneView& view) override;

private:
    Ref<Qel::BuildBlock> block;
};

// Follows the pointer with the cells of the patch that is dragged, or that a press would lay there, and shows
// which of them are free.
class PatchCells : public Renderer
{
public:
    static const FieldTable& Fields();

    Ref<Qel::BuildTerrain> terrain;
    Ref<Mesh> cell;
    Ref<Material> isFree;
    Ref<Material> isTaken;

    void Show(SceneView& view) override;
};

// A pattern of water cells that shows how far the map goes.
class EditorSea : public MeshBatch
{
public:
    static const FieldTable& Fields();

    Ref<Qel::BuildTerrain> terrain;

    void OnStart() override;
};
