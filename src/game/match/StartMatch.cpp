/*
 * Takes a match from the selected map id to running rules. StartMatch loads the tables, finds the
 * row and starts the render; OpenMatch runs from the render's callback, because the roads come
 * from the terrain that it builds.
 */
#include "game/match/StartMatch.h"

#include "game/battlefield/ground/RoadService.h"
#include "game/battlefield/space/CoreGameSpace.h"
#include "game/match/AiService.h"
#include "game/match/TestService.h"
#include "game/match/graph/BehaviourGraph.h"
#include "game/records/SingleService.h"
#include "game/rules/tables/DefineManager.h"

namespace {

using Qel::MapData::Strategy::ChallengeMap;
using Qel::MapData::Strategy::DefineManager;

void OpenMatch(const CoreGameSpace& space, BehaviourGraph& board, const ChallengeMap& map)
{
    // Roads and map must both be set before Ready, which throws without a map and needs the roads.
    Qel::RoadService::single()->SetRoad(space.GridTerrain->rResource.Get());
    Qel::TestService::single()->SetMap(map);
    Qel::TestService::single()->Ready();
    const auto computers = Qel::AiService::single();
    board.Set("myList (AiInfo)", Graph::AiList(computers, &computers->aiList));
    board.Set("myRandom", std::make_shared<SeededRandom>(map.Ai));
}

}

void StartMatch(CoreGameSpace& space, BehaviourGraph& board)
{
    DefineManager::single().LoadResources();
    space.Init();
    const int32_t id = Qel::SingleService::single()->GetSelectChallengeMapId();
    const auto& maps = DefineManager::single().GetChallengeMapList();
    const auto map = std::ranges::find(maps, id, &ChallengeMap::Id);
    if (map == maps.end())
    {
        Log::Error("There is no challenge map {0}", id);
        if (GameUiSpace* ui = space.GameUiSpace())
            ui->MapLost();
        return;
    }
    // The space holds the callback.
    space.Render(std::to_string(map->MapId), [&space, board = Ref<BehaviourGraph>(&board), &row = *map] {
        // The row is a reference into the table list, and the match keeps its address, so the
        // tables must stay loaded. The captured Ref keeps the board alive until then.
        OpenMatch(space, *board, row);
    });
}
