/*
 * Checks the widgets that turn a list in the state into rows: lists with dragging, troop slots, a
 * map carousel, chat and a tutorial. The widgets report a wish as an event, the handlers of the
 * page change the state, and the next refresh shows it, so the cases need both sides to see a
 * result. Positions matter as much as order, since a dragged item leaves its slot before the list
 * changes; the drag cases therefore read the texts from left to right. Pointer input goes through
 * Press, Move and Release in screen coordinates, with the middle of the screen at (500, 250).
 */
#include "framework/core/messages/SystemInput.h"
#include "framework/ui/rows/Pagers.h"
#include "tests/framework/ui/RunningWidgets.h"

#include <map>

namespace Qel { namespace {

class RowsTest : public RunningWidgets
{
protected:
    RowsTest()
    {
        // The pointer's state outlives a case, so each one begins with a fresh one.
        SystemInput::Get() = {};
        // Plays the part of the page: it notes the move and stores the order that results when A
        // goes from the first place to the last. It does not refresh, so the widget has to cope
        // with a list that changes without notice.
        page.OnChange("item", [this](int32_t to, int32_t from) {
            moves.emplace_back(to, from);
            page.state.Set("list", Json::ParseOrMissing(R"([{"n": "B"}, {"n": "C"}, {"n": "A"}])"));
        });
        // Noted with -1 as the target, which no real move can have. The list stays as it is, so
        // the item is expected to return.
        page.OnEvent("item", UIEvent::Del, [this](int32_t index) { moves.emplace_back(index, -1); });
    }
    // Slots of 100 x 100 around the middle of the screen.
    SceneObject* OpenRow(const std::string& widget, const std::string& state)
    {
        const auto slot = [](const std::string& id, const std::string& text) {
            return R"({"id": ")" + id + R"(", "active": false, "components": [{"Rect": {"size": [100, 100]}},
                {"DragItemHelper": {"leaf": false, "eventKey": "item", "allowDrag": true}}], "children": [{"components":
                [{"Rect": {"size": [100, 100]}}, {"Label": {}}, {"TextHelper": {"dataKey": "n", "placeholder": ")" +
                   text + R"("}}]}]},)";
        };
        return Open(
                   "[" + slot("item", "") + slot("free", "free") + slot("locked", "locked") +
                       R"({"id": "exit", "components": [{"DragExitHelper": {"y": 200, "width": 100, "height": 60}}]},
                        {"components": [{"Rect": {"size": [300, 100]}}, )" +
                       widget + "]}]",
                   state)
            ->Child(4);
    }
    // Joins the texts by position, as the order of the children need not be the order on the
    // screen during a drag. The map sorts by x, and children with the same x are put together
    // instead of replacing each other.
    static std::string FromLeft(const SceneObject* row)
    {
        std::map<float, std::string> texts;
        for (size_t i = 0; i < row->ChildCount(); i++)
            texts[row->Child(i)->LocalPosition().x] += Texts(row->Child(i));
        std::string all;
        for (const auto& [x, text] : texts)
            all += text;
        return all;
    }

    const std::string abc = R"({"list": [{"n": "A"}, {"n": "B"}, {"n": "C"}]})";
    // Left open at the end, so that a case can add settings before it closes both braces.
    const std::string dragList =
        R"({"DragListHelper": {"dataKey": "list", "horizontal": true, "item": "#item")";
    const std::string troops = R"("dataKey": "list", "horizontal": true, "item": "#item", "add": "#free",
        "error": "#locked", "numKey": "usable")";
    // Pairs of the new and the old index, in the order in which the page hears of them.
    std::vector<std::pair<int32_t, int32_t>> moves;
};

