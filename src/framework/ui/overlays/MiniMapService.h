#pragma once

#include "framework/core/interfaces/GameServices.h"
#include "framework/ui/overlays/MiniMapParts.h"

namespace Qel {

// Places the markers of the mini-map in each frame.
class MiniMapService : public SceneService<MiniMapService>
{
public:
    void SetMap(MiniMap* map, int32_t x, int32_t y);
    // The object that the map follows.
    void SetTarget(EngineObject* obj);

    // Makes a marker if none is given. The caller keeps the result for the next time.
    MiniMapItem* ApplyMiniMapItem(MiniMapItem* item, EngineObject* element);
    void HideMiniMapItem(MiniMapItem* item);
    void UpdateItem(MiniMapItem* item) const;
    void UpdateTarget(MiniMapItem* item) const;

    void OnInit() override { itemList.clear(); }
    void OnUpdate() override;

private:
    std::vector<Ref<MiniMapItem>> itemList;
    Ref<MiniMap> Map;
    Ref<EngineObject> target;
};

}
