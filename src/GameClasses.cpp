#include "GameClasses.h"

#include "engine/view/ViewContent.h"
#include "framework/ui/Widgets.h"
#include "game/terrain/TerrainContent.h"
#include "screens/Screens.h"

void RegisterGameClasses()
{
    ViewContent::Register();
    Qel::Widgets::Register();
    TerrainContent::Register();
    Screens::Register();
}
