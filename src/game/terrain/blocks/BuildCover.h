#pragma once

#include "game/objects/ground/TerrainMesh.h"
#include "game/terrain/blocks/BlockPieces.h"

class Template;

namespace Qel {

class BuildBlock;

enum class CoverType : int32_t
{
    None,
    Four,
    Three,
    One,
    Two,
    Zero
};

// What lies on one block: a stretch of road, strewn decorations, or one cell of a group.
class BuildCover : public TerrainMesh
{
public:
    static const FieldTable& Fields();

    bool road = false;
    bool scatter = false;
    bool isArea = false;
    int32_t scatterMin = 1;
    int32_t scatterMax = 1;
    std::vector<Ref<Template>> scatterObjs;
    Ref<Template> four, three, one, two, zero;
    // On the first area cover of a stroke: all of them, itself first.
    std::vector<Ref<BuildCover>> list;
    Ref<BuildCover> parent;

    // Which of the four straight neighbours carry the cover that is being painted.
    BlockRange GetPlaneRange(Vec2i p) const;
    // Strews the decorations anew.
    void Refresh();
    // Chooses the shape of a road.
    void Refresh(Vec2i p);
    void Make(CoverType shape, int32_t quarterTurns);
    CoverType type() const { return shown; }

    // The block takes it only at Confirm.
    void Cover(BuildBlock* on);
    BuildBlock* GetBlock() const { return block.Get(); }
    void Confirm();
    // The block drops it.
    void Reset();
    // Also destroys it.
    void Clear();
    void Cancel();

private:
    const Template* ModelOf(CoverType shape) const;

    Ref<BuildBlock> block;
    Ref<SceneObject> current;
    CoverType shown = CoverType::None;
};

}
