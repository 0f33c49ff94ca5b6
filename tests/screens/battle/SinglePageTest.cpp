/*
 * Tests the page of a battle: its countdown, the build menu, skills, cards, dialogs, ranking and
 * result, and how they share the screen. The tests act through clicks, drags and keys, and change
 * the match directly only to reach a situation quickly, such as a new level or a captured
 * building. They then read the texts shown, the places of the controls or the state behind the
 * page. Steps are separated by Wait, which counts frames, or by Play, which counts seconds of the
 * game, because the page follows a change only after some frames.
 */
#include "tests/screens/battle/PlayedBattle.h"

#include "engine/host/Application.h"
#include "engine/view/ui/layout/Rect.h"
#include "game/battlefield/elements/BuildElement.h"
#include "game/battlefield/panels/BuildPanel.h"
#include "game/battlefield/space/BigGameService.h"
#include "game/records/SingleService.h"
#include "game/records/definitions/StaticTables.h"
#include "screens/CoreSystemMessage.h"

using namespace FirstSteps;
using testing::HasSubstr;
using testing::Not;

namespace {

// The flags and prices of the build menu, where they are set.
std::string MenuOf(std::string_view type, int32_t level)
{
    // The message always names the cell of the keep, whatever type and level it gives, so the menu
    // can be asked about builds that are not on the map.
    PlayedBattle::Page().Send(CoreSystemMessage::Ids().ClickBuild,
                              Json::Object({{"key", "-10,-2"}, {"type", type}, {"level", level}}));
    const Json hud = PlayedBattle::Hud();
    std::string shown;
    // The order of this list is the order in the result. Names that end in Update are followed by
    // the common price, train and tower by their own, the rest by nothing: a keep of level 1 gives
    // "update baseUpdate20 ". The flag "update" itself has a small u and so gets no price.
    for (const std::string flag : {"update", "baseUpdate", "trainUpdate", "towerUpdate", "fortUpdate", "max",
                                   "train", "tower", "fort"})
        if (hud[flag + "Show"].ToBool())
            shown += flag + (flag.ends_with("Update") ? hud["updateNumber"].ToText() : "") +
                     (flag == "train" || flag == "tower" ? hud[flag + "Number"].ToText() : "") + " ";
    return shown;
}

void GainLevel(const PlayedBattle& game)
{
    Qel::TestPlayer& player = *game.Match().player;
    // Adds just what is missing: with 20 points and a next level at 50, it is 30. There must be an
    // entry for the current level, so this cannot go on past the end of the list.
    player.AddExp(player.expList[size_t(player.level)] - player.exp);
    // Gives the choice of cards time to appear and to be ready for a press.
    game.Play(0.4);
}

void Capture(const PlayedBattle& game, Vec2i site)
{
    // The squad leaves from the keep, which therefore must still be the player's. With 500 troops,
    // the outcome of the storm does not depend on the defenders.
    game.Site(keep).BattleProp.Health = 500;
    game.Match().MoveOwn("-10,-2", Format("{0},{1}", site.x, site.y), 1);
    EXPECT_TRUE(game.PlayUntil([&] { return game.Holds(site); }, 60));
}

}

TEST(SinglePage, CountsThePlayerInAndShowsTheTimePlayed)
{
    PlayFresh([] {
        PlayedBattle game;
        game.Enter();
        for (const std::string tip : {"3", "2", "1", "START!"})
        {
            // Half a second before and after each look puts it in the middle of the second for
            // which the tip stands.
            game.Play(0.5);
            EXPECT_THAT(game.Texts(), HasSubstr(tip + "|Drag from your keep"));
            game.Play(0.5);
        }
        const std::string ended = game.Page().state["tipTime"].ToText();
        game.Play(0.5);
        GainLevel(game);
        EXPECT_FALSE(game.Shows("Drag from your keep")) << "the cards lie there";
        game.Use("showSelectCard");
        // The hint was only hidden while the cards needed its place, and returns once one is
        // taken.
        EXPECT_TRUE(game.Shows("Drag from your keep"));
        game.Play(58);
        // The last tip is left as it was, so the countdown does not start a second time during the
        // match.
        EXPECT_EQ(game.Page().state["tipTime"].ToText(), ended);
        EXPECT_THAT(game.Texts(), HasSubstr("|01:05|"));
    });
}

