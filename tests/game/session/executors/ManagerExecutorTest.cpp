/*
 * Feeds notices to the shared ManagerExecutor and watches which executor and which bound consumer
 * they reach, then lets AiManager apply for computer players on one map. An id must be allocated
 * before notices for it can arrive, and a release ends that. Both managers are singletons, so the
 * fixture empties them after each test.
 */
#include "game/rules/things/Account.h"
#include "game/session/executors/AiManager.h"
#include "tests/game/session/executors/MapServerTest.h"

namespace Qel::MapData::Strategy {

namespace {

struct Consumer : Referable, ManagerProcess
{
    void OnCreateData(const ManagerCreate& data) override { heard.push_back("create " + data.Id.ToText()); }
    void OnUpdateData(const ManagerUpdate& data) override { heard.push_back("update " + data.Id.ToText()); }
    void OnDeleteData(const ManagerDelete& data) override
    {
        heard.push_back("delete by " + data.Manager.Id.ToText());
    }

    std::vector<std::string> heard;
};

class Managers : public MapServerTest
{
protected:
    ~Managers() override
    {
        ManagerExecutor::Clear();
        AiManager::Clear();
        ai.Allocated.clear();
    }

    ManagerExecutor& shared = ManagerExecutor::Instance();
    AiManager& ai = AiManager::single();
};

}

TEST_F(Managers, NoticesReachTheExecutorOfTheirMap)
{
    EXPECT_TRUE(Answer<bool>([&](auto done) { shared.ApplyManager(5, done); }));
    // Two of the five ids make a manager: "short/2/7" has too few parts, "text" has a word where
    // the map number belongs, and the last is empty.
    for (const char* id : {"m/2/7/3/hills", "bare", "short/2/7", "text/2/seven/3/hills", ""})
        shared.OnAllocManager(id);
    ASSERT_EQ(ai.Allocated.size(), 2u);
    const auto m = ManagerExecutor::FindExecutor("m");
    EXPECT_EQ(std::tie(m->Mode, m->MapId, m->No, m->Content), std::tuple(2, 7, 3, "hills"));
    EXPECT_EQ(ai.Allocated[1]->CurrentMapNoId(), "bare");

    Consumer consumer;
    m->BindManagerProcess(&consumer);
    // Notice b goes to "bare", which has no consumer, and e comes after "m" was released, so the
    // consumer hears a, c and d.
    shared.OnManagerCreate("m", 10, "fort", 6, "a", Value::Array(0));
    shared.OnManagerUpdate("bare", 10, "fort", 6, "b", {});
    shared.OnManagerUpdate("m", 10, "fort", 6, "c", {});
    shared.OnManagerDelete("m", 10, "fort", 6, "d", {});
    shared.OnManagerRelease("m");
    shared.OnManagerCreate("m", 10, "fort", 6, "e", {});
    EXPECT_THAT(consumer.heard, testing::ElementsAre("create a", "update c", "delete by fort"));
}

TEST_F(Managers, ComputerPlayersAreAppliedForUntilTheMapIsFull)
{
    EXPECT_FALSE(
        Answer<std::shared_ptr<AccountExecutor>>([&](auto done) { player.Apply("nowhere", 0, done); }));

    shared.OnAllocManager("home");
    const auto map = ai.MapManagers["home"] = std::make_shared<AiMapManager>("home");
    ai.BindAccountExecutor(&player);
    ai.allNumber = 3;
    ai.ApplyAiPlayer(map);
    ASSERT_TRUE(Until([&] { return map->players.size() == 3; }));
    // Account 1 belongs to the fixture's player, so the third computer player has account 4.
    EXPECT_EQ(map->players[2]->Account()->Name, "computer-4");
    EXPECT_EQ(AccountExecutor::FindExecutor(4), map->players[2].get());

    ai.nextApplyManager = 0;
    shared.OnManagerRelease("home");
    ai.Process();
    EXPECT_TRUE(ai.MapManagers.empty());
    EXPECT_TRUE(Until([&] { return ai.nextApplyManager > 0; }));
    // The local pointer keeps the map manager alive after MapManagers has dropped it, so its
    // players can still be counted.
    EXPECT_EQ(map->players.size(), 3u);
}

}
