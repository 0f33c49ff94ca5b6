#include "GameClasses.h"

#include "engine/view/ViewContent.h"
#include "framework/startup/StartupContent.h"
#include "framework/ui/Widgets.h"
#include "game/records/Global.h"
#include "game/terrain/TerrainContent.h"
#include "screens/PlainPage.h"

void RegisterGameClasses()
{
    ViewContent::Register();
    Qel::Widgets::Register();
    Qel::StartupContent::Register();
    game::Global::Register();
    TerrainContent::Register();
    PlainPage::Register();
}
