/*
 * Lets several clients talk, befriend each other and form teams through one server, and checks
 * both what each of them receives and what it must not receive. The fixture brings Ada and Bo to
 * the hub on the same side and waits until each has the global channel; a scenario adds more
 * players where it needs them. Messages are checked in the chat state through Hear and Heard, or
 * on the screen through AwaitText. Where something must not arrive, a later message is awaited
 * first, so that the check does not come too early.
 */
#include "tests/online/scenarios/Battles.h"

namespace {

using testing::HasSubstr;
using testing::Not;

class SocialScenario : public Battles
{
protected:
    // The members ada and bo have initialisers, so both players exist before this body runs. All
    // click first and are awaited afterwards, which lets them enter side by side.
    SocialScenario()
    {
        for (const OnlinePlayer& player : players)
        {
            player.ClickText("Red");
            player.ClickText("March under red");
        }
        for (const OnlinePlayer& player : players)
            player.Await("state chat.channel", HasSubstr("global"));
    }

    // Looks into the received messages and not at the screen, so it also works while the message
    // page is closed.
    static void Hear(const OnlinePlayer& player, const std::string& text)
    {
        player.Await("state chat.data", HasSubstr(text));
    }
    // Of all channels, sorted.
    static std::vector<std::string> Heard(const OnlinePlayer& player)
    {
        // Duplicates are kept, so a text delivered twice fails an ElementsAre check. Sorting makes
        // the order of the channels irrelevant. The texts of the first scenario begin with a to e,
        // so their expected lists are already in sorted order.
        std::vector<std::string> texts;
        const Json channels = player.State("chat.data");
        for (size_t channel = 0; channel < channels.Count(); channel++)
            for (size_t i = 0; i < channels[channel].Count(); i++)
                texts.push_back(channels[channel][i]["content"].ToText());
        std::ranges::sort(texts);
        return texts;
    }

    const OnlinePlayer& ada = AddPlayer("Ada");
    const OnlinePlayer& bo = AddPlayer("Bo");
};

}

TEST_F(SocialScenario, EachTextReachesItsReadersOnce)
{
    const OnlinePlayer& cy = AddPlayer("Cy");
    cy.ClickText("Blue");
    cy.ClickText("March under blue");
    cy.Await("state chat.channel", HasSubstr("global"));
    Befriend(bo, ada, "Ada");
    Befriend(cy, ada, "Ada");

    // Holds a tag, a placeholder and Chinese characters, and must appear on the page just as it
    // was typed.
    const std::string greeting = "a <b>{0}</b> language:start 大家好";
    Open(ada, "showMessagePage", "messagePage");
    Say(ada, greeting);
    ada.AwaitText(greeting);
    bo.Await("state guide.badge.message-global", "1");
    Hear(cy, "大家好");

    for (const OnlinePlayer* player : {&bo, &cy})
    {
        Open(*player, "showMessagePage", "messagePage");
        Choose(*player, "click switchChatTab 1", "chat.chooseTab", "friend");
        player->Await("state chat.channel", HasSubstr("friend:"));
    }
    Choose(ada, "click switchChatTab 1", "chat.chooseTab", "friend");
    // The channel name is taken from Bo, so choosing his entry has to lead Ada to the very channel
    // he writes in.
    const std::string withBo = bo.Ask("state chat.channel");
    Choose(ada, "clicktext Bo", "chat.channel", withBo);
    Say(ada, "b to Bo");
    bo.AwaitText("b to Bo");
    Say(bo, "c to Ada");
    ada.AwaitText("c to Ada");

    // Ada has her talk with Bo open. The text from Cy may raise the unread count of his entry, but
    // must neither switch her channel nor show on her page.
    Say(cy, "d from Cy");
    ada.Await("state chat.friendList.[0].unread", "1");
    EXPECT_EQ(ada.Ask("state chat.channel"), withBo);
    EXPECT_THAT(ada.Ask("texts"), Not(HasSubstr("d from Cy")));
    Picture(ada, "messages");

    // The server relays in order, so whatever was sent astray has arrived before this.
    Choose(ada, "click switchChatTab 0", "chat.chooseTab", "global");
    Say(ada, "e the end");
    for (const OnlinePlayer& player : players)
    {
        Hear(player, "e the end");
        // What players write to each other must not end up in the log.
        EXPECT_EQ(player.Ask("log e the end"), "0");
    }
    // Ada is in both friendships and has all five texts. Bo lacks d, and Cy lacks b and c, because
    // those went between Ada and the other friend.
    EXPECT_THAT(Heard(ada), testing::ElementsAre(greeting, "b to Bo", "c to Ada", "d from Cy", "e the end"));
    EXPECT_THAT(Heard(bo), testing::ElementsAre(greeting, "b to Bo", "c to Ada", "e the end"));
    EXPECT_THAT(Heard(cy), testing::ElementsAre(greeting, "d from Cy", "e the end"));
}

