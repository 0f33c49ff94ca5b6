/*
 * Plays the game from its first scene to the end of a battle and back to the hub, with clicks and
 * drags at the places where the controls are. A Journey is at the hub once it is constructed, and
 * each change of scene is awaited until nothing covers the page, because input given earlier would
 * be lost. Profiles kept on disk carry a win from one process to the next, which is how the test
 * of a second start sees the gain of the first. Texts on the page, the clips played and the state
 * of the match serve as evidence.
 */
#include "tests/screens/battle/PlayedBattle.h"

#include "engine/view/audio/AudioOutput.h"
#include "game/records/SingleService.h"

using namespace FirstSteps;
using testing::HasSubstr;

// Whole roads through the program, from its first scene on, by real input alone. The match is only read.
namespace {

class Journey : public PlayedBattle
{
public:
    explicit Journey(const PlayedRun& run = {}) : PlayedBattle(run)
    {
        Open("Start");
        Await([] { return PlaceOfControl("start").has_value(); });
        Play(1);
        Use("start");
        AwaitHub();
    }

    void AwaitHub() const { AwaitUncovered("Main"); }
    void StartBattle() const
    {
        Use("startBattle");
        AwaitUncovered("Single");
    }
    static bool IsOver() { return Page().state.Has("result"); }

    // Gathers all troops at the front, and storms the next site with enough of them.
    void WinFirstMap()
    {
        // Raising the keep to level 2 is paid with 20 of its troops, so the menu is of no use
        // before.
        ASSERT_TRUE(PlayUntil([] { return Troops(keep) >= 20; }, 20));
        ASSERT_TRUE(map.Tap(keep));
        Wait(1);
        Use("menuAction");
        EXPECT_EQ(Site(keep).AbilityProp.Level, 2);

        // Troops are sent by dragging from site to site, so all of them have to be in view.
        ASSERT_TRUE(map.ZoomOutTo({keep, north, south, middle, outpost, enemyKeep}));
        std::vector<Vec2i> held = {keep};
        for (const Vec2i target : {north, middle, outpost, enemyKeep})
        {
            // The limit of 100 turns ends a war that does not get on. IsOver ends the loop as
            // well, since a decided match takes no more orders.
            for (int turn = 0; turn < 100 && !IsOver() && !Holds(target); turn++)
                TakeTurn(held, target);
            held.push_back(target);
        }
        EXPECT_GT(cardsTaken, 0);
        // Each click that found a card must have given exactly one.
        EXPECT_EQ(std::ssize(Match().GetCardList()), cardsTaken);
        EXPECT_GT(troopsBurnt, 0);
    }

    // More than one colour, so something was drawn.
    void ExpectPicture() const
    {
        const Picture picture = TakePicture();
        EXPECT_NE(picture.At(640, 20), picture.At(640, 400));
    }

private:
    void AwaitUncovered(const std::string& scene) const
    {
        Await([&] {
            // The order matters: there must be a page before its state is read, and the common
            // part must have arrived before its flags are. The cover lies over the page while
            // loadingEnd is true.
            return Qel::Project::CurrentPage() && Qel::History::CurrentScene() == scene &&
                   Page().state["common"].IsObject() && !Page().state["common"]["loadingEnd"].ToBool() &&
                   !Page().state["common"]["readyJumpShow"].ToBool();
        });
        Play(0.5);
    }

    void TakeTurn(const std::vector<Vec2i>& held, Vec2i target)
    {
        // Click tells whether there was a card to press, which adds 1 or 0.
        cardsTaken += Click("showSelectCard");
        Play(0.5);
        // The skill is tried each turn until it has cost a target troops once; later turns leave
        // it alone.
        if (const int32_t before = Troops(target); troopsBurnt == 0 && map.Cast(0, target))
        {
            Play(2);
            troopsBurnt = before - Troops(target);
        }
        // The site taken last is the front, and the others send their troops there as soon as they
        // have 10.
        const Vec2i front = held.back();
        for (const Vec2i site : held)
            if (site != front && Troops(site) >= 10)
                map.SendTroops(site, front);
        // More than twice the defenders and 4 on top: against 10 troops, 25 are enough and 24 are
        // not. What was sent to the front in this turn is still on its way and does not count.
        if (Troops(front) > 2 * Troops(target) + 4)
            map.SendTroops(front, target);
        Play(2);
    }

