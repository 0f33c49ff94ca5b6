/*
 * Plays the hub of a new offline player: the next battle, the list of maps, the characters and the
 * purse. Hub opens the main scene and waits for its cover; Win then records victories in the
 * profile and reloads the page, since the views are built from the profile. Tests read the page's
 * state, the texts on screen and the models on the stands. Where a battle would start, jumps are
 * held first, so that the test stays in the hub and can read where it would have gone.
 */
#include "game/records/SingleService.h"
#include "game/records/requests/ConnectDefine.h"
#include "game/rules/tables/DefineManager.h"
#include "screens/PanelMessages.h"
#include "screens/widgets/Showcase.h"
#include "tests/screens/PlayedGame.h"

using Qel::SingleService;
using Qel::UIEvent;
using testing::ElementsAre;

namespace {

// The offline hub of a new player, after its cover has closed.
class Hub : public PlayedGame
{
public:
    Hub()
    {
        Open("Main");
        AwaitCover();
    }

    static Json State(std::string_view key) { return Page().state[key]; }
    static SingleService& Profile() { return *SingleService::single(); }

    void Win(std::initializer_list<int32_t> maps)
    {
        // Each map gets its own time, 160 seconds plus its number, so that a view can be checked
        // for the right one.
        for (const int32_t id : maps)
            Profile().Win(Qel::MapData::Strategy::DefineManager::single().GetChallengeMap(id), 160 + id);
        Qel::History::Replace();
        // The first wait is for the cover of the reloaded page; without it the next could be
        // satisfied by the old page, whose cover has long been gone.
        Await([] { return Qel::Project::CurrentPage() && State("common")["loadingEnd"].ToBool(); });
        AwaitCover();
        // A window for a new level may lie over the hub after a win. Click returns false if there
        // is none.
        if (Click("showLevelUp"))
            Wait(second);
    }

    // One letter a map: f finished, o open, - locked.
    static std::string Marks()
    {
        // A map that is won counts as f whether or not it is open as well.
        std::string marks;
        for (size_t i = 0; i < State("mapList").Count(); i++)
            marks += State("mapList")[i]["finish"].ToBool() ? 'f'
                     : State("mapList")[i]["open"].ToBool() ? 'o'
                                                            : '-';
        return marks;
    }

    // The models on the stands that are shown.
    static std::vector<std::string> Figures()
    {
        std::vector<std::string> names;
        for (const ShowcaseSkin* stand : Camera::Main()->Object().Parent()->FindBelow<ShowcaseSkin>())
            for (size_t i = 0; i < stand->Object().ChildCount(); i++)
                if (const SceneObject& model = *stand->Object().Child(i); model.IsActive())
                    names.push_back(model.Name().substr(model.Name().find('/') + 1));
        return names;
    }

    void DrawInBothLanguages(const std::string& name) const
    {
        // English comes last, so the checks after this call find English texts again.
        for (const char* language : {"中文", "English"})
        {
            Qel::Localization::Instance().Refresh(language);
            Page().RefreshUI();
            Wait(2);
            // A key that is still visible is one without a translation in this language.
            EXPECT_FALSE(Shows("language:")) << Texts();
            Draw(name + (language[0] == 'E' ? "-en" : "-zh"));
        }
    }

private:
    void AwaitCover() const
    {
        // The state may not hold "common" yet, so it is checked before its field; a missing field
        // would look like a cover that has gone.
        Await([] { return State("common").IsObject() && !State("common")["loadingEnd"].ToBool(); });
        Wait(second);
    }
};

}