TEST(SinglePage, EscapeClosesWhatIsOpenAndElseAsks)
{
    PlayFresh([] {
        PlayedBattle game;
        game.Enter();
        game.Use("showSort");
        std::string seen;
        for (int i = 0; i < 5; i++)
        {
            game.Play(0.5);
            // Looked at before each press: the ranking is closed by the first Escape, the next
            // opens the question, and from then on the presses close and open it in turn. The
            // fifth press closes it again, so what follows starts from an open battle.
            seen += game.Shows("Quit the game?") ? "question "
                    : game.Shows("|Ranking|")    ? "ranking "
                                                 : "battle ";
            game.Press(Key::Escape);
        }
        EXPECT_EQ(seen, "ranking battle question battle question ");

        Application::Close();
        game.Play(0.5);
        EXPECT_TRUE(game.Shows("Quit the game?")) << "as when the window is closed";
        game.Press(Key::Escape);
        game.Play(0.5);

        // Puts the page under the cover of a change of scene, without changing the scene.
        game.Page().state["common"].Set("readyJumpShow", true);
        game.Page().RefreshUI();
        game.Play(0.5);
        game.Press(Key::Escape);
        game.Play(0.5);
        EXPECT_FALSE(game.Shows("Quit the game?")) << "under the cover nobody sees it";
        // A question under the cover could not be answered, so closing the window now ends the
        // program at once.
        Application::Close();
        game.Play(0.5);
        EXPECT_TRUE(Application::HasQuit());
    });
}

TEST(SinglePage, TheMenuOffersWhatABuildCanBecome)
{
    PlayFresh([] {
        PlayedBattle game;
        game.Enter();
        EXPECT_EQ(MenuOf("base", 1), "update baseUpdate20 ");
        EXPECT_EQ(MenuOf("base", 2), "update baseUpdate40 ");
        EXPECT_EQ(MenuOf("fort", 1), "fortUpdate12 train10 tower10 ");
        EXPECT_EQ(MenuOf("tower", 2), "update towerUpdate20 train10 fort ");
        EXPECT_EQ(MenuOf("train", 3), "max tower10 fort ");

        game.map.Tap(middle);
        Capture(game, south);
        game.map.Tap(south);
        game.Wait(2);
        // Counted right before the press, since the troops inside grow with time.
        const int32_t before = game.Troops(south);
        ASSERT_TRUE(game.Click("menuAction", 1));
        EXPECT_EQ(game.Site(south).MapProp.Key, "fort");
        EXPECT_EQ(before - game.Troops(south), 10);
        game.Wait(1);
        EXPECT_FALSE(game.PlaceOfControl("menuAction"));

        // Only what the troops inside can pay can be pressed.
        game.Site(south).BattleProp.Health = 5;
        game.map.Tap(south);
        game.Wait(2);
        EXPECT_TRUE(game.Hud()["menuShow"].ToBool());
        EXPECT_FALSE(game.PlaceOfControl("menuAction"));
        // The menu stays open meanwhile, so the choices must follow the troops without another
        // tap.
        game.Site(south).BattleProp.Health = 50;
        game.Wait(3);
        EXPECT_TRUE(game.PlaceOfControl("menuAction"));
        // With the menu open, Escape closes it and is used up by that; the question about leaving
        // would need a second press.
        game.Press(Key::Escape);
        EXPECT_FALSE(game.Hud()["menuShow"].ToBool());
        EXPECT_FALSE(game.Page().state["common"]["modalShow"].ToBool()) << "it asks nothing";
        game.map.Tap(south);
        game.Wait(2);
        game.Use("showCard");
        EXPECT_FALSE(game.Hud()["menuShow"].ToBool()) << "another press closes it";

        game.map.Tap(south);
        game.Wait(2);
        // Gives the build to another account while its menu is open. Without a check by the page,
        // the player could go on giving orders to a build of the enemy.
        game.Site(south).NodeProp.Account = 2;
        game.Wait(2);
        EXPECT_FALSE(game.Hud()["menuShow"].ToBool()) << "the build is lost";
    });
}

