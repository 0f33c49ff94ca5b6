/*
 * Tests the calls through which a page buys characters, follows a match and asks for results.
 * Answers come through callbacks, and the tests read them right after the call, so a callback has
 * to run before its call returns. A refused purchase reaches the page as an error instead, and
 * without a running game no callback is called at all.
 */
#include "framework/client/logic/ConnectManager.h"
#include "tests/game/match/MatchFixture.h"
#include "tests/support/FreshProcess.h"

using namespace Qel;
using testing::ElementsAre;

namespace {

// A variable at namespace level, so it is registered before main starts the tests.
auto* const fresh = FreshProcess<int>::Register();

class ObrinConnectTest : public MatchFixture
{
protected:
    static Json Characters()
    {
        Json rows;
        Obrin::Characters([&](const JsonArray& answer) { rows = answer; });
        return rows;
    }
    static int32_t Gold() { return SingleService::single()->GetUserAttr("gold"); }
};

}

TEST_F(ObrinConnectTest, BuyingRaisingAndSelectingShowInTheCharacters)
{
    int answers = 0;
    // Adds 1 for true only, so the count of 3 means that all three calls succeeded.
    const auto count = [&](bool done) { answers += done; };
    EXPECT_FALSE(Characters()[1]["buy"].ToBool());
    Obrin::BuyCharacter(1, count);
    Obrin::UpgradeCharacter(1, count);
    Obrin::SelectCharacter(1, count);
    EXPECT_EQ(answers, 3);
    // Buying and raising leave 1999, and selecting is free.
    EXPECT_EQ(Gold(), 9999 - 6000 - 2000);

    const Json rows = Characters();
    EXPECT_TRUE(rows[1]["buy"].ToBool());
    EXPECT_TRUE(rows[1]["select"].ToBool());
    EXPECT_FALSE(rows[0]["select"].ToBool());
    EXPECT_EQ(rows[1]["level"].ToInt(), 2);
    Json current;
    Obrin::CurrentCharacter([&](const Json& row) { current = row; });
    EXPECT_EQ(current.Write(), rows[1].Write());

    // The choice has to reach the match too: the squad sent from the keep is now of the selected
    // kind.
    Start(1, 2);
    EXPECT_EQ(Send(keep, north, 1)->MapProp.Key, "guard");
}

TEST_F(ObrinConnectTest, APriceThatCannotBePaidRaisesAnErrorAndChangesNothing)
{
    std::vector<std::string> errors;
    const Connection hears = Corvane::Logic::ConnectManager::OnError().Add(
        [&](const std::string& text) { errors.push_back(text); });
    // Too little for either price. The callbacks must stay silent, and the errors say in the order
    // of the calls that the purchase and the upgrade failed.
    SingleService::single()->SetUserAttr("gold", 1999);
    const std::string before = Characters().Write();
    const auto unexpected = [](bool) { ADD_FAILURE(); };
    Obrin::BuyCharacter(3, unexpected);
    Obrin::UpgradeCharacter(0, unexpected);
    EXPECT_THAT(errors, ElementsAre("购买失败", "升级失败"));
    EXPECT_EQ(Characters().Write(), before);
    EXPECT_EQ(Gold(), 1999);
}

TEST_F(ObrinConnectTest, ThePageHearsOfTheMatchFromBeforeItsStartToItsEnd)
{
    // Load comes before the start of the match, so GetPlayInfo still answers with nothing and the
    // handlers are in place when Run starts it.
    Load(1);
    Json info, times, skills;
    Obrin::OnChangeInfo([](const Json&) { ADD_FAILURE(); });
    // The second handler replaces the first, which would fail the test if it were still called.
    Obrin::OnChangeInfo([&](const Json& row) { info = row; });
    Obrin::GetPlayInfo([](const Json& row) { EXPECT_TRUE(row.IsNone()); });
    Run(1);
    EXPECT_EQ(info["name"].ToText(), "体验玩家");
    Obrin::GetDirectList([&](const JsonArray& rows) { skills = rows; });
    EXPECT_EQ(skills[0]["icon"].ToText(), "fire");

    Capture(keep, enemyKeep);
    Run(1);
    // The way to the enemy keep touches five of the six sites, whether it goes by north or by
    // south.
    EXPECT_EQ(info["build"].ToInt(), 5);
    EXPECT_EQ(info["level"].ToInt(), Match().player->level);
    Obrin::ChallengeMaps([&](const Json& answer) { times = answer; });
    // Finished maps are listed by their number with the time of the match that has just ended.
    EXPECT_EQ(times.Write(), Json::Object({{"1", end["time"]}}).Write());
}

TEST(ObrinConnectOnlineTest, NothingAnswers)
{
    // Runs in the fresh process, where no fixture has set up a match. Each callback would add its
    // word, so the bare beginning shows that none was called.
    const auto ask = [](const int&) -> std::string {
        std::string answers = "answers:";
        Obrin::Characters([&](const JsonArray&) { answers += " characters"; });
        Obrin::SelectChallengeMap(2, [&](bool) { answers += " map"; });
        Obrin::Move("0,0", "1,1", 1, [&](bool) { answers += " move"; });
        return answers;
    };
    EXPECT_EQ(fresh->Run(ask, 0), "answers:");
}