TEST_F(RowsTest, AnItemIsDraggedToAnotherSlotWhileThePageRefreshes)
{
    // Refreshes the page in the middle of the drag, which must neither put the item back nor lose
    // hold of it.
    page.Round("refresh", [&] { page.RefreshUI(); });
    for (const std::string& widget : {dragList + "}}", dragList + R"(, "time": 0.25}})",
                                      R"({"TroopDragListHelper": {"num": 3, )" + troops + "}}"})
    {
        moves.clear();
        SceneObject* row = OpenRow(widget, abc);
        Run(3);
        EXPECT_EQ(FromLeft(row), "A|B|C|");
        // The middle of the first slot, so A is the one that is picked up.
        Press({400, 250});
        // Passes the other slots one after the other and ends far right of the row, which counts
        // as its last slot.
        for (const float x : {450.0f, 510.0f, 560.0f, 900.0f})
            Move({x, 260});
        Run(3);
        // The others have closed up before the button is released, while the state still holds A,
        // B, C.
        EXPECT_EQ(FromLeft(row), "B|C|A|") << widget;
        Release({900, 260});
        Run(3);
        EXPECT_EQ(FromLeft(row), "B|C|A|") << widget;
        // One report for the whole drag: to 2, from 0. The slots passed on the way are not
        // reported.
        EXPECT_THAT(moves, testing::ElementsAre(std::pair(2, 0))) << widget;
        // The next widget must not share the screen with this one, or the pointer could hit the
        // old row.
        row->Parent()->DestroyNow();
    }
}

TEST_F(RowsTest, AnItemThatIsDroppedOutsideGoesBack)
{
    const SceneObject* row = OpenRow(dragList + R"(, "allowOut": true, "exit": "#exit"}})", abc);
    // The exit is 200 above the middle, so it covers x 450 to 550 and y 420 to 480. The first drop
    // misses it to the right and the second one hits its centre.
    for (const Vec2f drop : {Vec2f{900, 450}, Vec2f{500, 450}})
    {
        Press({400, 250});
        // Leads over the slot of B first, so an exchange that began there has to be undone as
        // well.
        Move({500, 250});
        Move(drop);
        Release(drop);
        EXPECT_EQ(FromLeft(row), "A|B|C|");
    }
    // Only the drop on the exit is reported.
    EXPECT_THAT(moves, testing::ElementsAre(std::pair(0, -1)));
}

TEST_F(RowsTest, FixedSlotsAreFilledUpAndNeverExceeded)
{
    const SceneObject* row = OpenRow(dragList + R"(, "num": 2, "empty": "#free"}})", abc);
    // One more refresh with the same data must not add a third slot.
    page.RefreshUI();
    Run(1);
    EXPECT_EQ(FromLeft(row), "A|B|");
    // One entry for two slots: the second is filled with the "#free" template.
    Bind(R"({"list": [{"n": "X"}]})");
    EXPECT_EQ(FromLeft(row), "X|free|");
}

TEST_F(RowsTest, TroopListsShowFreeAndLockedSlots)
{
    for (const std::string& widget :
         {R"({"HorizontalLayout": {}}, {"TroopListHelper": {"total": 5, )" + troops + "}}",
          R"({"TroopDragListHelper": {"num": 5, )" + troops + "}}"})
    {
        const SceneObject* row = OpenRow(widget, R"({"list": [{"n": "A"}, {"n": "B"}], "usable": 3})");
        // The slots need a frame to get their places, and FromLeft orders by these.
        Run(1);
        // Five slots in all: two entries, then one free slot up to the 3 usable ones, then two
        // locked ones.
        EXPECT_EQ(FromLeft(row), "A|B|free|locked|locked|");
        Set("usable", 0);
        Run(1);
        // Entries are shown even when fewer slots are usable than there are entries; only the
        // empty slots turn into locked ones.
        EXPECT_EQ(FromLeft(row), "A|B|locked|locked|locked|");
    }
}

TEST_F(RowsTest, AFreeSlotIsNeverTheChosenOne)
{
    const SceneObject* root = Open(R"([
        {"id": "slot", "active": false, "components": [{"Rect": {}}, {"ListItemHelper": {"selectList": ["#mark"]}}],
         "children": [{"id": "mark", "components": [{"ShowHelper": {"dataType": "Bool"}}]}]},
        {"components": [{"Rect": {}}, {"HorizontalLayout": {}}, {"TroopListHelper": {"dataKey": "list", "isSelect": true,
            "selectIndexKey": "chosen", "item": "#slot", "add": "#slot", "numKey": "usable"}}]}])",
                                   R"({"list": [{}], "usable": 2, "chosen": -1})");
    const SceneObject* row = root->Child(1);
    EXPECT_FALSE(row->Child(0)->Child(0)->IsActive());
    // The second slot is free and made from the same template as a filled one. With -1 chosen it
    // must not be taken for the choice, although it has no entry of its own.
    EXPECT_FALSE(row->Child(1)->Child(0)->IsActive());
    Set("chosen", 0);
    EXPECT_TRUE(row->Child(0)->Child(0)->IsActive());
}

