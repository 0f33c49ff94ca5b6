/*
 * Splits the room's entries into two kinds of work. Target definitions go to ControlService at
 * once, while make requests wait in a queue that LateTick empties in order of arrival, one entry a
 * call. Each request becomes a key, a relation and a birth point, which are handed to SyncService.
 */
#include "game/objects/plugins/CorePlugin.h"

#include "framework/attributes/AttrService.h"
#include "framework/client/logic/sync/SyncService.h"
#include "framework/shell/pool/CacheService.h"
#include "framework/shell/pool/ObjectService.h"
#include "game/objects/ground/TerrainService.h"
#include "game/objects/services/ControlService.h"
#include "game/objects/services/EngineService.h"
#include "game/objects/space/InfoKey.h"
#include "game/objects/space/RelationService.h"
#include "game/objects/space/StatisticsService.h"

namespace Qel {

void CorePlugin::OnInit(BaseGameSpace&)
{
    Corvane::Logic::SyncService::SetEntityManager(&ObjectService::EntityManager());
}

GamePlugin::ServiceList CorePlugin::GetRequireService() const
{
    return {CacheService::single(),   ObjectService::single(),    RelationService::single(),
            EngineService::single(),  ControlService::single(),   Services::AttrService::single(),
            TerrainService::single(), StatisticsService::single()};
}

void CorePlugin::OnProcessRoom(const Value& data)
{
    ForEachProcessEntry(data, [this](InfoKey code, const Value& payload) {
        if (code == InfoKey::MakeKey)
            makeQueue.push_back(payload);
        else if (code == InfoKey::TargetKey)
            ControlService::single()->SetTarget(payload);
    });
}

void CorePlugin::OnFinish(const Value&)
{
    ControlService::single()->OnFinish();
}

void CorePlugin::LateTick()
{
    if (makeQueue.empty())
        return;
    // The payload leaves the queue before it is run, so a request that fails is not tried again
    // and does not hold up those behind it.
    const Value payload = std::move(makeQueue.front());
    makeQueue.pop_front();
    RunGuarded("make", [&payload] {
        const int32_t id = payload.At(0).ToInt32();
        const auto type = ControlType(payload.At(1).ToInt32());
        Log::Info("make:{0}, {1}", type, id);
        const uint8_t relation = payload.At(2).ToByte();
        const auto terrain = TerrainService::single();
        // Relations 1 and 4 start at the birth point looked up by the object's id, and others at
        // the one that needs no id. Relation 4 with id 7, for example, uses GetBirthPoint(7).
        const bool hasOwnPoint = relation == 1 || relation == 4;
        Corvane::Logic::SyncService::Instance(ControlService::MakeKey(type, id), relation,
                                              hasOwnPoint ? terrain->GetBirthPoint(id)
                                                          : terrain->GetBirthPoint());
    });
}

}