TEST(SinglePage, ACoolingSkillTakesNoPressAndIsReadyInTheNextMatch)
{
    PlayFresh([] {
        PlayedBattle game;
        game.Enter();
        ASSERT_TRUE(game.map.Cast(0, south));
        game.Play(5);
        EXPECT_LT(game.Troops(south), 10);
        EXPECT_FALSE(game.PlaceOfControl("skillDrag"));
        // As while the machine sleeps: the battle stands still, and so do its clock and the cool-down.
        Clock::SetTimeScale(0);
        // Counted in frames, because Play waits for the clock of the game, which stands still
        // here, and would never return.
        game.Wait(20 * game.second);
        Clock::SetTimeScale(1);
        game.Play(2);
        // The time shown is still below 20 seconds. Had the halt been counted, it would be past
        // 25: 5 before, 20 during and 2 after.
        EXPECT_THAT(game.Texts(), testing::ContainsRegex("\\|00:[01].\\|"));
        game.Play(26);
        // About 33 seconds of the game after the cast, the skill is still cooling, and 4 seconds
        // later it is ready. A longer or shorter cool-down needs other numbers here.
        EXPECT_FALSE(game.PlaceOfControl("skillDrag"));
        game.Play(4);
        ASSERT_TRUE(game.map.Cast(0, north));

        // The same map is loaded anew, for Enter replaces the scene whenever it lies open.
        game.Enter();
        EXPECT_TRUE(game.PlaceOfControl("skillDrag"));
    });
}

TEST(SinglePage, EachLevelGivesOneCardEvenToADoubleClick)
{
    PlayFresh([] {
        PlayedBattle game;
        game.Enter();
        // Kept for the click at the end, which goes to the same pixel whatever the open list has
        // put there.
        const auto button = game.PlaceOfControl("showCard");
        game.Use("showCard");
        EXPECT_THAT(game.Texts(), HasSubstr("Every new level brings a card"));

        GainLevel(game);
        EXPECT_THAT(game.Texts(), HasSubstr("Level 1: take a card"));
        const Json offered = game.Hud()["selectCardList"][1];
        // The place is found once and pressed twice, as a double click does: by the second press,
        // the card may already be gone.
        const auto card = game.PlaceOfControl("showSelectCard", 1);
        game.ClickAt(card);
        game.ClickAt(card);
        // One entry, and the one that lay under the pointer.
        EXPECT_EQ(game.Match().GetCardList(), std::vector{offered["id"].ToInt()});

        game.Play(0.5);
        EXPECT_THAT(game.Texts(), Not(HasSubstr("take a card")));
        const std::string name =
            Qel::Localization::Instance().GetOnlineValue("language:" + offered["name"].ToText());
        EXPECT_THAT(game.Texts(), HasSubstr("|" + name + "|")) << "the open list takes it up";
        game.ClickAt(button);
        game.Play(0.5);
        EXPECT_THAT(game.Texts(), Not(HasSubstr("|" + name + "|"))) << "a second click closes";
    });
}

TEST(SinglePage, AHandThatIsBusyTakesNoCardUnseen)
{
    PlayFresh([] {
        PlayedBattle game;
        game.Enter();
        // Clicks where the second card will lie, four times a second.
        const Vec2f place = {390, 80};
        for (int i = 0; i < 12; i++)
        {
            // The fifth click comes right after the level was gained, and seven more follow in the
            // same rhythm while the cards are there.
            if (i == 4)
                game.Match().player->AddExp(game.Match().player->expList.front());
            game.map.Press(place);
            game.map.Release(place);
            game.Wait(13);
        }
        EXPECT_TRUE(game.Hud()["selectCardShow"].ToBool());
        EXPECT_EQ(game.Match().GetCardList().size(), 0u);
        // After half a second without a press, the same click counts. The cards thus wait for the
        // hand to rest and are not locked for good.
        game.Wait(game.second / 2);
        game.map.Press(place);
        game.map.Release(place);
        EXPECT_EQ(game.Match().GetCardList().size(), 1u);
    });
}

