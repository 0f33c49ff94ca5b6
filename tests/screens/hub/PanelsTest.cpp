#include "engine/view/ui/Pointer.h"
#include "framework/client/Client.h"
#include "screens/PanelMessages.h"
#include "screens/dialogs/CommonComponent.h"
#include "screens/hub/online/TaskPanel.h"
#include "tests/screens/hub/ServedHub.h"

using Qel::UIEvent;
using testing::HasSubstr;

namespace {

// Writes one member of each row followed by a blank, so that a single comparison covers the
// values, their number and their order. Two rows with the ids a and b give "a b ", and a value
// without text still leaves its blank.
std::string Members(const Json& rows, std::string_view name)
{
    std::string all;
    for (size_t i = 0; i < rows.Count(); i++)
        all += rows[i][name].ToText() + " ";
    return all;
}

// The texts belong to the panels by position, so both lists must be kept in the same order. A list
// of texts that is too short makes at() throw instead of skipping a panel.
void LookAtEveryPanel(const std::string& language, const std::vector<const char*>& texts)
{
    ServedHub hub;
    // The language is changed after the hub has been built, so the page has to be refreshed before
    // its texts are read or drawn.
    Qel::Localization::Instance().Refresh(language);
    hub.Page().RefreshUI();
    hub.Wait(1);
    hub.Draw(language + "-hub");
    // Each entry names the control that opens a panel and what is chosen inside it before the
    // look. The store stands here twice, for two of its tabs.
    const std::pair<const char*, std::function<void()>> panels[] = {
        {"showStorePage", [&] { hub.Ask("showStorePage", 3); }},
        {"showStorePage", [&] { hub.Ask("switchStoreTab", 1), hub.Ask("showStorePage", 5); }},
        {"showSciencePage", [&] { hub.Ask("showScienceDetail", 1); }},
        {"showTaskPage", [] {}},
        {"showRankPage", [] {}},
        {"showMailPage", [&] { hub.Page().Click("showMailPage", 0), hub.Sync(); }},
        {"showDealPage", [] {}},
        {"activityShowRaffle", [] {}},
        {"activityShowCheck", [] {}},
        {"activityShowReward", [] {}}};
    for (size_t i = 0; const auto& [key, choose] : panels)
    {
        hub.Ask(key);
        choose();
        EXPECT_THAT(hub.Texts(), HasSubstr(texts.at(i))) << key;
        // The count goes up here, after the text has been looked up with the old value. The
        // pictures are numbered because a key may occur twice: English-0 and English-1 are both
        // the store.
        hub.Draw(Format("{0}-{1}", language, i++));
        // The next key is a control of the hub, so the open panel has to be left first.
        hub.Back();
    }
    // The log is read once after the last panel, so a single such line from whichever panel fails
    // the test.
    EXPECT_EQ(hub.log.Count("does not hold the kind"), 0u);
}

}

TEST(PanelsTest, EachShowsTheDataOfTheServerInBothLanguages)
{
    PlayFresh([] {
        LookAtEveryPanel("English",
                         {"Campaign chest", "Light", "Learning at level 1", "Win a battle", "Old Harrow",
                          "the barns are full", "The ferryman", "Draw for 500", "Today", "360"});
    });
    PlayFresh([] {
        LookAtEveryPanel("Chinese", {"行军宝箱", "轻便", "学识达到 1 级", "赢得一场战斗", "上期排名", "附件",
                                     "船夫", "花费 500 抽奖", "今天", "每小时"});
    });
}

// Tasks whose keys differ only after the # form one group. In x the finished b stands for the
// group although a has the lower sort, and in y the row c, which has no status, gives way to e.
// The finished b with 150 comes before d with 50, but still after e with 7.
TEST(PanelsTest, FinishedTasksComeFirstAndOneOfEachGroup)
{
    const JsonArray tasks(*Json::Parse(R"([
        {"id": "a", "key": "x#1", "sort": 60, "status": true},
        {"id": "b", "key": "x#2", "sort": 150, "status": true, "complete": true},
        {"id": "c", "key": "y", "sort": 1, "complete": true},
        {"id": "d", "key": "z", "sort": 50, "status": true},
        {"id": "e", "key": "y#1", "sort": 7, "status": true}])"));
    EXPECT_EQ(Members(TaskPanel::Arrange(tasks), "id"), "e b d ");
}

