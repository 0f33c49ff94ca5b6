/*
 * Binds arrays, objects and numbers to lists and counters and checks which rows, slots and marks
 * are active and how high a list becomes. Texts turns the children of an object into one line that
 * includes the hidden ones, so rows that are kept but unused show up as well. Row templates stand
 * outside their lists, which leaves the rows as a list's only children. Expected sizes are worked
 * out from row height, spacing and the number of rows.
 */
#include "engine/view/ui/controls/Button.h"
#include "engine/view/ui/graphics/Label.h"
#include "engine/view/ui/layout/GridLayout.h"
#include "framework/ui/lists/ListHelper.h"
#include "tests/framework/ui/WidgetTest.h"

using namespace Qel;

class ListsTest : public WidgetTest
{
protected:
    // What the labels below say, those of hidden objects in braces.
    static std::string Texts(const ::SceneObject& parent, size_t first = 0)
    {
        std::string texts;
        for (size_t i = first; i < parent.ChildCount(); i++)
        {
            const ::SceneObject& item = *parent.Child(i);
            const ::Label* label = item.Find<::Label>();
            texts += Format(item.IsActive() ? "{0} " : "({0}) ", label ? label->GetText() : "-");
        }
        return texts;
    }
    // "#item:3" names a component of this same object by its place. Counted from 0 that is the
    // TextHelper, so a component added in front of it would need another number.
    static constexpr std::string_view item = R"({"id": "item", "active": false, "components": [
        {"Rect": {"size": [100, 40]}},
        {"ListItemHelper": {"button": true, "eventKey": "row", "child": ["#item:3"]}},
        {"Label": {}}, {"TextHelper": {"dataKey": "name"}}]})";
};

TEST_F(ListsTest, ItemsAreKeptAndReportTheirPlace)
{
    std::string heard;
    page.OnClick("row", [&](int32_t place) { heard += Format("{0};", place); });
    const ::SceneObject* root =
        Open(Format(R"([{"components": [{"Rect": {"size": [100, 0]}}, {"VerticalLayout": {"spacing": 4}},
            {"ListHelper": {"dataKey": "rows", "item": "#item", "filterKey": "on", "empty": "#none",
                            "detail": "#some", "isAuto": true, "vertical": true}}]},
            {"id": "none"}, {"id": "some"}, {0}])",
                    item),
             R"({"rows": [{"name": "a", "on": 1}, {"name": "b"}, {"name": "c", "on": 1}]})");
    const ::SceneObject& list = *root->Child(0);
    // Item b has no value under the filterKey, so its row is made but hidden. Such a row counts
    // neither for Total nor for the height: 2 * 40 + 4 = 84.
    EXPECT_EQ(Texts(list), "a (b) c ");
    EXPECT_EQ(list.ChildCount(), 3u);
    EXPECT_EQ(list.Find<ListHelper>()->Total(), 2);
    EXPECT_FLOAT_EQ(list.Find<::Rect>()->Height(), 84);
    EXPECT_FALSE(root->Child(1)->IsActive());

    RunFrame();
    list.Child(2)->Find<::Button>()->OnClick({});
    // The reported place is that in the data; among the visible rows c would be 1.
    EXPECT_EQ(heard, "2;");
    Bind(R"({"rows": []})");
    // The rows are kept when the data runs out, but add nothing to the height, and the objects
    // named by empty and detail change over.
    EXPECT_EQ(list.ChildCount(), 3u);
    EXPECT_FLOAT_EQ(list.Find<::Rect>()->Height(), 0);
    EXPECT_TRUE(root->Child(1)->IsActive());
    EXPECT_FALSE(root->Child(2)->IsActive());

    // One line when the data changes its kind, and an empty list.
    const Log::Capture log;
    Bind(R"({"rows": "none"})");
    Bind(R"({"rows": "none"})");
    EXPECT_EQ(log.Lines().size(), 1u);
}