TEST(SinglePage, NothingOnTheLandIsOrderedThroughTheCards)
{
    PlayFresh([] {
        PlayedBattle game;
        game.Enter();
        // Moves the land down, so that the building in the south comes to lie under the cards.
        game.Drag({780, 400}, {780, 280});
        GainLevel(game);
        // If the building were beside the cards, the order below would rightly be carried out and
        // the test would mean nothing.
        ASSERT_TRUE(Pointer::IsOverInterface(game.PlaceOfCell(south)));
        game.Drag(game.PlaceOfCell(keep), game.PlaceOfCell(south));
        game.Play(0.5);
        EXPECT_TRUE(game.Match().uList.empty());
        // The same gesture to a target in the open does send a squad, so it was the cards that
        // stopped the first one.
        game.Drag(game.PlaceOfCell(keep), game.PlaceOfCell(north));
        game.Play(0.5);
        EXPECT_FALSE(game.Match().uList.empty());
    });
}

TEST(SinglePage, AClickOnASkillTellsHowToCastIt)
{
    PlayFresh([] {
        PlayedBattle game;
        game.Enter();
        game.Use("skillDrag");
        EXPECT_THAT(game.Texts(), HasSubstr("|Drag the skill onto its target|"));
    });
}

TEST(SinglePage, ABattleThatTheProgramBeganWithIsLeftForTheHub)
{
    PlayFresh([] {
        PlayedBattle game;
        // Enter opens the battle as the first scene, so there is no hub in the history to go back
        // to, and leaving has to name it.
        game.Enter();
        game.Use("home");
        game.Choose("Leave");
        game.AwaitScene("Main");
    });
}

TEST(SinglePage, ALevelThatComesDuringAChoiceGivesItsCardAfterwards)
{
    PlayFresh([] {
        PlayedBattle game;
        game.Enter();
        GainLevel(game);
        // Written out as text, so the offer can be compared as a whole after the second level.
        const std::string offered = game.Hud()["selectCardList"].Write();
        // The second level arrives with the first choice still open. It must neither replace the
        // cards under the player's hand nor be forgotten.
        GainLevel(game);
        EXPECT_THAT(game.Texts(), HasSubstr("Level 1: take a card"));
        EXPECT_EQ(game.Hud()["selectCardList"].Write(), offered);
        const auto isOffered = [&] { return game.Hud()["selectCardShow"].ToBool(); };
        game.Use("showSelectCard");
        EXPECT_TRUE(game.PlayUntil(isOffered, 10));
        game.Play(0.5);
        EXPECT_THAT(game.Texts(), HasSubstr("Level 2: take a card"));
        game.Use("showSelectCard");
        // False means that ten seconds passed without a third offer: two levels, two cards.
        EXPECT_FALSE(game.PlayUntil(isOffered, 10));
        EXPECT_EQ(game.Match().GetCardList().size(), 2u);
    });
}

TEST(SinglePage, ADecidedBattleOffersNoCardAndGoesOnNoMore)
{
    PlayFresh([] {
        PlayedBattle game;
        game.Enter();
        game.Use("showSetting");
        EXPECT_TRUE(game.Shows("The battle goes on"));
        game.Draw("battle-settings");

        Qel::TestService& match = game.Match();
        // One point short of the first level, so the capture itself brings the level and the end
        // of the battle in one step.
        match.player->AddExp(match.player->expList[0] - 1);
        game.Site(keep).BattleProp.Health = 500;
        match.MoveOwn("-10,-2", "9,3", 1);
        // Lets the squad just sent arrive at once, without the march, so no frame lies between the
        // level and the verdict.
        match.Reach(match.uList.back(), match.BuildAt(enemyKeep));
        EXPECT_EQ(match.player->level, 1);
        EXPECT_FALSE(game.Hud()["selectCardShow"].ToBool());
        game.Play(0.5);
        EXPECT_TRUE(game.Shows("Victory"));
        // The result closes the settings, which would otherwise lie over it.
        EXPECT_FALSE(game.Shows("The battle goes on"));
    });
}

