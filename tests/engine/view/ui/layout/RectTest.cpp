/*
 * These tests check how a rect gets its place and size from its parent, and how layouts place
 * children in turn. Rects answer at once after a change, while layouts arrange their children when
 * a frame runs, so those tests call RunFrame before looking at positions. The canvas is 1000 x 500
 * unless a test resizes the screen. Boxes have their pivot in the middle, so the positions
 * expected of them are centres.
 */
#include "tests/engine/view/ui/TestPage.h"

#include "engine/view/ui/layout/GridLayout.h"
#include "engine/view/ui/layout/LineLayout.h"

namespace {

struct Case
{
    const char* name;
    Vec2f anchorMin;
    Vec2f anchorMax;
    Vec2f pivot;
    Vec2f position;
    Vec2f size;
    // Left, bottom, right and top, each taken off the box.
    Vec4f margins;
    // In a parent of 400 x 200 whose lower left corner is at pixel (100, 100).
    Vec2f corner;
    Vec2f result;
};

// The size is added to the span between the anchors, and the margins come off: in "stretched", 400
// - 16 - 4 = 380 and 200 - 8 - 2 = 190. Where the anchors coincide the span is 0. In "right half"
// the span is 200, and the size of -5 leaves 195.
const Case cases[] = {
    {"in the middle", {0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}, {0, 0}, {100, 40}, {}, {250, 180}, {100, 40}},
    {"upper right corner", {1, 1}, {1, 1}, {1, 1}, {-16, -16}, {100, 40}, {}, {384, 244}, {100, 40}},
    {"stretched", {0, 0}, {1, 1}, {0.5f, 0.5f}, {0, 0}, {0, 0}, {16, 8, 4, 2}, {116, 108}, {380, 190}},
    {"bar along the top", {0, 1}, {1, 1}, {0.5f, 1}, {0, 0}, {0, 72}, {10, 0, 10, 0}, {110, 228}, {380, 72}},
    {"right half", {0.5f, 0}, {1, 1}, {0, 0}, {5, 0}, {-5, 0}, {}, {305, 100}, {195, 200}},
};

}

using RectTest = TestPage;

TEST_F(RectTest, AnchorsMarginsAndPivotPlaceTheBox)
{
    SceneObject* parent = Box(canvas, {100, 100}, {400, 200});
    for (const Case& one : cases)
    {
        SCOPED_TRACE(one.name);
        const Json fields = Json::Object(
            {{"anchorMin", Json::Array({one.anchorMin.x, one.anchorMin.y})},
             {"anchorMax", Json::Array({one.anchorMax.x, one.anchorMax.y})},
             {"pivot", Json::Array({one.pivot.x, one.pivot.y})},
             {"position", Json::Array({one.position.x, one.position.y})},
             {"size", Json::Array({one.size.x, one.size.y})},
             {"margins", Json::Array({one.margins.x, one.margins.y, one.margins.z, one.margins.w})}});
        Rect* rect = SceneObject::New("Child", parent)->Add<Rect>();
        FieldContext context;
        Rect::Fields().Read(rect, fields, context);
        rect->OnFieldsSet();
        EXPECT_THAT(rect->ToPixels(rect->Low()), IsAt(one.corner.x, one.corner.y));
        EXPECT_THAT(rect->Size(), IsAt(one.result.x, one.result.y));
    }
}

TEST_F(RectTest, InsetsAndSizesAreSetKeepingTheAnchors)
{
    Rect* rect = Box(canvas, {0, 0}, {100, 100})->Find<Rect>();
    rect->SetAnchors({0, 0}, {1, 1});
    // Moving the anchors apart doesn't change the box; its size is now kept as a difference from
    // the parent's.
    EXPECT_THAT(rect->Size(), IsAt(100, 100));
    rect->SetInsets({10, 20, 30, 40});
    // 1000 - 10 - 30 and 500 - 20 - 40.
    EXPECT_THAT(rect->Size(), IsAt(960, 440));
    rect->SetWidth(500);
    EXPECT_THAT(rect->Size(), IsAt(500, 440));
    EXPECT_FLOAT_EQ(rect->Insets().y, 20);
    EXPECT_FLOAT_EQ(rect->Insets().w, 40);
    Screen::SetSize({2000, 500});
    // A width of 500 was 500 less than the canvas, and still is when the canvas grows to 2000.
    EXPECT_THAT(rect->Size(), IsAt(1500, 440));
}

TEST_F(RectTest, FollowsTheObjectThatIsMovedAndTheParentThatGrows)
{
    SceneObject* parent = Box(canvas, {100, 100}, {400, 200});
    SceneObject* child = Box(parent, {0, 0}, {50, 50});
    Rect* rect = child->Find<Rect>();
    rect->SetAnchors({1, 1}, {1, 1});

    child->SetPosition({400, 200, 0});
    // The position is measured from the anchor, the parent's upper right corner at (500, 300).
    EXPECT_THAT(rect->Position(), IsAt(-100, -100));
    parent->Find<Rect>()->SetSize({500, 300});
    // About its own pivot, the parent grew by 50 on every side.
    EXPECT_THAT(child->Position(), IsAt(450, 250));

    SceneObject* other = Box(canvas, {600, 0}, {400, 400});
    child->SetParent(other, SceneObject::Keep::World);
    EXPECT_THAT(child->Position(), IsAt(450, 250));
    // Kept in the world, the child is now measured from the other parent's corner at (1000, 400):
    // 450 - 1000 and 250 - 400.
    EXPECT_THAT(rect->Position(), IsAt(-550, -150));
    child->SetParent(parent);
    // Without Keep::World it is the position relative to the anchor that stays, and the child
    // moves on the screen.
    EXPECT_THAT(rect->Position(), IsAt(-550, -150));
}

