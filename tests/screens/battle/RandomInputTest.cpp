/*
 * Plays ten minutes of the game with random input and checks that it can always be brought back to
 * an open hub or battle. Bursts of 25 actions alternate with closing the views they opened, and
 * after each burst the test may change the scene to keep the time in battle near three fifths. The
 * random numbers start from a fixed seed. What went wrong on the way is found by PlayedBattle,
 * which reads the log when the game ends.
 */
#include "tests/screens/battle/PlayedBattle.h"

#include "engine/base/maths/Random.h"

namespace {

// Clicks, drags, turns the wheel and presses keys at random, mostly where something can be pressed.
class Monkey : public PlayedBattle
{
public:
    Monkey() : PlayedBattle({.framesASecond = 30}) {}

    static bool IsInBattle() { return Qel::History::CurrentScene() == "Single"; }

    void Act()
    {
        // One throw of a hundred picks the action: 25 clicks on a control, 20 clicks on a place,
        // 40 drags, of which 10 start on a control, 10 turns of the wheel and 5 keys.
        const int32_t whim = random.Next(100);
        if (whim < 25)
            ClickAt(AnyControl());
        else if (whim < 45)
            ClickAt(AnyPlace(), random.Next(8) == 0);
        else if (whim < 85)
            DragAround(whim < 55 ? AnyControl() : AnyPlace());
        else if (whim < 95)
            Wheel(float(random.Next(7) - 3));
        else
            Press(Any(std::vector{Key::Escape, Key::Space, Key::Enter, Key::Up, Key::Backspace}));
        Wait(random.Next(12));
    }

    // Closes one view after the other, until the hub or the battle lies open.
    bool LeaveViews() const
    {
        for (int tries = 0; tries < 20; tries++)
        {
            // The hub needs two of its controls in reach, so a view that shows only one of them
            // does not pass for it.
            if (PlaceOfControl("home") ||
                (PlaceOfControl("startBattle") && PlaceOfControl("showUnitListPage")))
                return true;
            const float height = float(Screen::Size().y);
            const Vec2f besideDialog = {2, 2}, backButton = {height * 0.09f, height * 0.92f};
            // The end button of a result goes first. Without one, the tries alternate between a
            // corner beside a dialog and the place of a back button, which is measured by the
            // height of the window.
            if (!Click("end"))
                ClickAt(tries % 2 == 0 ? besideDialog : backButton);
            Play(0.5);
        }
        return false;
    }

private:
    template <class T>
    T Any(const std::vector<T>& all)
    {
        // The list must not be empty. AnyControl puts a pixel in first, and AnyPlace turns to the
        // list of all buildings when the player has none.
        return all[size_t(random.Next(int32_t(all.size())))];
    }
    Vec2f AnyPixel() { return {float(random.Next(Screen::Size().x)), float(random.Next(Screen::Size().y))}; }
    Vec2f AnyPlace()
    {
        // Without a player there are no buildings to aim at, so it has to be a pixel.
        if (!Match().player || random.Next(4) == 0)
            return AnyPixel();
        const auto& own = Match().player->buildList;
        return PlaceOfCell(Any(own.empty() || random.Next(2) == 0 ? Match().bList : own)->GetPosition());
    }
    Vec2f AnyControl()
    {
        std::vector<Vec2f> places = {AnyPixel()};
        for (const Canvas* canvas : Canvas::All())
            for (const UiControl* control : canvas->Object().FindBelow<UiControl>())
                places.push_back(control->Object().Find<Rect>()->ToPixels({}));
        return Any(places);
    }
    // With a key or the wheel on the way, now and then.
    void DragAround(Vec2f from)
    {
        map.Press(from);
        for (int32_t steps = random.Next(14); steps > 0; steps--)
            map.Hover(AnyPlace());
        if (const int32_t whim = random.Next(30); whim == 0)
            Press(Key::Escape);
        else if (whim < 4)
            Wheel(-2);
        // Reached on every way through the drag, so no button stays pressed for the next action.
        map.Release(AnyPlace());
    }

    SeededRandom random{7};
};

}

TEST(RandomInput, TenMinutesOverHubAndBattleBreakNothing)
{
    PlayFresh([] {
        Monkey game;
        game.Open("Main");
        double secondsInBattle = 0;
        while (Clock::GameTime() < 600)
        {
            for (int i = 0; i < 25; i++)
            {
                const double before = Clock::GameTime();
                game.Act();
                // An action counts as battle by the scene it ends in.
                secondsInBattle += game.IsInBattle() ? Clock::GameTime() - before : 0;
            }
            ASSERT_TRUE(game.LeaveViews()) << game.Texts();
            // Chance alone might keep it in one of the two scenes.
            const double share = secondsInBattle / Clock::GameTime();
            // Between 0.55 and 0.65 the game stays where it is. Below, a click starts a battle;
            // above, leaving also takes the confirmation of the question.
            if (share < 0.55)
                game.Click("startBattle");
            else if (share > 0.65 && game.Click("home"))
                game.Page().Event("showModal", Qel::UIEvent::Confirm);
        }
        // A fifth and four fifths of the 600 seconds: both scenes must have had a fair part.
        EXPECT_GT(secondsInBattle, 120);
        EXPECT_LT(secondsInBattle, 480);
    });
}
