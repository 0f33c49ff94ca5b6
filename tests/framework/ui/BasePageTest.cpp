#include "framework/ui/BasePage.h"

#include "engine/base/Log.h"
#include "engine/tree/SceneObject.h"
#include "framework/ui/NodeHelper.h"

#include <gtest/gtest.h>

using namespace Qel;

namespace {

// Shows a text and counts how often it was bound.
class Label : public NodeHelper
{
public:
    std::string shown;
    int binds = 0;

protected:
    BindDataType bindDataType() const override { return BindDataType::String; }
    void BindText(std::string_view text) override
    {
        if (text == "throw")
            throw std::runtime_error("broken label");
        shown = text;
        binds++;
    }
};

struct Screen : testing::Test
{
    template <class Node>
    Node* Add(std::string name, std::string dataKey, SceneObject* parent = nullptr)
    {
        Node* node = SceneObject::New(std::move(name), parent ? parent : &root->Object())->Add<Node>();
        node->dataKey = SelectKey(std::move(dataKey));
        return node;
    }

    NodeHelper* root = SceneObject::New("page")->Add<NodeHelper>();
    BasePage page;

    Screen() { root->leaf = false; }
    ~Screen() override { root->Object().DestroyNow(); }
};

}

TEST_F(Screen, PushesTheStateAndOnlyTheSubtreeThatWasAskedFor)
{
    Label* title = Add<Label>("title", "title");
    NodeHelper* user = Add<NodeHelper>("user", "");
    user->leaf = false;
    user->childRefreshKey = "user";
    Label* name = Add<Label>("name", "user.name", &user->Object());

    page.state = Json::ParseOrMissing(R"({"title": "Hub", "user": {"name": "Maren"}})");
    page.BindNode(root);
    page.Update();
    EXPECT_EQ(title->shown, "Hub");
    EXPECT_EQ(name->shown, "Maren");

    page.state["user"].Set("name", "Tansy");
    page.RefreshChildUI("user");
    page.RefreshChildUI("nobody");
    page.Update();
    EXPECT_EQ(name->shown, "Tansy");
    EXPECT_EQ(title->binds, 1);

    // A full refresh covers the asked-for parts.
    page.RefreshChildUI("user");
    page.RefreshUI();
    page.Update();
    EXPECT_EQ(name->binds, 3);
}

TEST_F(Screen, ANodeHandsItsDataToNodesElsewhere)
{
    NodeHelper* near = Add<NodeHelper>("near", "");
    near->eventKey = "press";
    SceneObject* elsewhere = SceneObject::New("elsewhere");
    Label* far = Add<Label>("far", "title", elsewhere);
    page.state = Json::Object({{"title", "Hub"}});
    page.BindNode(root);
    page.Update();
    near->SetDataOf(&far->Object());
    EXPECT_EQ(far->shown, "Hub");

    near->SetChild({far});
    page.state.Set("title", "Map");
    page.RefreshUI();
    page.Update();
    EXPECT_EQ(far->shown, "Map");
    elsewhere->DestroyNow();

    const Log::Capture log;
    near->ViewLog();
    EXPECT_EQ(log.Count("UI eventKey press"), 1u);
}

TEST_F(Screen, ANodeOfTwoPagesReportsInTheFormsOfBoth)
{
    NodeHelper* row = Add<NodeHelper>("row", "");
    row->eventKey = "row";
    std::string heard;
    page.OnClick("row", [&] { heard += "plain;"; });
    page.BindNode(root);
    page.Update();
    BasePage second;
    second.OnClick("row", [&](int32_t index) { heard += ::Format("index {0};", index); });
    auto* other = SceneObject::New("second page")->Add<NodeHelper>();
    second.BindNode(other);
    other->BindEvent(row);
    row->Click();
    row->index = 2;
    row->Click();
    EXPECT_EQ(heard, "plain;index 2;");
    other->Object().DestroyNow();
}

TEST_F(Screen, AFailingChildIsToldAndItsSiblingsAreBound)
{
    Add<Label>("bad", "bad");
    Label* good = Add<Label>("good", "good");
    page.state = Json::Object({{"bad", "throw"}, {"good", "fine"}});
    page.BindNode(root);

    Log::Capture log;
    page.Update();
    EXPECT_EQ(good->shown, "fine");
    EXPECT_EQ(log.Count("UI ERROR bad-page-"), 1u);
}

TEST_F(Screen, AHandlerThatFailsIsLoggedWithItsNode)
{
    NodeHelper* button = Add<NodeHelper>("Fight", "");
    button->eventKey = "fight";
    page.OnClick("fight", [] { throw std::runtime_error("no such map"); });
    page.OnChange("fight", [](int32_t) { throw std::runtime_error("no such map"); });
    page.OnEvent("fight", UIEvent::Close, [] { throw std::runtime_error("no such map"); });
    page.BindNode(root);
    page.Update();

    const Log::Capture log;
    button->Click();
    button->Change(5);
    button->Emit(UIEvent::Close);
    for (const char* what : {"click", "change", "event"})
        EXPECT_EQ(log.Count(::Format("{0} of Qel::NodeHelper at ", what)), 1u) << what;
    EXPECT_EQ(log.Count("/Fight: "), 3u);
}

