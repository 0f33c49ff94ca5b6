/*
 * Checks the service that keeps battlefield elements in step with the data of the rules: things
 * are created, updated, told of events and destroyed through scene, and the tests look at the
 * elements, the log and what remains. Whether an element is seen depends on the camera's area and,
 * for items, on a count of views on the cell. Provide feeds the pool with elements for kinds
 * without a template. The last test throws a long random run of changes at the service and expects
 * an empty field after each round.
 */
#include "game/battlefield/elements/AreaElement.h"
#include "game/battlefield/elements/MessageElement.h"
#include "game/battlefield/elements/NodeElement.h"
#include "game/battlefield/panels/MessagePanel.h"
#include "game/battlefield/skins/LightSkins.h"
#include "game/objects/services/ElementService.h"
#include "game/rules/things/Area.h"
#include "game/rules/things/Item.h"
#include "game/rules/things/Node.h"
#include "tests/game/battlefield/ElementsTest.h"

#include <random>

using namespace Qel;
using namespace Qel::MapData::Strategy;
using namespace Velkarn::Elements;

namespace {

class BigGameServiceTest : public ElementsTest
{
protected:
    static std::shared_ptr<Area> MakeArea(const std::string& id, const char* key, Vec2i cell)
    {
        const auto area = std::make_shared<Area>(id);
        area->MapProp.Key = key;
        area->MovePosition(cell);
        return area;
    }

    // The game has no template for some kinds. The pool hands this object out in its place.
    template <class Kind, class SkinKind = ResourceSkin>
    static Kind& Provide(const char* name)
    {
        // The name has to be the pool's own key for this kind, or the request for an element would
        // not find the object.
        SceneObject* object = SceneObject::New(ObjectService::GetCacheKey("Elements", name));
        Kind& element = *object->Add<Kind>();
        element.skin = SceneObject::New("Skin", object);
        element.skin->template Add<SkinKind>();
        // Called by hand once the skin is in place, since no template sets the fields here.
        element.OnFieldsSet();
        // This puts the object into the pool. The next request gets the same one, so the returned
        // reference shows what the service does with it.
        ObjectService::single()->DestroyObj(object);
        return element;
    }
};

}

TEST_F(BigGameServiceTest, ItemsShowByViewAndCameraAndNodesByCameraAlone)
{
    const ItemElement& itemElement = Provide<ItemElement, ItemSkin>("Item/chest");
    const NodeElement& nodeElement = Provide<NodeElement, NodeSkin>("Node/mine");
    const auto item = std::make_shared<Item>(Vec2i{1, 0});
    const auto node = std::make_shared<Node>(Vec2i{1, 0});
    item->MapProp.Key = "chest";
    node->MapProp.Key = "mine";
    scene.CreateItem(item);
    scene.CreateNode(node);
    const auto shown = [&] {
        Run(2);
        return std::string(itemElement.skin->IsActive() ? "item" : "") +
               (nodeElement.skin->IsActive() ? "node" : "");
    };
    EXPECT_EQ(shown(), "itemnode");
    EXPECT_TRUE(scene.IsCover({1, 0}));

    // The count neither falls below 0 nor wraps.
    scene.SetIdentity(2);
    // Identity 2 loses its view by the calls with 6, and the one with 4 must not give it back: the
    // item stays hidden.
    for (int i = 0; i < 3; i++)
        scene.UpdateViewByIdentity(6, {0, 0}, 1, false);
    scene.UpdateViewByIdentity(4, {0, 0}, 1, true);
    EXPECT_EQ(shown(), "node");
    // A count of 8 bits would be back at 0 after 256 steps and hide the item.
    for (int i = 0; i < 256; i++)
        scene.UpdateView(true, {1, 0}, 0, true);
    EXPECT_EQ(shown(), "itemnode");
    // Moves the camera's area far from the cell, which hides the node too, whatever the count of
    // views.
    SystemInput::Get().SetArea({50, 0, 50}, {1, 1, 1});
    EXPECT_EQ(shown(), "");

    const auto tell = [&](const std::shared_ptr<Node>& changed) {
        scene.UpdateItem(item, {});
        scene.MessageItem(item, MadeUpBattle::Event(MessageEvent::Move));
        scene.UpdateNode(changed, {});
        scene.MessageNode(changed, MadeUpBattle::Event(MessageEvent::Move));
        return log.Count("UpdateItem not exist") + log.Count("UpdateNode not exist");
    };
    // Another object on the same cell: the service finds the element by position and gives it the
    // new data. For the same reason the old object can still be used to destroy it.
    const auto changed = std::make_shared<Node>(Vec2i{1, 0});
    EXPECT_EQ(tell(changed), 0u);
    EXPECT_EQ(nodeElement.Data(), changed);
    scene.DestroyItem(item);
    scene.DestroyNode(node);
    EXPECT_EQ(tell(changed), 2u);
    Run(2);
    ExpectNothingLeft();
    EXPECT_FALSE(scene.IsCover({1, 0}));
}