TEST(SinglePage, ADefeatNamesItsCauseAndShowsANewTip)
{
    PlayFresh([] {
        PlayedBattle game;
        // Reads the tip of the loading cover first, then loses, and expects both the cause in the
        // title and another tip.
        const auto expectDefeat = [&](const std::string& title, const std::function<void()>& lose) {
            const auto tip = [&] { return game.Page().state["common"]["tipInfo"].ToText(); };
            const std::string whileLoading = tip();
            lose();
            game.Play(0.5);
            EXPECT_THAT(game.Texts(), HasSubstr(title + "|"));
            EXPECT_NE(tip(), whileLoading);
        };
        game.Enter();
        expectDefeat("Your keep has fallen", [&] {
            game.Site(enemyKeep).BattleProp.Health = 500;
            game.Match().Move("9,3", "-10,-2", 1);
            game.Match().Reach(game.Match().uList.back(), game.Match().BuildAt(keep));
        });
        // The first match is decided, so the second cause needs a new one.
        game.Enter(2);
        // Moves the start back by the whole time allowed, so the match is over at the next look at
        // the clock.
        expectDefeat("Time is up", [&] { game.Match().startTime -= float(game.Match().map->TimeOut); });
    });
}

TEST(SinglePage, EveryCardsTextFitsOnIt)
{
    PlayFresh([] {
        PlayedBattle game;
        game.Enter();
        // Opens the choice, since the labels of a card are laid out only while it is shown.
        GainLevel(game);
        const Json cards = project::core::RecordStores::GetRefererData(::game::Corvane::CardData.type);
        ASSERT_GT(cards.Count(), 0u);
        for (const char* language : {"English", "中文"})
        {
            Qel::Localization::Instance().Refresh(language);
            for (size_t i = 0; i < cards.Count(); i++)
            {
                // Puts one card after the other into the offer, so even those that chance would
                // seldom bring are measured. Two frames later the layout has settled.
                game.Hud().Set("selectCardList", Json::Array({cards.At(i)}));
                game.Page().RefreshUI();
                game.Wait(2);
                // Goes through the labels of the whole page, not only those of the card. A text
                // may be 4 units higher than its rect.
                for (const Label* label : game.Page().Root->Object().FindBelow<Label>())
                    EXPECT_LE(label->PreferredHeight(), label->Object().Find<Rect>()->Height() + 4)
                        << label->GetText();
            }
        }
    });
}

TEST(SinglePage, ANameOf16LettersFits)
{
    PlayFresh([] {
        PlayedBattle game;
        game.Enter();
        for (const auto& [name, picture] : PlayedGame::longNames)
        {
            Qel::SingleService::single()->SetUserName(name);
            // The match takes the name over when it begins, so a new one is needed after each
            // change.
            game.Enter();
            game.Use("showSort");
            game.ExpectRoomFor(name, 3);
            game.Draw(std::string("battle-name-") + picture);
        }
    });
}

TEST(SinglePage, APressOnTheArrowAtTheEdgeMovesTheViewToTheKeep)
{
    PlayFresh([] {
        PlayedBattle game;
        game.Enter(3);
        game.LookAt({15, -3});
        const Vec2i own = game.Match().player->baseBuild->GetPosition();
        // The keep must be outside the left edge, or there would be no arrow to press.
        ASSERT_LT(game.PlaceOfCell(own).x, 0);
        const auto plates = Qel::BigGameService::single()->FindBuild(own)->Panel;
        game.Draw("battle-arrow");
        ASSERT_TRUE(game.ClickAt(plates->track->Find<Rect>()->ToPixels({})));

        // While the camera flies, each plate stands on its build.
        game.Wait(2);
        const float before = game.PlaceOfCell(own).x;
        game.Wait(1);
        // More than 5 pixels in a single frame show that the camera is still flying, which is when
        // a plate could lag behind.
        ASSERT_GT(game.PlaceOfCell(own).x, before + 5);
        int standing = 0;
        for (const auto& site : game.Match().bList)
        {
            const auto& build = *Qel::BigGameService::single()->FindBuild(site->GetPosition());
            const Vec3f top =
                Camera::Main()->WorldToScreen(build.GetPosition() + Vec3f{0, build.GetHeight(), 0});
            // Plates that have left the roof and those replaced by the arrow follow other rules,
            // and are not measured.
            if (build.Panel->turn > 0 || build.Panel->track->IsActive())
                continue;
            // Or beside it, if the arrow or another plate is there.
            const Vec2f aside = build.Panel->shift.value_or(Vec2f());
            EXPECT_LT(Length(build.Panel->Object().Position() - Vec3f{top.x + aside.x, top.y + aside.y, 0}),
                      1);
            standing++;
        }
        // If each plate had been passed over, the loop would have checked nothing.
        EXPECT_GT(standing, 0);
        game.Play(1);
        EXPECT_GT(game.PlaceOfCell(own).x, 0);
        EXPECT_FALSE(plates->track->IsActive());
    });
}

