#include "game/terrain/TerrainContent.h"

#include "engine/tree/Classes.h"
#include "game/terrain/blocks/BuildData.h"
#include "game/terrain/looks/LandScenery.h"

void TerrainContent::Register()
{
    Classes::AddComponent<LandScenery>();
    Classes::AddComponent<Qel::BuildData>();
}
