/*
 * Plays the shared dialogs through a running game and checks what the player reads, which controls
 * can be used and what the callbacks receive. Each test builds its own DialogsGame inside
 * PlayFresh, opens a dialog by a call on game.common, a raised event or a sent message, and then
 * acts on controls or visible text. Waits stand between an action and its check, because the page
 * changes as game time passes. Three tests use the online edition, where a server and its
 * connection also take part.
 */
#include "engine/host/Application.h"
#include "framework/core/stores/CacheTools.h"
#include "framework/shell/Game.h"
#include "screens/CoreSystemMessage.h"
#include "tests/screens/dialogs/DialogsGame.h"

using namespace Qel;
using testing::HasSubstr;
using testing::Not;

TEST(CommonComponent, ADialogAnswersOnceAndMayOpenTheNext)
{
    PlayFresh([] {
        DialogsGame game;
        EXPECT_EQ(game.Texts(), "");
        std::string answers;
        // The next Modal call replaces this one before it is answered, so "dropped;" must not turn
        // up in answers.
        game.common->Modal("Dropped", "", [&](bool) { answers += "dropped;"; });
        game.common->Modal("First", "", [&](bool yes) {
            answers += Format("first {0};", yes);
            // With ok false the price is shown but cannot be paid: 1200 reads as 1,200, 480 is
            // what the player has, and Confirm cannot be used.
            const Json cost = Json::Object(
                {{"number", 1200}, {"value", 480}, {"ok", false}, {"data", Json::Object({{"key", "gold"}})}});
            game.common->Modal("Second", "退出确认描述", cost,
                               [&](bool again) { answers += Format("second {0};", again); });
        });
        game.Wait(20);
        game.Choose("Confirm");
        game.Draw("dialog-cost");
        EXPECT_THAT(game.Texts(), HasSubstr("|1,200|You have 480|"));
        EXPECT_FALSE(game.PlaceOfText("Confirm"));
        // A click on the mask counts as no. The Confirm event sent right after it finds the
        // question already answered, so "second" appears once in answers.
        game.Use("showModal"); // the mask
        game.Page().Event("showModal", UIEvent::Confirm);
        EXPECT_EQ(answers, "first True;second False;");
        EXPECT_EQ(game.Texts(), "");

        // The back message opens the quit question, and Cancel must leave the application running.
        // The same question is then raised directly and accepted.
        game.Send(CoreSystemMessage::Ids().GameBack);
        game.Wait(20);
        game.Draw("dialog-quit");
        game.Choose("Cancel");
        EXPECT_FALSE(Application::HasQuit());
        game.Raise("quit");
        EXPECT_TRUE(game.ClickText("Quit"));
        game.Wait(1);
        EXPECT_TRUE(Application::HasQuit());
    });
}

TEST(CommonComponent, AQuestionThatComesUnaskedWaitsForItsTurn)
{
    PlayFresh([] {
        DialogsGame game;
        std::string answers;
        const auto note = [&](const char* name) {
            return [&answers, name](bool yes) { answers += Format("{0} {1};", name, yes); };
        };
        // Modal shows its question at once, while the ModalInTurn questions below queue behind it.
        game.common->Modal("Leave", "", note("own"));
        // Who asks counts, and not what he says.
        game.common->ModalInTurn("1", "Join", "", note("older"));
        game.common->ModalInTurn("2", "Join", "", note("Bo"));
        // The asker "1" already has a question waiting, so this one replaces it and takes its
        // place behind Bo's. The callback "older" is therefore never called, although Bo's
        // question with the same title stays.
        game.common->ModalInTurn("1", "Join", "Ada", note("Ada"));
        for (const char* shown : {"Leave", "Join", "Ada"})
        {
            game.AwaitText(shown);
            game.Page().Event("showModal", UIEvent::Confirm);
            // The second Confirm comes before the next question is up. If it were carried over,
            // that question would be answered unread.
            game.Page().Event("showModal", UIEvent::Confirm);
            game.Wait(game.second);
        }
        EXPECT_EQ(answers, "own True;Bo True;Ada True;");
        EXPECT_EQ(game.Texts(), "");
    });
}

