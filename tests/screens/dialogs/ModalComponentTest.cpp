/*
 * Plays the modal component's windows from opening to closing: rewards, items that are sold or
 * used, unit choice and wall building. Tests open a window by message or call, act on it as its
 * controls would, and then check the texts, the state and the messages sent to the main page. The
 * item test runs online, because its windows wait for answers from the server.
 */
#include "game/records/common/ShowDataInfo.h"
#include "game/records/schema/Define.h"
#include "screens/PanelMessages.h"
#include "tests/screens/dialogs/DialogsGame.h"

using namespace Qel;
using testing::ElementsAre;
using testing::HasSubstr;

TEST(ModalComponent, ARewardLeadsToItsNoteAndIsMarkedWhenTaken)
{
    PlayFresh([] {
        DialogsGame game;
        // Each row follows the order of fields(); its last number is the amount, so 1800 is shown
        // as +1,800.
        const JsonArray rewards(project::core::Define::ParseList(
            project::core::Corvane::ShowDataInfo::fields(),
            ValueArray{ValueArray{"user", 1, 1800}, ValueArray{"user", 6, 15}, ValueArray{"user", 2, 40}}));
        SingleService::single()->SetUserAttr("gold", 12480);
        // The view gets the new gold only through this refresh, and the note below quotes it.
        game.common->RefreshUser();
        game.Send(ModalComponent::Message::Ids().ShowReceive, rewards);
        game.Wait(20);
        game.Draw("rewards");
        EXPECT_THAT(game.Texts(), HasSubstr("|+1,800|+15|+40|"));
        game.Use("showDataInfo");
        game.Draw("note");
        EXPECT_THAT(game.Texts(), HasSubstr("|Gold|You have 12,480|Won in battle"));
        game.Page().Event("showDataInfo", UIEvent::Close);
        game.Wait(20);
        game.Choose("Take");
        EXPECT_EQ(game.Texts(), "");
        // The mark is visible in the caller's own list, so the component works on the same
        // elements and not on a copy.
        EXPECT_TRUE(rewards[2]["receive"].ToBool());
    });
}

TEST(ModalComponent, AnItemThatIsUsedUpClosesAndItsListIsReloaded)
{
    PlayFresh([] {
        DialogsGame game(PlayedGame::Edition::Online);
        const Json state = game.modal->State();
        std::string reloads;
        game.Page().Receive(MainPageMessage::Ids().RefreshProp, [&] { reloads += "props;"; });
        game.Page().Receive(MainPageMessage::Ids().RefreshEquip, [&] { reloads += "equips;"; });
        for (const std::string key : {"sellProp", "userProp", "sellEquip", "decomposeEquip"})
        {
            const bool isProp = key.ends_with("Prop");
            const auto& ids = ModalComponent::Message::Ids();
            game.Send(isProp ? ids.ShowProp : ids.ShowEquip, Json::Object({{"id", 1}, {"number", 4}}));
            game.Raise(key);
            // Using an item asks nothing, while selling and decomposing are both confirmed by a
            // button called "Sell".
            if (key != "userProp")
                game.Choose("Sell");
            game.AwaitText("You receive");
            EXPECT_TRUE(state[isProp ? "propDetail" : "equipDetail"].IsNone()) << key;
            game.Wait(20);
            // The reward has to go before the next round, or its text would satisfy the next wait
            // at once.
            game.Choose("Take");
        }
        EXPECT_EQ(reloads, "props;props;equips;equips;");
        EXPECT_EQ(game.servers->Faults(), "");

        // An answer that comes after Close opens nothing.
        game.modal->ShowUser("player");
        game.modal->Close();
        // Asked after the user, so its answer marks a time by which the earlier one has had its
        // chance to arrive.
        game.modal->ShowLegion("1");
        game.AwaitServer([&] { return state["legionInfo"].Count() > 0; });
        EXPECT_EQ(state["userInfo"].Count(), 0u);
    });
}

TEST(ModalComponent, FreeUnitsAreChosenAndWallsTurn)
{
    PlayFresh([] {
        DialogsGame game;
        const Json state = game.modal->State();
        std::vector<std::string> chosen;
        game.modal->SelectUnit([&](const std::vector<std::string>& ids) { chosen = ids; });
        state.Set("selectUnitList", Json::ParseOrMissing(R"([{"id": "a"}, {"id": "b"}, {"id": "c"},
            {"id": "d", "status": {"type": 1, "text": "Marching"}}])"));
        // The clicks choose c, b and a, then 1 takes b back. Index 3 is marching and gives only
        // its text as a toast; 4 and -1 lie outside the list and change nothing. That leaves two.
        for (const int32_t index : {2, 1, 0, 1, 3, 4, -1})
            game.Page().Click("selectUnit", index);
        EXPECT_EQ(state["chooseNumber"].ToInt(), 2);
        EXPECT_EQ(game.common->State()["toastText"].ToText(), "Marching");
        game.Page().Event("selectUnit", UIEvent::Confirm);
        // The ids come in the order of the list, although c was clicked before a.
        EXPECT_THAT(chosen, ElementsAre("a", "c"));
        EXPECT_EQ(state["chooseNumber"].ToInt(), 0);

        game.Page().Click("createBuild", 2);
        // Directions run from 0 to 5 and wrap, so a turn left from 0 gives 5.
        for (const auto& [turn, direction] : {std::pair("right", 0), {"left", 5}, {"left", 4}})
        {
            game.Page().Click("changeDirection", std::string(turn));
            EXPECT_EQ(state["wallDirection"].ToInt(), direction);
        }
        game.Page().Event("createBuild", UIEvent::Confirm);
        // Confirming puts the direction back to 5 and drops the choice, so the next wall does not
        // begin where this one stopped.
        EXPECT_EQ(state["wallDirection"].ToInt(), 5);
        EXPECT_EQ(state["chooseIndex"].ToInt(), -1);
        EXPECT_FALSE(state["createUI"].ToBool());
    });
}
