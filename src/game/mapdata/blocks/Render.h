#pragma once

#include "engine/base/Ref.h"
#include "framework/client/logic/map/CooperateListeners.h"
#include "game/mapdata/blocks/Block.h"
#include "game/mapdata/blocks/MapDataNotice.h"

namespace Qel::MapData {

// The view window over the map's blocks. The server sends the objects of registered blocks only, and this
// keeps every block that the window touches registered. Main thread.
//
// With b as the block size times the level, block centres are the odd multiples of b, and a block reaches b
// to each side. Level 0 means none yet: the window then waits. The server forgets its blocks at each switch
// of map or level and confirms them in any order and as late as it likes, so each confirmation asks for the
// window's blocks again; the block service sends only what the server lacks.
class Render : public Corvane::Logic::CooperateRenderListener
{
public:
    using CenterDirection = BlockDirection;

    // The notice must be Referable, or none. The location must live until another replaces it.
    Render(int32_t gap, Ref<MapDataNotice> notice) : CacheGap(gap), Notice(notice) {}
    void Reload(int32_t gap, Ref<MapDataNotice> notice);
    void BindLocation(MapDataLocation* location) { Location = location; }

    void BindBlock(Vec2i size) final { block = size; }
    void OnReady(bool reconnect) override;
    void OnSwitchMode(int32_t newMode) final;
    void SwitchLevel(uint8_t newLevel) final;
    void OnSwitchMap(const std::string& mapNoId) final;
    void OnSwitchLevel(uint8_t newLevel) final;
    void Leave() final { Clear(); }

    // Moves the window.
    void ListenerNode(Vec2i position, int32_t width, int32_t height);
    // The same for a coming level: the blocks wait for the server's switch to it.
    void PreCenterSize(Vec2i position, int32_t width, int32_t height, int32_t comingLevel);

    // Areas that the scene began or ceased to show. OnChangeLocation reports the watched blocks they touch.
    void OnAddLocation(RectI rect) { addLocation.push_back(rect); }
    void OnRemoveLocation(RectI rect) { removeLocation.push_back(rect); }
    void OnChangeLocation();

    // Whether an object is shown: bit n - 1 stands for level n, and no bits for level 1.
    bool ContainLevel(uint16_t range) const;
    // The centre of the block that holds the position. On a border, a corner takes the block inside the
    // window.
    Vec2i ComputeBlock(Vec2i position, CenterDirection direction = CenterDirection::Center) const;

    int32_t CacheGap;
    Ref<MapDataNotice> Notice;
    MapDataLocation* Location = nullptr;

protected:
    virtual void Clear() {}
    virtual void OnUpdateLevelBefore() {}
    virtual void OnUpdateLevelAfter() {}
    virtual void AddLocation(Vec2i /*center*/) {}
    virtual void RemoveLocation(Vec2i /*center*/) {}
    // Register and unregister a block with the server. One that is watched may be registered again.
    virtual void ListenerNode(Vec2i center, Vec2i position);
    virtual void RemoveNode(Vec2i center);

    RectI CenterToRect(Vec2i center) const;
    // The sides on which the position is at least `size` - CacheGap from the centre.
    BlockDirection Direction(Vec2i center, Vec2i position, int32_t size) const;
    // Neighbouring centres; these two step by the blocks of level 1.
    Vec2i ToDirection(Vec2i center, BlockDirection direction) const;
    Vec2i Offset(Vec2i center, int32_t x, int32_t y) const;
    // Registers the 2 x 2 blocks towards the position, without watching them.
    void PreLoadData(Vec2i center, Vec2i position);

    int32_t mode = 0; // as the server last pushed it

private:
    Vec2i LevelBlock() const;
    std::vector<Vec2i> WindowBlocks() const;
    void WatchWindow();

    Vec2i block;
    int32_t level = 0;
    int32_t preLevel = 0; // for which the window waits; 0 for none
    std::vector<Vec2i> currentCenter;
    Vec2i currentPosition;
    Vec2i currentSize;
    std::vector<RectI> addLocation;
    std::vector<RectI> removeLocation;
};

}
