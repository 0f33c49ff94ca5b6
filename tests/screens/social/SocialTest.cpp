/*
 * Checks the chat, team and room components on a bare page, with messages sent by the test in
 * place of the program. The fixture opens a program without a display, makes "me" the player and
 * adds the common component, which the team and the room use for questions and short messages. A
 * test adds a component, notes the events it is interested in, sends messages or clicks, and then
 * compares the component's state and the noted text. Questions are answered through the showModal
 * event.
 */
#include "engine/base/Clock.h"
#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/core/messages/SystemEvent.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/shell/Game.h"
#include "framework/shell/Program.h"
#include "framework/ui/texts/LocalText.h"
#include "screens/dialogs/CommonComponent.h"
#include "screens/social/ChatComponent.h"
#include "screens/social/RoomComponent.h"
#include "screens/social/TeamComponent.h"
#include "tests/framework/client/StandIn.h"
#include "tests/support/TestFolder.h"

#include <gmock/gmock.h>

using namespace Qel;
using namespace project::core::Component;

namespace {

// The components on a page without a scene, whose events are noted instead of carried out.
class SocialTest : public testing::Test
{
protected:
    SocialTest() { Corvane::Logic::AuthConnect::Player()->SetUserId("me"); }
    // The page is destroyed in the body, while the program, the game and the noted text still
    // exist. The handlers from Note write to that text.
    ~SocialTest() override { page.Destroy(); }

    // Registers one handler for each kind of argument, so the noted text also tells how the event
    // was raised: "order " without an argument, "join:t " with a text, and the name followed
    // directly by the JSON for an object. An event with another kind of argument, such as a bool,
    // needs a handler of its own.
    void Note(SystemValue event, const std::string& name)
    {
        page.On(event, [this, name] { raised += name + " "; });
        page.On(event, [this, name](const std::string& text) { raised += name + ":" + text + " "; });
        page.On(event, [this, name](const Json& json) { raised += name + json.Write() + " "; });
    }
    // Returns the noted events and forgets them, so each check covers what has happened since the
    // last call. A test that wants to look without forgetting reads the field itself.
    std::string Raised() { return std::exchange(raised, ""); }
    void Send(SystemValue message, std::string_view json) { page.Send(message, *Json::Parse(json)); }
    // One step is a frame of the program and then an update of the page, so that what the frame
    // delivers can reach the components.
    bool RunUntil(const std::function<bool()>& condition)
    {
        return PumpUntil([this] { program->RunFrame(), page.Update(); }, condition);
    }

    // The order of these fields matters: the program needs the folder and the common component
    // needs the page. They are destroyed in reverse, so the folder outlasts the program.
    const TestFolder data;
    const std::unique_ptr<Program> program = *Program::Open({.display = Program::Display::None,
                                                             .seed = 1,
                                                             .data = data.Path(),
                                                             .packaged = BUILD_FOLDER "/packaged"});
    const SystemMessage& messages = SystemMessage::Ids();
    const SystemEvent& events = SystemEvent::Ids();
    // The comma makes Init run before the single game is looked up.
    Game& root = (Game::Init(), *Game::single);
    BasePage page;
    CommonComponent& common = PagePanel::Add<CommonComponent>(page);
    std::string raised;
};

}

