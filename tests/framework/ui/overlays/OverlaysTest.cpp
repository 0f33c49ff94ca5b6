/*
 * Checks the plates and texts that hang over elements of the world, and the markers of the
 * minimap. The fixture gives the service a canvas and a camera and opens one plate over an element
 * at depth 10; the cases then move the element and call OnUpdate by hand, since the service places
 * its items there. Items and texts come from templates and go back to a pool, so several cases
 * check that nothing is returned twice or left over. The services are reached through single(),
 * and an item is known to the fixture by a Ref that the service fills.
 */
#include "engine/tree/Classes.h"
#include "engine/view/scene/Camera.h"
#include "engine/view/ui/graphics/Image.h"
#include "framework/core/messages/SystemInput.h"
#include "framework/ui/overlays/MiniMapService.h"
#include "framework/ui/overlays/OverlayService.h"
#include "tests/framework/ui/RunningWidgets.h"
#include "tests/support/TestAssets.h"
#include "tests/support/TestFighter.h"

namespace Qel { namespace {

// An element with nothing but a position that matters here; the empty overrides only make the
// class complete.
struct Marked : Referable, TestFighter, Element
{
    void Recovery() override {}
    void Show() override {}
    void Hide() override {}
    void Log(const std::string&) override {}
};

struct CountingPanel : OverlayItem
{
    void Cancel() override { cancels++; }

    int cancels = 0;
};

// A plate of fixed size, 60 by 20 around its place, so that overlaps can be worked out without any
// content.
struct BoxPanel : OverlayItem
{
    static const FieldTable& Fields()
    {
        // Built once on first use. It includes the fields of OverlayItem, so a template may set
        // those on a BoxPanel too.
        static const FieldTable table = FieldTable::Of<BoxPanel>("BoxPanel").Base<OverlayItem>();
        return table;
    }
    Extent PlateBox(Vec2f at) const override { return {at - Vec2f{30, 10}, at + Vec2f{30, 10}}; }
};

class OverlaysTest : public RunningWidgets
{
protected:
    OverlaysTest()
    {
        body = Open("[]");
        service->SetCanvasAndCamera(body, SceneObject::New("Camera")->Add<Camera>());
        element.position = {0, 0, 10};
        service->OpenOverlayItem("plate", item, &element);
    }
    // Returns the text that the service hands to the callback, or null if it hands over none, as
    // for a hidden item.
    OverlayText* Apply(const std::string& type)
    {
        OverlayText* given = nullptr;
        service->ApplyOverlayText(type, item.Get(), [&](OverlayText* text) { given = text; });
        return given;
    }