TEST_F(BigGameServiceTest, FreeElementsMessagesAndRegions)
{
    const FreeElement& free = Provide<FreeElement>("Data/sign");
    const Json sign = Json::Object({{"Id", 7}, {"position", "2,-1"}});
    scene.CreateFree(sign, "sign");
    // The second creation is logged and makes no new element, but num goes to 2. Even so, a single
    // DestoryFree below takes the element away.
    scene.CreateFree(sign, "sign");
    EXPECT_EQ(scene.GetDataNode({2, -1}, "sign", 7), &free);
    EXPECT_EQ(free.num, 2);
    EXPECT_EQ(log.Count("CreateFree is exist"), 1u);
    const Json renamed = Json::Object({{"Id", 7}, {"position", "2,-1"}, {"text", "Ford"}});
    scene.UpdateFree(renamed, "sign");
    EXPECT_EQ(free.Data["text"], "Ford");
    scene.DestoryFree(sign, "sign");
    scene.UpdateFree(renamed, "sign");
    EXPECT_EQ(log.Count("UpdateFree not exist"), 1u);

    MessageElement& message = Provide<MessageElement>("message");
    // The element comes from the pool, so it is the one that message refers to.
    ElementService::single()->MakeElement<MessageElement>("message", {}, {})->Message("Hello", {1, 0, 1});
    EXPECT_EQ(Active<MessagePanel>().at(0)->text->Object().Find<Label>()->GetText(), "Hello");
    message.Hide();
    EXPECT_TRUE(Active<MessagePanel>().empty());
    message.Show();
    EXPECT_EQ(Active<MessagePanel>().size(), 1u);
    message.Recovery();
    Run(2);
    ExpectNothingLeft();

    Provide<AreaElement>("Area/region");
    const auto region = MakeArea("r", "region", {});
    scene.CreateArea(region);
    scene.DestroyArea(region);
    // DestroyArea leaves a region standing, so ExpectNothingLeft has to be called before this
    // part.
    EXPECT_TRUE(scene.GetArea(*region));
}

TEST_F(BigGameServiceTest, Lookups)
{
    const std::vector<Vec2i>& road = battle.roads[0];
    EXPECT_TRUE(scene.Get(road[1])->road);
    EXPECT_EQ(scene.Get(road[1])->belong, road[0]);
    EXPECT_FALSE(scene.Get({500, 0}));

    const auto build = battle.MakeBuild(1, "fort", road[0]);
    scene.CreateBuild(build);
    EXPECT_EQ(log.Count("createBuild:info: "), 1u);
    // The same cell in three forms: a vector, an object and an array of two numbers. The type must
    // fit as well, so looking for an item there finds nothing.
    for (const Value& id : {Value(road[0]), MapData::PositionInt::Object(build->MapProp.Position),
                            Value(ValueArray{road[0].x, road[0].y})})
    {
        EXPECT_TRUE(scene.FindTarget({DefineType::Build, id}));
        EXPECT_FALSE(scene.FindTarget({DefineType::Item, id}));
    }
    EXPECT_FALSE(scene.FindTarget({DefineType::Build, "nonsense"}));
    // The player's own squad leaves the cell uncovered; a foreign one covers it.
    scene.CreateUnit(battle.MakeUnit(1, road, 1));
    EXPECT_FALSE(scene.IsCover(road[1]));
    scene.CreateUnit(battle.MakeUnit(2, road, 1));
    EXPECT_TRUE(scene.IsCover(road[1]));

    BigGameService::NodeTable nodes;
    // The size is read before the new entry is added, so the keys are 0, 1 and 2. The last two
    // cells are both two steps from the origin, and the one entered first, {0, 2}, is expected.
    for (const Vec2i cell : {Vec2i{5, 0}, Vec2i{0, 2}, Vec2i{2, 0}})
        nodes[int32_t(nodes.size())] = {cell, std::make_shared<Node>(cell)};
    scene.Init(BigGameService::Grid(40, 40), nodes);
    EXPECT_EQ(scene.GetLateNode({}, 0, true)->GetPosition(), (Vec2i{0, 2}));
    EXPECT_FALSE(scene.GetLateNode({}, 0, false));
}

