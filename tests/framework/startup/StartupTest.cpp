#include "tests/framework/client/StandIn.h"
#include "tests/framework/startup/StartedProgram.h"
#include "tests/support/FreshProcess.h"

#include <gmock/gmock.h>

using namespace Qel;
using testing::AllOf;
using testing::EndsWith;
using testing::HasSubstr;
using testing::Not;
using testing::StartsWith;

namespace {

auto* const fresh = FreshProcess<StartRequest>::Register();

StartRequest Online(const StandIn& servers)
{
    StartRequest request{servers.Port("game"), servers.Port("center")};
    servers.Token().copy(request.token, sizeof request.token - 1);
    return request;
}

}

TEST(Startup, TheOfflineEditionGetsReadyAndGoesThroughScenes)
{
    const auto play = [](const StartRequest& request) -> std::string {
        StartedProgram program(request);
        const SystemEvent& ids = SystemEvent::Ids();
        program.RunUntilTold("flowFinish 5 ");
        program.Ask(ids.JumpScene, Json::Object({{"scene", "next"}, {"wave", 3}}));
        // The page may say it twice, and wish for more than there is.
        program.Ask(ids.JumpScene, "next");
        program.RunUntilTold("[start 3] flowFinish 5 ");
        program.Ask(ids.JumpScene, "nowhere");
        program.RunUntilTold("LoadedScene LoadingScene LoadedScene [start 3] ");
        program.Ask(ids.BackScene);
        program.RunUntilTold("[next ] flowFinish 5 ");
        program.Ask(ids.BackScene);
        program.Ask(ids.ReplaceScene);
        program.RunUntilTold("flowFinish 5 [next ] flowFinish 5 ");
        return program.TakeTold();
    };
    EXPECT_EQ(fresh->Run(play, {}),
              "[ ] 0 socialInit 1 connectSingle appFinish 4 projectFinish 5 flowFinish 5 "
              "LoadingScene LoadedScene [start 3] flowFinish 5 "
              "LoadingScene LoadedScene LoadingScene LoadedScene [start 3] flowFinish 5 "
              "LoadingScene LoadedScene [next ] flowFinish 5 "
              "[next ] flowFinish 5 ");
}
