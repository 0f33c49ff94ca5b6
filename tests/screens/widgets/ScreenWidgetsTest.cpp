/*
 * Builds small widget trees from JSON, feeds them state and events through the page, and compares
 * texts or transforms, often after a set number of steps. The fixture registers the widgets before
 * a test opens a tree that names them. Raffle, Banner and Showcase get the page through Init,
 * which has to come before the events they are to hear. Texts puts a bar after each label, so an
 * empty label still shows as a lone bar, while hidden objects add nothing.
 */
#include "screens/widgets/ScreenWidgets.h"
#include "engine/view/ui/controls/Button.h"
#include "engine/view/ui/controls/ScrollView.h"
#include "screens/hub/HubContent.h"
#include "screens/widgets/Banner.h"
#include "screens/widgets/IdSelect.h"
#include "screens/widgets/Raffle.h"
#include "screens/widgets/ResultHelper.h"
#include "screens/widgets/Showcase.h"
#include "tests/framework/ui/RunningWidgets.h"

namespace {

class ScreenWidgetsTest : public Qel::RunningWidgets
{
protected:
    ScreenWidgetsTest() { ScreenWidgets::Register(); }

    // {"a", "b"} becomes [{"name": "a"}, {"name": "b"}], which fits the dataKey "name" of the
    // labels below.
    static JsonArray Named(std::initializer_list<const char*> names)
    {
        JsonArray list;
        for (const char* name : names)
            list.Append(Json::Object({{"name", name}}));
        return list;
    }
};

class RaffleTest : public ScreenWidgetsTest
{
protected:
    // root is built by its initialiser before this body runs, but after the base has registered
    // the widgets, so there is a Raffle to find here.
    RaffleTest()
    {
        root->Child(0)->Find<Raffle>()->Init(page);
        page.Receive(RaffleMessage::Ids().ShowReward,
                     [this](Json reward) { told += reward["name"].ToText(); });
    }
    bool CanDraw() const { return root->FindBelow<Button>()[0]->IsInteractable(); }

    // Values with # point to objects by their id: the label that shows the candidates and the
    // button that is locked during a draw.
    SceneObject* root = Open(R"([{"id": "W", "components": [{"Rect": {}},
            {"Raffle": {"max": 0.01, "min": 0.1, "time": 9, "waitTime": 0, "count": 3, "helper": "#Shown", "btns": ["#Draw"]}}],
        "children": [
            {"id": "Shown", "components": [{"Rect": {}}, {"Label": {}}, {"TextHelper": {"dataKey": "name"}}]},
            {"id": "Draw", "components": [{"Rect": {}}, {"Button": {}}, {"ButtonHelper": {}}]}]}])");
    std::string told;
};

}

TEST_F(RaffleTest, SlowsDownLandsAndTellsTheRewardOnce)
{
    // The draw begins with the second candidate: three steps give b, a, b. After End it goes on
    // with a, b, a, b and lands on gold, which stays for the last step without being told again.
    page.Trigger(RaffleEvent::Ids().Start, Named({"a", "b"}));
    std::string seen;
    for (int i = 0; i < 3; i++)
    {
        Run(1);
        seen += Texts(root);
    }
    EXPECT_FALSE(CanDraw());
    page.Trigger(RaffleEvent::Ids().End, Named({"gold"})[0]);
    for (int i = 0; i < 6; i++)
    {
        Run(1);
        seen += Texts(root);
    }
    EXPECT_EQ(seen, "b|a|b|a|b|a|b|gold|gold|");
    EXPECT_EQ(told, "gold");
    EXPECT_TRUE(CanDraw());
}

TEST_F(RaffleTest, LandsAtOnceWhenItIsSeenAgain)
{
    page.Trigger(RaffleEvent::Ids().Start, Named({"a", "b"}));
    Run(1);
    root->SetActive(false);
    page.Trigger(RaffleEvent::Ids().End, Named({"gold"})[0]);
    Run(5);
    // While hidden the raffle tells nothing, though End has come. The first step after it is shown
    // again must land.
    EXPECT_EQ(told, "");
    root->SetActive(true);
    Run(1);
    EXPECT_EQ(told, "gold");
    EXPECT_TRUE(CanDraw());
}