TEST_F(SocialTest, AMessageFromAnotherFriendLeavesTheOpenConversation)
{
    const Json chat = PagePanel::Add<ChatComponent>(page).State();
    Note(events.SendChat, "send");
    Note(events.GetUpdateFriendChat, "order");
    chat.Set("friendList",
             *Json::Parse(R"([{"userId": "a", "connectId": "1"}, {"userId": "b", "connectId": "2"},
                                            {"userId": "c", "connectId": "3"}])"));
    page.Send(ChatComponent::Message::Ids().Open);
    // The public tab is open here, so news from b must not switch the channel to his.
    Send(messages.UpdateFriendChat, R"([{"openId": "nobody"}, {"openId": "b"}])");
    EXPECT_NE(chat["channel"].ToText(), "friend:2") << "not on the public tab";

    page.Send(ChatComponent::Message::Ids().ToFriend, "a");
    // Messages name a channel with a comma, while the state and the sent events use a colon.
    Send(messages.UnReadNumberChat, R"({"channel": "friend,3"})");
    EXPECT_EQ(Raised(), "order ");
    Send(messages.UpdateFriendChat, R"([{"openId": "c"}, {"openId": "b"}])");
    // The friends with news move to the front as c, b, and a goes from 0 to 2. The index has to
    // follow him, or the next message would go to c.
    EXPECT_EQ(chat["friendIndex"].ToInt(), 2);

    const Log::Capture log;
    page.Change("sendMessage", std::string("secret"));
    page.Click("sendMessage");
    EXPECT_EQ(Raised(), R"(send{"channel":"friend:1","content":"secret"} )");
    EXPECT_EQ(log.Count("secret"), 0u);

    // There are three friends, so 9 points to nobody and the click that follows must not send
    // anything.
    page.Click("selectFriend", int32_t(9));
    page.Click("sendMessage");
    EXPECT_EQ(Raised(), "") << "there is no such friend";
}

TEST_F(SocialTest, WhatWasWrittenToAFriendWhoHasGoneIsForNobodyElse)
{
    const Json chat = PagePanel::Add<ChatComponent>(page).State();
    // Replaces the friends, lets the component take the change in through an empty update, and
    // returns the draft that is left in the input.
    const auto refresh = [&](std::string_view friends) {
        chat.Set("friendList", *Json::Parse(friends));
        Send(messages.UpdateFriendChat, "[]");
        return chat["content"].ToText();
    };
    const std::string a = R"({"userId": "a", "connectId": "1"})", b = R"({"userId": "b", "connectId": "2"})";
    refresh("[" + a + "]");
    page.Send(ChatComponent::Message::Ids().ToFriend, "a");
    page.Change("sendMessage", std::string("to a"));
    chat.Set("friendList", Json()); // as after a cut
    // The tabs are changed while there is no list of friends. The draft and its receiver must
    // survive this, since a is in the next list again.
    for (const char* tab : {"global", "friend"})
        page.Click("switchChatTab", std::string(tab));
    // Now b stands first, where a stood before. The draft belongs to the person and not to the
    // position.
    EXPECT_EQ(refresh("[" + b + "," + a + "]"), "to a");
    EXPECT_EQ(chat["channel"].ToText(), "friend:1");
    // With a gone the draft is dropped; otherwise it would be sent to b.
    EXPECT_EQ(refresh("[" + b + "]"), "");

    page.Click("switchChatTab", std::string("global"));
    page.Change("sendMessage", std::string("to all"));
    page.Click("switchChatTab", std::string("friend"));
    // This draft was begun on the public tab and not for a certain friend, so a change in the list
    // leaves it alone.
    EXPECT_EQ(refresh("[" + a + "]"), "to all");
}

TEST_F(SocialTest, AnEndlessTalkKeepsItsNewestMessages)
{
    const Json chat = PagePanel::Add<ChatComponent>(page).State();
    for (int i = 1; i <= 300; i++)
        page.Send(messages.ReceiveChat, Json::Object({{"channel", "team:1"}, {"content", i}}));
    const Json kept = chat["data"]["team:1"];
    EXPECT_EQ(kept.Count(), 200u);
    // Of 300 messages the last 200 stay, which are the numbers 101 to 300.
    EXPECT_EQ(kept[0]["content"].ToInt(), 101);
}

