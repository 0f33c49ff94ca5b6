#include "tests/screens/hub/ServedHub.h"

using testing::ElementsAre;

// What others do, or the day, while a player stays in the hub.
namespace {

std::vector<std::string> Talk(const std::string& channel)
{
    std::vector<std::string> lines;
    const Json said = ServedHub::At("chat.data")[channel];
    for (size_t i = 0; i < said.Count(); i++)
        lines.push_back(said[i]["content"].ToText());
    return lines;
}

void Hear(const ServedHub& hub, const std::string& channel, const std::string& text)
{
    hub.servers->Control("push?server=center&service=1&event=3",
                         Json::Array({channel, text, "npc-1"}).Write());
    hub.AwaitServer([&] { return !Talk(channel).empty() && Talk(channel).back() == text; });
}

}

TEST(OpenHubTest, AFriendWhoAgreedWhileTheLineWasAwayIsHeard)
{
    PlayFresh([] {
        const ServedHub hub;
        hub.Ask("showMessagePage");
        hub.Ask("switchChatTab", 1);
        hub.servers->Control("player?player=player", R"({"Friends": {"npc-1": true}})");
        hub.servers->Control("cut?server=game");
        hub.AwaitServer([&] { return hub.At("chat.friendList").Count() == 1; });
        hub.Sync();
        Hear(hub, "friend:npc-1+player", "Well met");
        EXPECT_TRUE(hub.Shows("|Well met|")) << hub.Texts();
    });
}

TEST(OpenHubTest, OwnLinesStandThereUntilTheServerGivesOneBack)
{
    PlayFresh([] {
        const ServedHub hub;
        const std::string all = "global:public";
        const std::string team = "team:1";
        hub.Page().Trigger(Qel::SystemEvent::Ids().ConnectChat, team);
        size_t said = 0;
        const auto say = [&](const std::string& channel, const std::string& text) {
            hub.Page().Trigger(Qel::SystemEvent::Ids().SendChat,
                               Json::Object({{"channel", channel}, {"content", text}}));
            said++;
            hub.AwaitServer([&] {
                return std::ranges::count_if(hub.servers->Log("kind=frame&server=center"),
                                             [](const Json& frame) {
                                                 return frame["details"]["name"].ToText() == "chat" &&
                                                        frame["details"]["event"].ToInt() == 3;
                                             }) == ptrdiff_t(said);
            });
        };
        const auto giveBack = [&](const std::string& channel, const std::string& text) {
            hub.servers->Control("push?server=center&service=1&event=3",
                                 Json::Array({channel, text, "player"}).Write());
        };
        hub.servers->Control("drop?server=center&code=19&count=3");
        say(all, "one");
        say(all, "lost");
        say(team, "go");
        hub.AwaitServer([&] { return Talk(all).size() == 2 && Talk(team).size() == 1; });
        // Two come back all the same, the first with a word that the server does not like.
        giveBack(team, "go");
        giveBack(all, "***");
        Hear(hub, all, "hello");
        say(all, "two");
        Hear(hub, all, "well");
        EXPECT_THAT(Talk(all), ElementsAre("one", "lost", "hello", "two", "well"));
        EXPECT_THAT(Talk(team), ElementsAre("go"));

        hub.servers->Control("drop?server=center&code=19&count=1");
        say(all, "lost too");
        say(all, "three");
        Hear(hub, all, "bye");
        EXPECT_THAT(Talk(all), ElementsAre("one", "lost", "hello", "two", "well", "three", "bye"));

        hub.servers->Control("push?server=center&service=1&event=3",
                             Json::Array({all, "good\n\nnight", "npc-1"}).Write());
        hub.AwaitServer([&] { return Talk(all).back() == "good  night"; });
    });
}

TEST(OpenHubTest, ANewDayBringsItsBadgesAndItsRaffle)
{
    PlayFresh([] {
        const ServedHub hub;
        const auto open = [&](int draws) {
            hub.servers->Control("hold?player=player", Format(R"({"Draws": {0}})", draws));
            hub.Ask("activityShowRaffle");
            hub.Back();
            return hub.At("activity.raffleData.current").ToInt();
        };
        EXPECT_EQ(open(1), 1);
        EXPECT_EQ(open(2), 1) << "nothing is asked again on the same day";
        EXPECT_EQ(hub.Badge("raffle"), 0);
        constexpr int64_t day = 86400 * 1000;
        Clock::SetStep(1.0 / hub.second, Clock::steppedStart + day);
        hub.Wait(70 * hub.second);
        EXPECT_EQ(hub.Badge("raffle"), 1);
        EXPECT_EQ(open(3), 3);
        // The server's day may begin at another time.
        hub.At("activity.raffleData").Set("isFree", false);
        EXPECT_EQ(open(4), 4);
    });
}

TEST(OpenHubTest, PricesFollowThePurse)
{
    PlayFresh([] {
        const ServedHub hub;
        hub.servers->Control("hold?player=player", R"({"Data": {"1": 10}})");
        hub.Send(Qel::SystemMessage::Ids().RefreshUserData);
        hub.Sync();
        // The gift of a mail.
        int mail = 112;
        const auto earn = [&] {
            hub.servers->Control("mail?player=player", R"({"Gift": [["user", 1, 1000]]})");
            game::Corvane::InfoConnect::ReceiveUserMessage(std::to_string(++mail), [](bool) {});
            hub.Sync();
        };
        hub.Ask("showDealPage");
        EXPECT_TRUE(hub.Shows("|You have 10|")) << hub.Texts();
        earn();
        EXPECT_TRUE(hub.Shows("|You have 1,010|")) << hub.Texts();
        hub.Back();

        hub.Ask("showSciencePage");
        hub.Ask("showScienceDetail", 1);
        earn();
        EXPECT_TRUE(hub.Shows("|You have 2,010|")) << hub.Texts();
        hub.Back();

        hub.Ask("showStorePage");
        hub.Ask("switchStoreTab", 1);
        hub.Ask("showStorePage", 5);
        hub.AskByText("Strengthen");
        earn();
        EXPECT_TRUE(hub.Shows("|You have 3,010|")) << hub.Texts();
    });
}

TEST(OpenHubTest, AnErrorOrNothingIsToldByAToast)
{
    PlayFresh([] {
        const ServedHub hub;
        for (const auto& [event, told, toast] :
             {std::tuple(243, R"("cannotPay")", "Error: cannotPay"), {240, "[]", "Info: receiveNothing"}})
        {
            hub.Push(127, event, told);
            hub.Sync();
            EXPECT_EQ(hub.TakeToast(), toast);
        }
        EXPECT_FALSE(hub.At("modal.receiveModal").ToBool());
        hub.Draw("nothing");
    });
}
