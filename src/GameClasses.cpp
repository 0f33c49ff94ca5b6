/*
 * Gathers the registration of all content groups behind one function, which StillBench, for one,
 * hands to Program::Open. A new group of classes that content may name needs its own call in this
 * list.
 */
#include "GameClasses.h"

#include "engine/view/ViewContent.h"
#include "framework/client/ClientContent.h"
#include "framework/startup/StartupContent.h"
#include "framework/ui/Widgets.h"
#include "game/battlefield/BattlefieldContent.h"
#include "game/match/MatchContent.h"
#include "game/objects/ObjectsContent.h"
#include "game/records/Global.h"
#include "game/skills/SkillsContent.h"
#include "game/terrain/TerrainContent.h"
#include "screens/Screens.h"

void RegisterGameClasses()
{
    ViewContent::Register();
    Qel::ClientContent::Register();
    Qel::Widgets::Register();
    Qel::StartupContent::Register();
    game::Global::Register();
    Qel::ObjectsContent::Register();
    Qel::SkillsContent::Register();
    TerrainContent::Register();
    BattlefieldContent::Register();
    MatchContent::Register();
    Screens::Register();
}
