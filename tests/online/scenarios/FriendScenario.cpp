/*
 * Checks what one friend's screen tells about the other: first names, chat and whereabouts, then a
 * team whose member crashes. In the first test Ada's message page stays open from the chat on, so
 * renames, battles and the loss of the connection must all reach a page already shown. Most texts
 * are literal English, so the environment must not choose Chinese.
 */
#include "tests/online/scenarios/Battles.h"

using testing::HasSubstr;

// Whatever he does, the other one reads it.
TEST_F(Battles, AFriendIsShownAsHeIs)
{
    const OnlinePlayer& ada = AddPlayer("Ada");
    const OnlinePlayer& bo = AddPlayer("Bo");
    for (const OnlinePlayer& player : players)
        TakeSide(player);
    for (const auto& [player, name] : {std::pair(&ada, "Bo"), std::pair(&bo, "Ada")})
    {
        AwaitCoverGone(*player, "Main");
        AskForFriendship(*player, name);
        Close(*player, "modal.userInfo.userId");
        Close(*player, "rankPage");
    }
    for (const OnlinePlayer& player : players)
    {
        Open(player, "showFriend", "modal.friendShow");
        Choose(player, "click switchFriendTab 1", "friend.chooseTab", "apply");
        player.AwaitText("Accept");
    }
    // Both have asked, and one acceptance settles both requests: Ada's own list must empty without
    // a click of hers.
    bo.Click("agreeFriend");
    ada.Await("state friend.applyList", "[]");
    for (const OnlinePlayer& player : players)
    {
        Close(player, "modal.friendShow");
        Open(player, "showMessagePage", "messagePage");
        Choose(player, "click switchChatTab 1", "chat.chooseTab", "friend");
        player.Await("state chat.channel", "friend:Ada+Bo");
    }
    Say(bo, "Hold the road");
    ada.AwaitText("Hold the road|Bo|");
    Picture(ada, "online");

    Close(bo, "messagePage");
    Rename(bo, "Bodo");
    // The message was sent under the old name; the line already on Ada's page must change with the
    // rename.
    ada.AwaitText("Hold the road|Bodo|");
    Join(bo, Endless);
    AwaitBattle(bo, "PVE");
    ada.AwaitText("Bodo|In battle");
    Open(bo, "showChat", "modal.chatShow");
    bo.AwaitText("Battle chat");
    Picture(bo, "battle");
    Choose(bo, "click showChat 3", "modal.chatShow", "false"); // its cross
    LeaveByQuestion(bo);
    ada.AwaitText("Bodo|Online");

    AwaitCoverGone(bo, "Main");
    Rename(bo, "Bodo the Bold");
    Open(bo, "showInvite", "modal.inviteShow");
    bo.Click("teamInvite");
    ada.AwaitText("Bodo the Bold asks you to fight side by side.");
    ada.Press("Decline");
    // Kill is not const and bo is a const reference, so he is reached as the last player added.
    players.back().Kill();
    ada.AwaitText("Bodo the Bold|Offline");
    ada.AwaitText("Your friend is offline");
    Picture(ada, "offline");
}

TEST_F(Battles, ACaptainWaitsForAFriendWhoseGameHasCrashed)
{
    const OnlinePlayer& ada = AddPlayer("ada");
    OnlinePlayer& bob = AddPlayer("bob");
    FormTeam(ada, bob);
    ada.AwaitText("All ready");

    bob.Kill();
    ada.AwaitText("bob|Offline|");
    // The crash takes back the readiness he had above, so the start below is refused.
    ada.AwaitText("|Waiting|");
    Picture(ada, "team");
    Open(ada, "showMapPage", "mapPage");
    Choose(ada, "clicktext " + Word("mapHoldTheFields"), "chooseIndex", std::to_string(Pve));
    ada.Press("Start");
    ada.AwaitText("bob is not ready yet");
    Close(ada, "mapPage");

    ada.Click("teamKick");
    ada.Press("Remove");
    ada.Await("state team.list.[1]", "{}");
}
