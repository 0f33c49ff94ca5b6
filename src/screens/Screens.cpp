#include "screens/Screens.h"

#include "engine/tree/Classes.h"
#include "screens/Gallery.h"
#include "screens/LoginPage.h"
#include "screens/ReadyPage.h"
#include "screens/battle/BattleScreens.h"
#include "screens/hub/HubContent.h"
#include "screens/hub/MainPage.h"
#include "screens/widgets/ScreenWidgets.h"

namespace {

template <class Page>
void AddPage(std::string_view name)
{
    Classes::Add<Page, Qel::NodePage, Qel::BasePage&>(name);
    Classes::AddFunction<void()>(name, "RegisterRefData", &Page::RegisterRefData);
}

}

void Screens::Register()
{
    BattleScreens::Register();
    Classes::AddComponent<Gallery>();
    ScreenWidgets::Register();
    AddPage<ReadyPage>("game.Page.StartPage");
    AddPage<LoginPage>("game.Page.LoginPage");
    HubContent::Register();
    AddPage<MainPage>("game.Page.MainPage");
}