TEST(CommonComponent, TheNumberPickerStopsAtItsEnds)
{
    PlayFresh([] {
        DialogsGame game;
        int32_t chosen = 0;
        game.common->Number(1, 1, 3, [&](int32_t number) { chosen = number; });
        game.Wait(20);
        // The number starts at its lower end, so the minus control cannot be used. Two steps up, 1
        // to 2 to 3, then take away the plus control in the same way.
        EXPECT_FALSE(game.PlaceOfControl("changeNumber", 0));
        game.Use("changeNumber", 1);
        game.Draw("number");
        game.Use("changeNumber", 1);
        EXPECT_FALSE(game.PlaceOfControl("changeNumber", 1));
        game.Choose("Sell");
        EXPECT_EQ(chosen, 3);
    });
}

TEST(CommonComponent, HoldingPlusCountsFasterUpToTheEnd)
{
    PlayFresh([] {
        DialogsGame game;
        game.common->Number(1, 1, 40, {});
        game.Wait(30);
        // Each call lets more game time pass before it reads the number, so the order of the calls
        // below matters.
        const auto numberAfter = [&](int seconds) {
            game.Wait(seconds * game.second);
            return game.common->State()["number"].ToInt();
        };
        const Vec2f plus = game.PlaceOfControl("changeNumber", 1).value();
        // The pointer has to be over the plus before the button goes down. The button then stays
        // down until the ButtonUp further below.
        game.Hands::Send(InputEvent::Kind::MouseMove, 0, plus);
        game.Hands::Send(InputEvent::Kind::ButtonDown, 0, plus);
        const int32_t first = numberAfter(1);
        EXPECT_GT(first, 2);
        // This shows that the counting speeds up. From 1, a steady pace that reached 5 after one
        // second would reach 9 after two, and the check asks for more than 10.
        EXPECT_GT(numberAfter(1), 2 * first);
        // The button is still held here, so it is the upper end that stops the count at 40.
        EXPECT_EQ(numberAfter(3), 40);
        game.Hands::Send(InputEvent::Kind::ButtonUp, 0, plus);
        EXPECT_EQ(numberAfter(1), 40);
    });
}

TEST(CommonComponent, SettingsTakeEffectAtOnce)
{
    PlayFresh([] {
        DialogsGame game;
        game.Raise("showSetting");
        game.Draw("settings");
        EXPECT_THAT(game.Texts(), AllOf(HasSubstr("|Quit game|"), Not(HasSubstr("Sign out")),
                                        Not(HasSubstr("The battle goes on"))));
        // A plain use of the slider hits its middle, hence a volume of about 50.
        game.Use("changeAll");
        EXPECT_NEAR(Game::single->GetALLVolume(), 50, 1);
        game.Use("changeFrameRate");
        game.Choose("120");
        EXPECT_EQ(Game::GetFrameRate(), 120);
        game.Use("changeQuality");
        game.Draw("settings-open");
        // Escape closes the innermost thing first: the list of qualities goes, and the settings
        // below it stay open.
        game.Press(Key::Escape);
        EXPECT_THAT(game.Texts(), AllOf(HasSubstr("|Quality|"), Not(HasSubstr("|High|")))) << "only the list";
        game.Use("changeQuality");
        game.Choose("Low");
        EXPECT_EQ(Game::GetQuality(), 0);
        game.Use("changeFull");
        EXPECT_EQ(Game::GetFull(), 1);
        EXPECT_FALSE(game.PlaceOfControl("changeSize", 1)) << "a full screen has no size to choose";
        game.Use("changeResolution", 1);
        EXPECT_FALSE(game.PlaceOfControl("changeResolution", 1));
        // The change goes straight to the page, since the control for the next step can no longer
        // be used.
        game.Page().Change("changeResolution", 3);
        EXPECT_EQ(Game::GetResolution(), 100);
        // The room must be set before full screen is left, because it limits the window sizes on
        // offer. 1600x900 still fits into 1600x1000.
        Screen::SetRoom({1600, 1000});
        game.Use("changeFull");
        game.Use("changeSize", 1);
        EXPECT_THAT(game.Texts(), HasSubstr("|1600x900|"));
        EXPECT_FALSE(game.PlaceOfControl("changeSize", 1)) << "the next is larger than the display";
        EXPECT_FALSE(game.PlaceOfControl("changeResolution"));
        game.Choose("中文");
        EXPECT_EQ(Game::GetLanguage(), "中文");
        // The open dialog changes its language at once, and the quality chosen earlier is still
        // Low, now written 低.
        EXPECT_THAT(game.Texts(), AllOf(HasSubstr("设置|"), HasSubstr("|低|")));
        game.Draw("settings-zh");
        game.Raise("showLog");
        game.Draw("log");
    });
}