TEST(PanelsTest, TheMailListFollowsDeletionsThatOverlap)
{
    PlayFresh([] {
        ServedHub hub;
        hub.Ask("showMailPage");
        hub.Page().Click("showMailPage", 5);
        // Both deletions go out before the Sync, so the second is sent without waiting for the
        // answer to the first.
        hub.Page().Event("showMailPage", UIEvent::Del, 2);
        hub.Page().Event("showMailPage", UIEvent::Del, 9);
        hub.Sync();
        // Row 5 was selected and one of the two deleted letters stood above it, so the same letter
        // is now row 4.
        EXPECT_EQ(hub.At("emailList.index").ToInt(), 4);
        hub.Drag({280, 100}, {280, 700});
        hub.Sync();

        const Json mails = hub.Holdings()["Mails"];
        EXPECT_EQ(mails.Count(), 10u);
        // Ids are compared as one text, so a letter that is missing, doubled or out of place after
        // the drag is noticed.
        EXPECT_EQ(Members(hub.At("emailList.data"), "id"), Members(mails, "ID"));
        // Read is written as true or false, and the letter f occurs once in false and not in true.
        // The number of f is therefore the number of unread letters: "true false false " gives 2.
        EXPECT_EQ(hub.Badge("email"), std::ranges::count(Members(mails, "Read"), 'f'));
        EXPECT_TRUE(hub.At("emailList.end").ToBool());
    });
}

TEST(PanelsTest, ALetterComesIntoTheOpenMailBox)
{
    PlayFresh([] {
        // In this notation UTC-8 means eight hours ahead of UTC, which is why eight hours are
        // added to the expected time below. The C library takes the variable over in tzset.
        setenv("TZ", "UTC-8", 1);
        tzset();
        ServedHub hub;
        hub.Ask("showMailPage");
        hub.Page().Click("showMailPage", 5);
        // Without its opening bracket the old list can be put behind the new letter, and its
        // closing bracket ends the joined list. At least one old letter is needed, since the comma
        // is already written.
        const std::string old = hub.Holdings()["Mails"].Write().substr(1);
        hub.servers->Control("hold?player=player",
                             R"({"Mails": [{"ID": 500, "Title": "New", "Time": 1000}, )" + old + "}");
        // The push brings no letter, just the news of one, so the holdings must have been replaced
        // before it.
        hub.Push(0, 125, R"("message")");
        hub.Sync();
        EXPECT_EQ(hub.At("emailList.data.[0].title").ToText(), "New");
        const int64_t sent = Qel::Corvane::Client::FixTimestamp(1000);
        // The expected value is the corrected sending time plus 28800 seconds for the time zone,
        // with a minute of tolerance either way.
        EXPECT_NEAR(hub.At("emailList.data.[0].createTime").ToInt(), sent + 8 * 3600, 60) << "his own time";
        EXPECT_EQ(hub.At("emailList.data").Count(), 13u);
        // The new letter stands on top and moves the others down by one, so the selected letter
        // goes from row 5 to row 6.
        EXPECT_EQ(hub.At("emailList.index").ToInt(), 6);
    });
}

TEST(PanelsTest, TheOpenMailBoxHoldsWhatTheServerHas)
{
    PlayFresh([] {
        ServedHub hub;
        // Replaces the letters at the server by ids that fall from the newest to 1, so hold(3)
        // gives 3, 2, 1.
        const auto hold = [&hub](int newest) {
            const Json mails = Json::Array();
            for (int id = newest; id > 0; id--)
                mails.Append(Json::Object({{"ID", id}}));
            hub.servers->Control("hold?player=player", Json::Object({{"Mails", mails}}).Write());
        };
        hold(3);
        hub.Ask("showMailPage");
        EXPECT_TRUE(hub.At("emailList.end").ToBool());
        // Twelve newer letters come in while the box is open. The list must take them in and,
        // after the pull, reach down to id 1 without a gap or a repetition.
        hold(15);
        hub.Push(0, 125, R"("message")");
        hub.Sync();
        hub.Page().Event("showMailPage", UIEvent::PullUp);
        hub.Sync();
        EXPECT_EQ(Members(hub.At("emailList.data"), "id"), Members(hub.Holdings()["Mails"], "ID"));

        // Letters that were deleted though the answer was lost.
        hold(11);
        // With 11 letters left at the server, the ids 15 to 12 have to vanish from the open list
        // although no deletion was answered here.
        hub.Send(Qel::SystemMessage::Ids().RefreshUserData);
        hub.Sync();
        EXPECT_EQ(Members(hub.At("emailList.data"), "id"), Members(hub.Holdings()["Mails"], "ID"));
    });
}