TEST(SinglePage, TheMenuIsNearestToItsOwnBuild)
{
    PlayFresh([] {
        PlayedBattle game;
        game.Enter();
        Capture(game, south);
        for (const float height : {360, 200, 60})
        {
            SCOPED_TRACE(height);
            // How far the land has to move, half of it below the middle of the window and half
            // above. With the building at 200 and a wanted height of 360, the drag goes from 280
            // to 440.
            const float away = height - game.PlaceOfCell(south).y;
            game.Drag({620, 360 - away / 2}, {620, 360 + away / 2});
            game.Play(1);
            // The view may stop at the edge of the map, and then the case would not be the one
            // named by the height.
            ASSERT_NEAR(game.PlaceOfCell(south).y, height, 50);
            ASSERT_TRUE(game.map.Tap(south));
            game.Wait(2);
            for (int choice = 0; choice < 3; choice++)
            {
                const auto place = game.PlaceOfControl("menuAction", choice);
                ASSERT_TRUE(place) << choice;
                // Measured from the choice to each building, its own included, which is why an
                // equal distance passes.
                const auto distance = [&](Vec2i site) { return Length(game.PlaceOfCell(site) - *place); };
                for (const auto& site : game.Match().bList)
                    EXPECT_GE(distance(site->GetPosition()), distance(south)) << choice;
            }
            game.Draw(Format("battle-menu-{0}", height));
        }
    });
}

TEST(SinglePage, TheMenuHangsOverNoSkill)
{
    PlayFresh([] {
        PlayedBattle game;
        game.Enter();
        Capture(game, south);
        Capture(game, outpost);
        const Vec2f low = {1060, 180};
        // The way of the drag is the wanted place less the present one, so the outpost ends up low
        // on the right, near the skills.
        game.Drag({640, 360}, Vec2f{640, 360} + low - game.PlaceOfCell(outpost));
        ASSERT_LT(Length(game.PlaceOfCell(outpost) - low), 60);
        ASSERT_TRUE(game.map.Tap(outpost));
        game.Wait(2);
        const float skills = game.PlaceOfControl("skillDrag").value_or(Vec2f()).y;
        // A choice that is not there counts as height 0 and fails, so all three have to be shown
        // above the skills.
        for (int choice = 0; choice < 3; choice++)
            EXPECT_GT(game.PlaceOfControl("menuAction", choice).value_or(Vec2f()).y, skills + 85) << choice;
    });
}

TEST(SinglePage, TheMenuStaysUnderThePressWhenCardsCome)
{
    PlayFresh([] {
        PlayedBattle game;
        game.Enter();
        Capture(game, south);
        // The capture may have brought a level. Its card is taken first, so that the cards appear
        // anew while the menu is open.
        if (game.Hud()["selectCardShow"].ToBool())
            game.Use("showSelectCard");
        const Vec2f aboveTheCards = {380, 260};
        game.Drag({640, 360}, Vec2f{640, 360} + aboveTheCards - game.PlaceOfCell(south));
        game.Play(1);
        ASSERT_LT(Length(game.PlaceOfCell(south) - aboveTheCards), 60);
        ASSERT_TRUE(game.map.Tap(south));
        game.Wait(2);
        // The place before the cards come. A choice that jumped aside at that moment would let the
        // player press something else.
        const auto before = game.PlaceOfControl("menuAction");
        ASSERT_TRUE(before);
        GainLevel(game);
        ASSERT_TRUE(game.Hud()["selectCardShow"].ToBool());
        EXPECT_LT(Length(game.PlaceOfControl("menuAction").value_or(Vec2f()) - *before), 1);
        game.Draw("battle-menu-cards");
    });
}