TEST(CommonComponent, AVolumeIsSavedOnceAtTheEndOfItsDrag)
{
    PlayFresh([] {
        DialogsGame game;
        // The file is read afresh on each call. It must exist, as the result is dereferenced
        // unchecked.
        const auto saved = [] { return *Files::Read(Folders::Data() + "/DataCache"); };
        game.Raise("showSetting");
        game.Wait(30);
        const Vec2f slider = game.PlaceOfControl("changeAll").value();
        // Taken after the settings are open, so that a difference later on comes from the drag.
        const std::string before = saved();
        game.Hands::Send(InputEvent::Kind::MouseMove, 0, slider);
        game.Hands::Send(InputEvent::Kind::ButtonDown, 0, slider);
        game.Hands::Send(InputEvent::Kind::MouseMove, 0, slider + Vec2f{40, 0});
        game.Wait(1);
        // Pressing at the middle gives 50, give or take 1. More than 51 shows that the movement of
        // 40 was followed while the button was down.
        EXPECT_GT(Game::single->GetALLVolume(), 51);
        // The new volume is already in force, but the file is untouched until the button is
        // released.
        EXPECT_EQ(saved(), before);
        game.Hands::Send(InputEvent::Kind::ButtonUp, 0, slider + Vec2f{40, 0});
        game.Wait(1);
        EXPECT_NE(saved(), before);
    });
}

TEST(CommonComponent, ThePlayerReadsWhatHappenedToHisSavedGame)
{
    PlayFresh([] {
        DialogsGame game;
        const std::string store = Folders::Data() + "/DataCache";
        // Two changes are needed: the second one saves 6 and leaves 5 in the copy from before it.
        // With the main file damaged, loading falls back to that 5.
        for (const int32_t gold : {5, 6})
            SingleService::single()->SetUserAttr("gold", gold);
        ASSERT_TRUE(Files::Write(store, "damaged"));
        CacheTools::LoadData();
        game.Wait(20);
        game.Draw("saved-game-restored");
        EXPECT_THAT(game.Texts(), HasSubstr("You go on from the state before the last change."));
        EXPECT_EQ(SingleService::single()->GetUserAttr("gold"), 5);

        // The second notice waits for the first to be read.
        for (const char* copy : {"", ".before"})
            ASSERT_TRUE(Files::Write(store + copy, "damaged"));
        // Now both copies are damaged, so there is no earlier state to return to and a new game
        // begins.
        CacheTools::LoadData();
        game.Choose("Carry on");
        game.Draw("saved-game-lost");
        EXPECT_THAT(game.Texts(), HasSubstr("a new one begins"));
        game.Choose("Carry on");
        EXPECT_EQ(game.Texts(), "");
    });
}

TEST(CommonComponent, ADeedThatIsNotSavedIsNoSuccess)
{
    PlayFresh([] {
        DialogsGame game;
        const std::string store = Folders::Data() + "/DataCache";
        // A folder in the place of the file makes saving fail for as long as it stands there.
        ASSERT_TRUE(Files::Delete(store) && Files::MakeFolders(store));
        SingleService::single()->SetUserAttr("gold", 5);
        // The success text must give way to the notice, which also names the path that could not
        // be written.
        game.common->Achieved("升级成功！");
        game.Wait(20);
        game.Draw("not-saved");
        EXPECT_THAT(game.Texts(), AllOf(HasSubstr("What you do now is not saved"), HasSubstr(store),
                                        Not(HasSubstr("Raised!"))));
        ASSERT_TRUE(Files::Delete(store));
        // The test changes nothing more in the game here; once the folder is gone, the game saves
        // by itself and says so.
        game.Await([&] { return game.Shows("Everything is saved now"); });
        game.Wait(20);
        EXPECT_THAT(game.Texts(), Not(HasSubstr("What you do now is not saved")));
        game.common->Achieved("升级成功！");
        game.Wait(1);
        EXPECT_THAT(game.Texts(), HasSubstr("Raised!"));
        // Loading again proves that the gold set while saving failed did reach the disk.
        CacheTools::LoadData();
        EXPECT_EQ(SingleService::single()->GetUserAttr("gold"), 5);
    });
}