TEST(PanelsTest, ALateReplyFillsOnlyItsOwnList)
{
    PlayFresh([] {
        ServedHub hub;
        // This pull concerns a ranking that has not been opened. Its reply arrives among the
        // others and must not leave a list behind.
        hub.Page().Event("showRankPage", UIEvent::PullUp, std::string("legion"));
        // Each page is asked for twice without a Sync, and the mail replies may come when the
        // ranking is already open. A reply that was added twice or to the wrong list would change
        // the counts below.
        for (const char* key : {"showMailPage", "showMailPage", "showRankPage", "showRankPage"})
            hub.Page().Click(key);
        hub.Sync();
        EXPECT_EQ(hub.At("emailList.data").Count(), 10u);
        EXPECT_EQ(hub.At("rankPlayer.data").Count(), 20u);
        EXPECT_TRUE(hub.At("rankLegion").IsNone());
    });
}

TEST(PanelsTest, AMailIsPlainTextAndABoxMayBeEmpty)
{
    PlayFresh([] {
        ServedHub hub;
        // The title and the content hold placeholders, markup and the look of a text key. They
        // come from outside the game's own texts, so they must appear letter by letter.
        const std::string title = "claim {0} <b>%s</b> " + std::string(200, 'W');
        std::string content = "language:claim";
        for (int line = 0; line < 60; line++)
            content += "\n{1:N} <color=red>";
        hub.servers->Control("hold?player=player", R"({"Mails": []})");
        hub.Ask("showMailPage");
        EXPECT_THAT(hub.Texts(), HasSubstr("No mail yet"));
        hub.Draw("mail-empty");
        hub.Back();

        const int32_t unread = hub.Badge("email");
        hub.servers->Control("mail?player=player",
                             Json::Object({{"Title", title}, {"Content", content}}).Write());
        hub.Sync();
        EXPECT_EQ(hub.Badge("email"), unread + 1);
        hub.Ask("showMailPage");
        hub.AskByText(title);
        // The bars separate the drawn texts, so having one on both sides proves that the content
        // is shown whole and with nothing added.
        EXPECT_THAT(hub.Texts(), HasSubstr("|" + content + "|"));
        hub.Draw("mail-long");
    });
}

TEST(PanelsTest, OffersThatAreLongDueAreAskedForNowAndThen)
{
    PlayFresh([] {
        const OnlineHub hub;
        // Counts the packets with exactly this data in the whole log so far. A frame can carry
        // several packets, hence the inner loop.
        const auto asked = [&hub] {
            int times = 0;
            for (const Json& frame : hub.servers->Log("kind=frame"))
                for (size_t i = 0; i < frame["details"]["packets"].Count(); i++)
                    times += frame["details"]["packets"][i]["data"].Write() == "[81]";
            return times;
        };
        hub.Use("showDealPage");
        // 25 rounds of two thirds of a second make about 17 seconds. Asking in each round would
        // give far more than the three requests expected below.
        for (int seconds = 0; seconds < 25; seconds++)
        {
            hub.Sync();
            hub.Wait(hub.second * 2 / 3);
        }
        EXPECT_TRUE(hub.Shows("New offers in")) << hub.Texts();
        EXPECT_EQ(asked(), 3);

        // The state is written directly, so the page is refreshed by hand. Without a time for the
        // next offers the countdown must disappear.
        hub.State("dealList").Set("nextRefresh", 0);
        hub.Page().RefreshUI();
        hub.Wait(hub.second);
        EXPECT_FALSE(hub.Shows("New offers in")) << hub.Texts();
    });
}

TEST(PanelsTest, ARefusedExchangeChangesNothing)
{
    PlayFresh([] {
        ServedHub hub;
        hub.Ask("showDealPage");
        const std::string offers = hub.At("dealList").Write();
        // The gold falls at the server while the page still shows the offer as it was, so the
        // trade is sent and refused there.
        hub.servers->Control("hold?player=player", R"({"Data": {"1": 5}})");
        hub.AskByText("Trade");
        EXPECT_EQ(hub.TakeToast(), "Error: refused");
        EXPECT_EQ(hub.At("dealList").Write(), offers);

        // What is left after this trade no longer pays for the third offer.
        hub.servers->Control("hold?player=player", R"({"Data": {"1": 2100}})");
        hub.AskByText("Trade");
        EXPECT_EQ(hub.TakeToast(), "Info: 兑换成功消息");
        // The blank in front comes from the first of the six rows, whose member gives an empty
        // text. The third row is the offer that has become too dear.
        EXPECT_EQ(Members(hub.At("dealList.list"), "satisfy"), " true false false true true ");
        hub.Draw("exchange-traded");
    });
}

