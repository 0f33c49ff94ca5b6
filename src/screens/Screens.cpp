/*
 * Enters the components and pages of the game's screens in Classes, so that they can be found by
 * name. Components go in by type; pages go in under a scene's page name, either whole through
 * AddPage or with their key list alone through AddPageKeys.
 */
#include "screens/Screens.h"

#include "engine/tree/Classes.h"
#include "screens/Gallery.h"
#include "screens/GalleryParts.h"
#include "screens/battle/BattleScreens.h"
#include "screens/editor/EditorScreens.h"
#include "screens/hub/HubContent.h"
#include "screens/hub/MainPage.h"
#include "screens/online/GamePage.h"
#include "screens/online/PVEPage.h"
#include "screens/online/PVPPage.h"
#include "screens/start/LoginPage.h"
#include "screens/start/OtherSpace.h"
#include "screens/start/ReadyPage.h"
#include "screens/start/StartSpaces.h"
#include "screens/widgets/ScreenWidgets.h"

namespace {

// For the content check alone: the scene's space builds this page itself.
template <class Page>
void AddPageKeys(std::string_view name)
{
    Classes::AddFunction<void()>(name, "RegisterRefData", &Page::RegisterRefData);
}

template <class Page>
void AddPage(std::string_view name)
{
    // A page added here is made from a BasePage, so its type needs a constructor that takes one.
    Classes::Add<Page, Qel::NodePage, Qel::BasePage&>(name);
    AddPageKeys<Page>(name);
}

}

void Screens::Register()
{
    BattleScreens::Register();
    EditorScreens::Register();
    Classes::AddComponent<Gallery>();
    Classes::AddComponent<GalleryWalker>();
    Classes::AddComponent<GalleryBoard>();
    ScreenWidgets::Register();
    HubContent::Register();
    Classes::AddComponent<ReadySpace>();
    Classes::AddComponent<LoginSpace>();
    Classes::AddComponent<ServerUISpace>();
    Classes::AddComponent<OtherSpace>();
    // ReadyPage goes under the name StartPage, because the keys belong to the scene's page name
    // and not to the class.
    AddPageKeys<ReadyPage>("game.Page.StartPage");
    AddPageKeys<LoginPage>("game.Page.LoginPage");
    AddPage<MainPage>("game.Page.MainPage");
    AddPage<PVEPage>("game.Page.PVEPage");
    AddPage<PVPPage>("game.Page.PVPPage");
    AddPage<GamePage>("game.Page.GamePage");
}
