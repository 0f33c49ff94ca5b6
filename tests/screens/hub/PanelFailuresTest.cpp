#include "framework/client/Client.h"
#include "tests/screens/hub/ServedHub.h"

#include <variant>

using Qel::UIEvent;

namespace {

struct PanelRequest
{
    const char* key;
    UIEvent event; // None for a click
    std::variant<std::monostate, int32_t, std::string> with;
    const char* kept; // what of the state must stay as it is
    bool pays = true;
    bool isAnswered = true; // otherwise only a lost line can be noticed
};

std::vector<PanelRequest> PanelRequestTable()
{
    const UIEvent click = UIEvent::None;
    return {
        {"userProp", click, {}, "propList"},
        {"strengthenEquip", click, {}, "equipList"},
        {"promoteScience", click, {}, "scienceDetail"},
        {"receiveTask", click, 0, "taskList"},
        {"showMailPage", UIEvent::Receive, 0, "emailList"},
        {"showDealPage", UIEvent::Exchange, 0, "dealList"},
        {"showDealPage", UIEvent::Refresh, {}, "dealList"},
        {"activityShowRaffle", UIEvent::Click, std::string("raffle"), "activity"},
        {"activityShowCheck", UIEvent::Click, {}, "activity"},
        {"activityShowReward", UIEvent::Click, {}, "activity"},
        {"activityShowReward", UIEvent::Ad, {}, "activity", false},
        {"showStorePage", click, {}, "propList", false},
        {"showUserInfo", click, std::string("npc-1"), "modal.receiveList", false},
        {"agreeFriend", click, std::string("npc-1"), "friend.applyList", false, false},
        {"refuseFriend", click, std::string("npc-1"), "friend.applyList", false, false},
        {"addFriend", click, std::string("npc-3"), "friend", false, false},
        {"teamInvite", click, std::string("npc-3"), "team", false},
        {"joinPVE", click, 0, "mapList", false},
        {"joinPVP", click, 1, "rivalSince", false},
    };
}

// In a team.
std::vector<PanelRequest> TeamRequestTable()
{
    const UIEvent click = UIEvent::None;
    return {
        {"teamInvite", click, std::string("npc-3"), "team", false},
        {"teamKick", click, std::string("npc-3"), "team", false, false},
        {"teamReady", click, {}, "team", false, false},
        {"teamUnReady", click, {}, "team", false, false},
        {"teamLeave", click, {}, "team", false, false},
    };
}

// All panels are open, each with something that can be paid for or claimed.
class OpenPanels : public ServedHub
{
public:
    OpenPanels()
    {
        servers->Control("hold?player=player", R"({"Deeds": {"refresh": 1}})");
        servers->Control("player?player=player",
                         R"({"Invited": {"npc-1": true}, "Friends": {"npc-2": true}})");
        for (const char* key :
             {"showStorePage", "showSciencePage", "showMailPage", "showDealPage", "showRankPage",
              "showMapPage", "activityShowRaffle", "activityShowCheck", "activityShowReward"})
        {
            Page().Click(key);
            Sync();
        }
        Page().Click("showScienceDetail", std::string("steel"));
        game::Corvane::InfoConnect::SellProp(2, 1, {});
        Sync();
        Page().Event("showStorePage", UIEvent::Open, 0);
        Page().Click("switchStoreTab", std::string("equip"));
        for (const char* tab : {"friend", "apply"})
            Page().Event("switchFriendTab", UIEvent::Select, std::string(tab));
        Sync();
        Page().Event("showStorePage", UIEvent::Open, 0);
    }

    static void Make(const PanelRequest& request)
    {
        const auto report = [&](auto... with) {
            if (request.event == UIEvent::None)
                Page().Click(request.key, with...);
            else
                Page().Event(request.key, request.event, with...);
        };
        if (const int32_t* row = std::get_if<int32_t>(&request.with))
            report(*row);
        else if (const std::string* text = std::get_if<std::string>(&request.with))
            report(*text);
        else
            report();
        if (At("common.modalShow").ToBool())
            Page().Event("showModal", UIEvent::Confirm);
    }

