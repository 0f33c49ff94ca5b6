#include "game/terrain/TerrainContent.h"

#include "engine/tree/Classes.h"
#include "game/terrain/LandScenery.h"

void TerrainContent::Register()
{
    Classes::AddComponent<LandScenery>();
}
