/*
 * Takes one player through the store, research, trade, mail, raffle, check-in and supplies of the
 * hub. After each gain or payment ExpectGold adds the change to the running sum in gold and
 * compares it with the client's state, the screen and the server's holdings. The steps share that
 * sum and one signed-in player, so their order matters and a wrong amount ends or spoils what
 * follows. The labels are literal English and need an English environment.
 */
#include "tests/online/scenarios/Scenario.h"

namespace {

// A player spends and earns in every panel of the hub. The amounts are those of the stand-in's hub.json.
class HubScenario : public Scenario
{
protected:
    // The initialisers of ada and gold run before this body, so her game is started and the sum is
    // 12480 when the side is chosen.
    HubScenario()
    {
        ada.Press("Red");
        ada.Press("March under red");
        ada.AwaitScene("Main");
        ada.Await("state common.loadingEnd", "false");
        ExpectGold(0);
    }

    // Hides Scenario::Open, and stops clicking after the first click that succeeds, where that one
    // clicks until the flag is set.
    void Open(const std::string& key, const std::string& flag) const
    {
        ada.Click(key);
        ada.Await("state " + flag, "true");
        ada.Ask("settle");
    }
    void ExpectGold(int32_t change)
    {
        gold += change;
        ada.Await("state common.user.extend.data.1", std::to_string(gold));
        // The bars on both sides demand the whole number: 12480 is sought as |12,480|, which
        // 112,480 would not match.
        ada.AwaitText(Format("|{0:N}|", gold));
        EXPECT_EQ(servers.Holdings("Ada")["Data"]["1"].ToInt(), gold);
    }
    void Take(int32_t change)
    {
        ada.Press("Take");
        ada.Await("state modal.receiveModal", "false");
        ada.Ask("settle");
        ExpectGold(change);
    }
    void AwaitBadge(const std::string& key, int count) const
    {
        ada.Await("state guide.badge." + key, std::to_string(count));
    }
    void PullUntil(const std::string& list, size_t rows) const
    {
        WaitUntil("more rows in " + list, [&] {
            // The comma yields false after a drag, so the rows are counted again. A list that has
            // grown past the wanted number does not match, and the wait ends in an exception.
            return ada.State(list + ".data").Count() == rows || (ada.Ask("drag 280,150 280,700"), false);
        });
    }

    void SellAndReceiveTheTask()
    {
        Open("showStorePage", "storePage");
        ada.Press("24");
        ada.Press("Sell");
        // Both buttons read Sell, so the second press must wait for what the first one opens.
        ada.Await("state common.numberShow", "true");
        ada.Ask("settle");
        ada.Press("Sell");
        Take(30);
        ada.AwaitText("|23|");
        ada.Back("storePage");

        AwaitBadge("task", 1);
        ada.Press("Claim");
        Take(300);
        AwaitBadge("task", 0);
    }

    void ResearchAndTrade()
    {
        Open("showSciencePage", "sciencePage");
        ada.Click("showScienceDetail", 1);
        ada.Press("Raise");
        ada.AwaitText("Level 3 of 5");
        ExpectGold(-1200);
        ada.Back("sciencePage");

        AwaitBadge("exchange", 1);
        Open("showDealPage", "dealPage");
        // Opening the page is enough to clear the badge, before anything is traded.
        AwaitBadge("exchange", 0);
        ada.Press("Trade");
        ada.AwaitText("Traded");
        ExpectGold(-2000);
        ada.Back("dealPage");
    }

    void ClaimAndDeleteMail()
    {
        AwaitBadge("email", 6);
        Open("showMailPage", "emailPage");
        ClaimAndDelete("Your share of the harvest", 800);
        AwaitBadge("email", 5);
        // One mail of twelve is gone, so eleven rows remain and the last has index 10; once that
        // is deleted too, the server holds 10.
        PullUntil("emailList", 11);
        WaitUntil("the last mail", [&] {
            ada.Ask("drag 280,150 280,700");
            ada.Ask("clicktext Welcome, captain");
            return ada.Ask("state emailList.index") == "10";
        });
        ClaimAndDelete("", 500);
        EXPECT_EQ(servers.Holdings("Ada")["Mails"].Count(), 10u);
        ada.Back("emailPage");
    }
    // Without a title, the open one.
    void ClaimAndDelete(const std::string& title, int32_t gift)
    {
        if (!title.empty())
            ada.Press(title);
        ada.AwaitText("Enclosed");
        ada.Press("Claim");
        Take(gift);
        ada.Press("Delete");
        ada.Await("state emailList.index", "-1");
    }

    void DrawSignInAndTakeSupplies()
    {
        Open("activityShowRaffle", "activity.raffleShow");
        AwaitBadge("raffle", 0);
        ada.Press("Watch and draw");
        ada.AwaitText("Ada has won in the raffle");
        Take(800);
        ada.Back("activity.raffleShow");

        Open("activityShowCheck", "activity.checkShow");
        AwaitBadge("sign", 0);
        ada.Press("Claim");
        Take(200);
        ada.AwaitText("Come back tomorrow");
        ada.Back("activity.checkShow");

        Open("activityShowReward", "activity.rewardShow");
        ada.Press("Watch for more");
        Take(720);
        ada.Await("state activity.rewardData.receiveValue", "0");
        ada.Back("activity.rewardShow");
        servers.Control("hold?player=Ada", R"({"SupplyTime": 0})");
        Open("activityShowReward", "activity.rewardShow");
        ada.Press("Claim");
        Take(5760);
        ada.Back("activity.rewardShow");
    }

    // The client still believes in its gold.
    void FailToPay()
    {
        Open("activityShowRaffle", "activity.raffleShow");
        servers.Control("hold?player=Ada", R"({"Data": {"1": 499}})");
        const std::string holdings = servers.Holdings("Ada").Write();
        // The price is one more than the 499 now on the server, while the client still counts
        // 18390, so the refusal has to come from the server.
        ada.Press("Draw for 500");
        ada.Await("state common.toastText", "cannotPay");
        EXPECT_EQ(servers.Holdings("Ada").Write(), holdings);
        ada.Back("activity.raffleShow");
    }

    const OnlinePlayer& ada = AddPlayer("Ada");
    int32_t gold = 12480;
};

}

TEST_F(HubScenario, TheGoldOnScreenIsTheServersAfterEachStep)
{
    SellAndReceiveTheTask();
    ResearchAndTrade();
    ClaimAndDeleteMail();
    DrawSignInAndTakeSupplies();
    FailToPay();
    Open("showRankPage", "rankPage");
    PullUntil("rankPlayer", 46);
    // The score is the 499 set in FailToPay, not the 18390 that the client last counted.
    EXPECT_EQ(ada.Ask("state rankSelf.user.score"), "499");
}