TEST_F(RaffleTest, AnErrorFreesTheButtonsAndNoCandidatesAreNeeded)
{
    page.Trigger(RaffleEvent::Ids().Start, Named({"a"}));
    Run(3);
    page.Trigger(RaffleEvent::Ids().Error);
    Run(20);
    EXPECT_TRUE(CanDraw());
    // The lone bar is the empty label, and told is empty too. After the second draw the same sum
    // gives "gold|" from the label and "gold" from told.
    EXPECT_EQ(Texts(root) + told, "|");

    page.Trigger(RaffleEvent::Ids().Start, JsonArray());
    page.Trigger(RaffleEvent::Ids().End, Named({"gold"})[0]);
    Run(20);
    EXPECT_EQ(Texts(root) + told, "gold|gold");
}

TEST_F(ScreenWidgetsTest, BannersComeInOrderAndApart)
{
    SceneObject* root = Open(
        R"([{"id": "W", "components": [{"Rect": {}}, {"Banner": {"item": "#Popup", "time": 1}}], "children": [
        {"id": "Popup", "active": false, "components": [{"Rect": {}}, {"ShowHelper": {"leaf": false}}], "children": [
            {"components": [{"Rect": {}}, {"Label": {}}, {"TextHelper": {"dataKey": "name"}}]}]}]}])");
    root->Child(0)->Find<Banner>()->Init(page);
    page.Trigger(BannerEvent::Ids().Push, Named({"a", "b"}));
    page.Trigger(BannerEvent::Ids().Push, Named({"c"}));
    // Nine steps let in one more banner each time, even though a and b came in one push. The
    // fourth round shows that nothing is repeated once all have come.
    for (const char* texts : {"a|", "a|b|", "a|b|c|", "a|b|c|"})
    {
        Run(9);
        EXPECT_EQ(Texts(root), texts);
    }
}

TEST_F(ScreenWidgetsTest, EachLetterBeginsAtItsFirstLine)
{
    HubContent::Register();
    const SceneObject* root = Open(
        R"([{"components": [{"Rect": {"size": [200, 100]}}, {"ScrollView": {"content": "#Text"}},
                {"ScrollStart": {"setKey": "id", "leaf": false}}], "children": [
            {"id": "Text", "components": [{"Rect": {"anchorMin": [0, 1], "anchorMax": [1, 1], "pivot": [0.5, 1]}},
                {"Label": {}}, {"TextHelper": {"dataKey": "text"}}, {"WrappedText": {}}]}]}])");
    ScrollView& view = *root->Child(0)->Find<ScrollView>();
    std::string text;
    for (const char* id : {"a", "b"})
    {
        for (int i = 0; i < 50; i++)
            text += "line\n";
        // A new id sends the view to the top, which is 1. The second pass proves it, since the
        // first left the view at 0.5. Setting the text again under the same id must not move it.
        page.state.Set("id", id);
        Set("text", text);
        Run(2);
        EXPECT_FLOAT_EQ(view.NormalisedPosition().y, 1);
        view.SetNormalisedPosition({0, 0.5f});
        Set("text", text);
        Run(2);
        EXPECT_NEAR(view.NormalisedPosition().y, 0.5f, 0.01f) << "it moves while he reads";
    }
}