TEST_F(SocialTest, TheTalkOfATeamIsMarkedWhateverItsName)
{
    const Json chat = PagePanel::Add<ChatComponent>(page).State();
    const Log::Capture log;
    // The name contains the colon that also parts the kind from the name in a channel. It must be
    // kept whole, so that the news for this team counts and the news for the other one does not.
    page.Send(ChatComponent::Message::Ids().JoinTeam, "a:b");
    Send(messages.ConnectChatSuccess, R"({"channel": "team,a:b", "number": 0})");
    Send(messages.UnReadNumberChat, R"({"channel": "team,other"})");
    Send(messages.UnReadNumberChat, R"({"channel": "team,a:b"})");
    EXPECT_EQ(chat["modalUnread"].ToInt(), 1);
    EXPECT_EQ(log.Count("a:b"), 0u) << "whoever reads it could join";
}

TEST_F(SocialTest, TheTeamShowsItsMembersAndWhetherAllAreReady)
{
    const Json team = PagePanel::Add<TeamComponent>(page, common).State();
    // Writes the three slots, each closed by a comma, and then the flags that are set. "me,,b,
    // isCaptain" means that the middle slot is free and that the player leads the team.
    const auto shown = [&team] {
        std::string text;
        for (size_t slot = 0; slot < 3; slot++)
            text += team["list"].At(slot)["userId"].ToText() + ",";
        for (const char* flag : {"isSolo", "isCaptain", "isAllReady", "isWaiting"})
            text += team[flag].ToBool() ? Format(" {0}", flag) : "";
        return text;
    };
    Note(events.TeamCreate, "create");
    Note(events.TeamInvite, "invite");
    // There is no team yet, so it is created first and the invited player travels in the text of
    // that request. The invitation goes out when the text comes back. The id has a dash of its
    // own, so just the front part may be cut off.
    page.Click("teamInvite", std::string("a-1"));
    page.Send(messages.TeamCreate, "Invite-a-1");
    EXPECT_EQ(Raised(), "create:Invite-a-1 invite:a-1 ");

    // Each step builds on the state left by those before it. A second join of a changes nothing
    // and c finds no free slot. When a is removed, b keeps his slot, and his readiness is then
    // enough, as a captain need not report his own. A ready member who is offline still has to be
    // waited for.
    const std::tuple<SystemValue, const char*, const char*> steps[] = {
        {messages.TeamJoinPlayer, R"({"userId": "me", "isMaster": true})",
         "me,,, isCaptain isAllReady isWaiting"},
        {messages.TeamJoinPlayer, R"({"userId": "a"})", "me,a,, isCaptain isWaiting"},
        {messages.TeamJoinPlayer, R"({"userId": "a"})", "me,a,, isCaptain isWaiting"},
        {messages.TeamJoinPlayer, R"({"userId": "b"})", "me,a,b, isCaptain isWaiting"},
        {messages.TeamJoinPlayer, R"({"userId": "c"})", "me,a,b, isCaptain isWaiting"},
        {messages.TeamReadyPlayer, R"({"userId": "b", "isReady": true})", "me,a,b, isCaptain isWaiting"},
        {messages.TeamKickPlayer, R"({"userId": "a"})", "me,,b, isCaptain isAllReady"},
        {messages.TeamReadyPlayer, R"({"userId": "b", "isReady": true, "online": false})",
         "me,,b, isCaptain isAllReady isWaiting"},
        {messages.TeamReadyPlayer, R"({"userId": "b", "isReady": true, "online": true})",
         "me,,b, isCaptain isAllReady"},
        {messages.TeamChangeInfoPlayer, R"({"userId": "me"})", "me,,b, isAllReady"},
        {messages.TeamLeavePlayer, R"({"userId": "b"})", "me,,, isWaiting"},
        {messages.TeamChangeInfoPlayer, R"({"userId": "me", "isMaster": true})",
         "me,,, isCaptain isAllReady isWaiting"}};
    for (const auto& [message, member, expected] : steps)
    {
        Send(message, member);
        EXPECT_EQ(shown(), expected) << member;
    }
    Send(messages.TeamReadyPlayer, R"({"userId": "me", "isReady": true})");
    Send(messages.TeamKickPlayer, R"({"userId": "me"})");
    EXPECT_EQ(common.State()["toastText"].ToText(), "teamKicked");
    // Leaving resets the own readiness as well. It also sets isSolo, which was missing in the
    // steps above even when the player stood alone in the list.
    page.Send(messages.TeamLeave);
    EXPECT_FALSE(team["list"].At(0)["isReady"].ToBool());
    EXPECT_EQ(shown(), "me,,, isSolo isCaptain isAllReady isWaiting");
}

