/*
 * An immediate mode window is driven here by simulated presses, moves and wheel events. The
 * component describes its window anew each time it is called and keeps the state between calls:
 * the area, the scroll place and its limit. Each check builds on where the earlier input left the
 * window, so the order of steps matters.
 */
#include "tests/engine/view/ui/TestPage.h"

#include "engine/view/ui/graphics/Image.h"
#include "engine/view/ui/gui/Gui.h"

namespace {

class Console final : public Component
{
public:
    void OnImmediateGui() override
    {
        // The window returns its area after dragging; unless it is stored, the window would stay
        // where it was.
        area = Gui::Window(1, area, "Console", [this] {
            place = Gui::BeginScroll(place, end, 1);
            for (int i = 0; i < 50; i++)
                Gui::Label("line");
            // EndScroll gives what is left below the present place, so the sum is the furthest
            // place. It serves as the limit at the next call, one call late.
            end = place.y + Gui::EndScroll();
            Gui::BeginRow();
            clicks += Gui::Button("Clear");
            collapse = Gui::Toggle(collapse, "Collapse");
            Gui::EndRow();
            Gui::DragWindow({0, 0, 10000, 20});
        });
    }

    Gui::Area area = {100, 100, 400, 300};
    Vec2f place;
    float end = 0;
    int clicks = 0;
    bool collapse = false;
};

}

using GuiTest = TestPage;

TEST_F(GuiTest, AWindowIsDraggedScrolledAndClicked)
{
    Image* below = Add<Image>({0, 0}, {1000, 500});
    Console* console = SceneObject::New("Console")->Add<Console>();
    // The limit is still 0 in the first frame; the second already has the measured one.
    RunFrame();
    RunFrame();
    EXPECT_FALSE(Interface::Draw().Indices().empty());

    // The row of buttons is the last line of the window, whose lower edge is 400 below the top of the screen.
    Click({120, 120});
    EXPECT_EQ(console->clicks, 1);
    Click({190, 120});
    EXPECT_TRUE(console->collapse);

    Press({300, 250});
    Move({300, 280});
    Release({300, 280});
    // The lines follow the pointer: 30 up moves the place 30 down the list.
    EXPECT_FLOAT_EQ(console->place.y, 30);

    Input::Feed({InputEvent::Kind::Scroll, 0, {0, -1000, 0}, {}});
    RunFrame();
    EXPECT_GT(console->end, 30);
    EXPECT_FLOAT_EQ(console->place.y, console->end) << "the wheel stops at the last line";

    // By its title, though the scrolling part begins there.
    Press({300, 395});
    Move({350, 345});
    Release({350, 345});
    // Areas count down from the top of the screen while pointers count up from the bottom, so
    // moving the pointer down by 50 adds 50 to y.
    EXPECT_FLOAT_EQ(console->area.x, 150);
    EXPECT_FLOAT_EQ(console->area.y, 150);
    EXPECT_FLOAT_EQ(console->place.y, console->end);

    // The window now covers 150 to 550 across and 50 to 350 up. It hides the image from the
    // raycast there, though the image fills the screen.
    EXPECT_TRUE(Pointer::Raycast({200, 200}).empty());
    EXPECT_TRUE(Pointer::IsOverInterface({200, 200}));
    EXPECT_EQ(Pointer::Raycast({900, 50}).at(0).object, &below->Object());
}

TEST_F(GuiTest, AnEmptyTextDrawsNothing)
{
    struct Blank final : Component
    {
        void OnImmediateGui() override
        {
            Gui::Window(2, {0, 0, 100, 100}, "", [] { Gui::Label(""); });
        }
    };
    SceneObject::New("Blank")->Add<Blank>();
    RunFrame();
    RunFrame();
    // One rectangle, that of the window itself.
    EXPECT_EQ(Interface::Draw().Vertices().size(), 4u);
}
