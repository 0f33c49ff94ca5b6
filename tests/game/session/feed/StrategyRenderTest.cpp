/*
 * Sends map records into a StrategyRender and compares the calls that its queue makes on a
 * recording scene. The fixture is itself the feed's input and location: it decides what is in
 * view, who the local player is and when a question about an account is answered. Records change
 * the feed's store at once, while the scene learns of them when the queue is updated, so the tests
 * drain the queue before they compare. One test plays random runs against Model, a simple second
 * version of the same rules, and the others fix single cases.
 */
#include "game/session/feed/StrategyRender.h"

#include "framework/client/logic/streams/SerializeInt.h"
#include "game/rules/things/Account.h"
#include "tests/framework/client/ClientFixture.h"
#include "tests/support/RecordingOutput.h"

#include <random>
#include <set>

namespace Qel::MapData::Strategy {

namespace {

using namespace Corvane::Logic;
using testing::ElementsAre;
using testing::IsEmpty;

// A range holds one bit for each level, the lowest for level 1, so 1 means level 1, 2 means level
// 2 and 3 means both.
constexpr int32_t blockSize = 10, localPlayer = 1, everyLevel = 0xffff;

struct Thing
{
    uint8_t kind;
    Value id;
    Vec2i at;
    int32_t health = 10;
    int32_t owner = 0;
    uint16_t range = everyLevel;

    // The place of the health in a record. Created makes the record just long enough to end with
    // it, and Changed sends it as a pair of this index and the value.
    uint8_t HealthIndex() const { return kind == DefineType::UnitByte ? 24 : 19; }
};

EventMessage Event(uint8_t code, bool persistent, uint16_t range = everyLevel)
{
    return EventMessage(ValueArray{range, code, nullptr, nullptr, persistent});
}

class Feed : public ClientTest, public MapDataLocation, public MapDataInput
{
protected:
    Feed()
    {
        feed.BindInput(this);
        feed.BindLocation(this);
        feed.CurrentQueue().BindOutput(&scene);
        feed.BindBlock({blockSize, blockSize});
        feed.OnSwitchMode(2);
        feed.OnSwitchLevel(1);
    }

    // The window reaches less than 9 to each side: with the eye at 1, the positions from -7 to 9
    // are in view.
    bool Contains(Vec2i at) override { return std::abs(at.x - eye.x) < 9 && std::abs(at.y - eye.y) < 9; }
    int32_t GetAccountId() const override { return localPlayer; }
    int32_t GetIdentity() const override { return 0; }
    int32_t GetLegionId() const override { return 0; }
    int32_t GetGroup() const override { return 0; }
    // Keeps the callback instead of answering, so a test can count the questions and choose the
    // moment of the answer.
    void GetAccountSimple(int32_t, std::function<void(std::shared_ptr<Account>)> callback) override
    {
        asked.push_back(std::move(callback));
    }
    void GetLegionSimple(int32_t, std::function<void(std::shared_ptr<Legion>)>) override {}

    static ChessSingleData Created(const Thing& thing, std::optional<EventMessage> message = {})
    {
        ChessSingleData created;
        created.DataType = thing.kind;
        created.Id = thing.id;
        created.Data.Position = thing.at;
        created.Data.Range = thing.range;
        created.Data.Message = std::move(message);
        created.Data.Props = Value::Array(thing.HealthIndex() + 1);
        const std::span<Value> props = created.Data.Props.EditItems();
        // The id stands at 0, the owner at 2 and the health at the end; the fields between them
        // stay nil.
        props[0] = thing.id, props[2] = thing.owner, props.back() = thing.health;
        return created;
    }
    static MoveData Changed(const Thing& thing, int64_t time = 0, std::optional<EventMessage> message = {})
    {
        MoveData change;
        change.DataType = thing.kind;
        change.Id = thing.id;
        change.Current = thing.at;
        change.Time = time;
        change.Data.IsExist = true;
        change.Data.Props = {{thing.HealthIndex(), thing.health}};
        change.Data.Message = std::move(message);
        return change;
    }
    void Destroy(const Thing& thing, std::optional<EventMessage> message = {})
    {
        DestroyData destroyed;
        destroyed.DataType = thing.kind;
        destroyed.Id = thing.id;
        destroyed.Message = std::move(message);
        feed.OnDestroyData(destroyed);
    }
    void Look(Vec2i at)
    {
        // The eye moves first, because the feed asks Contains while it handles the calls below.
        // The rectangles cover all positions in use, so it is Contains that decides what is shown.
        eye = at;
        feed.ListenerNode(at, 20, 20);
        feed.OnAddLocation({-999, -999, 2000, 2000});
        feed.OnRemoveLocation({-999, -999, 2000, 2000});
        feed.OnChangeLocation();
    }
    std::vector<std::string> Drained()
    {
        // One update takes at most 26 items, so a longer queue needs several.
        while (feed.CurrentQueue().Length() > 0)
            feed.Update(25);
        return scene.TakeCalls();
    }