TEST_F(ListsTest, RowsMayDifferInHeightAndAreBroughtIntoView)
{
    const ::SceneObject& list =
        *Open(R"([{"components": [{"Rect": {"size": [100, 0]}}, {"VerticalLayout": {"spacing": 4}},
            {"ListHelper": {"dataKey": "rows", "item": "#item", "isAuto": true, "vertical": true, "isChange": true}}]},
        {"id": "item", "active": false, "components": [{"Rect": {"size": [100, 40]}}, {"RectExtend": {"list": ["#item"]}},
            {"RectHelper": {"dataKey": "open", "rect": "#item", "showRect": [100, 90], "hideRect": [100, 40]}}]}])",
              R"({"rows": [{"open": true}, {"open": false}, {"open": true}]})")
             ->Child(0);
    // Rows 0 and 2 are open and take 90 from showRect, row 1 takes 40 from hideRect, and two gaps
    // of 4 make it 228.
    EXPECT_FLOAT_EQ(list.Find<::Rect>()->Height(), 90 + 40 + 90 + 2 * 4);
    list.Find<ListHelper>()->ToIndex(2);
    // The two rows before place 2 count with the template's height of 40, plus one gap of 4: 84.
    EXPECT_THAT(list.Find<::Rect>()->Position(), IsAt(0, 2 * 40 + 4));
}

TEST_F(ListsTest, GridsFillTheirViewPort)
{
    const ::SceneObject* root = Open(R"([{"components": [{"Rect": {"size": [700, 10]}},
        {"GridLayout": {"cellSize": [100, 50], "spacing": [10, 5]}},
        {"ListHelper": {"dataKey": "rows", "item": "#item", "isGrid": true, "vertical": true, "isFill": true}}]},
        {"id": "item", "active": false, "components": [{"Rect": {}}, {"NodeHelper": {}}]}])");
    ListHelper* list = root->Child(0)->Find<ListHelper>();
    const ::GridLayout* grid = root->Child(0)->Find<::GridLayout>();
    Bind(R"({"rows": [1, 2, 3, 4, 5, 6, 7, 8, 9]})");
    // A width of 0 still gives one column, which keeps the division below from failing. The nine
    // lines are then 9 * 50 + 8 * 5 = 490 high.
    const struct
    {
        float width;
        int columns;
    } cases[] = {{700, 6}, {715, 6}, {825, 8}, {0, 1}};
    for (const auto& [width, columns] : cases)
    {
        // Hands over the size of the view port directly. At 700, six columns have five gaps of 10,
        // so a cell is 650 / 6 wide, about 108.3, and nine items need two lines: 2 * 50 + 5 = 105.
        list->RefreshWidthHeight(width, 300);
        EXPECT_FLOAT_EQ(grid->CellSize().x, (width - 10 * float(columns - 1)) / float(columns)) << width;
        const float rows = std::ceil(9 / float(columns));
        EXPECT_FLOAT_EQ(root->Child(0)->Find<::Rect>()->Height(), rows * 50 + (rows - 1) * 5);
    }
}