TEST(PanelsTest, TheWheelTakesOneDrawAtATime)
{
    PlayFresh([] {
        ServedHub hub;
        hub.Ask("activityShowRaffle");
        const int32_t gold = hub.Gold();
        // Three draws are asked for before any reply can be handled. One of them may count, which
        // the gold and the current number show further down.
        for (const UIEvent event : {UIEvent::Click, UIEvent::Click, UIEvent::Free})
            hub.Page().Event("activityShowRaffle", event, std::string("raffle"));
        hub.Sync();
        // Going back does not leave the wheel while it turns; the player gets a message instead.
        hub.Back();
        EXPECT_EQ(hub.TakeToast(), "Info: 抽奖中");
        EXPECT_FALSE(hub.PlaceOfText("Draw for 500") || hub.PlaceOfText("Draw for free"));
        // Only the wheel tells the prize.
        EXPECT_EQ(hub.Gold(), gold);
        EXPECT_FALSE(hub.Shows("has won in the raffle"));
        hub.Draw("raffle-running");

        hub.Await([&] { return hub.Shows("+800"); });
        hub.Sync();
        // One draw costs 500 and the prize is 800, so the gold ends 300 higher. A second draw
        // would have cost another 500.
        EXPECT_EQ(hub.Gold(), gold - 500 + 800);
        EXPECT_EQ(hub.At("activity.raffleData.current").ToInt(), 1);
        hub.Choose("Take");
        hub.Back();
        EXPECT_FALSE(hub.At("activity.raffleShow").ToBool());
        // Opening the panel again must show the same prizes as before, so they are kept for
        // comparison.
        const std::string prizes = hub.At("activity.raffleData.activity.receive").Write();
        hub.Page().Click("activityShowRaffle");
        hub.Sync();
        EXPECT_EQ(hub.At("activity.raffleData.activity.receive").Write(), prizes);
        hub.Draw("raffle-again");
        hub.Back();
        // The news of the prize was held back while the wheel was turning; it appears once the
        // panel is left and is gone five seconds later.
        EXPECT_TRUE(hub.Shows("has won in the raffle"));
        hub.Wait(5 * hub.second);
        EXPECT_FALSE(hub.Shows("has won in the raffle"));
        hub.Page().Event("activityShowRaffle", UIEvent::Switch, std::string("raffle"));
        hub.Sync();
        EXPECT_TRUE(hub.At("activity.raffleShow").ToBool());
    });
}

TEST(PanelsTest, WhoeverSeeksARivalSeesItAcrossACutAndCanStop)
{
    PlayFresh([] {
        ServedHub hub;
        hub.Ask("showMapPage");
        hub.Choose("Watchtower Duel");
        hub.ClickText("Start");
        hub.AwaitText("Looking for a rival");
        hub.Draw("rival");
        hub.servers->Control("cut?server=game");
        // The second join is the one after the cut. The search must still be known then, so that
        // it can be shown and stopped.
        hub.AwaitServer([&] { return hub.Joins().size() == 2; });
        hub.AwaitUser();
        hub.Sync();
        EXPECT_GT(hub.State("rivalSince").ToInt(), 0);
        hub.AskByText("Stop looking");
        EXPECT_FALSE(hub.Shows("Looking for a rival"));
        // Stopping is the player's own wish and must not be reported to him as an error.
        EXPECT_EQ(hub.TakeToast(), "");
    });
}

TEST(PanelsTest, ANewLevelTellsItsSupplies)
{
    PlayFresh([] {
        ServedHub hub;
        hub.Page().Trigger(project::core::Component::CommonComponent::Event::Ids().UserLevelUp, 4);
        // The bars tie each number to the label before it, so exchanged numbers would be noticed.
        hub.AwaitText("Gold every hour|130|Crystals every day|26|");
        hub.Draw("new-level-online");
    });
}

