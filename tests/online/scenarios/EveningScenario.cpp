/*
 * Plays one long evening with two clients, a player signed in by token and a guest, once in
 * English and once in Chinese. The fixture sets LC_ALL before the test body adds the players, and
 * Word reads the same variable at each call, so test and games speak one language. The test is a
 * single chain: friendship, team, battle, duel and chat each start from the state that earlier
 * steps have left, so no step can be moved or dropped alone.
 */
#include "tests/online/scenarios/Battles.h"

namespace {

using testing::HasSubstr;
using testing::Not;

// Two friends at two machines, in the language of the parameter.
class Evening : public Battles, public testing::WithParamInterface<const char*>
{
protected:
    Evening()
    {
        // The old value is copied into a string before setenv, which may invalidate the pointer
        // that getenv has returned.
        if (const char* before = std::getenv(variable))
            locale = before;
        setenv(variable, GetParam(), 1);
    }
    // A variable that was unset is unset again, not left empty: Word falls back to LANG only when
    // LC_ALL is missing.
    ~Evening() override { locale ? setenv(variable, locale->c_str(), 1) : unsetenv(variable); }

    // The invited one has the question on his screen, whatever he did before.
    void Invite(const OnlinePlayer& captain, const OnlinePlayer& guest, const std::string& name) const
    {
        captain.ClickUntil("showInvite", "state modal.inviteShow", "true");
        captain.Click("teamInvite");
        captain.Await("state common.toastText", "组队邀请消息");
        captain.Back("modal.inviteShow");
        guest.AwaitText(Format(Word("组队邀请描述"), name));
        guest.Press(Word("join"));
        captain.Await("state team.list.[1].userId", guest.Ask("state common.user.userId"));
        captain.AwaitText(Word("teamWaiting"));
        guest.Await("state team.isCaptain", "false");
    }
    static void GetReady(const OnlinePlayer& member, const OnlinePlayer& captain)
    {
        member.ClickUntil("teamReady", "state team.isReady", "true");
        captain.AwaitText(Word("teamAllReady"));
    }

private:
    static constexpr const char* variable = "LC_ALL";
    std::optional<std::string> locale;
};

}