    // Each request is made twice, to see that the first failure has left nothing busy.
    void ExpectFailures(const std::vector<PanelRequest>& table, const std::string& toast,
                        const std::function<void()>& afterClick) const
    {
        const std::string holdings = Holdings().Write();
        for (const PanelRequest& request : table)
            for (int round = 0; round < 2 && (request.isAnswered || toast == "no connect"); round++)
            {
                SCOPED_TRACE(Format("{0} {1}", request.key, request.event));
                const std::string before = At(request.kept).Write();
                Make(request);
                afterClick();
                AwaitServer([] { return At("common.toastType").ToText() == "Error"; });
                AwaitServer([&] { return At(request.kept).Write() == before; });
                EXPECT_EQ(TakeToast(), "Error: " + toast);
                EXPECT_FALSE(At("common.isWaiting").ToBool() || At("dealLoading").ToBool() ||
                             At("modal.receiveModal").ToBool());
            }
        EXPECT_EQ(Holdings().Write(), holdings);
    }
    // The first request is under way when the line is cut, and the others are never sent.
    void ExpectFailuresAfterACut(const std::vector<PanelRequest>& table) const
    {
        servers->Control("ignore?server=game&code=48");
        servers->Control("refuse");
        bool isCut = false;
        ExpectFailures(table, "no connect", [&] {
            if (!std::exchange(isCut, true))
                servers->Control("cut?server=game");
        });
    }
    void FormTeam() const
    {
        Page().Click("teamInvite", std::string("npc-3"));
        AwaitServer([] { return At("team.list.[0]").Has("userId"); });
        Sync();
        TakeToast();
    }
};

}

TEST(PanelFailuresTest, TheServerRefuses)
{
    PlayFresh([] {
        const OpenPanels hub;
        hub.servers->Control("deny");
        hub.ExpectFailures(PanelRequestTable(), "refused", [] {});
        hub.servers->Control("clear");
        hub.FormTeam();
        hub.servers->Control("deny");
        hub.ExpectFailures(TeamRequestTable(), "refused", [] {});
    });
}

TEST(PanelFailuresTest, TheServerIsSilent)
{
    PlayFresh([] {
        const OpenPanels hub;
        hub.servers->Control("ignore?server=game&code=48");
        // Requests expire with the next ping. Its answer is awaited, or the line would count as dead.
        hub.ExpectFailures(PanelRequestTable(), "timeout", [&] {
            const auto& client = Qel::Corvane::Logic::ConnectManager::GameClient();
            const int64_t before = client.DiffTimestamp;
            OpenPanels::networkTime += 100000;
            hub.AwaitServer([&] { return client.DiffTimestamp != before; });
        });
    });
}

TEST(PanelFailuresTest, TheServerIsGone)
{
    PlayFresh([] {
        const OpenPanels hub;
        hub.ExpectFailuresAfterACut(PanelRequestTable());
    });
}

TEST(PanelFailuresTest, TheAnswerIsNoUse)
{
    PlayFresh([] {
        const ServedHub hub;
        const auto asked = [&hub] {
            std::vector<std::string> ids;
            for (const Json& frame : hub.servers->Log("kind=frame"))
                for (size_t i = 0; i < frame["details"]["packets"].Count(); i++)
                    if (const Json packet = frame["details"]["packets"][i];
                        packet["path"].Write() == "[127]" && packet["data"].Write() == R"([1,"npc-1"])")
                        ids.push_back(packet["id"].ToText());
            return ids;
        };
        // Of the wrong kind, empty, and an error without a text.
        size_t count = 0;
        for (const auto& [type, answer] :
             {std::pair("ack", "[5]"), std::pair("ack", "[null]"), std::pair("error", R"("")")})
        {
            SCOPED_TRACE(answer);
            hub.servers->Control("drop?server=game&code=48&count=1");
            hub.Page().Click("showUserInfo", std::string("npc-1"));
            count++;
            hub.AwaitServer([&] { return asked().size() == count; });
            hub.servers->Control(Format("push?namespace=127&type={0}&id={1}", type, asked().back()), answer);
            hub.AwaitServer([] { return ServedHub::At("common.toastType").ToText() == "Error"; });
            hub.Wait(2);
            EXPECT_EQ(hub.TakeToast(), "Error: no use");
        }
    });
}