TEST_F(BigGameServiceTest, NothingIsLeftWhateverTheOrderOfChanges)
{
    // The fixed seed makes a failing run repeatable. One more or one less draw anywhere changes
    // everything that follows.
    std::mt19937 random(1);
    const auto pick = [&](const auto& list) { return *(std::begin(list) + random() % std::size(list)); };
    // Gives 0 to below - 1, so below must not be 0.
    const auto upTo = [&](int below) { return int32_t(random() % below); };
    const std::array kinds = {"base", "train", "tower", "fort"};
    // The last of each kind stands outside the grid.
    std::vector<std::shared_ptr<Build>> builds;
    std::vector<std::shared_ptr<Unit>> units;
    std::vector<std::shared_ptr<Area>> areas;
    for (const Vec2i site : {battle.sites[0], battle.sites[1], battle.sites[2], Vec2i{19, 0}})
        builds.push_back(battle.MakeBuild(upTo(3), "tower", site));
    for (int i = 0; i < 8; i++)
        units.push_back(battle.MakeUnit(1 + i % 2, battle.roads[i % 4], upTo(3)));
    units.push_back(battle.MakeUnit(1, {{19, 0}, {19, 1}}));
    // The id is the number of areas made so far, which tells the two of kind Frost apart. Only the
    // sixth, made when the size is 5, goes to column 19.
    for (const char* key : {"FireRain", "Lightning", "ForcedMarch", "FieldSurgeon", "Frost", "Frost"})
        areas.push_back(MakeArea(std::to_string(areas.size()), key, {areas.size() == 5 ? 19 : 0, 0}));
    const auto anyEvent = [&] {
        // One event in four is a shot, and two shots in three carry a unit instead of a build. The
        // cast gives both branches the same type.
        if (upTo(4) == 0)
            return MadeUpBattle::Shot(upTo(3) ? static_cast<MapData::DefineData&>(*pick(units))
                                              : *pick(builds),
                                      pick(std::array{1, 3, 3, 11, 16}));
        // Values listed more than once come up more often: 1 fills three of twelve places, a
        // quarter of the draws. The number sent along runs from -1 to 7, so it also misses the
        // members of a squad.
        return MadeUpBattle::Event(pick(std::array<uint8_t, 12>{1, 1, 1, 2, 3, 5, 6, 22, 25, 26, 129, 200}),
                                   {upTo(9) - 1, 0});
    };

    // Entries are drawn with equal chance, so creating a unit stands here twice to happen twice as
    // often. What is picked may already exist, be gone or never have been made, and the service
    // has to bear a second creation or a change to something absent.
    const std::function<void()> changes[] = {
        [&] { scene.CreateBuild(pick(builds)); },
        [&] { scene.CreateUnit(pick(units)); },
        [&] { scene.CreateUnit(pick(units)); },
        [&] { scene.CreateArea(pick(areas)); },
        [&] { scene.DestroyBuild(pick(builds)); },
        [&] { scene.DestroyUnit(pick(units)); },
        [&] { scene.DestroyArea(pick(areas)); },
        [&] { scene.MessageBuild(pick(builds), anyEvent()); },
        [&] { scene.MessageUnit(pick(units), anyEvent()); },
        [&] { scene.MessageUnit(pick(units), MadeUpBattle::Event(MessageEvent::Move, {upTo(3)})); },
        [&] { scene.MessageArea(pick(areas), anyEvent()); },
        [&] {
            // The data changes first and the service is told afterwards which fields differ, even
            // if the build has no element at the time.
            const auto build = pick(builds);
            battle.SetOwner(*build, upTo(3));
            battle.SetKind(build, pick(kinds), 1 + upTo(3));
            scene.UpdateBuild(build, MadeUpBattle::Changed({"identity", "key", "health", "attrAbility"}));
            scene.UpdateBuild(build, MadeUpBattle::SetBuff(*build, upTo(4)));
        },
        [&] {
            const auto unit = pick(units);
            // Speeds are 0, 300, 600 or 900, so a squad may also stand still. The plan can name a
            // site twice, and a PlanIndex of 3 lies past its end.
            unit->MoveProp.Speed = 300 * upTo(4);
            unit->MoveProp.Plan = {pick(battle.sites), pick(battle.sites), pick(battle.sites)};
            unit->MoveProp.PlanIndex = uint8_t(upTo(4));
            scene.UpdateUnit(unit, MadeUpBattle::Changed({"planIndex", "position", "health"}));
            scene.UpdateUnit(unit, MadeUpBattle::SetBuff(*unit, upTo(4)));
        },
        [&] {
            // SetVisible is called on the element itself, so here the test has to check that there
            // is one.
            if (UnitElement* unit = scene.FindUnit(pick(units)->IdProp.Id))
                unit->SetVisible(upTo(2));
            if (BuildElement* build = scene.FindBuild(pick(builds)->GetPosition()))
                build->SetVisible(upTo(2));
        },
        [&] { Run(upTo(2) ? 1 : upTo(40)); }};

    // Stops after the first round that fails, since whatever it left behind would spoil the next.
    for (int round = 0; round < 20 && !HasFailure(); round++)
    {
        SCOPED_TRACE(round);
        for (int i = 0; i < 400; i++)
            pick(changes)();
        std::ranges::for_each(units, [&](const auto& unit) { scene.DestroyUnit(unit); });
        std::ranges::for_each(builds, [&](const auto& build) { scene.DestroyBuild(build); });
        std::ranges::for_each(areas, [&](const auto& area) { scene.DestroyArea(area); });
        // Deaths and effects that run on after the data is gone need this time to finish before
        // the field is checked.
        Play(4);
        ExpectNothingLeft();
    }
    // Guards the test itself: if squads hardly met, the rounds would pass without having tried a
    // fight.
    EXPECT_GT(log.Count("Open: "), 5u) << "too few squads have met";
}
