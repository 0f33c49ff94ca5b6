#include "tests/screens/hub/ServedHub.h"

using Qel::UIEvent;

namespace {

// The ids of all requests of that kind.
std::vector<std::string> Asked(const StandIn& servers, int request)
{
    std::vector<std::string> ids;
    for (const Json& frame : servers.Log("kind=frame"))
        for (size_t i = 0; i < frame["details"]["packets"].Count(); i++)
            if (const Json packet = frame["details"]["packets"][i];
                packet["path"].Write() == "[127]" && packet["data"][0].ToInt() == request)
                ids.push_back(packet["id"].ToText());
    return ids;
}

}

TEST(LateAnswersTest, WhoClicksAgainGetsTheAnswerThatIsOnItsWay)
{
    PlayFresh([] {
        const ServedHub hub;
        struct View
        {
            const char* key;
            const char* flag;
            int request;
        };
        for (const View& view :
             {View{"showStorePage", "storePage", 10}, View{"activityShowRaffle", "activity.raffleShow", 191},
              View{"activityShowCheck", "activity.checkShow", 71},
              View{"activityShowReward", "activity.rewardShow", 189}})
        {
            SCOPED_TRACE(view.key);
            // The first answer is lost, or so it seems.
            hub.servers->Control("drop?server=game&code=48&count=1");
            for (const int seconds : {0, 3, 2, 0})
            {
                hub.Wait(seconds * hub.second);
                hub.Page().Click(view.key);
            }
            hub.Sync();
            EXPECT_TRUE(hub.At(view.flag).ToBool());
            const std::vector<std::string> asked = Asked(*hub.servers, view.request);
            EXPECT_EQ(asked.size(), 2u);

            hub.Page().Event(view.key, UIEvent::Close);
            hub.servers->Control("push?namespace=127&type=ack&id=" + asked.front(), "[[]]");
            hub.Sync();
            EXPECT_FALSE(hub.At(view.flag).ToBool()) << "he has closed it";
        }
        for (const char* player : {"npc-1", "npc-2", "npc-1"})
            hub.Page().Click("showUserInfo", std::string(player));
        hub.Sync();
        EXPECT_EQ(hub.At("modal.userInfo.userId").ToText(), "npc-1");
    });
}

TEST(LateAnswersTest, WhoClicksAgainAfterSecondsHearsThatTheServerIsSilent)
{
    PlayFresh([] {
        const ServedHub hub;
        hub.Ask("showDealPage");
        hub.servers->Control("ignore?server=game&code=48");
        for (const char* toast : {"", "", "Error: serverSilent"})
        {
            hub.Page().Event("showDealPage", UIEvent::Exchange, 0);
            EXPECT_EQ(hub.TakeToast(), toast);
            hub.Wait(3 * hub.second);
        }
    });
}

TEST(LateAnswersTest, NobodyWatchesASecondAdWhileTheFirstIsUnpaid)
{
    PlayFresh([] {
        const ServedHub hub;
        hub.Ask("activityShowReward");
        for (int click = 0; click < 2; click++)
            hub.Page().Event("activityShowReward", UIEvent::Ad);
        hub.Sync();
        constexpr int adRequest = 7;
        EXPECT_EQ(Asked(*hub.servers, adRequest).size(), 1u);
    });
}

TEST(LateAnswersTest, WhatThePlayerHasTurnedToStaysOpen)
{
    PlayFresh([] {
        const ServedHub hub;
        hub.Ask("showMailPage");
        hub.Page().Click("showMailPage", 0);
        hub.Page().Click("showMailPage", 5);
        hub.Sync();
        EXPECT_TRUE(hub.At("emailList.data.[0].status").ToBool());
        EXPECT_EQ(hub.At("emailList.index").ToInt(), 5);

        hub.Page().Click("showStorePage");
        hub.Sync();
        hub.Page().Event("showStorePage", UIEvent::Open, 1);
        hub.Page().Click("sellProp");
        hub.Page().Event("showNumber", UIEvent::Confirm);
        hub.Page().Event("showStorePage", UIEvent::Open, 3);
        hub.Sync();
        EXPECT_TRUE(hub.At("modal.receiveModal").ToBool());
        EXPECT_EQ(hub.At("modal.propDetail.id").ToText(), hub.At("propList.[3].id").ToText());

        const auto type = [&hub](const char* name) {
            hub.Page().Click("changeName");
            hub.Page().Change("changeName", std::string(name));
        };
        type("Bob");
        hub.Page().Event("changeName", UIEvent::Confirm);
        hub.Page().Event("changeName", UIEvent::Close);
        type("Carl");
        hub.AwaitServer([&] { return hub.At("common.user.nickName").ToText() == "Bob"; });
        EXPECT_EQ(hub.At("common.selectName").ToText(), "Carl");
    });
}

TEST(LateAnswersTest, ATalkThatWasChosenStaysOpen)
{
    PlayFresh([] {
        const ServedHub hub;
        hub.servers->Control("player?player=player", R"({"Friends": {"npc-1": true, "npc-2": true}})");
        const auto befriend = [&hub] {
            hub.Push(0, 127, R"("npc-1", true)");
            hub.Sync();
        };
        befriend();
        hub.Page().Click("toMessage", std::string("npc-1"));
        hub.Page().Click("switchChatTab", std::string("global"));
        hub.Sync();
        hub.Page().Click("switchChatTab", std::string("friend"));
        hub.Page().Click("selectFriend", 1);
        const std::string talk = hub.At("chat.channel").ToText();
        befriend();
        EXPECT_EQ(hub.At("chat.channel").ToText(), talk);
    });
}

TEST(LateAnswersTest, AfterADrawThatFailedTheRaffleShowsWhatIsLeft)
{
    PlayFresh([] {
        const ServedHub hub;
        hub.Ask("activityShowRaffle");
        hub.servers->Control("hold?player=player", R"({"Draws": 7})");
        hub.servers->Control("deny?namespace=127&code=190&count=1");
        hub.Page().Event("activityShowRaffle", UIEvent::Free, std::string("raffle"));
        hub.AwaitServer([&] { return hub.At("activity.raffleData.current").ToInt() == 7; });
    });
}

TEST(LateAnswersTest, TheNextLettersComeWhenTheLoadedOnesAreDeleted)
{
    PlayFresh([] {
        const ServedHub hub;
        hub.Ask("showMailPage");
        for (int row = 0; row < 10; row++)
            hub.Page().Event("showMailPage", UIEvent::Del, row);
        hub.AwaitServer([&] { return hub.At("emailList.end").ToBool(); });
        hub.Sync();
        EXPECT_EQ(hub.Holdings()["Mails"].Count(), 2u);
        EXPECT_EQ(hub.At("emailList.data").Count(), 2u);
    });
}