    Vec2i eye{1, 1};
    RecordingOutput scene;
    StrategyRender feed{3, nullptr};
    std::vector<std::function<void(std::shared_ptr<Account>)>> asked;
    Thing a{DefineType::UnitByte, "a", {2, 2}};
};

// The feed's rules for one kind of object, on a plain list and without a queue.
struct Model
{
    using Block = std::pair<int32_t, int32_t>;
    // An object without a block is one that was still shown when its block was given up. It stays
    // in the list, but Look no longer judges it.
    struct Cached : Thing
    {
        bool shown = false;
        std::optional<Block> block = {};
    };

    // Names a block by its centre. At level 1 a block is 20 wide: 25 gives 25 / 20 = 1 and so 30,
    // and -5 gives -10. At level 2 it is 40 wide, and 25 gives 20. The sign is handled apart
    // because integer division rounds towards zero.
    Block BlockOf(Vec2i at) const
    {
        const int32_t half = blockSize * level;
        const auto centre = [&](int32_t n) {
            return (n < 0 ? -1 : 1) * (std::abs(n) / (2 * half) * 2 + 1) * half;
        };
        return {centre(at.x), centre(at.y)};
    }
    bool HasLevel(const Thing& thing) const { return thing.range >> (level - 1) & 1; }
    Cached* Find(const Thing& thing)
    {
        const auto found = std::ranges::find_if(all, [&](const Cached& c) { return Same(c.id, thing.id); });
        return found == all.end() ? nullptr : &*found;
    }
    void Destroy(const Thing& thing)
    {
        std::erase_if(all, [&](const Cached& c) { return Same(c.id, thing.id); });
    }
    // Replaces an object with the same id and makes its block known, even one that is not watched.
    // The level is not asked here: a new object in view is shown whatever its range.
    void Create(const Thing& thing)
    {
        Destroy(thing);
        blocks.insert(BlockOf(thing.at));
        all.push_back({thing, view.Contains(thing.at), BlockOf(thing.at)});
    }
    void Move(const Thing& thing)
    {
        // Both the old and the new block must be known, otherwise the object is forgotten. The
        // pointer is good for this test only, since Create and Destroy both erase the element.
        const Cached* cached = Find(thing);
        if (cached && blocks.contains(BlockOf(cached->at)) && blocks.contains(BlockOf(thing.at)))
            Create(thing);
        else
            Destroy(thing);
    }
    // The blocks under the four corners, one to four of them. Around (1, 1) at level 1 the corners
    // lie at -9 and 11, which gives four blocks; around (21, 21) at level 2 they lie at 11 and 31,
    // which gives one.
    std::set<Block> BlocksUnder(Vec2i at) const
    {
        std::set<Block> under;
        for (const Vec2i corner : {Vec2i{-10, -10}, {-10, 10}, {10, -10}, {10, 10}})
            under.insert(BlockOf(at + corner));
        return under;
    }
    void Look(Vec2i at)
    {
        const std::set<Block> now = BlocksUnder(at);
        for (const Block& block : std::exchange(watched, now))
            if (!now.contains(block) && blocks.erase(block))
            {
                // A block that is given up takes its hidden objects with it. Those still shown
                // stay and lose their block in the loop below.
                std::erase_if(all, [&](const Cached& c) { return c.block == block && !c.shown; });
                for (Cached& c : all)
                    c.block = c.block == block ? std::nullopt : c.block;
            }
        blocks.insert(now.begin(), now.end());
        for (Cached& c : all)
            if (c.block && now.contains(*c.block))
                c.shown = view.Contains(c.at) && (c.shown || HasLevel(c));
    }
    void ChangeLevel(int32_t next, Vec2i at)
    {
        level = next;
        // Unlike Look, this gives up no block: those of the former level stay known, and their
        // objects stay in the list.
        watched = BlocksUnder(at);
        blocks.insert(watched.begin(), watched.end());
        for (Cached& c : all)
            if (c.shown && !HasLevel(c))
            {
                // A change of level can only hide. Objects that the new level would allow appear
                // at the next Look.
                c.shown = false;
                c.block = blocks.contains(BlockOf(c.at)) ? BlockOf(c.at) : c.block;
            }
    }

