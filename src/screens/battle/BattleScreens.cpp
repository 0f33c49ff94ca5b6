/*
 * Enters the battle spaces and widgets in Classes as components, so that a scene can name them,
 * and adds the key list of SinglePage under its page name.
 */
#include "screens/battle/BattleScreens.h"

#include "engine/tree/Classes.h"
#include "screens/battle/BattleSpaces.h"
#include "screens/battle/BattleWidgets.h"
#include "screens/battle/SinglePage.h"

void BattleScreens::Register()
{
    Classes::AddComponent<SingleSpace>();
    Classes::AddComponent<PVESpace>();
    Classes::AddComponent<PVPSpace>();
    Classes::AddComponent<AimArrow>();
    Classes::AddComponent<MenuPlace>();
    Classes::AddComponent<FrameSize>();
    // Only its keys: the space builds this page.
    Classes::AddFunction<void()>("game.Page.SinglePage", "RegisterRefData", &SinglePage::RegisterRefData);
}
