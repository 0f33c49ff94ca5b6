#include "GameClasses.h"

#include "engine/view/ViewContent.h"
#include "game/terrain/TerrainContent.h"

void RegisterGameClasses()
{
    ViewContent::Register();
    TerrainContent::Register();
}