TEST_F(RectTest, CanvasScalesByWidthAndHeight)
{
    struct
    {
        Vec2f screen;
        float match;
        // A match of 0 goes by width and 1 by height: 2400 / 1280 = 1.875 and 1080 / 720 = 1.5.
        // Between them the scales are blended as powers, so 2 and 1 at one half give the root of
        // 2, not 1.5. A match of 7 counts as 1.
        float scale;
    } const screens[] = {{{1280, 720}, 0, 1},       {{2560, 1440}, 0.3f, 2},      {{2400, 1080}, 1, 1.5f},
                         {{2400, 1080}, 0, 1.875f}, {{2560, 720}, 0.5f, 1.4142f}, {{2560, 720}, 7, 1}};
    for (const auto& one : screens)
        EXPECT_NEAR(Canvas::ScaleFor({1280, 720}, one.screen, one.match), one.scale, 0.001f);
    // A design size of zero gives a scale of 1 instead of a division by zero.
    EXPECT_EQ(Canvas::ScaleFor({}, {2560, 1440}, 0), 1);
}

TEST_F(RectTest, GroupsArrangeWhatChanged)
{
    SceneObject* list = Box(canvas, {0, 0}, {300, 400});
    VerticalLayout* layout = list->Add<VerticalLayout>();
    layout->SetSpacing(8);
    layout->SetPadding({10, 20, 10, 20});
    SceneObject* items[3];
    for (SceneObject*& item : items)
        item = Box(list, {0, 0}, {100, 50});
    RunFrame();
    // 10 + 100 + 10 across, and 20 + 3 * 50 + 2 * 8 + 20 down.
    EXPECT_THAT(layout->PreferredSize(), IsAt(120, 206));
    // Items are stacked from the top: 400 - 20 - 25 = 355, and each next one is 58 lower.
    EXPECT_THAT(items[0]->Position(), IsAt(60, 355));
    EXPECT_THAT(items[2]->Position(), IsAt(60, 239));

    items[0]->SetActive(false);
    items[2]->SetSiblingIndex(0);
    items[2]->Find<Rect>()->SetHeight(100);
    RunFrame();
    // The inactive item takes neither room nor spacing. The tall one comes first at 400 - 20 - 50
    // = 330, and the other follows at 400 - 20 - 100 - 8 - 25 = 247.
    EXPECT_THAT(items[2]->Position(), IsAt(60, 330));
    EXPECT_THAT(items[1]->Position(), IsAt(60, 247));

    // What is arranged once stays where others put it until something changes.
    items[1]->SetLocalPosition({0, 0, 0});
    RunFrame();
    EXPECT_THAT(items[1]->LocalPosition(), IsAt(0, 0));
}

TEST_F(RectTest, ChildrenThatShareALineLeaveNoHole)
{
    SceneObject* line = FromContent(R"({"components": [
        {"Rect": {"anchorMin": [0, 0], "anchorMax": [0, 0], "pivot": [0, 0], "size": [400, 64]}},
        {"HorizontalLayout": {"spacing": 20, "share": true}}],
        "children": [{"components": [{"Rect": {}}]}, {"components": [{"Rect": {}}]}]})");
    RunFrame();
    // (400 - 20) / 2 = 190, so the second child starts at 210 and its middle is at 305.
    EXPECT_EQ(line->Child(1)->Find<Rect>()->Width(), 190);
    EXPECT_EQ(line->Child(1)->Position().x, 305);
    line->Child(0)->SetActive(false);
    RunFrame();
    EXPECT_EQ(line->Child(1)->Find<Rect>()->Width(), 400);
    EXPECT_EQ(line->Child(1)->Position().x, 200);
}

TEST_F(RectTest, GridFillsRowsFromTheUpperLeft)
{
    SceneObject* grid = Box(canvas, {0, 0}, {230, 400});
    GridLayout* layout = grid->Add<GridLayout>();
    layout->SetCellSize({100, 60});
    layout->SetSpacing({10, 5});
    SceneObject* items[3];
    for (SceneObject*& item : items)
        item = Box(grid, {0, 0}, {10, 10});
    RunFrame();
    // Two cells and a gap take 210 of the 230; a third would need 320. Three items thus make two
    // rows, 60 + 5 + 60 high.
    EXPECT_THAT(layout->PreferredSize(), IsAt(210, 125));
    EXPECT_THAT(items[1]->Position(), IsAt(160, 370));
    // The third item opens the second row: 400 - 60 - 5 - 30 = 305.
    EXPECT_THAT(items[2]->Position(), IsAt(50, 305));
    EXPECT_THAT(items[2]->Find<Rect>()->Size(), IsAt(100, 60));
}

TEST_F(RectTest, SizesAreKnownOnInactiveObjects)
{
    SceneObject* hidden = SceneObject::New("Hidden", canvas);
    hidden->SetActive(false);
    Rect* rect = hidden->Add<Rect>();
    rect->SetAnchors({0, 0}, {1, 1});
    rect->SetInsets({100, 0, 100, 0});
    EXPECT_THAT(rect->Size(), IsAt(800, 500));
    HorizontalLayout* row = hidden->Add<HorizontalLayout>();
    Box(hidden, {0, 0}, {30, 40});
    // The layout has arranged nothing yet, but it still counts the child of an inactive object.
    EXPECT_THAT(row->PreferredSize(), IsAt(30, 40));
}
