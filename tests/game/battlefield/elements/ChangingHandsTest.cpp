/*
 * Plays changes of ownership of one building from two servers that do not wait for each other, and
 * checks that the scene ends with the last owner's look. Give puts each change into the queues of
 * the servers, TellAll empties these in random order through Executor and StrategyRender, and
 * questions about accounts wait in a third queue. Whatever the mixture, Seen has to match LookOf.
 * The random numbers have a fixed seed, so a failing round comes back in the next run.
 */
#include "framework/client/logic/streams/SerializeInt.h"
#include "game/mapdata/fields/FieldsDefine.h"
#include "game/session/executors/Executor.h"
#include "game/session/feed/StrategyRender.h"
#include "tests/game/battlefield/elements/BuildElementTest.h"

#include <deque>
#include <random>

using namespace Qel;
using namespace Qel::MapData::Strategy;
using namespace Qel::Corvane::Logic;

namespace {

// The player is 1, his enemies are 2 and 3, and 0 is nobody. The game server tells him of his own buildings,
// the center server of all.
class ChangingHandsTest : public BuildElementTest
{
protected:
    using Line = std::deque<std::function<void()>>;

    ChangingHandsTest()
    {
        player.SetAccount(battle.FindAccount(1));
        player.OnRender(false);
    }
    // The queue is bound to the feed, which is a member and is destroyed right after this body, so
    // it is unbound first.
    ~ChangingHandsTest() override { StrategyExecutor::BindProcessQueue(nullptr); }

    // One that knows no owner yet.
    void BeginFeed()
    {
        // Emplacing destroys the feed of the round before, and with it what that knew of owners.
        // The queue is therefore bound again below.
        feed.emplace(3, nullptr);
        feed->BindInput(this);
        feed->CurrentQueue().BindOutput(&scene);
        feed->BindBlock({10, 10});
        feed->OnSwitchMode(2);
        feed->OnSwitchLevel(1);
        StrategyExecutor::BindProcessQueue(&*feed);
    }
    // Does not answer at once but queues the answer, so that a name can arrive long after the
    // building, or after it has changed hands again.
    void GetAccountSimple(int32_t id, std::function<void(std::shared_ptr<Account>)> callback) override
    {
        const Value place = ValueArray{id, "", nullptr, 0, "", nullptr, nullptr, 0, 0, "", nullptr};
        asked.push_back([=] {
            callback(Account::AccountSimple(
                ValueArray{ValueArray{id, true}, place, 0, "Player " + std::to_string(id)}));
        });
    }

    // The same building as CenterCreates makes, with owner 1, key base, level 1 and health 20, so
    // the look does not depend on which server told of it.
    Value OwnRecord() const
    {
        return ValueArray{ValueArray{cell, "", 1, 0},
                          ValueArray{1, "map", cell, 0, "base", nullptr, nullptr, 0, 0, "", nullptr},
                          ValueArray{nullptr, nullptr, 0, 0},
                          ValueArray{1, nullptr, nullptr, nullptr, 0, nullptr, nullptr},
                          ValueArray{20, 20, 0, 0, nullptr, nullptr},
                          ValueArray{nullptr, nullptr},
                          nullptr,
                          nullptr,
                          nullptr};
    }
    // Looks the place up by name, so the records below follow the field definition.
    static uint8_t IndexOf(std::string_view field)
    {
        return DefineType::BuildField().Find(field)->ChessIndex;
    }

    void CenterCreates(int32_t owner)
    {
        ChessSingleData created;
        created.DataType = DefineType::BuildByte;
        created.Id = cell;
        created.Data.Position = site;
        created.Data.Range = 0xffff;
        // The array ends with health, so health must have the highest index of all the fields set
        // here.
        created.Data.Props = Value::Array(IndexOf("health") + 1);
        const std::span<Value> props = created.Data.Props.EditItems();
        props[IndexOf("id")] = cell, props[IndexOf("user")] = props[IndexOf("identity")] = owner;
        props[IndexOf("key")] = "base", props[IndexOf("level")] = 1, props[IndexOf("health")] = 20;
        feed->OnCreateData(created);
    }
    void CenterUpdates(int32_t owner)
    {
        UpdateData update;
        update.DataType = DefineType::BuildByte;
        update.Id = cell;
        update.Data.IsExist = true;
        // Only the two fields that name the owner. The rest stays as it was created.
        update.Data.Props = {{IndexOf("user"), owner}, {IndexOf("identity"), owner}};
        feed->OnUpdateData(update);
    }
    void CenterDestroys()
    {
        DestroyData destroyed;
        destroyed.DataType = DefineType::BuildByte;
        destroyed.Id = cell;
        feed->OnDestroyData(destroyed);
    }

