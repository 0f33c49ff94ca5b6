#include "game/records/Global.h"

#include "framework/startup/link/Login.h"
#include "game/records/SingleService.h"
#include "game/records/requests/InfoConnect.h"
#include "game/records/requests/RankConnect.h"
#include "game/rules/tables/DefineManager.h"
#include "tests/framework/client/StandIn.h"
#include "tests/framework/startup/StartedProgram.h"
#include "tests/support/FreshProcess.h"
#include "tests/support/Rows.h"

#include <gmock/gmock.h>

namespace {

using namespace game::Corvane;

// The plays need no input, but the runner wants a type for it.
struct Nothing
{
};
// Registered while the globals are initialised, before the tests run.
auto* const fresh = FreshProcess<Nothing>::Register();

// Listens on the page that is current at the time of the call, so it is called again after a jump.
// The string must outlive the listener.
void HearNamespaces(std::string& heard)
{
    Qel::Project::CurrentPage()->Receive(Qel::SystemMessage::Ids().NamespaceConnectSuccess,
                                         [&heard](const std::string& word) { heard += word + " "; });
}

TEST(Global, TheNamespacesConnectAfterTheSignInAndALaterPageHearsOfTheirReturn)
{
    const auto play = [](const Nothing&) {
        const StandIn servers;
        StartedProgram program({servers.Port("game"), servers.Port("center")});
        game::Global::Register();
        std::string heard;
        // Subscribes before the program runs on, so no word is missed. The wait compares lengths,
        // 14 characters in all, because the words may come in a different order.
        const auto hearAll = [&] {
            heard.clear();
            HearNamespaces(heard);
            return [&] { return heard.size() == std::string("info map rank ").size(); };
        };
        program.RunUntilTold("AppNeedLogin");
        Qel::Project::AuthFlow(servers.Token());
        program.RunUntil(hearAll());
        const std::string first = heard;

        bool isPushed = false;
        // Belongs to the page that the jump below leaves, so the push must not reach it and False
        // is expected.
        InfoConnect::OnLeaveLegion([&] { isPushed = true; });
        // Clears what was told so far, so that an earlier start cannot end the wait below.
        program.TakeTold();
        program.Ask(Qel::SystemEvent::Ids().JumpScene, std::string("next"));
        program.RunUntilTold("[start ");
        servers.Control("push?namespace=127&event=245");
        bool isAnswered = false;
        // Asked after the push: waiting for this answer keeps the program running, which gives the
        // push time to arrive before its absence is judged.
        RankConnect::Self([&](const Json&) { isAnswered = true; });
        program.RunUntil([&] { return isAnswered; });

        servers.Control("cut?server=game");
        program.RunUntil(hearAll());
        return Format("{0}| {1} {2} | {3}", first, isAnswered, isPushed, heard);
    };
    // The first connection has a fixed order, the return after the cut does not.
    EXPECT_THAT(fresh->Run(play, {}),
                testing::MatchesRegex("info map rank \\| True False \\| ((info|map|rank) ){3}"));
}

TEST(Global, OfflineTheProfileAnswersAndNothingConnects)
{
    const auto play = [](const Nothing&) {
        StartedProgram program;
        game::Global::Register();
        program.RunUntilTold("flowFinish");
        game::Global::OnLoginSuccess();
        // This row ties the name gold to the id 1, which is why the change below is heard as
        // {"1":5}.
        Qel::MapData::Strategy::DefineManager::single().SetTable("relationGroup",
                                                                 Rows(R"([[1, "gold", "", "", "user"]])"));

        std::string heard = InfoConnect::Instance().Ns().NeedConnect() ? "connecting" : "offline";
        // The program is not run again before the return, so offline the answers have to come
        // within these calls.
        InfoConnect::Self([&](const Json& self) { heard += " " + self["showId"].ToText(); });
        InfoConnect::OnUserChange([&](const Json& extend) { heard += " " + extend["data"].Write(); });
        Qel::SingleService::single()->SetUserAttr("gold", 5);
        Qel::SingleService::single()->ChangeInfo();
        return heard + " " + project::core::ConnectDefine::GetRelationData("info", "avatar").ToText();
    };
    EXPECT_EQ(fresh->Run(play, {}), R"(offline 000000 {"1":5} adult_1)");
}

}