TEST_F(Screen, ANodeThatWasUsedBeforeThePageWasThereReportsLikeOthers)
{
    NodeHelper* early = Add<NodeHelper>("early", "");
    NodeHelper* below = Add<NodeHelper>("below", "", &early->Object());
    early->leaf = false;
    below->eventKey = "press";
    early->SetValue(true);
    int clicks = 0;
    page.OnClick("press", [&] { clicks++; });
    page.BindNode(root);
    page.Update();
    below->Click();
    EXPECT_EQ(clicks, 1);
}

TEST_F(Screen, ClicksGoToTheFirstFormThatApplies)
{
    Label* row = Add<Label>("row", "name");
    row->eventKey = "row";
    std::string heard;
    page.OnClick("row", [&](const std::string& text) { heard += "text " + text + ";"; });
    page.OnClick("row", [&](int32_t index) { heard += ::Format("index {0};", index); });
    page.OnClick("row", [&] { heard += "plain;"; });
    page.state = Json::Object({{"name", "x"}});
    page.BindNode(root);
    page.Update();

    row->Click();
    row->index = 2;
    row->Click();
    row->clickData = "d";
    row->Click();
    // With key and data both, only the key goes out where the page has no handler for the pair.
    row->key = "k";
    row->Click();
    row->eventKey.clear();
    row->Click();
    EXPECT_EQ(heard, "plain;index 2;text d;text k;");
}

TEST_F(Screen, AReportThatNoHandlerOfItsKeyTakesIsAnError)
{
    NodeHelper* row = Add<NodeHelper>("row", "");
    page.OnClick("row", [](int32_t) { ADD_FAILURE(); });
    page.OnChange("row", [](int32_t) { ADD_FAILURE(); });
    page.OnEvent("row", UIEvent::Close, [](int32_t) { ADD_FAILURE(); });
    // The page hears of a form only once it has a handler of that form.
    page.OnClick("other", [] {});
    page.OnChange("other", [](bool) {});
    page.OnEvent("other", UIEvent::Close, [] {});
    page.BindNode(root);
    page.Update();

    const Log::Capture log;
    for (const char* key : {"unused", "other", "row"})
    {
        row->eventKey = key;
        row->Click();
        row->Change(true);
        row->Emit(UIEvent::Close);
    }
    EXPECT_EQ(log.Count("The handlers of \"row\" take other arguments"), 3u);
    EXPECT_EQ(log.Lines().size(), 3u);
}

TEST_F(Screen, ChangesAndEventsCarryThePlaceInAList)
{
    Label* row = Add<Label>("row", "name");
    row->eventKey = "row";
    std::string heard;
    page.OnChange("row", [&](int32_t value) { heard += ::Format("{0};", value); });
    page.OnChange("row", [&](int32_t index, int32_t value) { heard += ::Format("{0}:{1};", index, value); });
    page.OnEvent("row", UIEvent::PullUp, [&](int32_t index) { heard += ::Format("up {0};", index); });
    page.OnEvent("row", UIEvent::PullUp, [&](const std::string& key) { heard += "up " + key + ";"; });
    EXPECT_THROW(page.OnEvent("row", UIEvent::PullUp, [](int32_t) {}), std::logic_error);
    row->OnIndexChange(
        [&](int32_t index, int32_t value) { heard += ::Format("local {0}:{1};", index, value); });
    page.BindNode(root);
    page.Update();

    row->Change(5);
    row->index = 2;
    row->Change(6);
    row->index = -2;
    row->Change(7);
    row->index = 0;
    row->Emit(UIEvent::PullUp);
    row->key = "k";
    row->Emit(UIEvent::PullUp);
    EXPECT_EQ(heard, "5;2:6;local 2:6;-2:7;up 0;up k;");
}

TEST(BasePage, MessagesReachTheHandlerOfTheirKind)
{
    BasePage page;
    const SystemValue id = SystemValue::Gain();
    std::string heard;
    EXPECT_FALSE(page.IsReceive(id));
    page.Receive(id, [&](const std::string& text) { heard += text; });
    page.Send(id, 5);
    page.Send(id, "five");
    EXPECT_EQ(heard, "five");

    page.Receive(id, EasyAction());
    page.Send(id, "gone");
    EXPECT_EQ(heard, "five");
    EXPECT_TRUE(page.IsReceive(id));
    page.Trigger(SystemValue::I(id.value), true);
    EXPECT_TRUE(page.IsOn(id));
}

TEST(BasePage, ActionsRunOnceRoundsUntilCancelled)
{
    BasePage page;
    std::string heard;
    page.Sync([&] {
        heard += "once;";
        page.Sync([&] { heard += "again;"; });
    });
    page.Sync([] { throw std::runtime_error("fails alone"); });
    page.Round("beat", [&] {
        heard += "beat;";
        page.CancelRound("beat");
    });
    EXPECT_THROW(page.Round("beat", [] {}), std::logic_error);
    for (int i = 0; i < 3; i++)
        page.Update();
    EXPECT_EQ(heard, "once;beat;again;");

    page.StartTask("t", [&] { heard += "t;"; });
    page.StartTask("u", [&] { heard += "u;"; });
    page.StopTask("t");
    page.StopTask("u");
    page.StopTask("u");
    EXPECT_EQ(heard, "once;beat;again;u;");
}
