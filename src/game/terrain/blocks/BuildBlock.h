#pragma once

#include "game/objects/ground/TerrainMesh.h"
#include "game/terrain/blocks/BlockPieces.h"

class Template;

namespace Qel {

class BuildCover;
class BuildItem;
class BuildTerrain;

// One painted cell. It shows the piece that fits its neighbours, and carries a cover and an item.
class BuildBlock : public TerrainMesh
{
public:
    // The angle of the first member of each family.
    struct MoreAngle
    {
        static const FieldTable& Fields();

        float one = 0, two = 0, three = 0, four = 0, five = 0;
        float between = 0, betweenTwo = 0, betweenThree = 0, betweenFour = 0;
        float betweenLeft = 0, betweenRight = 0, betweenCenter = 0;
    };

    static const FieldTable& Fields();

    float angle = 0;
    Vec3f size = {1, 1, 1};
    bool simple = false;
    bool full = false;
    bool edge = false;
    bool road = false;
    bool empty = false;
    bool rotate = false;
    bool allowCover = false;
    bool freeLand = false;
    bool automatic = false;
    Ref<Template> all, center, wall, inWall, outWall, one, two, three, four, five;
    Ref<Template> between, betweenTwo, betweenThree, betweenFour, betweenLeft, betweenRight, betweenCenter;
    MoreAngle moreAngle;
    // The cell in its own terrain.
    Vec2i localOffset;
    // In a sub-terrain: the cell of the main terrain where it was last confirmed.
    Vec2i lastOffset;

    BlockType type() const { return shown; }
    // The cell of the main terrain where it is seen.
    Vec2i offset() const;
    // Whether covers and items may be put on it.
    bool allow() const { return allowCover && (IsCenter() || simple || empty); }
    bool IsCenter() const;

    // The cells at distance d; on a square grid the eight neighbours, whatever d is.
    static std::vector<Vec2i> GetRange(bool hex, Vec2i p, int32_t d);
    BlockRange GetRange() const { return GetRange(localOffset); }
    BlockRange GetBlockRange(Vec2i p) const;
    BlockRange GetHexBlockRange(Vec2i p) const;
    Vec2i GetHexDirection(HexDirectionRow direction) const;
    bool NeedClear(Vec2i p) const { return GetRange(p) == BlockRange(); }

    // Chooses the piece again.
    void Refresh();
    void MakeHex(Vec2i p);
    void Make(Vec2i p);
    // A piece whose model is not set takes the block out of its terrain.
    void Make(BlockType piece);
    // Of the piece; 0 and empty without one.
    float GetAngle() const;
    std::string GetName() const;

    void UpdatePostion(Vec3f position);
    void Select();
    // Destroys it with its cover and item.
    void Clear();
    void ClearSelf();
    // A placeholder that carries nothing removes itself.
    void TryClear();

    void SetCover(BuildCover* value);
    void SetItem(BuildItem* value);
    // Its cover and item move along.
    void SetTerrain(BuildTerrain& terrain);
    BuildCover* GetCover() const { return cover.Get(); }
    BuildItem* GetItem() const { return item.Get(); }
    BuildTerrain* GetTerrain() const { return parent.Get(); }
    int32_t GetArea() const override;

private:
    BlockRange GetRange(Vec2i p) const;
    void Create(const Template* model, float turn);

    Ref<BuildTerrain> parent;
    Ref<SceneObject> current;
    Ref<BuildCover> cover;
    Ref<BuildItem> item;
    BlockType shown = BlockType::None;
};

}