TEST_F(SocialScenario, FriendsFormATeamAndOneIsKicked)
{
    Befriend(bo, ada, "Ada");
    Picture(ada, "alone");
    Open(ada, "showInvite", "modal.inviteShow");
    ada.AwaitText("Online");
    Picture(ada, "invite");
    ada.Click("teamInvite");
    ada.Await("state team.isSolo", "false");
    Close(ada, "modal.inviteShow");
    bo.AwaitText("Join a team?");
    // Index 1 of the team list holds the other member on both sides: Bo finds Ada there, and Ada
    // finds Bo. After the kick it is an empty object.
    Choose(bo, "clicktext Join", "team.list.[1].nickName", "Ada");
    ada.Await("state team.list.[1].nickName", HasSubstr("Bo"));
    EXPECT_FALSE(ada.State("team.isAllReady").ToBool());

    bo.ClickUntil("teamReady", "state team.isReady", "true");
    ada.AwaitText("All ready");
    Open(bo, "showChat", "modal.chatShow");
    Say(bo, "North ford again?", "sendModalMessage");
    // The unread count has to reach 1 before Ada opens the chat, or the 0 checked afterwards would
    // say nothing.
    ada.Await("state chat.modalUnread", "1");
    Open(ada, "showChat", "modal.chatShow");
    ada.AwaitText("North ford again?");
    EXPECT_EQ(ada.Ask("state chat.modalUnread"), "0");
    Picture(ada, "team");

    ada.Click("teamKick");
    ada.AwaitText("Remove from your team?");
    ada.Press("Remove");
    ada.Await("state team.list.[1]", "{}");
    ada.AwaitText("|Waiting|");
    bo.Await("state team.isSolo", "true");
    bo.Await("state modal.chatShow", "false");
    Open(bo, "showInvite", "modal.inviteShow");
    bo.AwaitText("Online");
}

TEST_F(SocialScenario, FriendsWhoInviteEachOtherAreTogether)
{
    Befriend(bo, ada, "Ada");
    for (const OnlinePlayer& player : players)
    {
        Open(player, "showInvite", "modal.inviteShow");
        player.AwaitText("Online");
    }
    // The lists do not tell yet that the other is in a team.
    servers.Control("deny?namespace=127&code=3");
    ada.Click("teamInvite");
    bo.AwaitText("Join a team?");
    bo.Press("Decline");
    bo.Click("teamInvite");
    ada.AwaitText("Join a team?");
    // Cuts off the five characters of "team:", so "team:abc" gives "abc". The invitation pushed
    // next carries the bare id. With it Bo has a question open again while Ada still has hers.
    const std::string team = ada.Ask("state chat.teamChannel").substr(std::string("team:").size());
    servers.Control("push?player=Bo&namespace=1&event=127", Json::Array({"Ada", team}).Write());
    bo.AwaitText("Join a team?");
    servers.Control("clear");

    // Both in one moment.
    bo.Ask("settle");
    for (const OnlinePlayer& player : players)
        player.ClickText("Join");
    ada.Await("state team.list.[1].nickName", "Bo");
    bo.Await("state team.list.[1].nickName", "Ada");

    // Into a team that has gone.
    const auto joins = [this] {
        return CountPackets(3, [](const Json& packet) { return packet["type"].ToText() == "connect"; });
    };
    // The count is taken before the push, since only the increase matters. Two more connects are
    // expected: one into the team that has gone, and one back into the team with Bo.
    const size_t before = joins();
    servers.Control("push?player=Ada&namespace=1&event=127", R"(["npc-1", "gone"])");
    ada.AwaitText("Join a team?");
    ada.Press("Join");
    WaitUntil("the way back", [&] { return joins() >= before + 2; });
    ada.Await("state team.list.[1].nickName", "Bo");
    bo.Await("state team.list.[1].nickName", "Ada");
}

