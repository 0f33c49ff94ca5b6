#include "framework/startup/link/Insist.h"

#include "framework/client/logic/ConnectManager.h"
#include "framework/client/logic/channels/Channel.h"
#include "tests/framework/shell/ShellTest.h"

namespace {

class InsistTest : public ShellTest
{
protected:
    // How often it is asked in that time, when each question gets that answer.
    int Asked(int seconds, const std::string& answer)
    {
        error = answer;
        const int before = asked;
        RunFrames(10 * seconds);
        return asked - before;
    }

    struct Probe final : Qel::Corvane::Logic::Channel
    {
        void OnPush(uint8_t, const Value&) override {}
    };
    Probe channel;
    Lifetime owner;
    std::string error = "no connect";
    int asked = 0;
    std::vector<std::string> told;
    const Connection errors = Qel::Corvane::Logic::ConnectManager::OnError().Add(
        [this](const std::string& text) { told.push_back(text); });
};

}

TEST_F(InsistTest, AsksEverMoreSeldomUntilItsOwnerEnds)
{
    const auto ask = [this](const Qel::Project::NoAnswer& again) {
        asked++;
        again(error);
    };
    Qel::Project::Insist(owner, channel, ask, Qel::Project::Refusals::Told);
    EXPECT_GT(Asked(20, "no connect"), 15) << "a lost line is no refusal";
    const int first = Asked(7, "refused");
    EXPECT_TRUE(told.empty());
    EXPECT_GT(first, Asked(7, "refused"));
    EXPECT_GT(Asked(14, "refused"), 0);
    EXPECT_THAT(told, testing::ElementsAre("refused"));
    owner.End();
    EXPECT_EQ(Asked(60, "refused"), 0);
}