TEST_F(ListsTest, CountersShowTheirNumbers)
{
    const ::SceneObject* root = Open(R"([
        {"components": [{"RankHelper": {"dataKey": "n", "first": "#1", "second": "#2", "thrid": "#3", "text": "#4"}}],
         "children": [{"id": "1"}, {"id": "2"}, {"id": "3"}, {"id": "4", "components": [{"Rect": {}}, {"Label": {}}]}]},
        {"components": [{"RepeatHelper": {"dataKey": "n", "item": "#copy"}}]},
        {"components": [{"Rect": {}}, {"Label": {}}, {"BadgeHelper": {"dataKey": "n", "Text": "#badge"}}],
         "id": "badge"},
        {"id": "copy"},
        {"components": [{"ManyBadgeHelper": {"dataKey": "new", "keys": ["mail", "friends"], "badgeHelper": "#sum"}}]},
        {"id": "sum", "components": [{"Rect": {}}, {"Label": {}}, {"BadgeHelper": {"Text": "#sum"}}]}])");
    // The order of the cases matters: 3 comes first and makes the three copies, two of which are
    // hidden again for 1. A case that gives no copies skips that check.
    const struct
    {
        std::string number;
        std::string rank;
        std::string copies;
        std::string badge;
    } cases[] = {
        {"3", "(-) (-) - (0) ", "- - - ", "3"},
        {"1", "- (-) (-) (0) ", "- (-) (-) ", "1"},
        {"100", "(-) (-) (-) 100 ", "", "99+"},
        {"0", "(-) (-) (-) 0 ", "", "0"},
    };
    for (const auto& [number, rank, copies, badge] : cases)
    {
        Bind(R"({"n": )" + number + "}");
        EXPECT_EQ(Texts(*root->Child(0)), rank) << number;
        if (!copies.empty())
            EXPECT_EQ(Texts(*root->Child(1)), copies) << number;
        EXPECT_EQ(root->Child(2)->Find<::Label>()->GetText(), badge);
        // A badge of 0 is hidden, though its text is still brought up to date.
        EXPECT_EQ(root->Child(2)->IsActive(), number != "0");
    }
    // "other" is not among the keys, so the sum is 3 + 4.
    Bind(R"({"new": {"mail": 3, "friends": 4, "other": 9}})");
    EXPECT_EQ(root->Child(5)->Find<::Label>()->GetText(), "7");
}

TEST_F(ListsTest, StarsAreAsManyAsThereAreSlotsFromTheFirstBindOn)
{
    const ::SceneObject* root =
        Open(R"([{"components": [{"StarHelper": {"dataKey": "lit", "starKey": "all", "leaf": false}}],
        "children": [{"components": [{"NodeHelper": {}}]}, {"components": [{"NodeHelper": {}}]},
                     {"components": [{"NodeHelper": {}}]}]}])",
             R"({"lit": 1, "all": 2})");
    // starKey sets how many slots are active, here two of the three children, although lit is only
    // 1.
    EXPECT_EQ(Texts(*root->Child(0)), "- - (-) ");
}

TEST_F(ListsTest, ItemsOfDifferentHeightsAreAddedUp)
{
    const std::string state = R"({"rows": [{}, {}]})";
    const ::SceneObject& list = *Open(R"([{"components": [{"Rect": {}}, {"VerticalLayout": {"spacing": 4}},
        {"ListHelper": {"dataKey": "rows", "item": "#item", "isAuto": true, "vertical": true, "isChange": true}}]},
        {"id": "item", "active": false, "components": [{"Rect": {"size": [10, 20]}}, {"NodeHelper": {}},
            {"RectExtend": {"list": ["#item"]}}]}])",
                                      state)
                                     ->Child(0);
    // Changes the row behind the list's back. The same state is then bound again so that the list
    // measures its rows: 20 + 30 + 4 = 54.
    list.Child(1)->Find<::Rect>()->SetHeight(30);
    Bind(state);
    EXPECT_FLOAT_EQ(list.Find<::Rect>()->Height(), 54);
}

TEST_F(ListsTest, FixedSlotsShowTheirFaces)
{
    // The same two slots serve both kinds of data. A List fills them by place, so one entry leaves
    // b hidden; an Object fills them by key, so an entry for y leaves a hidden.
    const auto slots = [](const char* type) {
        return Format(R"([{"components": [{"MultipleListHelper": {"list": ["#a", "#b"], "dataKey": "slots",
                           "dataType": "{0}"}}], "children": [
                {"id": "a", "components": [{"MultipleItemHelper": {"key": "x"}}]},
                {"id": "b", "components": [{"MultipleItemHelper": {"key": "y"}}]}]}])",
                      type);
    };
    EXPECT_EQ(Texts(*Open(slots("List"), R"({"slots": [{"name": "a"}]})")->Child(0)), "- (-) ");
    EXPECT_EQ(Texts(*Open(slots("Object"), R"({"slots": {"y": {"name": "a"}}})")->Child(0)), "(-) - ");
}