TEST_F(SocialTest, AnInvitationWaitsForTheEndOfABattle)
{
    BasePage battle;
    TeamComponent::KeepInvitations(battle);
    // The token names the player for whom the invitation was kept. The loop ends with "me", so
    // that the right player is set when the battle is over.
    for (const char* player : {"other", "me"})
    {
        Corvane::Logic::AuthConnect::Player()->SetUserId(player);
        battle.Send(messages.SceneInvitedTeam, Json::Object({{"user_id", "a"}, {"token", player}}));
    }
    // The battle page is gone before the team component exists, so the invitation must be kept
    // outside both. Only the one for the present player may be shown.
    battle.Destroy();
    PagePanel::Add<TeamComponent>(page, common);
    Note(events.TeamJoinPlayer, "join");
    EXPECT_TRUE(RunUntil([this] { return common.State()["modalShow"].ToBool(); }));
    page.Event("showModal", UIEvent::Confirm);
    EXPECT_EQ(Raised(), "join:me ");
}

TEST_F(SocialTest, WhoGoesOnInvitingIsHeardEverMoreSeldom)
{
    PagePanel::Add<TeamComponent>(page, common);
    Clock::SetStep(1);
    // In which second after the first invitation the player is asked, when he always declines.
    int second = 0;
    // Sends one invitation in each round, notes the round if the question is open, and declines.
    // The count of seconds lives outside, so a later call continues where the last one stopped.
    const auto inviteUntil = [&](int end, const char* inviter) {
        std::string asked;
        for (; second < end; second++)
        {
            page.Send(messages.SceneInvitedTeam, Json::Object({{"user_id", inviter}, {"token", "t"}}));
            program->RunFrame();
            page.Update();
            if (common.State()["modalShow"].ToBool())
                asked += std::to_string(second) + " ";
            page.Event("showModal", UIEvent::Cancel);
        }
        return asked;
    };
    // The gaps are 1, 31 and 61 seconds, so after the second refusal the pause grows by 30 each
    // time.
    EXPECT_EQ(inviteUntil(100, "a"), "0 1 32 93 ");
    // The pauses are kept for each inviter, so b is heard at once although a is still being held
    // back.
    EXPECT_EQ(inviteUntil(101, "b"), "100 ");
    // Nobody invites during these frames. After such a silence a starts afresh and is heard twice
    // in a row, as at the beginning.
    for (; second < 250; second++)
        program->RunFrame();
    EXPECT_EQ(inviteUntil(253, "a"), "250 251 ") << "he has been quiet";
    // The step is a setting of the clock itself and not of this fixture, so it has to be put back
    // for the tests that follow.
    Clock::SetStep(0);
}

TEST_F(SocialTest, ANameIsNoTextOfTheGameAndLeavesRoom)
{
    PagePanel::Add<TeamComponent>(page, common);
    Localization::Instance().Refresh("English");
    // The name starts like the key of a text of the game and is far too long for a question. It
    // must be neither replaced by that text nor shown in full.
    const std::string name = "leaveTeamAlone:" + std::string(1000, 'W');
    page.Send(messages.TeamJoinPlayer, Json::Object({{"userId", "a"}, {"nickName", name}}));
    page.Click("teamKick", std::string("a"));
    const std::string question = common.State()["modalDesc"].ToText();
    EXPECT_THAT(question,
                testing::AllOf(testing::StartsWith("leaveTeamAlone"), testing::SizeIs(testing::Lt(100))));
    // An empty result means that the question as a whole is not taken for a key either.
    EXPECT_EQ(LookUp(question, TextGroup::Language), "");
}