TEST_F(RowsTest, TheCarouselLeavesOutMapsForOneAndWraps)
{
    // The widget only announces the wanted map. The choice moves because the page writes it back
    // to the key that the widget reads.
    page.OnChange("map", [&](std::string id) { Set("now", id); });
    const SceneObject* root = Open(
        R"([{"components": [{"MapListHelper": {"dataKey": "maps", "eventKey": "map",
        "currentKey": "now", "idKey": "id", "peopleKey": "people", "left": "#l", "center": "#c", "right": "#r"}}], "children": [
        {"id": "l", "components": [{"Label": {}}, {"TextHelper": {"dataKey": "id"}}]},
        {"id": "c", "components": [{"Label": {}}, {"TextHelper": {"dataKey": "id"}}]},
        {"id": "r", "components": [{"Label": {}}, {"TextHelper": {"dataKey": "id"}}]}]}])",
        R"({"now": "c", "maps": [{"id": "a", "people": 1}, {"id": "b", "people": 2}, {"id": "c", "people": 4}]})");
    // Map "a" is for one and left out. Two maps remain, so the neighbour on both sides of "c" is
    // the same "b".
    EXPECT_EQ(Texts(root), "b|c|b|");
    root->Child(0)->Find<MapListHelper>()->Next();
    EXPECT_EQ(Texts(root), "c|b|c|");
    Set("now", "a");
    // The current map is one of those left out, so the middle and the left stay empty, and the
    // first map of the carousel is offered on the right.
    EXPECT_EQ(Texts(root), "||b|");
}

TEST_F(RowsTest, ChatAppendsAndBeginsAnewWithAnotherChannel)
{
    const SceneObject* chat =
        Open(
            R"([
        {"id": "m", "active": false, "components": [{"Rect": {}}, {"ChatTextHelper": {"textKey": "text", "tagKey": "from",
            "format": "{0}: {1}", "text": "#t", "textRect": "#t", "imageRect": "#b", "maxWidth": 900, "lineHeight": 30}}],
         "children": [{"id": "b", "components": [{"Rect": {}}]}, {"id": "t", "components": [{"Rect": {}}, {"Label": {}}]}]},
        {"components": [{"Rect": {}}, {"VerticalLayout": {"spacing": 10}}, {"ChatListHelper": {"dataKey": "chat",
            "channelKey": "in", "other": "#m", "offsetHeight": 50}}]}])",
            R"({"in": "all", "chat": {"all": [{"from": "A", "text": "hi"}], "team": [{"from": "C", "text": "go"}]}})")
            ->Child(1);
    page.state["chat"]["all"].Append(Json::Object({{"from", "B"}, {"text", "ho"}}));
    // Setting the same channel again changes nothing but refreshes the page, which makes the
    // appended message appear.
    Set("in", "all");
    EXPECT_EQ(Texts(chat), "A: hi|B: ho|");
    // Scrolled to the newest message: two bubbles of 30 and a spacing of 10 are 70 high, and less
    // the "offsetHeight" of 50 that leaves 20.
    EXPECT_THAT(chat->Find<Rect>()->Position(), IsAt(0, 20));
    // Whoever scrolls back may read on while the page refreshes.
    chat->Find<Rect>()->SetPosition({});
    Set("in", "all");
    EXPECT_THAT(chat->Find<Rect>()->Position(), IsAt(0, 0));
    // One message goes and one comes, so the number stays 2. A chat that compared only the length
    // would miss the change.
    page.state["chat"]["all"].RemoveAt(0);
    page.state["chat"]["all"].Append(Json::Object({{"from", "D"}, {"text", "hey"}}));
    Set("in", "all");
    EXPECT_EQ(Texts(chat), "B: ho|D: hey|");
    Set("in", "team");
    EXPECT_EQ(Texts(chat), "C: go|");
    // A channel without data empties the chat instead of leaving the messages of the last one.
    Set("in", "none");
    EXPECT_EQ(Texts(chat), "");
}

