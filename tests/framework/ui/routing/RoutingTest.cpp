/*
 * Checks how data finds its way from the page to nested nodes, and how changes in it set off
 * flights across the screen. Helpers with a key pass a part of the state on to the nodes below
 * them or to a helper they name, and the cases read the outcome as the joined texts of the visible
 * labels. The flight cases set a value, look at the starting point straight away and then run
 * frames until the flying object is put away. The last case needs no widgets and works on the
 * rounds of the page itself.
 */
#include "engine/view/scene/Camera.h"
#include "framework/core/messages/SystemInput.h"
#include "framework/ui/inputs/ButtonHelper.h"
#include "tests/framework/ui/RunningWidgets.h"

namespace Qel { namespace {

using RoutingTest = RunningWidgets;

TEST_F(RoutingTest, DeepNodesHandOnAPartOfTheData)
{
    const std::string name = R"({"components": [{"Label": {}}, {"TextHelper": {"dataKey": "n"}}]})";
    const SceneObject* root =
        Open(R"([
        {"components": [{"DeepHelper": {"dataKey": "user", "leaf": false}}], "children": [)" +
                 name + R"(]},
        {"components": [{"DeepIndexHelper": {"dataKey": "list", "indexKey": "at", "leaf": false, "item": "#found"}}],
         "children": [{"id": "found", "children": [)" +
                 name + R"(]}]},
        {"id": "k", "components": [{"Label": {}}, {"TextHelper": {}},
            {"DeepKeyHelper": {"dataKey": "user", "key": "level", "dataType": "String", "helper": "#k"}}]}])",
             R"({"user": {"n": "Maren", "level": 12}, "list": [{"n": "A"}, {"n": "B"}], "at": 1})");
    // The parts come from three routes: "n" of the user, "n" of list entry 1, and the number 12
    // turned into a string for the helper "#k".
    EXPECT_EQ(Texts(root), "Maren|B|12|");
    // The list ends at index 1, so there is no entry to hand on. Its node must vanish rather than
    // keep showing B.
    Set("at", 2);
    EXPECT_EQ(Texts(root), "Maren|12|");
}

TEST_F(RoutingTest, AMissingSettingIsLoggedOnce)
{
    const Log::Capture log;
    Open(R"([{"components": [{"DeepDataHelper": {"dataKey": "n", "dataType": "Int"}}]}])");
    Set("n", 1);
    Set("n", 2);
    // The setting is missed whenever data arrives, but one line in the log is enough.
    EXPECT_EQ(log.Count("\"helper\" is not set"), 1u);
}

TEST_F(RoutingTest, EachChangeFliesOnceAndItsItemFliesAgain)
{
    // A reference to a running counter, which is why each round below copies its value before it
    // changes the list.
    const int& ends = Count("changes", UIEvent::End);
    SceneObject::New("Camera")->Add<Camera>()->Object().SetPosition({0, 0, -10});
    const SceneObject* manager = Open(R"([{"id": "goal", "position": [100, 0, 0]},
        {"id": "item", "active": false, "components": [{"ChangeItemHelper": {"leaf": false}}], "children": [
            {"id": "flight", "components": [
                {"ChangeShowHelper": {"dataKey": "cell", "end": "#goal", "anim": "#flight", "helper": "#item", "image": "#image", "value": "#value"}},
                {"SimpleAnimationHelper": {"autoPlay": false, "type": "Position", "local": false, "init": true, "time": 0.25}}],
             "children": [{"id": "image", "components": [{"Label": {"text": "star"}}]},
                {"id": "value", "active": false, "components": [{"Label": {"text": "+5"}}, {"AnimationHelper": {"autoPlay": false, "time": 0.25}}]}]}]},
        {"components": [{"ChangeManageHelper": {"dataKey": "list", "eventKey": "changes", "item": "#item", "lineHeight": 20}}]}])")
                                     ->Child(2);
    for (int round = 0; round < 2; round++)
    {
        const int before = ends;
        Set("list", Json::ParseOrMissing(R"([{"cell": "0,0"}, {"cell": "no cell"}])"));
        // One End for the whole list and not one for each of its two entries.
        EXPECT_EQ(ends, before + 1);
        // The list is emptied as soon as its entries are taken, so a later refresh cannot let them
        // fly a second time.
        EXPECT_EQ(page.state["list"].Count(), 0u);
        EXPECT_EQ(Texts(manager), "star|star|");
        EXPECT_THAT(manager->Child(0)->Child(0)->Position(), IsAt(500, 250));
        // The flight takes 0.25 seconds, or two frames. Then the value "+5" replaces the star and
        // is shown for a while at the goal.
        Run(4);
        EXPECT_EQ(Texts(manager), "+5|+5|");
        EXPECT_THAT(manager->Child(0)->Child(0)->Position(), IsAt(600, 250));
        // The second entry ends one "lineHeight" of 20 below the first: 250 - 20 = 230.
        EXPECT_THAT(manager->Child(1)->Child(0)->Position(), IsAt(600, 230)) << "one covers the other";
        Run(5);
        EXPECT_EQ(Texts(manager), "");
        // Still two after the second round, so the items of the first were used again and not
        // copied anew.
        EXPECT_EQ(manager->ChildCount(), 2u);
    }
}

TEST_F(RoutingTest, ACardFliesFromThePointerWhenItsNumberGrows)
{
    // The pointer's place is where a card sets out; its goal is in the middle of the screen, at
    // (500, 250).
    SystemInput::Get().cp = {30, 40};
    const SceneObject* card = Open(R"([{"id": "card", "active": false, "components": [
        {"CardShowHelper": {"dataKey": "n", "end": "#goal", "anim": "#card"}},
        {"MultipleAnimationHelper": {"autoPlay": false, "init": true, "position": true, "local": false, "time": 0.25}}]},
        {"id": "goal"}])")
                                  ->Child(0);
    // The first number counts as growth, the same number again does not, and 7 after 5 does. In
    // the middle case the card is still hidden at the goal that it reached before.
    for (const auto& [number, flies] : {std::pair(5, true), {5, false}, {7, true}})
    {
        Set("n", number);
        EXPECT_EQ(card->IsActive(), flies);
        EXPECT_THAT(card->Position(), flies ? IsAt(30, 40) : IsAt(500, 250));
        Run(4);
    }
}