TEST_P(Evening, TwoFriendsPlayOnAndOn)
{
    const OnlinePlayer& ada = AddPlayer("Ada");
    const OnlinePlayer& maren = AddPlayer("guest", SignIn::ByHand);
    TakeSide(ada);
    JoinAsGuest(maren, "Maren", "Blue");
    for (const OnlinePlayer& player : players)
        AwaitCoverGone(player, "Main");
    Befriend(maren, ada, "Ada");

    Invite(ada, maren, "Ada");
    // Her name is as old as this evening.
    maren.Await("state team.list.[0].nickName", "Maren");
    // Maren finds herself in row 0 of her own list while Ada finds her in row 1, so the new name
    // is awaited in different rows.
    Rename(maren, "Mira");
    maren.Await("state team.list.[0].nickName", "Mira");
    ada.Await("state team.list.[1].nickName", "Mira");
    ada.ClickUntil("showMapPage", "state mapPage", "true");
    Choose(ada, "clicktext " + Word("mapHoldTheFields"), "chooseIndex", std::to_string(Pve));
    // Maren is not ready yet, so this start is refused, and the refusal must already carry her new
    // name.
    ada.Press(Word("startBattle"));
    ada.AwaitText(Format(Word("memberNotReady"), "Mira"));
    GetReady(maren, ada);
    Picture(maren, "team");
    Join(ada, Pve);
    const std::string map = AwaitBattle(ada, "PVE");
    EXPECT_EQ(AwaitBattle(maren, "PVE"), map);
    for (int round = 0; round < 2; round++)
        servers.Control("rounds?count=1");
    for (const OnlinePlayer& player : players)
    {
        player.AwaitText(Word("battleVictory"));
        player.ClickUntil("finishGame", "state dataShow", "true");
        player.ClickUntil("finishGame", "scene", "Main");
        AwaitCoverGone(player, "Main");
    }

    // Who leaves a team can be in the next one at once.
    LeaveByQuestion(ada, "teamLeave");
    for (const OnlinePlayer& player : players)
        player.Await("state team.list.[1]", "{}");
    maren.Await("state team.isCaptain", "true");
    LeaveByQuestion(maren, "teamLeave");
    maren.Await("state team.isSolo", "true");
    Invite(maren, ada, "Mira");
    GetReady(ada, maren);

    // A member is asked before he goes without his team, which sees it.
    servers.Control("behave?hasty=1");
    Join(maren, Pvp);
    ada.ClickUntil("showMapPage", "state mapPage", "true");
    Choose(ada, "clicktext " + Word("mapDuel"), "chooseIndex", std::to_string(Pvp));
    ada.Press(Word("startBattle"));
    ada.AwaitText("|" + Word("goAloneDuel"));
    // The question is answered with the words of the button that raised it, so the same text is
    // pressed twice.
    ada.Press(Word("startBattle"));
    // Equal answers show that both are in one battle, here as opponents: one wins it and the other
    // loses.
    const std::string duel = AwaitBattle(ada, "PVP");
    EXPECT_EQ(AwaitBattle(maren, "PVP"), duel);
    March(maren, "3,-3", ada);
    RightClickUntil(maren, "6,0",
                    [&] { return Count(Lines(servers.Map(duel)["objects"]), "build 6,0 ") == 0; });
    for (const auto& [player, result] : {std::pair(&maren, "duelWon"), std::pair(&ada, "duelLost")})
    {
        AwaitCoverGone(*player, "Main");
        player->AwaitText(Word(result));
        player->Press(Word("carryOn"));
    }
    maren.AwaitText(Word("teamWaiting"));

    maren.ClickUntil("showMessagePage", "state messagePage", "true");
    Choose(maren, "click switchChatTab 1", "chat.chooseTab", "friend");
    maren.Await("state chat.channel", "friend:Ada+guest-1");
    Say(maren, "One more?");
    // The badge must be checked before Ada opens the page, because reading the message there sets
    // it back to 0.
    ada.Await("state guide.badge.message", "1");
    ada.ClickUntil("showMessagePage", "state messagePage", "true");
    Choose(ada, "click switchChatTab 1", "chat.chooseTab", "friend");
    ada.AwaitText("One more?");
    ada.Await("state guide.badge.message", "0");
    for (const OnlinePlayer& player : players)
        player.Back("messagePage");

    // Whoever leaves is seen in battle no longer, and his friend is.
    GetReady(ada, maren);
    Join(maren, Endless);
    const std::string last = AwaitBattle(ada, "PVE");
    EXPECT_EQ(AwaitBattle(maren, "PVE"), last);
    LeaveByQuestion(ada);
    AwaitCoverGone(ada, "Main");
    ada.ClickUntil("showFriend", "state modal.friendShow", "true");
    // The friend list stays open from here on, so the later change to false must reach a panel
    // already shown.
    ada.Await("state friend.friendList.[0].status.room", "true");
    LeaveByQuestion(maren);
    ada.Await("state friend.friendList.[0].status.room", "false");
    AwaitCoverGone(maren, "Main");

    for (const OnlinePlayer& player : players)
        for (const std::string& secret : {std::string("\"token\""), servers.Token()})
            EXPECT_THAT(player.Ask("state"), Not(HasSubstr(secret)));
}

// Test names may hold only letters, digits and underscores, so the first two characters serve:
// en_GB.UTF-8 becomes en. Two locales of one language would clash.
INSTANTIATE_TEST_SUITE_P(Both, Evening, testing::Values("en_GB.UTF-8", "zh_CN.UTF-8"),
                         [](const auto& locale) { return std::string(locale.param, 2); });
