#include "game/terrain/TerrainContent.h"

#include "engine/tree/Classes.h"
#include "game/terrain/areas/Forcemap.h"
#include "game/terrain/areas/Heatmap.h"
#include "game/terrain/blocks/BuildData.h"
#include "game/terrain/looks/LandScenery.h"
#include "game/terrain/maps/AreaMapManager.h"

void TerrainContent::Register()
{
    Classes::AddComponent<LandScenery>();
    Classes::AddComponent<Qel::AreaMapLayer>();
    Classes::AddComponent<Qel::AreaMapManager>();
    Classes::AddComponent<Qel::BuildData>();
    Classes::AddComponent<Qel::Forcemap>();
    Classes::AddComponent<Qel::Heatmap>();
}