    // All ways to tell that it goes from one to the other.
    void Give(int32_t from, int32_t to)
    {
        // Queues the call with copies of its arguments, because it runs only after Give has
        // returned.
        const auto gameTells = [this](auto notice, Value record) {
            game.push_back([=, this] { (player.*notice)(1, DefineType::BuildByte, cell, record); });
        };
        // A loss is told either as a deletion or as an update to the new owner, and both have to
        // end the same.
        if (from == 1 && random() % 2)
            gameTells(&Executor::OnDelete, nullptr);
        else if (from == 1)
        {
            // Nobody may be nil.
            const Value owner = to == 0 ? Value() : Value(to);
            gameTells(&Executor::OnUpdate, ValueArray{ValueArray{ValueArray{2, owner}, ValueArray{4, to}},
                                                      nullptr, nullptr, nullptr, nullptr, nullptr, nullptr});
        }
        if (to == 1)
            gameTells(&Executor::OnCreate, OwnRecord());

        // The center may change the owner, destroy and create anew, or create over what exists.
        // The last is the case for 2.
        const auto way = random() % 3;
        if (way == 0)
            return center.push_back([=, this] { CenterUpdates(to); });
        if (way == 1)
            center.push_back([this] { CenterDestroys(); });
        center.push_back([=, this] { CenterCreates(to); });
    }
    // Each line keeps its own order.
    void TellAll()
    {
        // The feed's own queue counts too: with all lines empty, news may still be waiting for the
        // scene.
        while (!game.empty() || !center.empty() || !asked.empty() || feed->CurrentQueue().Length() > 0)
        {
            Line* const lines[] = {&game, &center, &asked};
            // An empty line may be drawn as well. That turn only gives the feed its chance to
            // update.
            if (Line& line = *lines[random() % 3]; !line.empty())
            {
                // Copied and taken off before it runs, since a notice may itself queue a new
                // question.
                const auto notice = line.front();
                line.pop_front();
                story += &line == &game ? " game" : &line == &center ? " center" : " owner";
                notice();
            }
            // The scene hears only about every second time, so several notices can pile up and
            // reach it together.
            if (random() % 2)
            {
                story += " |";
                feed->Update(int32_t(random() % 3));
            }
        }
    }
    // What Seen should write for this owner: nobody has no clock, no name and no land, and 2 and 3
    // differ only in name and land.
    std::string LookOf(int32_t owner) const
    {
        if (owner == 0)
            return "base_1 20 " + neutral + " of ";
        return Format("base_1 20 {0} clock of Player {1} land {1}", owner == 1 ? own : enemy, owner);
    }

    // One generator drives both the choices of the changes and the order in which they are told.
    std::mt19937 random{1};
    // In the middle of the screen, where the plate of an own base shows.
    const Vec2i site = std::ranges::min(battle.sites, {}, [](Vec2i at) { return std::hypot(at.x, at.y); });
    // Made from the site and so declared after it, since members are initialised in the order of
    // declaration.
    const Value cell = SerializeInt::Vector2Byte(site);
    std::optional<StrategyRender> feed;
    Executor player;
    Line game, center, asked;
    std::string story; // which line spoke, and when the scene heard
};

}

TEST_F(ChangingHandsTest, ABuildingLooksLikeItsOwnersWhoeverIsToldFirst)
{
    // Stops at the first failure, since what a broken round leaves behind would spoil the next
    // ones.
    for (int round = 0; round < 400 && !HasFailure(); round++)
    {
        BeginFeed();
        int32_t owner = 0;
        std::string way;
        center.push_back([this] { CenterCreates(0); });
        for (int change = 0; change < 4; change++)
        {
            // Mostly both lines have told all of one change before the next.
            if (random() % 4)
                TellAll();
            // Adds 1 to 3 and wraps at 4, so the owner always changes: from 2 with a draw of 2 it
            // is 5 % 4 = 1.
            const int32_t last = std::exchange(owner, int32_t(owner + 1 + random() % 3) % 4);
            way += Format(" {0}", owner);
            Give(last, owner);
        }
        TellAll();
        // The exchange empties the story while printing it.
        SCOPED_TRACE(Format("round {0}, by way of{1}:{2}", round, way, std::exchange(story, {})));
        // Asserted first, because Seen reads the only building without asking whether there is
        // one.
        ASSERT_TRUE(scene.FindBuild(site));
        EXPECT_EQ(Seen(), LookOf(owner));
        // The player's container holds only his own buildings, so it has to be empty for any other
        // owner.
        EXPECT_EQ(player.Container.Builds.size(), owner == 1 ? 1u : 0u);
        EXPECT_EQ(log.Count("exist"), 0u);

        // The game server knows the building only while it is the player's, so only then does it
        // tell of the end.
        if (owner == 1)
            game.push_back([this] { player.OnDelete(1, DefineType::BuildByte, cell, nullptr); });
        center.push_back([this] { CenterDestroys(); });
        TellAll();
        // Leaves time for the skins and plates to go before the count. The next round needs an
        // empty map.
        Run(5);
        ExpectNothingLeft();
    }
}