TEST_F(SocialTest, OneOfTwoWhoInviteEachOtherLetsTheOtherCome)
{
    PagePanel::Add<TeamComponent>(page, common);
    Note(events.TeamJoinPlayer, "join");
    // Lets the inviter ask, waits for the question and confirms it. The token is the inviter's id,
    // so the noted join tells whose team is meant.
    const auto agree = [&](const char* inviter) {
        page.Send(messages.SceneInvitedTeam, Json::Object({{"user_id", inviter}, {"token", inviter}}));
        EXPECT_TRUE(RunUntil([this] { return common.State()["modalShow"].ToBool(); }));
        page.Event("showModal", UIEvent::Confirm);
    };
    page.Send(messages.TeamCreate, "");
    // The ids decide who moves: "me" comes after "a" in the alphabet and goes at once, but before
    // "z" and therefore waits for him first. Of two players who invite each other, just one sets
    // out immediately.
    agree("a");
    EXPECT_EQ(Raised(), "join:a ");
    agree("z");
    // The field is read directly here, so that nothing is lost for the wait on the next line.
    EXPECT_EQ(raised, "");
    EXPECT_TRUE(RunUntil([this] { return !raised.empty(); })) << "he does not come";
    EXPECT_EQ(Raised(), "join:z ");

    // Once a is in the player's own team, agreeing to his invitation must not lead the player away
    // from it.
    Send(messages.TeamJoinPlayer, R"({"userId": "a"})");
    agree("a");
    EXPECT_EQ(Raised(), "") << "he has come first";
}

TEST_F(SocialTest, OtherPartsOfAPageDriveTheTeam)
{
    TeamComponent& component = PagePanel::Add<TeamComponent>(page, common);
    const auto& drive = TeamComponent::Message::Ids();
    const auto& tell = TeamComponent::Event::Ids();
    Note(events.TeamCreate, "create");
    Note(events.TeamJoinPlayer, "join");
    Note(events.TeamReadyPlayer, "ready");
    Note(events.TeamLeavePlayer, "leave");
    Note(tell.JoinTeam, "joined");
    Note(tell.UpdateTeam, "team");
    // The player is still alone, so this raises no leave event, and the noted text begins with the
    // creation.
    page.Send(drive.Out);
    page.Send(drive.Open);
    page.Send(drive.Join, "t");
    page.Send(messages.TeamConnectSuccess, "t");
    EXPECT_EQ(Raised(), "create:Open join:t joined ") << "nobody leaves a team of one";

    Send(messages.TeamJoinPlayer, R"({"userId": "a"})");
    Send(messages.TeamChangeInfo, R"({"recruit": true})");
    EXPECT_EQ(Raised(), R"(team{"recruit":true,"solo":false,"ok":false} )");
    // With a team in place, three of these six messages raise a noted event: Ready, Cancel and
    // Out. In, Open and Close must not create a second team or end this one.
    for (const SystemValue message :
         {drive.In, drive.Open, drive.Close, drive.Ready, drive.Cancel, drive.Out})
        page.Send(message);
    EXPECT_EQ(Raised(), R"(ready{"status":true} ready{"status":false} leave )");
    // The buttons for readiness act like the messages, but the one for leaving asks first. The
    // message Out above left without a question.
    for (const char* key : {"teamReady", "teamUnReady", "teamLeave"})
        page.Click(key);
    EXPECT_EQ(Raised(), R"(ready{"status":true} ready{"status":false} )") << "he is asked before he leaves";
    EXPECT_EQ(common.State()["modalDesc"].ToText(), "leaveTeamHint");
    page.Event("showModal", UIEvent::Confirm);
    EXPECT_EQ(Raised(), "leave ");
    // When the last other member has gone, the same button asks a different question.
    Send(messages.TeamLeavePlayer, R"({"userId": "a"})");
    page.Click("teamLeave");
    EXPECT_EQ(common.State()["modalDesc"].ToText(), "leaveTeamAlone");
    page.Event("showModal", UIEvent::Cancel);
    // Drops what the steps above have noted, so that the next check sees GoAlone alone.
    Raised();

    const auto go = [&] { component.GoAlone("goAloneHint", [this] { raised += "gone "; }); };
    go();
    EXPECT_EQ(Raised(), "gone ") << "a captain's team follows him";
    // The member is sent without isMaster, which takes the lead from the player. From here on
    // GoAlone has to ask him.
    Send(messages.TeamJoinPlayer, R"({"userId": "me"})");
    Raised();
    go();
    page.Event("showModal", UIEvent::Cancel);
    EXPECT_EQ(Raised(), "");
    go();
    page.Event("showModal", UIEvent::Confirm);
    // The readiness is withdrawn before the callback runs, so the team does not count on a player
    // who is elsewhere.
    EXPECT_EQ(Raised(), R"(ready{"status":false} gone )");
}

