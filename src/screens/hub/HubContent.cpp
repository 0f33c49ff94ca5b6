/*
 * Makes the hub's component classes known to the engine: the two spaces and the widgets that stand
 * in its scene. A component that the scene newly names needs its own line in Register.
 */
#include "screens/hub/HubContent.h"

#include "engine/tree/Classes.h"
#include "screens/hub/MainSpace.h"
#include "screens/widgets/MapRoad.h"
#include "screens/widgets/ScrollStart.h"
#include "screens/widgets/Showcase.h"
#include "screens/widgets/WrappedText.h"

void HubContent::Register()
{
    Classes::AddComponent<MainSpace>();
    Classes::AddComponent<CenterGameSpace>();
    Classes::AddComponent<MapRoad>();
    Classes::AddComponent<ScrollStart>();
    Classes::AddComponent<ShowcaseSkin>();
    Classes::AddComponent<ShowCharacter>();
    Classes::AddComponent<ShowUnit>();
    Classes::AddComponent<Showcase>();
    Classes::AddComponent<ShowView>();
    Classes::AddComponent<WrappedText>();
}