TEST_F(RowsTest, ChatIsPulledBeyondItsEnds)
{
    const int& downs = Count("chat", UIEvent::PullDown);
    const int& ups = Count("chat", UIEvent::PullUp);
    const SceneObject* chat =
        Open(
            R"([{"components": [{"Rect": {"size": [200, 100]}}, {"Image": {}}, {"ScrollView": {"content": "#text", "keepsPlace": true}},
        {"ChatListHelper": {"eventKey": "chat", "refresh": true, "content": "#text"}}],
        "children": [{"id": "text", "components": [{"Rect": {}}, {"VerticalLayout": {}}]}]}])")
            ->Child(0);
    // As high as many messages.
    chat->Child(0)->Find<Rect>()->SetHeight(150);
    // Gives the layout and the scroll view time to settle at the new height.
    Run(20);
    // The content is 50 higher than its view. Pulls of 80 and 120 pass an end clearly, whereas the
    // last one of 60 goes at most 10 beyond it, too little to count as another pull down.
    for (const float way : {-80.0f, 120.0f, -60.0f})
    {
        Press({500, 250});
        Move({500, 250 + way / 2});
        Move({500, 250 + way});
        Release({500, 250 + way});
    }
    EXPECT_EQ(downs, 1);
    EXPECT_EQ(ups, 1);
}

TEST_F(RowsTest, ABubbleHoldsAllLinesOfItsMessage)
{
    const SceneObject* bubble =
        Open(
            R"([{"components": [{"Rect": {}}, {"ChatItemHelper": {"textKey": "text", "text": "#t", "textRect": "#t",
                "imageRect": "#b", "maxWidth": 200, "lineHeight": 30}}],
              "children": [{"id": "b", "components": [{"Rect": {}}]}, {"id": "t", "components": [{"Rect": {}}, {"Label": {}}]}]}])",
            R"({"text": "hi"})")
            ->Child(0);
    // Each word fills more than half a line.
    for (const auto& [text, lines] : {std::pair("hi", 1), std::pair("\n\n", 3),
                                      std::pair("northern-border northern-border northern-border", 3)})
    {
        Set("text", text);
        // The bubble grows by whole lines of 30. Two line breaks make three lines even without a
        // letter in them, so the height is 90.
        EXPECT_EQ(bubble->Child(0)->Find<Rect>()->Height(), 30 * lines) << text;
        EXPECT_LE(bubble->Child(1)->Find<Label>()->PreferredHeight(), 30 * lines) << text;
    }
}

TEST_F(RowsTest, TheTutorialShowsOnePageAndItsLastOneTheButton)
{
    // The pager asks for a page and the page stores the index, which the pager reads again through
    // "at".
    page.OnChange("teach", [this](int32_t index) { Set("at", index); });
    const SceneObject* pager =
        Open(R"([{"components": [{"TeachListHelper": {"dataKey": "pages", "indexKey": "at",
        "eventKey": "teach", "center": "#page", "btn": "#done"}}], "children": [
        {"id": "page", "components": [{"Label": {}}, {"TextHelper": {"dataKey": "text"}}]},
        {"id": "done", "components": [{"Label": {"text": "Done"}}, {"ShowHelper": {"dataType": "Bool"}}]}]}])",
             R"({"at": 0, "pages": [{"text": "A"}, {"text": "B"}]})")
            ->Child(0);
    EXPECT_EQ(Texts(pager), "A|");
    pager->Find<TeachListHelper>()->Next();
    Run(1);
    // The second of two pages is the last one, so the button appears beside its text; going back
    // has to hide it again.
    EXPECT_EQ(Texts(pager), "B|Done|");
    pager->Find<TeachListHelper>()->Prev();
    Run(1);
    EXPECT_EQ(Texts(pager), "A|");
}

}}