TEST_F(SocialTest, FriendshipsGoToTheProgramAndLessonsComeFirst)
{
    Note(events.InviteFriend, "invite");
    Note(events.ConfirmFriend, "confirm");
    Note(events.CancelFriend, "cancel");
    common.AddFriend("a");
    common.ConfirmFriend("b");
    common.CancelFriend("c");
    EXPECT_EQ(Raised(), "invite:a confirm:b cancel:c ");
    // The player of this fixture has not finished the lessons, so the check must hold him back.
    EXPECT_FALSE(common.CheckTeachOver());
}

TEST_F(SocialTest, TheWaitForARoomEndsWithTheLobby)
{
    const Json room = PagePanel::Add<RoomComponent>(page, common).State();
    // This event carries a bool, for which Note has no handler.
    page.On(events.SceneLeaveLobby, [this](bool) { raised += "leave "; });
    page.Send(messages.TeamJoinLobby, 2);
    EXPECT_TRUE(room["waitShow"].ToBool());
    // The wait was started by the team and not by the player, so its running out raises no event.
    // Closing it by hand does.
    page.Event("cancelOnline", UIEvent::TimeOut);
    EXPECT_EQ(Raised(), "") << "the captain asked for it";
    page.Event("cancelOnline", UIEvent::Close);
    EXPECT_EQ(Raised(), "leave ");
    page.Send(messages.TeamLeaveLobby);
    EXPECT_FALSE(room["waitShow"].ToBool());

    Send(messages.SceneJoinRoom, R"({"number": 2, "token": "t"})");
    Send(messages.RoomJoinPlayer, R"({"User_id": "other"})");
    Send(messages.RoomLeavePlayer, R"({"User_id": "other"})");
    // The list keeps three slots although the room is for two, and a player who leaves turns his
    // slot back into an empty object.
    EXPECT_EQ(room["list"].Write(), "[{},{},{}]");
}

TEST_F(SocialTest, ARoomCallsBackOnceWhenItIsComplete)
{
    RoomComponent& room = PagePanel::Add<RoomComponent>(page, common);
    Note(events.RoomJoin, "join");
    room.Join(2, "strait", 30, [this](int32_t people) { raised += Format("complete:{0} ", people); });
    // The refusal ends the wait but not the request: the room that follows still calls back.
    page.Send(messages.SceneJoinLobby, false);
    EXPECT_FALSE(room.State()["waitShow"].ToBool()) << "refused";

    Send(messages.SceneJoinRoom, R"({"number": 2, "token": "t"})");
    page.Send(messages.RoomJoin, true);
    Send(messages.RoomJoinPlayer, R"({"User_id": "me"})");
    // One of two players is in, so the callback must not have run yet.
    EXPECT_EQ(Raised(), "join:t ");
    Send(messages.RoomJoinPlayer, R"({"User_id": "other"})");
    // The same player is reported twice. He counts once, and the callback must not run a second
    // time.
    Send(messages.RoomJoinPlayer, R"({"User_id": "other"})");
    EXPECT_EQ(Raised(), "complete:2 ");
}
