/*
 * Registers component types with the class registry, so that content can use them, together with
 * one method that is registered by name.
 */
#include "screens/widgets/ScreenWidgets.h"

#include "engine/tree/Classes.h"
#include "screens/widgets/Banner.h"
#include "screens/widgets/Counters.h"
#include "screens/widgets/GameTextTipHelper.h"
#include "screens/widgets/IdSelect.h"
#include "screens/widgets/Raffle.h"
#include "screens/widgets/ResultHelper.h"
#include "screens/widgets/relations/RelationManager.h"

void ScreenWidgets::Register()
{
    Classes::AddComponent<Banner>();
    Classes::AddComponent<HoldToRepeat>();
    Classes::AddComponent<RollingNumber>();
    Classes::AddComponent<GameTextTipHelper>();
    Classes::AddComponent<IdSelect>();
    Classes::AddComponent<IdSelectItem>();
    Classes::AddComponent<Raffle>();
    Classes::AddComponent<ResultHelper>();
    // The name is a string of its own: renaming the method in C++ does not change it, and content
    // that uses "Back" depends on it.
    Classes::AddMethod<ResultHelper>("Back", &ResultHelper::Back);
    Classes::AddComponent<Qel::RelationItem>();
    Classes::AddComponent<Qel::RelationLine>();
    Classes::AddComponent<Qel::RelationManager>();
}