TEST(PanelFailuresTest, ATeamIsOutOfReach)
{
    PlayFresh([] {
        const OpenPanels hub;
        hub.FormTeam();
        hub.ExpectFailuresAfterACut(TeamRequestTable());
    });
}

TEST(PanelFailuresTest, ADoubleClickPaysOnce)
{
    PlayFresh([] {
        const OpenPanels hub;
        const int32_t gold = hub.Gold();
        for (const PanelRequest& request : PanelRequestTable())
            for (int click = 0; click < 2 && request.pays; click++)
                hub.Make(request);
        hub.Sync();
        // Chest, gear, science, task, mail, offer, draw and its prize, sign-in, supplies.
        const int32_t left = gold + 800 - 250 - 1200 + 300 + 800 - 2000 - 500 + 800 + 200 + 360;
        EXPECT_EQ(hub.Holdings()["Data"]["1"].ToInt(), left);
        hub.Await([&] { return hub.Gold() == left; }); // the purse waits for the wheel
        EXPECT_EQ(hub.Holdings()["OfferRound"].ToInt(), 2);
        EXPECT_EQ(hub.log.Count("CorvaneError"), 0u);

        // However fast the server is.
        const Json before = hub.At("dealList");
        hub.Page().Event("showDealPage", UIEvent::Refresh);
        hub.AwaitServer([&] { return hub.At("dealList") != before; });
        for (const int32_t rounds : {3, 4})
        {
            hub.Page().Event("showDealPage", UIEvent::Refresh);
            hub.Sync();
            EXPECT_EQ(hub.Holdings()["OfferRound"].ToInt(), rounds);
        }
    });
}

TEST(PanelFailuresTest, AnOpenViewAsksAgain)
{
    PlayFresh([] {
        const ServedHub hub;
        hub.servers->Control("player?player=player",
                             R"({"Invited": {"npc-1": true}, "Friends": {"npc-2": true}})");
        struct View
        {
            const char* key;
            const char* rule; // for its request
            const char* list;
        };
        const View views[] = {{"showMailPage", "namespace=127&code=84", "emailList.data"},
                              {"showRankPage", "namespace=126&code=1", "rankPlayer.data"},
                              {"showDealPage", "namespace=127&code=81", "dealList.list"},
                              {"showFriend", "namespace=127&code=3", "friend.friendList"}};
        for (const View& view : views)
        {
            hub.servers->Control(std::string("deny?count=1&") + view.rule);
            hub.Page().Click(view.key);

            hub.AwaitServer([&] { return hub.At(view.list).Count() > 0; });
        }
        EXPECT_EQ(hub.TakeToast(), "");

        hub.servers->Control("cut?server=game");
        hub.AwaitServer([] { return !Qel::Corvane::Client::Connected(); });
        hub.Page().Event("switchFriendTab", UIEvent::Select, std::string("apply"));
        hub.AwaitServer([&] { return hub.At("friend.applyList").Count() > 0; });
    });
}

TEST(PanelFailuresTest, WhatWasDoneThoughItsAnswerWasLostIsShown)
{
    PlayFresh([] {
        const OpenPanels hub;
        const PanelRequest deeds[] = {
            {"promoteScience", UIEvent::None, {}, "scienceDetail.level"},
            {"showMailPage", UIEvent::Receive, 0, "emailList.data.[0].receive_status"},
            {"showDealPage", UIEvent::Exchange, 0, "dealList.list"},
            {"activityShowCheck", UIEvent::Click, {}, "activity.checkData"},
        };
        std::vector<std::string> before;
        hub.servers->Control("drop?server=game");
        for (const PanelRequest& deed : deeds)
        {
            before.push_back(hub.At(deed.kept).Write());
            const std::string holdings = hub.Holdings().Write();
            hub.Make(deed);
            hub.AwaitServer([&] { return hub.Holdings().Write() != holdings; });
        }
        hub.servers->Control("clear");
        hub.servers->Control("cut?server=game");
        for (size_t i = 0; i < before.size(); i++)
        {
            SCOPED_TRACE(deeds[i].kept);
            hub.AwaitServer([&] { return hub.At(deeds[i].kept).Write() != before[i]; });
        }
    });
}
