#include "tests/screens/hub/OnlineHub.h"
#include "framework/core/stores/CacheTools.h"
#include "game/records/definitions/StaticTables.h"
#include "game/records/requests/ConnectDefine.h"
#include "game/records/schema/Define.h"
#include "game/session/CenterManager.h"
#include "screens/hub/BattleEntry.h"

using Qel::MapData::Strategy::CenterManager;

namespace {

void ExpectBattle(int event, int mode, const std::string& scene, const std::string& kind)
{
    OnlineHub hub;
    const std::string map = Format(R"([{0}, 1, 1, "m7", 0, false, 0])", mode);
    // Pushes come in order, so the last one shows that the others have been handled.
    hub.State("common")["user"].Remove("extend");
    hub.Push(100, event, map);
    hub.Push(100, event, map);
    hub.Push(127, 248, R"("@UserExtend")");
    hub.AwaitServer([&] { return hub.State("common")["user"]["extend"]["challengeNo"].ToInt() == 110; });
    EXPECT_EQ(hub.jumps, scene + ";");
    EXPECT_EQ(CenterManager::single().tmpMapNoId, "m7");
    EXPECT_EQ(Qel::CacheTools::GetVal("Scene", ""), kind);
}

}

TEST(OnlineHubTest, AsksForThePlayerAgainAfterACut)
{
    PlayFresh([] {
        OnlineHub hub;
        EXPECT_TRUE(hub.Shows("Store") && !hub.Shows("Characters")) << hub.Texts();
        EXPECT_FALSE(hub.Page().state.Has("currentUnitInfo"));
        hub.Draw("hub-online");

        hub.State("common").Set("user", Json::Object());
        hub.servers->Control("cut?server=game");
        hub.AwaitUser();
        EXPECT_EQ(hub.jumps, "");
    });
}

TEST(OnlineHubTest, EntersTheBattleThatTheServerHasMadeOnce)
{
    PlayFresh([] { ExpectBattle(254, BattleEntry::PVE, "PVE", "PVE"); });
    PlayFresh([] { ExpectBattle(253, BattleEntry::PVP, "PVP", ""); });
    PlayFresh([] { ExpectBattle(252, BattleEntry::Challenge, "PVE", "Challenge"); });
    PlayFresh([] { ExpectBattle(251, BattleEntry::Endless, "PVE", "Endless"); });
}

TEST(OnlineHubTest, StartAsksToJoinByTheModeOfTheMap)
{
    PlayFresh([] {
        OnlineHub hub;
        hub.Page().state.Set("mapList", *Json::Parse(R"([
            {"id": 91, "no": 1, "mode": 3, "name": "Ford", "icon": "fords", "people": 2, "open": true},
            {"id": 92, "no": 2, "mode": 4, "name": "Ring", "icon": "lake", "people": 2, "open": true},
            {"id": 93, "no": 3, "mode": 6, "name": "Pass", "icon": "peaks", "people": 1, "open": true}])"));
        hub.Choose("Battle");
        for (const char* map : {"Ford", "Ring", "Pass"})
        {
            hub.Choose(map);
            hub.Choose("Start");
        }
        hub.Draw("maps-online");
        hub.AwaitServer([&] { return hub.Joins().size() == 3; });
        EXPECT_THAT(hub.Joins(), testing::ElementsAre("[7,91]", "[8,92,false]", "[10,93]"));

        hub.Page().state.Set("CURRENT_CHALLENGE_INFO", *Json::Parse(R"({"id": 5, "name": "Vale"})"));
        hub.Choose("Pass"); // no longer
        EXPECT_TRUE(hub.Shows("|Next|Vale|")) << hub.Texts();
    });
}

TEST(OnlineHubTest, APlayerWithoutTrophiesHasZeroWhoeverWasShownBefore)
{
    PlayFresh([] {
        const OnlineHub hub;
        for (const auto& [data, shown] : {std::pair(R"({"3": 12, "4": 1200})", "|12|Trophies|1,200|"),
                                          std::pair(R"({"3": 2})", "|2|Trophies|0|")})
        {
            const Json card = Json::Object({{"nickName", "Bob"}, {"extend", Json::Object()}});
            card["extend"].Set("data", *Json::Parse(data));
            hub.State("modal").Set("userInfo", card);
            hub.Page().RefreshUI();
            hub.Wait(hub.second);
            EXPECT_THAT(hub.Texts(), testing::HasSubstr(shown));
        }
    });
}

TEST(OnlineHubTest, ARaisedScienceShowsWhenTheChangeIsPushed)
{
    PlayFresh([] {
        using project::core::Corvane::ScienceData;
        OnlineHub hub;
        const Value row = ValueArray{1, "test", "", "", "", ValueArray{}};
        project::core::ConnectDefine::SetRefererData(
            ScienceData.type,
            Json::Object({{"test", project::core::Define::Parse(ScienceData.fields(), row)}}));
        project::core::ConnectDefine::SetRelationData("science", Json::Object());
        hub.Page().Click("showSciencePage");
        hub.Page().Click("showScienceDetail", std::string("test"));
        EXPECT_TRUE(hub.State("sciencePage").ToBool());
        hub.Page().Click("promoteScience");
        EXPECT_EQ(hub.State("scienceDetail")["level"].ToInt(), 0);

        hub.Push(127, 248, R"("@UserExtend")");
        hub.AwaitServer([&] { return hub.State("scienceDetail")["level"].ToInt() == 103; });
        EXPECT_EQ(hub.State("allScienceInfo")["test"]["level"].ToInt(), 103);
    });
}
