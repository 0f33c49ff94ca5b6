#pragma once

#include "game/objects/ground/TerrainMesh.h"

namespace Qel {

class BuildBlock;

// What stands on one or more blocks: a site, a unit, an area, or scenery.
class BuildItem : public TerrainMesh
{
public:
    using Blocks = std::vector<Ref<BuildBlock>>;

    static const FieldTable& Fields();

    std::string type;
    bool fixedItem = false;
    int32_t range = 0;
    int32_t angle = 0;
    int32_t identity = 0;

    bool IsSite() const { return type == "Build"; }
    // The cells that it covers when it stands on p.
    std::vector<Vec2i> GetCoverRange(bool hex, Vec2i p) const;
    float GetAngle() const;
    const std::string& GetName() const;
    // Turns it one step.
    void Refresh();

    const Blocks& GetBlocks() const { return blocks; }
    // These blocks take it only at Confirm.
    void Cover(Blocks on) { blocks = std::move(on); }
    // The same, and the blocks that it leaves drop it.
    void Move(Blocks to);
    void Confirm();
    // All its blocks drop it.
    void Reset() { Move({}); }
    // Also destroys it.
    void Clear();
    void Cancel();

private:
    Blocks blocks;
};

}