TEST(CommonComponent, TheProfileIsEditedOffline)
{
    PlayFresh([] {
        DialogsGame game;
        game.Raise("showSelfInfo");
        game.Use("changeName");
        EXPECT_THAT(game.Texts(), HasSubstr("|Your name|Cancel|Rename|Captain|")) << "as it is now";
        EXPECT_FALSE(game.PlaceOfText("Rename"));
        // An ordinary blank and the wide ideographic one must both count as empty.
        game.Type(" \u3000");
        game.Wait(1);
        EXPECT_FALSE(game.PlaceOfText("Rename")) << "blanks are no name";
        // The braces look like a placeholder of Format and must come out unchanged, while the
        // blank at the end is dropped.
        game.Type("Maren {0} ");
        game.Wait(1);
        game.Draw("name-editor");
        game.Press(Key::Enter);
        game.Wait(game.second / 3);
        game.Use("changeAvatar");
        // The 7 is not the avatar's own name: what is stored after Change is "3".
        game.Use("changeAvatar", 7);
        game.Draw("avatar-editor");
        game.Choose("Change");
        game.Use("changeAvatar");
        EXPECT_EQ(game.common->State()["shownAvatar"].ToText(), "3");
        EXPECT_FALSE(game.PlaceOfText("Change")) << "nothing else is chosen yet";
        game.Wait(game.second / 2);
        game.Press(Key::Escape);
        game.Wait(game.second / 3);
        game.Draw("profile");
        EXPECT_THAT(game.Texts(), HasSubstr("|Maren {0}|Level 1|0 / 50|"));
        EXPECT_EQ(SingleService::single()->GetUserAvatar(), "3");
    });
}

TEST(CommonComponent, ANewLevelIsAnnouncedOnceAndOnlyInTheHub)
{
    PlayFresh([] {
        DialogsGame game;
        // Setting the attribute is followed by ChangeInfo, which tells the page to look at the
        // level again.
        const auto reach = [&](int32_t level) {
            SingleService::single()->SetUserAttr("level", level);
            SingleService::single()->ChangeInfo();
            game.Wait(20);
        };
        reach(2);
        game.Draw("new-level");
        EXPECT_THAT(game.Texts(), HasSubstr("A new level|2|"));
        game.Choose("Carry on");
        // The same level once more must stay silent, or its dialog would still be there at the
        // empty check below.
        reach(2);
        game.common->SetPage("");
        // Away from the hub the new level is held back. Closing the cover brings it out, and
        // closing it a second time must not repeat it.
        reach(3);
        EXPECT_EQ(game.Texts(), "");
        game.CloseCover();
        game.Wait(20);
        EXPECT_THAT(game.Texts(), HasSubstr("A new level|3|"));
        game.Choose("Carry on");
        game.CloseCover();
        EXPECT_EQ(game.Texts(), "");
    });
}