TEST(PanelsTest, SuppliesAreRenewedOnlyWhileTheyAreShown)
{
    PlayFresh([] {
        ServedHub hub;
        hub.Ask("activityShowReward");
        hub.servers->Control("hold?player=player", R"({"SupplyTime": 0})");
        // The first wait shows that 63 seconds are enough for a renewal. The second one, after the
        // panel has been left, must not open it again.
        hub.Wait(63 * hub.second);
        hub.Sync();
        EXPECT_THAT(hub.Texts(), HasSubstr("5,760"));
        hub.Back();
        hub.Wait(63 * hub.second);
        hub.Sync();
        EXPECT_FALSE(hub.At("activity.rewardShow").ToBool());
    });
}

TEST(PanelsTest, ALateAnswerCoversNothingThatThePlayerHasTurnedTo)
{
    PlayFresh([] {
        const ServedHub hub;
        // Nothing is synced until the task page has been clicked, so the replies for the earlier
        // panels come after the player has left them.
        for (const char* key :
             {"showStorePage", "activityShowRaffle", "activityShowCheck", "activityShowReward"})
            hub.Page().Click(key);
        hub.Page().Click("showUserInfo", std::string("npc-1"));
        hub.Page().Click("showTaskPage");
        hub.Sync();
        for (const char* flag : {"storePage", "activity.raffleShow", "activity.checkShow",
                                 "activity.rewardShow", "modal.userInfo.userId"})
            EXPECT_FALSE(hub.At(flag).ToBool()) << flag;
        EXPECT_TRUE(hub.At("taskPage").ToBool());
    });
}

TEST(PanelsTest, RequestsShowAsTheyComeAndCountUntilTheyAreSeen)
{
    PlayFresh([] {
        const ServedHub hub;
        const auto ask = [&](const char* player, int times) {
            hub.servers->Control("player?player=player", Format(R"({"Invited": {"{0}": true}})", player));
            for (int i = 0; i < times; i++)
                hub.Push(0, 126, Format(R"("{0}")", player));
            hub.Sync();
        };
        // Two pushes about the same player are still one request.
        ask("npc-1", 2);
        EXPECT_EQ(hub.Badge("friend"), 1);
        hub.Page().Click("showFriend");
        hub.Page().Event("switchFriendTab", UIEvent::Select, std::string("apply"));
        hub.Sync();
        // The list of requests is open now, so the new one joins it at once and does not count as
        // unseen.
        ask("npc-2", 1);
        EXPECT_EQ(hub.At("friend.applyList").Count(), 2u);
        EXPECT_EQ(hub.Badge("friend"), 0);
    });
}

TEST(PanelsTest, ARequestThatSlipsUnderThePointerIsNotAnswered)
{
    PlayFresh([] {
        const ServedHub hub;
        // The null clears the earlier invitations first, so that a shorter set leaves just the
        // players named in it.
        const auto hold = [&](const char* invited) {
            for (const char* requests : {"null", invited})
                hub.servers->Control("player?player=player", Format(R"({"Invited": {0}})", requests));
            hub.Send(FriendComponentMessage::Ids().ApplyList);
        };
        hold(R"({"npc-1": true, "npc-2": true})");
        hub.Page().Click("showFriend");
        hub.Page().Event("switchFriendTab", UIEvent::Select, std::string("apply"));
        hub.Sync();
        hub.Wait(hub.second);
        const Vec2f place = *hub.PlaceOfControl("agreeFriend");
        EXPECT_TRUE(Pointer::IsMeant(place));
        hold(R"({"npc-2": true})");
        // The look must follow soon after the list has changed, because a second later the place
        // counts again. Until then a click could hit the request that has moved up.
        hub.AwaitServer([&] { return hub.At("friend.applyList").Count() == 1; });
        EXPECT_FALSE(Pointer::IsMeant(place));
        hub.Wait(hub.second);
        EXPECT_TRUE(Pointer::IsMeant(place));
    });
}

TEST(PanelsTest, UserTasksAndBadgesAreBackAfterACut)
{
    PlayFresh([] {
        ServedHub hub;
        EXPECT_EQ(hub.Badge("email"), 6);
        // The letter has no Read member and still counts as unread, so the badge falls from 6 to
        // 1. The finished battle gives the task badge its 1.
        hub.servers->Control("hold?player=player",
                             R"({"Data": {"1": 77}, "Deeds": {"battle": 1}, "Mails": [{}]})");
        hub.servers->Control("cut?server=game");
        // The three values are awaited together, since they need not come back at the same moment.
        hub.AwaitServer(
            [&] { return hub.Gold() == 77 && hub.Badge("task") == 1 && hub.Badge("email") == 1; });
        hub.AwaitText("|Win a battle|");
        EXPECT_FALSE(hub.At("common.isReconnect").ToBool());
    });
}
