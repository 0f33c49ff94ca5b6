#include "tests/online/scenarios/Scenario.h"

TEST_F(Scenario, OnlyTheFirstStartFetchesTheContent)
{
    OnlinePlayer& guest = AddPlayer("guest", SignIn::ByHand);
    for (const char* updates : {"1", "0"})
    {
        guest.AwaitScene("Login");
        EXPECT_EQ(guest.Ask("log Main Bundle update"), updates);
        guest.Kill();
        guest.Start();
    }
}