TEST(CommonComponent, SevenRetriesASecondApartThenTheSignIn)
{
    PlayFresh([] {
        DialogsGame game(PlayedGame::Edition::Online);
        // The client's own attempt gets no answer and no time-out, so all later ones are the page's.
        game.servers->Control("ignore?server=game");
        game.servers->Control("cut?server=game");
        game.AwaitText("Finding the way back");
        // The exchange also empties the record, so that later checks see new jumps alone.
        EXPECT_EQ(std::exchange(game.jumps, ""), "Main;");
        const auto tries = [&] { return game.log.Count("[ SOCKET ] reconnecting"); };
        const size_t before = tries();
        for (size_t failures = 1; failures <= 8; failures++)
        {
            EXPECT_EQ(game.jumps, "");
            game.Send(SystemMessage::Ids().ReconnectFail);
            // Stops just short of a second, where the next attempt must not have been made. The
            // following wait passes that point. After failure 3, for example, the count goes from
            // 2 to 3.
            game.Wait(game.second - 5);
            EXPECT_EQ(tries() - before, failures - 1);
            game.Wait(10);
            // The eighth failure brings no eighth attempt; it leads to the sign-in instead.
            EXPECT_EQ(tries() - before, std::min<size_t>(failures, 7));
        }
        EXPECT_EQ(game.jumps, "Login;");
        EXPECT_THAT(game.Texts(), HasSubstr("7 / 7"));
        // These messages arrive after the page has given up, and the picture shows what they leave
        // on the screen.
        game.Send(SystemMessage::Ids().Reconnecting);
        game.Send(SystemMessage::Ids().ReconnectFail);
        game.Send(SystemMessage::Ids().CorvaneTimeout, "timeout");
        game.Draw("reconnect");
    });
}

TEST(CommonComponent, AnAdEndsInOneAnswerAndNoSpinner)
{
    PlayFresh([] {
        DialogsGame game(PlayedGame::Edition::Online);
        // Plays one ad from request to answer. The meanwhile step runs while the ad is showing,
        // before its result is reported.
        const auto watch = [&](bool isEarned, const std::function<void()>& meanwhile) {
            std::string answers;
            game.Page().On(SystemEvent::Ids().ShowAd, [&](const std::string&) {
                meanwhile();
                game.Page().Send(SystemMessage::Ids().ShowAdSuccess, isEarned);
            });
            game.common->ShowAd(3, [&](bool isRewarded) { answers += Format("{0}", isRewarded); });
            game.AwaitServer([&] { return !answers.empty(); });
            // A second, contrary result comes late. If it were accepted, answers would read
            // "TrueFalse".
            game.Send(SystemMessage::Ids().ShowAdSuccess, false);
            EXPECT_FALSE(game.common->State()["isWaiting"].ToBool());
            return answers;
        };
        EXPECT_EQ(watch(true, [] {}), "True") << "though the stand-in says no";
        EXPECT_EQ(watch(false, [] {}), "False");
        EXPECT_THAT(game.Texts(), HasSubstr("No advertisement was shown to its end"));
        // The connection is lost during the ad, so even one watched to its end brings no reward.
        EXPECT_EQ(watch(true, [] { ::game::Corvane::InfoConnect::Instance().Disconnect(); }), "False");
        // This time the ad must not start at all, yet the caller still gets his answer.
        EXPECT_EQ(watch(true, [] { FAIL() << "an ad that the server did not grant"; }), "False");
    });
}

TEST(CommonComponent, FeedbackNeedsBothFieldsAndASignInElsewhereSignsOut)
{
    PlayFresh([] {
        DialogsGame game(PlayedGame::Edition::Online);
        std::string sent;
        game.Page().On(SystemEvent::Ids().Feedback, [&](const std::string& text) { sent += text; });
        game.Raise("showSetting");
        game.Draw("settings-online");
        game.Choose("Feedback");
        // Each round sends with one more field filled: first the missing e-mail is reported, then
        // the missing message.
        for (const auto& [warning, field] : {std::pair("enter your e-mail", "changeFeedbackEmail"),
                                             {"write your message", "changeFeedbackContent"}})
        {
            game.Choose("Send");
            EXPECT_THAT(game.Texts(), HasSubstr(warning));
            game.Use(field);
            game.Type("a\"b");
        }
        game.Draw("feedback");
        game.Choose("Send");
        // The quotation marks must be escaped in the JSON. As sent collects each event, this also
        // shows that the two refused attempts sent nothing.
        EXPECT_EQ(sent, R"({"content":"a\"b","email":"a\"b"})");

        game.Send(SystemMessage::Ids().AuthOtherLogin);
        game.Wait(20);
        game.Draw("notice");
        game.Choose("Sign in again");
        EXPECT_EQ(game.jumps, "Login;");
        // The token may be cleared a little after the jump, so its removal is awaited.
        game.Await([] { return Credentials::Get("userToken").empty(); });
    });
}
