/*
 * Turns two kinds of room entry into a CreateTerrain call: OpenMapKey passes its text on as it is,
 * and MapKey carries numbers from which the size is worked out.
 */
#include "game/objects/plugins/MapPlugin.h"

#include "engine/base/Log.h"
#include "framework/shell/pool/CacheService.h"
#include "framework/shell/pool/ObjectService.h"
#include "game/objects/ground/TerrainService.h"
#include "game/objects/space/InfoKey.h"

namespace Qel {

namespace {

void CreateSizedTerrain(const Value& payload)
{
    const auto slot = [&payload](size_t i) { return payload.At(i).ToInt32(); };
    const int32_t number = slot(0);
    Log::Info("map:number:{0}, random:{1}, type:{2}, x:{3} y:{4}", number, slot(1), slot(2), slot(3),
              slot(4));
    // A number other than zero gives both sides as its half, rounded down, so 9 makes 4 by 4. With
    // zero, slots 3 and 4 give the two sides.
    TerrainService::single()->CreateTerrain(number != 0 ? number / 2 : slot(3),
                                            number != 0 ? number / 2 : slot(4), slot(1), slot(2));
}

}

GamePlugin::ServiceList MapPlugin::GetRequireService() const
{
    return {CacheService::single(), ObjectService::single(), TerrainService::single()};
}

void MapPlugin::OnProcessRoom(const Value& data)
{
    ForEachProcessEntry(data, [](InfoKey code, const Value& payload) {
        if (code == InfoKey::OpenMapKey)
            TerrainService::single()->CreateTerrain(payload.TextView());
        else if (code == InfoKey::MapKey)
            CreateSizedTerrain(payload);
    });
}

}
