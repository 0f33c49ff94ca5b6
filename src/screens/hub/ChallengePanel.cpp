/*
 * Fills the page of maps, keeps the choice on it, and starts the battle on a map. In single mode
 * the list is the campaign, joined with the player's best times, and a start selects the map and
 * then jumps to the scene. Otherwise the list is put together from three tables, and the start
 * goes through the team to the battle entry. The list, the chosen row and the current challenge
 * are held in the page's state, where the click handlers look them up by row.
 */
#include "screens/hub/ChallengePanel.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "framework/core/messages/SystemEvent.h"
#include "framework/startup/Project.h"
#include "game/match/ObrinConnect.h"
#include "game/records/definitions/StaticTables.h"
#include "screens/dialogs/CommonComponent.h"
#include "screens/hub/BattleEntry.h"
#include "screens/hub/MainPage.h"
#include "screens/social/TeamComponent.h"

namespace ObrinConnect = game::Corvane::ObrinConnect;
using project::core::ConnectDefine;
using project::core::Corvane::ChallengeMapData;
using Qel::UIEvent;

void ChallengePanel::OnInit()
{
    page.OnClick("showMapPage", [this] { OpenMaps(); });
    page.OnEvent("showMapPage", UIEvent::Click, [this](int32_t row) { Choose(row); });
    // Close drops only the choice and leaves the page open; Back is what hides the page.
    page.OnEvent("showMapPage", UIEvent::Close, [this] { Set("chooseIndex", -1); });
    page.OnEvent("showMapPage", UIEvent::Back, [this] { Set("mapPage", false); });
    page.OnEvent("showMapPage", UIEvent::Start, [this](int32_t row) { Start(State()["mapList"][row]); });
    OnOnlineClick("openMap", [this] { Set("mapPage", true); });
    BindClose("openMap", "mapPage");
    page.OnClick("startBattle", [this] { Start(State()["CURRENT_CHALLENGE_INFO"]); });
    for (const char* key : {"joinPVE", "joinPVP"})
        page.OnClick(key, [this](int32_t row) { Start(State()["mapList"][row]); });
}

void ChallengePanel::OpenMaps()
{
    // The list is built once and then reused, so opening the page again doesn't ask for the best
    // times again.
    if (!State().Has("mapList"))
    {
        if (Qel::Project::Single())
            ObrinConnect::ChallengeMaps([this](const Json& bestTimes) { ListCampaign(bestTimes); });
        else
            ListOnlineMaps();
    }
    Set({{"mapPage", true}, {"chooseIndex", -1}});
}

// A click on row 2 at 10.0 seconds chooses it. Another at 10.2 is ignored, while one at 10.5 sets
// the index back to -1. Ignored clicks don't move chosenAt, so the 0.3 seconds run from the last
// click that counted.
void ChallengePanel::Choose(int32_t row)
{
    const double now = Clock::GameTime();
    const bool isChosen = State()["chooseIndex"].ToInt() == row;
    // Whoever clicks twice to choose has not changed his mind.
    constexpr double doubleClickSeconds = 0.3;
    if (isChosen && now < chosenAt + doubleClickSeconds)
        return;
    chosenAt = now;
    Set("chooseIndex", isChosen ? -1 : row);
}

void ChallengePanel::ListCampaign(const Json& bestTimes)
{
    Log::NotAnError("{0}", bestTimes);
    const Json maps = ConnectDefine::LoadData(ChallengeMapData.type, ChallengeMapData.fields());
    for (size_t i = 0; i < maps.Count(); i++)
    {
        const Json map = maps[i];
        const Json time = bestTimes[map["id"].ToText()];
        map.Set("finish", !time.IsNone());
        // A map is open if it is finished, is the first, or follows a finished one. With only the
        // first finished, the first two are open and the third is not. The row before must already
        // have its "finish", so the loop has to run upwards.
        map.Set("open", !time.IsNone() || i == 0 || maps[i - 1]["finish"].ToBool());
        map.Set("select", false);
        map.Set("time", time.ToInt());
    }
    State().Set("mapList", maps);
}

void ChallengePanel::ListOnlineMaps()
{
    using namespace project::core::Corvane;
    const Json maps = Json::Array();
    for (const project::core::StaticTable* table : {&PVEMapData, &PVPMapData, &EndlessMapData})
    {
        const Json rows = ConnectDefine::LoadData(table->type, table->fields());
        for (size_t i = 0; i < rows.Count(); i++)
        {
            rows[i].Set("open", true);
            maps.Append(rows[i]);
        }
    }
    State().Set("mapList", maps);
}

void ChallengePanel::FindCurrentChallenge()
{
    if (State().Has("CURRENT_CHALLENGE_INFO"))
        return;
    const int64_t won = Common().GetUser()["extend"]["challengeNo"].ToInt();
    // The next challenge comes first. After number 7 the row 8 is looked up, and 7 itself only if
    // there is no 8. If neither exists, the state stays without a current challenge and Start
    // ignores the click.
    for (const int64_t id : {won + 1, won})
        if (const Json map = ConnectDefine::GetRefererData(ChallengeMapData.type, std::to_string(id));
            map.Has("id"))
            return Set("CURRENT_CHALLENGE_INFO", map);
}

void ChallengePanel::Start(const Json& map)
{
    if (!map.IsObject())
        return;
    if (!Qel::Project::Single())
    {
        // Nobody takes his team into a duel.
        const bool isDuel = map["mode"].ToInt() == BattleEntry::PVP;
        // A duel skips the check for a ready team, and both kinds pass through GoAlone, which gets
        // the join as its callback.
        if (isDuel || hub.Team->HasReadyTeam())
            hub.Team->GoAlone(isDuel ? "goAloneDuel" : "goAloneHint",
                              [this, map] { hub.Battles->Join(map); });
        return;
    }
    ObrinConnect::SelectChallengeMap(map["id"].ToInt(), [this](bool) {
        Common().ReadyJump();
        page.Trigger(Qel::SystemEvent::Ids().JumpScene, "Single");
    });
}