TEST(HubTest, BattleStartsTheMapAfterTheLastOneWon)
{
    PlayFresh([] {
        Hub hub;
        EXPECT_TRUE(hub.Shows("Next: map 1|First Steps|"));
        // The last three figures are the sizes of one unit, and the first repeats the small one.
        EXPECT_THAT(hub.Figures(), ElementsAre("spear-small", "spear-small", "spear-middle", "spear-large"));
        hub.Win({1, 2, 3});
        EXPECT_TRUE(hub.Shows("Next: map 4|Stone Fords|"));
        hub.DrawInBothLanguages("hub");
        hub.Press(Key::F8);
        EXPECT_TRUE(hub.Shows("screen: (1280, 720);")) << hub.Texts();
        EXPECT_TRUE(hub.PlaceOfControl("startBattle")) << "what lies below can be pressed";
        hub.Press(Key::F8);
        EXPECT_FALSE(hub.Shows("screen:"));

        // Taken from the table, so the test holds when maps are added.
        const int32_t last = Qel::MapData::Strategy::DefineManager::single().GetChallengeMapList().back().Id;
        hub.Win({last});
        // The expected name goes through the same table and translation as the hub's own text.
        const Json map = project::core::ConnectDefine::GetRefererData("mapChallenge", std::to_string(last));
        const std::string name =
            Qel::Localization::Instance().GetOnlineValue("language:" + map["name"].ToText());
        EXPECT_TRUE(hub.Shows("Campaign won|" + name + "|")) << hub.Texts();
        hub.DrawInBothLanguages("hub-won");
        // From here a jump is only noted in "jumps", and the scene stays.
        hub.HoldJumps();
        hub.Use("startBattle");
        EXPECT_EQ(hub.jumps, "Single;");
        EXPECT_EQ(hub.Profile().GetSelectChallengeMapId(), last) << "the last map stays current";
        EXPECT_FALSE(hub.PlaceOfControl("startBattle")) << "the jump screen takes every touch";
    });
}

TEST(HubTest, TheDefaultNameIsTranslatedAndAChosenOneIsNot)
{
    PlayFresh([] {
        Hub hub;
        hub.Use("showSelfInfo");
        EXPECT_TRUE(hub.Shows("Captain") && !hub.Shows("体验玩家")) << hub.Texts();
        hub.Profile().SetUserName("maps");
        // A new name in the profile reaches the view only with this message.
        hub.Send(Qel::SystemMessage::Ids().RefreshUserData);
        EXPECT_TRUE(hub.Shows("maps|") && !hub.Shows("Captain")) << hub.Texts();
    });
}

TEST(HubTest, WithoutAChallengeBattleDoesNothing)
{
    PlayFresh([] {
        Hub hub;
        hub.HoldJumps();
        // Both ways into a battle are tried without a challenge, and neither may jump.
        hub.Page().state.Remove("CURRENT_CHALLENGE_INFO");
        hub.Page().Click("startBattle");
        hub.Page().Event("showMapPage", UIEvent::Start, 40);
        EXPECT_EQ(hub.jumps, "");
    });
}

TEST(HubTest, AMapIsOpenWhenItOrTheOneBeforeIsWon)
{
    PlayFresh([] {
        Hub hub;
        hub.Use("showMapPage");
        EXPECT_THAT(hub.Marks(), testing::MatchesRegex("o-+"));

        // Winning map 3 alone opens map 4. Map 1 is open from the start, and map 2 stays locked
        // because map 1 is not won.
        hub.Win({3});
        hub.Use("showMapPage");
        EXPECT_THAT(hub.Marks(), testing::MatchesRegex("o-fo-+"));
        // 160 plus 3 seconds are 2 minutes and 43.
        EXPECT_TRUE(hub.Shows("02:43"));

        hub.Win({1, 2});
        hub.Use("showMapPage");
        hub.HoldJumps();
        hub.Choose("Three Crowns");
        EXPECT_TRUE(hub.Shows("Win the map before"));
        EXPECT_FALSE(hub.PlaceOfText("Start"));
        hub.Draw("maps-locked");
        hub.Choose("Two Fields");
        hub.DrawInBothLanguages("maps");
        hub.Choose("Start");
        EXPECT_EQ(hub.jumps, "Single;");
        EXPECT_EQ(hub.Profile().GetSelectChallengeMapId(), 2);
    });
}

