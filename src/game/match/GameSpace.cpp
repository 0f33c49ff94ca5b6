/*
 * Prepares the space of an offline battle. OnInit marks it as local and registers two plugins, of
 * which TestPlugin names the services it requires, and then runs the base class's own start. Each
 * Fields function links its table to that of the base class.
 */
#include "game/match/GameSpace.h"

#include "engine/base/fields/FieldTable.h"
#include "framework/shell/pool/ObjectService.h"
#include "framework/ui/overlays/OverlayService.h"
#include "game/battlefield/elements/BattleService.h"
#include "game/battlefield/ground/AreaService.h"
#include "game/battlefield/ground/RoadService.h"
#include "game/match/AiService.h"
#include "game/match/SinglePlugin.h"
#include "game/match/TestService.h"
#include "game/objects/services/EngineService.h"

Qel::GamePlugin::ServiceList Qel::TestPlugin::GetRequireService() const
{
    return {ObjectService::single(), OverlayService::single(), BigGameService::single(),
            TestService::single(),   EngineService::single(),  AiService::single(),
            AreaService::single(),   RoadService::single(),    BattleService::single()};
}

const FieldTable& GameSpace::Fields()
{
    // Built on the first call and kept, so the returned reference stays valid.
    static const FieldTable table = FieldTable::Of<GameSpace>("GameSpace").Base<CoreGameSpace>();
    return table;
}

void GameSpace::OnInit()
{
    local = true;
    RegisterPlugin(std::make_shared<Qel::SinglePlugin>());
    RegisterPlugin(std::make_shared<Qel::TestPlugin>());
    // Called last, so that the base already finds the local flag and both plugins in place.
    CoreGameSpace::OnInit();
}

const FieldTable& PlayGameSpace::Fields()
{
    static const FieldTable table = FieldTable::Of<PlayGameSpace>("PlayGameSpace").Base<GameSpace>();
    return table;
}