TEST_F(SocialScenario, NobodyWaitsForAName)
{
    // They have never heard of each other.
    servers.Control("player?player=Ada", R"({"Friends": {"Bo": true}})");
    servers.Control("player?player=Bo", R"({"Friends": {"Ada": true}})");
    servers.Control("deny?namespace=127&code=1");
    Open(ada, "showInvite", "modal.inviteShow");
    ada.AwaitText("Online");
    servers.Control("deny?namespace=127&code=3"); // his friends' records hold names too
    ada.Click("teamInvite");
    Close(ada, "modal.inviteShow");
    bo.AwaitText("Nameless asks you to fight side by side.");
    Choose(bo, "clicktext Join", "team.isSolo", "false");
    // Names are still denied, so the member is recognised by his id. After "clear" both the list
    // and the message already on screen must change from Nameless to Bo.
    ada.Await("state team.list.[1].userId", "Bo");
    Open(bo, "showChat", "modal.chatShow");
    Say(bo, "North ford again?", "sendModalMessage");
    Open(ada, "showChat", "modal.chatShow");
    ada.AwaitText("North ford again?|Nameless|");
    Picture(ada, "nameless");
    servers.Control("clear");
    ada.Await("state team.list.[1].nickName", "Bo");
    ada.AwaitText("North ford again?|Bo|");
}

TEST_F(SocialScenario, TheNextPlayerAtAMachineHearsNothingOfTheLast)
{
    const OnlinePlayer& guest = AddPlayer("guest", SignIn::ByHand);
    JoinAsGuest(guest, "Maren", "Red");
    Befriend(bo, guest, "Maren");
    for (const OnlinePlayer* player : {&guest, &bo})
    {
        Open(*player, "showMessagePage", "messagePage");
        Choose(*player, "click switchChatTab 1", "chat.chooseTab", "friend");
        player->Await("state chat.channel", "friend:Bo+guest-1");
    }
    Say(guest, "secret to Bo");
    Hear(bo, "secret to Bo");
    // With the page closed, the next two texts count as unread. Both badges are awaited before the
    // sign-out, so that there is something which could be left behind.
    Close(guest, "messagePage");
    Say(bo, "secret unread");
    Open(ada, "showMessagePage", "messagePage");
    Say(ada, "an old one for all");
    guest.Await("state guide.badge.message-friend-Bo+guest-1", "1");
    Hear(guest, "an old one for all");
    guest.Await("state guide.badge.message-global", "1");
    SignOut(guest);

    JoinAsGuest(guest, "Tansy", "Blue");
    guest.Await("state chat.channel", HasSubstr("global"));
    // This goes to the channel of the former guest, ahead of the text for all. Once "hello all"
    // has arrived, a secret sent astray would have arrived too.
    Say(bo, "secret to nobody");
    Choose(bo, "click switchChatTab 0", "chat.chooseTab", "global");
    Say(bo, "hello all");
    Hear(guest, "hello all");
    // Maren left a badge of 1, which would make this 2 if it were kept.
    EXPECT_EQ(guest.Ask("state guide.badge.message-global"), "1");
    EXPECT_THAT(Heard(guest), testing::ElementsAre("hello all"));

    Open(guest, "showMessagePage", "messagePage");
    Choose(guest, "click switchChatTab 1", "chat.chooseTab", "friend");
    guest.Await("state chat.friendList", "[]");
    Close(guest, "messagePage");
    Open(guest, "showFriend", "modal.friendShow");
    guest.Await("state friend.friendList", "[]");
    for (const char* trace : {"secret", "Maren", "guest-1"})
        EXPECT_THAT(guest.Ask("state") + guest.Ask("texts"), Not(HasSubstr(trace)));
}

TEST_F(SocialScenario, TalkOutlastsABattle)
{
    Befriend(bo, ada, "Ada");
    Join(ada, Endless);
    AwaitBattle(ada, "PVE");
    Open(bo, "showMessagePage", "messagePage");
    Choose(bo, "click switchChatTab 1", "chat.chooseTab", "friend");
    bo.Await("state chat.channel", "friend:Ada+Bo");
    Say(bo, "see you later");
    Hear(ada, "see you later");
    // The text came during the battle. Both it and its badge must outlast the change of scene back
    // to Main.
    LeaveByQuestion(ada);
    AwaitCoverGone(ada, "Main");
    ada.Await("state guide.badge.message-friend-Ada+Bo", "1");
    Hear(ada, "see you later");
}