TEST_F(ScreenWidgetsTest, TheResultNamesItsVerdict)
{
    bool left = false;
    page.OnClick("leave", [&left] { left = true; });
    SceneObject* root = Open(R"([{"id": "W", "components": [{"Rect": {}},
            {"ResultHelper": {"dataKey": "result", "eventKey": "leave", "text": "#Verdict", "otherName": "#Other", "win": "#Win"}}], "children": [
        {"id": "Verdict", "components": [{"Rect": {}}, {"Label": {}}]},
        {"id": "Other", "components": [{"Rect": {}}, {"Label": {}}]},
        {"id": "Win", "components": [{"Rect": {}}, {"Label": {"text": "cup"}}]}]}])");
    // Either success or the sign of score decides: true is won, -3 is lost and 0 is a draw.
    // Without "other" its label is empty, and the cup is seen only with the win.
    for (const auto& [result, texts] :
         {std::pair{R"({"success": true, "other": {"name": "Bo"}})", "胜|Bo|cup|"},
          {R"({"score": -3})", "负||"},
          {R"({"score": 0})", "平||"}})
    {
        Set("result", Json::ParseOrMissing(result));
        EXPECT_EQ(Texts(root), texts);
    }
    root->Child(0)->Find<ResultHelper>()->Back();
    EXPECT_TRUE(left);
}

TEST_F(ScreenWidgetsTest, ATipStaysUntilThereIsANewOne)
{
    SceneObject* root = Open(
        R"([{"id": "W", "components": [{"Rect": {}}, {"GameTextTipHelper": {"dataKey": "tip", "leaf": false}}], "children": [
            {"components": [{"Rect": {}}, {"Label": {}}, {"TextHelper": {"dataKey": "tip"}}]}]}])");
    // The empty tip in the middle must leave "a" in place; only "b" replaces it.
    for (const auto& [tip, shown] : {std::pair{"a", "a|"}, {"", "a|"}, {"b", "b|"}})
    {
        Set("tip", tip);
        EXPECT_EQ(Texts(root), shown);
    }
}

TEST_F(ScreenWidgetsTest, AShowcaseFollowsItsPage)
{
    HubContent::Register();
    SceneObject& stage = *SceneObject::New("stage");
    stage.Add<Showcase>()->Init(page);
    page.Trigger(ShowcaseEvent::Ids().Close);
    EXPECT_FALSE(stage.IsActive());
    page.Trigger(ShowcaseEvent::Ids().Open);
    EXPECT_TRUE(stage.IsActive());

    auto& marker = *stage.Add<ShowView>();
    marker.SetSize(3);
    // The size is not the scale itself: 3 gives 5.
    EXPECT_EQ(stage.LocalScale().x, 5);
}

TEST_F(ScreenWidgetsTest, TheWheelOfChoicesRisesOnceAndTurnsToEachPick)
{
    SceneObject* wheel =
        Open(
            R"([{"id": "W", "components": [{"Rect": {}}, {"IdSelect": {"dataKey": "side", "leaf": false}}], "children": [
        {"name": "A", "components": [{"Rect": {}}, {"Button": {}}, {"IdSelectItem": {"key": "a", "angle": 40, "idSelect": "#W"}}]},
        {"name": "B", "components": [{"Rect": {}}, {"Button": {}}, {"IdSelectItem": {"key": "b", "angle": 90, "idSelect": "#W"}}]}]}])")
            ->Child(0);
    Set("side", "a");
    Run(10);
    // The picked item becomes the last child, so the indices here and below follow the pick and
    // not the order in the JSON.
    EXPECT_EQ(wheel->Child(1)->Name(), "A");
    EXPECT_NEAR(ToEuler(wheel->Rotation()).z, 40, 0.1);

    Set("side", "b");
    Set("side", "nobody");
    Run(2);
    // Two steps into the second pick the wheel is already at -200, so it did not rise again, and
    // the unknown key did not disturb the turn to b.
    EXPECT_EQ(wheel->LocalPosition().y, -200);
    Run(8);
    EXPECT_NEAR(ToEuler(wheel->Rotation()).z, 90, 0.1);
    EXPECT_EQ(wheel->Child(0)->LocalScale().x, 1);
    EXPECT_EQ(wheel->Child(1)->LocalScale().x, 1.1f);
}