    int32_t cardsTaken = 0;
    int32_t troopsBurnt = 0;
};

// The same for all games of one run of the tests: their processes have one parent.
std::string KeptProfile()
{
    // The parent's number differs between runs, so two of them at the same time do not share a
    // profile.
    return std::filesystem::temp_directory_path() / Format("hex-road-{0}", getppid());
}

// A building raised, a storm, a gain; at the end the verdict alone.
void ExpectTheWarWasHeard()
{
    std::vector<std::string> heard;
    for (const AudioOutput::Played& played : AudioOutput::PlayedClips())
        heard.push_back(played.clip);
    // The three may come in any order and among others, but nothing may sound after the verdict.
    EXPECT_THAT(heard, testing::IsSupersetOf({"special", "storm", "finish"}));
    EXPECT_EQ(heard.back(), "success");
}

void WinAndReturn(int framesASecond)
{
    // A profile left behind by an earlier test of this run would change the amounts expected
    // below.
    std::filesystem::remove_all(KeptProfile());
    Journey game({framesASecond, KeptProfile()});
    EXPECT_THAT(game.Texts(), HasSubstr("|9,999|"));
    game.StartBattle();
    game.ExpectPicture();
    game.WinFirstMap();
    game.Play(0.5);
    ASSERT_THAT(game.Texts(), HasSubstr("Victory|"));
    EXPECT_THAT(game.Texts(), HasSubstr("New best|"));
    EXPECT_THAT(game.Texts(), HasSubstr("+600|"));
    game.ExpectPicture();
    ExpectTheWarWasHeard();

    game.Use("end");
    game.AwaitHub();
    EXPECT_THAT(game.Texts(), HasSubstr("A new level|"));
    game.Use("showLevelUp");
    EXPECT_FALSE(game.Shows("A new level|"));
    // The 9,999 of the start and the 600 of the win.
    EXPECT_THAT(game.Texts(), HasSubstr("|10,599|"));
    EXPECT_THAT(game.Texts(), HasSubstr("Next: map 2|"));
}

void StartAgainAndLose()
{
    {
        // Lives in a block of its own, so the game has ended before its profile is removed.
        Journey game({30, KeptProfile()});
        EXPECT_FALSE(game.Shows("A new level|"));
        EXPECT_THAT(game.Texts(), HasSubstr("|10,599|"));
        EXPECT_THAT(game.Texts(), HasSubstr("Next: map 2|"));

        game.StartBattle();
        // Nobody gives an order, so the keep falls by itself within seven minutes.
        EXPECT_TRUE(game.PlayUntil(game.IsOver, 7 * 60));
        game.Play(0.5);
        EXPECT_THAT(game.Texts(), HasSubstr("Your keep has fallen|"));
        EXPECT_FALSE(game.PlaceOfControl("skillDrag"));
        game.Use("end");
        game.AwaitHub();
        EXPECT_FALSE(game.Shows("A new level|"));
        EXPECT_THAT(game.Texts(), HasSubstr("|10,599|"));
        EXPECT_THAT(game.Texts(), HasSubstr("Next: map 2|"));
    }
    std::filesystem::remove_all(KeptProfile());
}

}

TEST(Roads, TheFirstMapIsWonAt30FramesASecond)
{
    PlayFresh([] {
        WinAndReturn(30);
        // No second start follows here, so the test clears up what WinAndReturn leaves.
        std::filesystem::remove_all(KeptProfile());
    });
}

TEST(Roads, AWinAt60IsKeptForTheNextStartAndALossChangesNothing)
{
    PlayFresh([] { WinAndReturn(60); });
    // A process of its own, so it can know of the win only through the profile on disk.
    PlayFresh(StartAgainAndLose);
}

TEST(Roads, ABattleIsLeftInMidMatch)
{
    PlayFresh([] {
        Journey game;
        game.StartBattle();
        ASSERT_TRUE(game.map.SendTroops(keep, north));
        game.Use("home");
        game.Choose("Cancel");
        game.Play(1);
        // The squad sent before the question is still under way, so Cancel returned to the same
        // match.
        ASSERT_EQ(game.Match().uList.size(), 1u);

        game.Use("home");
        game.Choose("Leave");
        game.AwaitHub();
        EXPECT_THAT(game.Texts(), HasSubstr("|9,999|"));
        EXPECT_THAT(game.Texts(), HasSubstr("Next: map 1|"));

        game.StartBattle();
        game.Play(10);
        EXPECT_FALSE(game.IsOver());
        // One building after ten seconds: the new battle begins afresh and takes nothing over from
        // the one left.
        EXPECT_EQ(game.Match().player->buildList.size(), 1u);
    });
}

TEST(Roads, AMapThatDoesNotExistLeadsBackToTheHub)
{
    PlayFresh([] {
        Journey game;
        ::game::Corvane::ObrinConnect::SelectChallengeMap(99);
        game.Page().Trigger(Qel::SystemEvent::Ids().JumpScene, "Single");
        // The destructor fails on anything as severe as an exception, so this message has to be a
        // milder one.
        game.Await([&] { return game.log.Count("There is no challenge map 99") > 0; });
        game.AwaitHub();
        EXPECT_TRUE(game.PlaceOfControl("startBattle"));
    });
}