TEST(SinglePage, TheFrameFollowsTheShapeOfTheWindow)
{
    PlayFresh([] {
        PlayedBattle game;
        game.Enter();
        Screen::SetResolution({2400, 1080}, false);
        game.Wait(3);
        // The margin and half of the button, at 1.5 pixels a unit.
        EXPECT_NEAR(game.PlaceOfControl("home").value_or(Vec2f()).x, 2400 - (64 + 36) * 1.5, 1);
    });
}

TEST(SinglePage, TheRankingIsInTheOrderOfPlaces)
{
    PlayFresh([] {
        PlayedBattle game;
        game.Enter(12);
        // Gives the other players time to get ahead, so that the ranking differs from the order in
        // which it began.
        game.Play(20);
        game.Use("showSort");
        const Json rows = game.Hud()["sortList"];
        ASSERT_EQ(rows.Count(), 6u);
        for (size_t i = 0; i < rows.Count(); i++)
            EXPECT_EQ(rows[i]["sort"].ToInt(), int32_t(i) + 1);
        // With the first id still in front, rows that were never sorted could pass as well.
        EXPECT_NE(rows[0]["id"].ToInt(), 1);
        game.Draw("battle-ranking");
        // The ranking is opened again at the end of each round, so the second way of closing
        // starts from the same view.
        for (const int closing : {1, 2}) // the cross, the button itself
        {
            game.Use("showSort", closing);
            EXPECT_FALSE(game.Shows("Ranking|"));
            game.Use("showSort");
            EXPECT_TRUE(game.Shows("Ranking|"));
        }
    });
}

// With PICTURES, this is how the views are looked at.
TEST(SinglePage, NoViewShowsAKeyInEitherLanguage)
{
    PlayFresh([] {
        PlayedBattle game;
        for (const std::string language : {"English", "中文"})
        {
            const auto look = [&](const std::string& view) {
                game.Wait(2);
                // A key without a translation is shown as it is, like a word such as battle with a
                // capital right after it, or card with a digit.
                EXPECT_THAT(game.Texts(),
                            Not(testing::ContainsRegex("(battle|skill|build|tip|hero)[A-Z]|card[0-9]")));
                game.Draw("battle-" + view + "-" + language);
            };
            game.Enter();
            Qel::Localization::Instance().Refresh(language);
            // Entered again, so that the whole scene is built in the new language. The first Enter
            // only made sure that a game is running.
            game.Enter();
            look("countdown");
            Capture(game, south);
            GainLevel(game);
            look("cards");
            for (int level = 0; level < 6; level++)
            {
                // The first round finds the cards already offered; later ones gain a level when
                // none are. Six cards in the end fill the list that is looked at below.
                if (!game.Hud()["selectCardShow"].ToBool())
                    GainLevel(game);
                game.Use("showSelectCard");
            }
            EXPECT_EQ(game.Hud()["skillList"][0]["id"].ToInt(), 21) << "the first skill keeps its place";
            game.map.Cast(0, north);
            game.Use("showSort");
            game.map.Tap(south);
            look("menu");
            game.Page().Click("showCard");
            look("held");
            game.Page().Event("showCard", Qel::UIEvent::Close);
            // Lets the skill cast above cool down, as it has to be in reach for the next press.
            game.Play(40);
            game.map.Press(*game.PlaceOfControl("skillDrag"));
            game.map.Hover(game.PlaceOfCell(middle));
            look("aim");
            game.map.Release(game.PlaceOfCell(middle));
            // Pressed and held while the picture is taken, so the arrow of the order is seen; the
            // release then gives the order.
            game.map.Press(game.PlaceOfCell(south));
            game.Wait(1);
            game.map.Hover(game.PlaceOfCell(middle));
            look("order");
            game.map.Release(game.PlaceOfCell(middle));
            game.Use("home");
            look("leave");
            // The battle runs on behind the question about leaving, and is won while it is open.
            Capture(game, enemyKeep);
            game.Play(0.5);
            EXPECT_FALSE(game.Page().state["common"]["modalShow"].ToBool()) << "the result takes its place";
            look("win");
            game.Enter();
            // Loses the match without a fight, for only the view of the result matters here.
            game.Match().player->live = false;
            game.Play(0.5);
            look("loss");
        }
    });
}
