/*
 * Takes a box count from the room's process data and, on the master alone, spawns that many
 * synchronised boxes at birth points once StatusService shows mapEnd. The count has to arrive
 * before then, since OnUpdate spawns in a single pass.
 */
#include "game/battlefield/space/OnlinePlugin.h"

#include "framework/client/logic/sync/SyncService.h"
#include "framework/ui/overlays/MiniMapService.h"
#include "game/objects/ground/TerrainService.h"
#include "game/objects/space/InfoKey.h"
#include "game/objects/space/StatusService.h"

namespace Qel {

void OnlinePlugin::OnInit(BaseGameSpace&)
{
    StatusService::single()->dataEnd = true;
}

GamePlugin::ServiceList OnlinePlugin::GetRequireService() const
{
    return {MiniMapService::single()};
}

void OnlinePlugin::OnUpdate()
{
    constexpr int32_t boxTemplate = 0;
    constexpr uint8_t boxRelation = 3;
    const auto status = StatusService::single();
    // The flag is exchanged last, so that updates before the map's end do not use up the single
    // pass.
    if (!status->isMaster || !status->mapEnd || std::exchange(makeEnd, true))
        return;
    for (int32_t i = 0; i < boxNumber; i++)
        Corvane::Logic::SyncService::Instance(boxTemplate, boxRelation,
                                              TerrainService::single()->GetBirthPoint());
}

void OnlinePlugin::OnProcess(const Value& data)
{
    ForEachProcessEntry(data, [this](InfoKey code, const Value& payload) {
        // A payload of [0, 1, 4] asks for four boxes.
        if (code == InfoKey::UiKey && payload.IsArray() && payload.Size() >= 3 &&
            payload.At(0).ToInt32() == 0 && payload.At(1).ToInt32() == 1)
            boxNumber = payload.At(2).ToInt32();
    });
}

}