    // Declared before the service and the item, so the templates are there when the constructor's
    // body opens the plate, and they are released after both.
    const TestAssets assets{
        {{"base/overlay/item/plate", AssetKind::Template, R"({"components": [{"OverlayItem": {}}]})"},
         {"base/overlay/item/box", AssetKind::Template, R"({"components": [{"BoxPanel": {}}]})"},
         {"base/overlay/text/hit", AssetKind::Template,
          R"({"id": "t", "components": [{"Label": {}}, {"TextHelper": {}},
            {"AnimationHelper": {"time": 0.25, "autoPlay": false}}, {"AnimText": {"text": "#t", "animation": "#t"}}]})"},
         {"base/overlay/text/talk", AssetKind::Template, R"({"components": [{"ContentText": {"time": 2}}]})"},
         {"base/minimap/minimapitem", AssetKind::Template,
          R"({"id": "m", "components": [{"Rect": {}}, {"Image": {}}, {"MiniMapItem": {"image": "#m"}}]})"}}};
    const std::shared_ptr<OverlayService> service = OverlayService::single();
    SceneObject* body;
    Marked element;
    Ref<OverlayItem> item;
};

TEST_F(OverlaysTest, AnItemFollowsItsElementAndIsMirroredBehindTheCamera)
{
    service->OnUpdate();
    EXPECT_THAT(item->Object().Position(), IsAt(500, 250));
    element.position = {0, 0, -10};
    service->OnUpdate();
    // The point is turned to the opposite side, from (500, 250) to (-500, -250), so that an
    // element behind the camera does not appear in the middle of the screen.
    EXPECT_THAT(item->point, IsAt(-500, -250));
    item->Hide();
    element.position = {0, 0, 10};
    service->OnUpdate();
    EXPECT_THAT(item->point, IsAt(-500, -250)) << "it is hidden";
    // Show places the item at once; without that it would stand at its old point until the next
    // update.
    service->Show(item.Get());
    EXPECT_THAT(item->point, IsAt(500, 250));
}

TEST_F(OverlaysTest, ItemsThatYieldFindAPlaceBesideTheOthersAndRestThere)
{
    Classes::AddComponent<BoxPanel>();
    // The boxes reach 10 above their centre, so at height 250 only 5 pixels are left on top. The
    // items have to move sideways or down.
    SystemInput::Get().screenMax = {1000, 265};
    Marked elements[8];
    Ref<OverlayItem> items[8];
    for (int i = 0; i < 8; i++)
    {
        elements[i].position = {0, 0, 10};
        service->OpenOverlayItem("box", items[i], &elements[i]);
        // The first item never yields and keeps the place over its element. The others start from
        // the same point and have to make way.
        items[i]->turn = i > 0;
        items[i]->reach = 110;
    }
    const auto boxes = [&] {
        std::vector<Extent> all;
        for (const auto& item : items)
            all.push_back(item->PlateBox({item->Object().Position().x, item->Object().Position().y}));
        return all;
    };
    // Checks the rules for a good placing: the first item is where it belongs, no box passes the
    // upper end, each stays within its reach of 110, and no two touch. Comparing with j < i covers
    // each pair once.
    const auto expectFree = [&] {
        const std::vector<Extent> all = boxes();
        EXPECT_THAT(items[0]->Object().Position(), IsAt(items[0]->point.x, 250));
        for (size_t i = 0; i < all.size(); i++)
        {
            EXPECT_LE(all[i].high.y, 265) << "the upper end of the screen cuts it";
            EXPECT_LT(Distance(items[i]->Object().Position(), items[i]->point), 110)
                << "nobody knows whose it is";
            for (size_t j = 0; j < i; j++)
                EXPECT_FALSE(all[i].Touches(all[j])) << i << " and " << j;
        }
        return all;
    };
    const auto update = [&] { Run(1), service->OnUpdate(); };
    update();
    const std::vector<Extent> first = expectFree();
    for (int frame = 0; frame < 20; frame++)
    {
        // Nothing has moved since the first update, so a new search has to find the same place;
        // otherwise the plates would tremble.
        update();
        EXPECT_TRUE(Identical(boxes().back().low, first.back().low)) << "they never rest";
    }
    // A small step of the one that does not yield must leave the others well placed again.
    elements[0].position.x = 1;
    for (int frame = 0; frame < 20; frame++)
        update();
    expectFree();

    // The last element is now beyond the left edge, so its point has a negative x. Such an item
    // stops looking for a free place and simply stays at its point.
    elements[0].position.x = -9.35f;
    elements[7].position.x = -12.1f;
    for (int frame = 0; frame < 20; frame++)
        update();
    EXPECT_LT(items[7]->point.x, 0);
    EXPECT_THAT(items[7]->Object().Position(), IsAt(items[7]->point.x, 250)) << "its owner is out of sight";
}

TEST_F(OverlaysTest, AClickSelectsOneItemAndBringsItToTheFront)
{
    CountingPanel* first = SceneObject::New("First", body)->Add<CountingPanel>();
    first->Click();
    item->Click();
    // A second click on the selected item changes nothing: only the change from the first panel to
    // this one may cancel.
    item->Click();
    EXPECT_EQ(first->cancels, 1);
    EXPECT_EQ(body->Child(body->ChildCount() - 1), &item->Object());
    // Selecting the first panel again adds no cancel to its count. The second one comes from
    // CancelSelect.
    first->Click();
    service->CancelSelect();
    EXPECT_EQ(first->cancels, 2);
}

TEST_F(OverlaysTest, ATextIsReturnedOnceAndItsOldTimerIsGone)
{
    OverlayText* text = Apply("talk");
    text->Play("Hello");
    // Twelve of the sixteen frames that a text of 2 seconds lasts. An old timer that survived
    // would end the next use after four more.
    Run(12);
    item->Hide();
    EXPECT_EQ(Apply("talk"), nullptr);
    // The text already went back when its item was hidden. Playing it through the old pointer must
    // not return it again, which would show as the same text being given to two callers below.
    text->Play(std::array{3, 5, 8});
    item->Show();
    EXPECT_EQ(Apply("talk"), text);
    EXPECT_NE(Apply("talk"), text);
    text->Play("Again");
    Run(15);
    EXPECT_TRUE(text->Object().IsActive());
    Run(1);
    EXPECT_FALSE(text->Object().IsActive());
}

TEST_F(OverlaysTest, AThousandOverlaysWithTextsLeaveNothingBehind)
{
    size_t objects = 0;
    for (int i = 0; i < 1000; i++)
    {
        Apply("hit")->Play(-25);
        // An ASSERT, because a fault here would otherwise be reported a thousand times.
        ASSERT_EQ(Texts(&item->Object()), "25|");
        // Closed while the text still plays its 0.25 seconds, so the service has to clear up a
        // running tween too.
        service->CloseOverlayItem(item.Get());
        Run(1);
        service->OpenOverlayItem("plate", item, &element);
        // The first rounds may still fill the pool. From here on the number of objects must not
        // grow.
        if (i == 10)
            objects = ObjectsBelow(body);
    }
    Run(4);
    EXPECT_EQ(ObjectsBelow(body), objects);
    EXPECT_EQ(Texts(body), "");
    EXPECT_EQ(TweenEntities(), 0u);
}

TEST_F(OverlaysTest, TheMiniMapHoldsItsViewAndItsMarkersInside)
{
    Classes::AddComponent<Camera>();
    const SceneObject* object = FromContent(R"({"id": "map", "components": [{"MiniMap": {"autoPlay": false,
        "system": false, "camera": "#eye", "image": "#picture", "ItemBody": "#picture", "targetScale": 20,
        "targetSize": [200, 100], "maxScale": 10, "offsetPoint": [0, 0, 0]}}],
        "children": [{"id": "eye", "components": [{"Camera": {}}]}, {"id": "picture", "components":
            [{"Rect": {}}, {"Image": {}}, {"MiniMapImage": {"Map": "#map"}}]}]})");
    MiniMap& map = *object->Find<MiniMap>();
    const auto markers = MiniMapService::single();
    markers->SetMap(&map, 11, 40);
    element.position = {40, 0, 0};
    MiniMapItem* shown = markers->ApplyMiniMapItem(nullptr, &element);
    const Rect& marker = *shown->Object().Find<Rect>();
    // The element is far out at 40, so its marker is held near the rim: 90, which is ten less than
    // half of the width of 200.
    EXPECT_THAT(marker.Position(), IsAt(90, 0));
    // The map now centres on this element, which brings its marker to the middle.
    markers->SetTarget(&element);
    markers->OnUpdate();
    EXPECT_THAT(marker.Position(), IsAt(0, 0));

    map.SetFull(true);
    Run(2);
    // The target at (40, 0) lies off the land of 11 by 40. The view keeps 10 away from both ends
    // of the length, so z goes from 0 to 10, and below from 99 to 40 - 10 = 30.
    EXPECT_TRUE(Same(map.position, {5, 1, 10}));
    map.SetCameraPosition({0, 1, 99});
    EXPECT_TRUE(Same(map.CameraPosition(), {5, 1, 30}));

    // Ten pixels are one unit of the land.
    MiniMapImage& picture = *object->Child(1)->Find<MiniMapImage>();
    picture.OnDragBegin({0, {100, 100}, {}});
    // The land follows the pointer, so the camera goes the other way: 50 pixels up are 5 units,
    // and z falls from 30 to 25.
    picture.OnDrag({0, {100, 150}, {0, 50}});
    EXPECT_TRUE(Same(map.CameraPosition(), {5, 1, 25}));
    markers->HideMiniMapItem(shown);
    EXPECT_FALSE(shown->Object().IsActive());
}

}}