    MapDataLocation& view;
    int32_t level = 1;
    std::vector<Cached> all = {};
    std::set<Block> blocks = {}, watched = {};
};

}

TEST_F(Feed, RandomRunsShowWhatAPlainListShows)
{
    // Counts the objects compared, so that runs in which nothing was shown cannot pass unnoticed.
    size_t compared = 0;
    for (uint32_t seed = 1; seed <= 30; seed++)
    {
        std::mt19937 random(seed);
        // A plain remainder gives the same run for a seed with every standard library, which a
        // library distribution would not. Draws that stand together are inside braces, which fix
        // their order.
        const auto draw = [&](int32_t count) { return int32_t(random() % uint32_t(count)); };
        const auto near = [&] { return eye + Vec2i{draw(31) - 15, draw(31) - 15}; };
        feed.Leave();
        feed.OnSwitchLevel(1);
        Look(eye);
        std::array<Model, 2> models{{{*this}, {*this}}};
        models[0].Look(eye), models[1].Look(eye);
        for (int32_t step = 1; step <= 600; step++)
        {
            const int32_t number = draw(24);
            // The numbers 0 to 7 are buildings, each with a fixed site from which its id is made:
            // number 5 stands at (-5, -5). The others are units, placed anew around the eye at
            // each step.
            const Vec2i site{number % 4 * 9 - 14, number / 4 * 9 - 14};
            const bool isUnit = number > 7;
            const Thing thing{isUnit ? DefineType::UnitByte : DefineType::BuildByte,
                              isUnit ? Value(std::to_string(number)) : SerializeInt::Vector2Byte(site),
                              isUnit ? near() : site,
                              step,
                              0,
                              uint16_t(1 + number % 3)};
            Model& model = models[isUnit];
            if (const int32_t what = draw(20); what < 6)
                feed.OnCreateData(Created(thing)), model.Create(thing);
            else if (what < 11 && isUnit)
                feed.OnMoveData(Changed(thing, step)), model.Move(thing);
            else if (what < 15)
            {
                // The change carries a new position as well, but an update may alter the health
                // alone, as the model does.
                feed.OnUpdateData(Changed(thing));
                if (Model::Cached* cached = model.Find(thing))
                    cached->health = step;
            }
            else if (what < 16)
                Destroy(thing), model.Destroy(thing);
            else if (what < 19)
            {
                // Odd, so that no corner of the window lies on a border.
                Look({2 * draw(21) - 21, 2 * draw(21) - 21});
                models[0].Look(eye), models[1].Look(eye);
            }
            else
            {
                const auto level = uint8_t(1 + draw(2));
                feed.OnSwitchLevel(level);
                models[0].ChangeLevel(level, eye), models[1].ChangeLevel(level, eye);
            }

            // Now and then a part of the queue is played in mid-run, so later records meet a scene
            // that is behind the feed.
            if (const size_t waiting = feed.CurrentQueue().Length(); draw(40) == 0)
            {
                feed.Update(25);
                ASSERT_EQ(waiting - feed.CurrentQueue().Length(), std::min<size_t>(waiting, 26));
            }
            if (step % 100 != 0)
                continue;
            Drained();
            std::set<std::string> shown, expected;
            for (const auto& [name, data] : scene.shown)
                shown.insert(Format("{0} {1} {2}", BaseData::IdText(data->GetId()), data->GetPosition(),
                                    data->GetField("health").ToInt32()));
            for (const Model& kind : models)
                for (const Model::Cached& c : kind.all)
                    if (c.shown)
                        expected.insert(Format("{0} {1} {2}", BaseData::IdText(c.id), c.at, c.health));
            ASSERT_EQ(shown, expected) << "seed " << seed << ", step " << step;
            compared += shown.size();
        }
    }
    EXPECT_GT(compared, 300u);
    EXPECT_EQ(scene.doubled, 0);
}

TEST_F(Feed, ItemsWaitForAnOutputAndLeaveTwentySixAtATime)
{
    StrategyProcessQueue& queue = feed.CurrentQueue();
    {
        // This output is gone before the queue is used, and the queue must then hold its items as
        // if none had been bound.
        RecordingOutput ended;
        queue.BindOutput(&ended);
    }
    queue.PushQueueItem(nullptr);
    feed.OnCreateData(Created(a));
    for (int i = 0; i < 50; i++)
        feed.OnUpdateData(Changed(a));
    // With no output nothing leaves: the null item, the creation and 50 updates make 52.
    EXPECT_TRUE(queue.Update(25));
    EXPECT_EQ(queue.Length(), 52u);

    queue.BindOutput(&scene);
    EXPECT_FALSE(queue.Update(25));
    // The null item takes a place among the 26 but causes no call, which leaves 25. The second
    // update takes the other 26.
    EXPECT_EQ(scene.TakeCalls().size(), 25u);
    EXPECT_FALSE(queue.Update(25));
    EXPECT_EQ(queue.Length(), 0u);
    EXPECT_TRUE(queue.Update(25));
}

TEST_F(Feed, MessagesArePlayedByTheirRangeAndLastingOnesAgainAtEachShowing)
{
    const uint16_t levelTwo = 2;
    Look(eye);
    feed.OnCreateData(Created(a, Event(1, false)));
    a.health = 7;
    feed.OnCreateData(Created(a, Event(2, true)));
    feed.OnUpdateData(Changed(a, 0, Event(3, false, levelTwo)));
    feed.OnMessage({a.kind, a.id, Event(4, false, levelTwo)});
    // At level 1, event 3 is left out for its range, while event 4 with the same range is played
    // because it came through OnMessage. Event 2 came with a second creation of a shown object: it
    // is kept but not played yet.
    EXPECT_THAT(Drained(), ElementsAre("create unit a", "event 1 unit a", "update unit a health",
                                       "update unit a", "event 4 unit a"));

    // From 15 the unit at 2 is out of view. Event 5 does not last and is lost, event 2 is played
    // at the return, and event 6 comes before the removal.
    Look({15, 1});
    feed.OnMessage({a.kind, a.id, Event(5, false)});
    Look({1, 1});
    Destroy(a, Event(6, false));
    EXPECT_THAT(Drained(), ElementsAre("destroy unit a", "create unit a", "event 2 unit a", "event 6 unit a",
                                       "destroy unit a"));
}

TEST_F(Feed, AUnitWalksIntoAnEmptyBlockThatWasAskedForBeforeTheMapWasConfirmed)
{
    Look({1, 1});
    feed.OnSwitchMap("map");
    feed.OnCreateData(Created(a));
    Drained();
    // The unit crosses into a block that has had no object. It counts as known only because Look
    // asked for it; had OnSwitchMap dropped that, the move would remove the unit.
    a.at = {2, -2};
    feed.OnMoveData(Changed(a, 1));
    EXPECT_THAT(Drained(), ElementsAre("update unit a"));
}

TEST_F(Feed, OwnObjectsOldMovesAndBrokenRecordsCauseNoCalls)
{
    Thing own{DefineType::UnitByte, "own", {3, 3}, 10, localPlayer};
    feed.OnCreateData(Created(own));
    own.health = 4;
    feed.OnUpdateData(Changed(own));

    ChessSingleData broken = Created(a);
    broken.Data.Props.EditItems()[2] = ValueArray{1};
    feed.OnCreateData(broken);
    EXPECT_THAT(Drained(), IsEmpty());
    // The player's own object causes no calls, yet the feed stores it and keeps its changes.
    EXPECT_EQ(feed.Find(DefineType::Unit, "own")->GetField("health").ToInt32(), 4);
    EXPECT_FALSE(feed.Find(DefineType::Unit, "a"));

    feed.OnCreateData(Created(a));
    feed.OnMoveData(Changed(a, 9));
    Drained();
    a.health = 1;
    feed.OnMoveData(Changed(a, 8));
    MoveData update = Changed(a);
    // An owner that is no number spoils the whole update, so the valid health of 1 beside it is
    // not taken over either.
    update.Data.Props.emplace_back(2, "nobody");
    feed.OnUpdateData(update);
    EXPECT_THAT(Drained(), IsEmpty());
    EXPECT_EQ(feed.Find(DefineType::Unit, "a")->GetField("health").ToInt32(), 10);
}

TEST_F(Feed, WhatThePlayerLosesGoesOnWithWhatItWasDoing)
{
    const auto own = [this](const char* id) {
        const Thing thing{DefineType::UnitByte, id, {3, 3}, 10, localPlayer};
        feed.OnCreateData(Created(thing));
        return thing;
    };
    const auto lose = [this](const Thing& thing, std::optional<EventMessage> message = {}) {
        MoveData change = Changed(thing, 0, std::move(message));
        // Passes the object to account 7. The scene has not seen it until then, so it must appear
        // with the lasting event that it was already playing.
        change.Data.Props.emplace_back(2, 7);
        feed.OnUpdateData(change);
    };
    const EventMessage march = Event(1, true);
    const Thing b = own("b"), c = own("c"), d = own("d");
    feed.OnMoveData(Changed(b, 1, march));
    lose(b, Event(4, false));
    feed.OnMessage({c.kind, c.id, march});
    lose(c);
    // Here the lasting event comes with the loss itself and must be played once, not once as kept
    // and once as new.
    lose(d, march);
    EXPECT_THAT(Drained(), ElementsAre("create unit b", "event 1 unit b", "event 4 unit b", "create unit c",
                                       "event 1 unit c", "create unit d", "event 1 unit d"));
}

TEST_F(Feed, AnOwnerIsAskedForOnceAndReachesAllHisObjects)
{
    Look(eye);
    feed.OnCreateData(Created(a));
    for (const auto& [id, at] : {std::pair("b", Vec2i{3, 3}), {"c", {4, 4}}, {"far", {15, 3}}})
        feed.OnCreateData(Created({DefineType::UnitByte, id, at, 10, 7}));
    Drained();
    // Three objects of account 7 lead to one question, and the unit without an owner leads to
    // none.
    ASSERT_EQ(asked.size(), 1u);
    asked[0](Account::AccountSimple(ValueArray{ValueArray{7, true}, nullptr, 0, "Ada"}));
    // "far" stands at 15, out of view from 1, so it gets the account without a call to the scene.
    EXPECT_THAT(Drained(), ElementsAre("update unit b", "update unit c"));

    Look({9, 1});
    feed.OnCreateData(Created({DefineType::UnitByte, "late", {9, 3}, 10, 7}));
    EXPECT_THAT(Drained(), ElementsAre("create unit far", "create unit late"));
    for (const char* id : {"b", "c", "far"})
        EXPECT_EQ(feed.Find(DefineType::Unit, id)->Account->Name, "Ada");
    EXPECT_EQ(asked.size(), 1u);
}

}