TEST_F(RoutingTest, InsideAListRowNodesKnowThePageAndTheirOwnPlace)
{
    const SceneObject* list =
        Open(R"([{"id": "row", "active": false, "components": [{"NodeHelper": {"leaf": false}}], "children": [
            {"components": [{"Label": {}}, {"TextHelper": {"dataKey": "n", "withRoot": true}}]},
            {"components": [{"NodeHelper": {"leaf": false}}, {"SelectChildHelper": {"dataKey": "n", "leaf": false}}],
             "children": [{"components": [{"ButtonHelper": {}}]}]}]},
        {"components": [{"ListHelper": {"dataKey": "rows", "item": "#row"}}]}])",
             R"({"n": "page", "rows": [{"n": 0}, {"n": 0}]})")
            ->Child(1);
    // The rows have an "n" of their own, 0. With "withRoot" the text must come from the page
    // instead and follow its changes.
    Set("n", "state");
    EXPECT_EQ(Texts(list), "state|state|");
    // Taken from the second row on purpose: the button has to know its place among its own
    // siblings, 0, and not the index 1 of the row.
    EXPECT_EQ(list->Child(1)->FindBelow<ButtonHelper>().at(0)->index, 0);
}

TEST_F(RoutingTest, ARoundThatAnEarlierOneCancelsDoesNotRun)
{
    // Both rounds are due in the same Update, so the cancelling has to work on a pass that is
    // already under way.
    page.Round("first", [&] { page.CancelRound("second"); });
    page.Round("second", [] { ADD_FAILURE(); });
    page.Update();
}

}}