TEST(HubTest, TheRoadOpensAtTheNextMapAndBackLeadsHome)
{
    PlayFresh([] {
        Hub hub;
        hub.Win({1, 2, 3, 4, 5, 6, 7, 8, 9, 10});
        hub.Use("showMapPage");
        hub.Choose("Five Banners");
        // Indices begin at 0, so the eleventh map, the next after ten wins, has index 10.
        EXPECT_EQ(hub.State("chooseIndex").ToInt(), 10);
        hub.Draw("maps-late");
        // The control with index 1 under this name is the one that leads back.
        hub.Use("showMapPage", 1);
        EXPECT_FALSE(hub.State("mapPage").ToBool());
        hub.Use("showMapPage");
        // Closing the page has dropped the choice.
        EXPECT_EQ(hub.State("chooseIndex").ToInt(), -1);
    });
}

TEST(HubTest, HiringRaisingAndLeadingShowOnEveryView)
{
    PlayFresh([] {
        Hub hub;
        // Kept to check that the camera moves to a character and returns to exactly this place.
        const Vec3f home = Camera::Main()->Object().Position();
        hub.Choose("Characters");
        hub.DrawInBothLanguages("characters");
        // The character can be paid for now. The same entry is checked again after the gold is
        // spent.
        EXPECT_TRUE(hub.State("unitList")[2]["info"]["consume"][0]["ok"].ToBool());
        hub.Choose("Old Harrow");
        EXPECT_EQ(hub.Figures().back(), "guard-small");
        EXPECT_NE(Camera::Main()->Object().Position().x, home.x);
        hub.Draw("character-for-hire");

        hub.Choose("Hire");
        hub.Choose("Raise");
        // The amount runs to its new value over some time, so it is not there right after the
        // purchase.
        EXPECT_FALSE(hub.PlaceOfText("1,999")) << "the purse still rolls";
        hub.Choose("Lead");
        hub.Choose("Keep 3");
        EXPECT_TRUE(hub.PlaceOfText("1,999") && hub.Shows("defence +30")) << hub.Texts();
        EXPECT_FALSE(hub.PlaceOfText("Raise")) << "the next level is too dear";
        hub.Wait(3 * hub.second);
        hub.DrawInBothLanguages("character");

        hub.Use("showUnitPage");
        EXPECT_EQ(Camera::Main()->Object().Position().x, home.x);
        EXPECT_FALSE(hub.State("unitList")[0]["select"].ToBool());
        // What was affordable at first no longer is, so the list has followed the purse.
        EXPECT_FALSE(hub.State("unitList")[2]["info"]["consume"][0]["ok"].ToBool());
        hub.Draw("characters-hired");
        hub.Use("showUnitListPage", 1);
        EXPECT_TRUE(hub.Shows("Old Harrow|Level 2|")) << hub.Texts();
        // The hub's own stands now show the unit of the new leader.
        EXPECT_THAT(hub.Figures(), ElementsAre("guard-small", "guard-small", "guard-middle", "guard-large"));
    });
}

TEST(HubTest, WhatCannotBePaidChangesNothing)
{
    PlayFresh([] {
        Hub hub;
        hub.Choose("Characters");
        hub.Choose("Sable");
        EXPECT_FALSE(hub.PlaceOfText("Hire"));
        // The button is missing, so the event is sent directly: the refusal must not depend on the
        // view.
        hub.Page().Event("showUnitPage", UIEvent::Buy);
        hub.AwaitText("Not enough gold");
        EXPECT_FALSE(hub.State("unitInfo")["buy"].ToBool());
        hub.Draw("character-too-dear");

        hub.Use("showUnitPage");
        hub.Profile().SetUserAttr("gold", 50'000);
        // Tells the page about the new amount, which SetUserAttr alone only stores.
        hub.Profile().ChangeInfo();
        hub.Choose("Maren");
        hub.ClickText("Raise"); // with the next one a double click
        for (int level = 1; level < 5; level++)
            hub.Choose("Raise");
        EXPECT_TRUE(hub.Shows("Highest level") && !hub.Shows("Raise|")) << hub.Texts();
        hub.Draw("character-highest");
    });
}

TEST(HubTest, EscapeClosesWhatWasOpenedLast)
{
    PlayFresh([] {
        Hub hub;
        hub.Choose("Characters");
        hub.Choose("Tansy");
        hub.Page().Click("showSetting");
        hub.Page().Click("quit");
        std::string seen;
        // Each round notes the first letter of every text on screen and then presses Escape. The
        // windows go in reverse order: the question, the settings, the character, and last the
        // list, where "Not hired yet" can be read.
        for (int i = 0; i < 5; i++)
        {
            hub.Wait(hub.second / 2);
            for (const char* text : {"Quit the game?", "Settings", "Tricks", "Not hired yet"})
                seen += hub.Shows(text) ? text[0] : '-';
            seen += " ";
            hub.Press(Key::Escape);
        }
        EXPECT_EQ(seen, "QST- -ST- --T- ---N ---- ");
    });
}

TEST(HubTest, APurseIsAsWideAsItsAmount)
{
    PlayFresh([] {
        Hub hub;
        const auto roomAround = [&](int32_t gold, const std::string& shown) {
            hub.Profile().SetUserAttr("gold", gold);
            hub.Profile().ChangeInfo();
            // The amount has to finish rolling before its label can be found by text.
            hub.Wait(hub.second);
            for (const ::Canvas* canvas : ::Canvas::All())
                for (const ::Label* label : canvas->Object().FindBelow<::Label>())
                    if (label->GetText() == shown)
                        return label->Object().Parent()->Find<::Rect>()->Width() - label->PreferredWidth();
            // Reached only if no label shows the amount; the check for more than zero below then
            // fails.
            return 0.0f;
        };
        const float room = roomAround(5, "5");
        EXPECT_GT(room, 0);
        // The same room on either side of one digit and of seven means that the frame grows with
        // its text.
        EXPECT_EQ(roomAround(1'234'567, "1,234,567"), room);
    });
}

TEST(HubTest, SizesGoRoundAndAnUnknownOneLeavesTheStandEmpty)
{
    PlayFresh([] {
        Hub hub;
        hub.Choose("Characters");
        hub.Choose("Tansy");
        const auto shown = [&] {
            return hub.Figures().back() + " " + hub.State("unitInfo")["index"].ToText();
        };
        // Sizes are numbered from 1 to 3 and wrap: back from small gives large, and on from large
        // gives small.
        hub.Page().Event("showUnitPage", UIEvent::Prev);
        EXPECT_EQ(shown(), "rider-large 3");
        hub.Page().Event("showUnitPage", UIEvent::Next);
        EXPECT_EQ(shown(), "rider-small 1");
        hub.Page().Event("showUnitPage", UIEvent::Next);
        EXPECT_EQ(shown(), "rider-middle 2");
        // An unknown size has no neighbour to step to, so Next leaves "huge" and index 2 as they
        // are.
        hub.Page().Event("showUnitPage", UIEvent::Switch, std::string("huge"));
        hub.Page().Event("showUnitPage", UIEvent::Next);
        EXPECT_EQ(hub.State("unitInfo")["type"].ToText(), "huge");
        EXPECT_EQ(shown(), "spear-large 2") << "only the hub's own stands are left";
    });
}

TEST(HubTest, TheOfflineEditionDrawsNoOnlineEntryAndRefusesThem)
{
    PlayFresh([] {
        Hub hub;
        EXPECT_FALSE(hub.Shows("Store") || hub.Shows("Mail"));
        // Sent to the page directly, since the offline hub draws no control for it.
        hub.Page().Click("openMap");
        hub.AwaitText("That needs the online");
        EXPECT_FALSE(hub.State("mapPage").ToBool());
        hub.Send(MainPageMessage::Ids().HideUI);
        EXPECT_FALSE(hub.PlaceOfControl("startBattle"));
    });
}

TEST(Hub, ANameOf16LettersFits)
{
    PlayFresh([] {
        Hub hub;
        hub.Use("showSelfInfo");
        for (const auto& [name, picture] : PlayedGame::longNames)
        {
            Hub::Profile().SetUserName(name);
            hub.Send(Qel::SystemMessage::Ids().RefreshUserData);
            hub.Wait(2);
            // Asks for room for the whole name, after two steps in which the views take it up.
            hub.ExpectRoomFor(name, 2);
            hub.Draw(std::string("hub-name-") + picture);
        }
    });
}
