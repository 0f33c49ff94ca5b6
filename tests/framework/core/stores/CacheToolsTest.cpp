/*
 * Uses the shared caches through their static calls and loads them again from disk to see what was
 * really written. The fixture gives the caches an empty folder and holds the clock at a chosen
 * second, so the age of a kept reply is exact. Replies are tested with fetch functions that answer
 * at once, so the result is complete when GetData returns. Further tests cover saves that fail,
 * lists that grow by merging, and sets from several threads.
 */
#include "framework/core/stores/CacheTools.h"

#include "engine/base/Clock.h"
#include "engine/base/files/Files.h"
#include "engine/run/MainThread.h"
#include "framework/core/stores/CacheStore.h"
#include "framework/core/stores/LocalTools.h"
#include "framework/core/stores/Saving.h"
#include "tests/support/TestFolder.h"

#include <gmock/gmock.h>
#include <thread>

using namespace Qel;

namespace {

// In seconds. The since values expected below, 1000000 and 1000005, are counted from it.
constexpr int32_t start = 1000000;

class CacheToolsTest : public testing::Test
{
protected:
    // The caches outlive a test, so both are loaded anew; otherwise the entries of the test before
    // would still be there. The folder must be set first, or the loads would look into the old
    // one.
    CacheToolsTest()
    {
        Folders::SetData(folder.Path());
        CacheTools::LoadData();
        CacheTools::LoadPlayer("");
        SetTime(start);
    }
    // The clock belongs to the whole process, so the step is set back for the tests that follow.
    ~CacheToolsTest() override { Clock::SetStep(0); }

    // The clock takes milliseconds. The factor has 64 bits because a time above 2147483 seconds
    // would overflow 32 bits here.
    static void SetTime(int32_t seconds) { Clock::SetStep(1, seconds * int64_t(1000)); }

    const TestFolder folder;
};

}

TEST_F(CacheToolsTest, EverySetIsOnTheDisk)
{
    // The default is kept and goes to disk with the next set, so after the reload 75 wins over the
    // default of 0.
    EXPECT_EQ(CacheTools::GetVal("resolution", 75), 75);
    CacheTools::SetVal("full", true);
    CacheTools::SetVal("name", "Ada", CacheTools::Store::Player);
    CacheTools::SetPlayer({{"size", "1280x720"}, {"quality", 2}});
    CacheTools::LoadData();
    CacheTools::LoadPlayer("");
    EXPECT_EQ(CacheTools::GetVal("resolution", 0), 75);
    EXPECT_TRUE(CacheTools::GetVal("full", false));
    EXPECT_EQ(CacheTools::GetVal("name", "", CacheTools::Store::Player), "Ada");
    EXPECT_EQ(CacheTools::GetVal("quality", 0, CacheTools::Store::Player), 2);
    // Without a store named, the player's entries are not looked at, although one of this name was
    // set there.
    EXPECT_EQ(CacheTools::GetVal("name", "none"), "none");

    CacheTools::RemovePrefix("(name|full)");
    CacheTools::LoadData();
    EXPECT_FALSE(CacheTools::GetVal("full", false));
    EXPECT_EQ(CacheTools::GetVal("resolution", 0), 75);

    CacheTools::RemoveKey("resolution");
    CacheTools::LoadData();
    EXPECT_TRUE(CacheTools::GetVal("resolution").IsNil());
    // This empties the player's store on disk as well: the quality of 2 is gone after the load.
    CacheTools::Clear();
    CacheTools::LoadPlayer("");
    EXPECT_EQ(CacheTools::GetVal("quality", 0, CacheTools::Store::Player), 0);
}

TEST_F(CacheToolsTest, AnEqualValueIsNotWrittenAgain)
{
    CacheTools::SetVal("quality", 2);
    // With the file gone, a write would show by bringing it back.
    ASSERT_TRUE(Files::Delete(folder / "DataCache"));
    CacheTools::SetVal("quality", 2);
    EXPECT_FALSE(Files::Exists(folder / "DataCache"));
    // A default waits to be saved, and the next set takes it along.
    EXPECT_EQ(CacheTools::GetVal("resolution", 75), 75);
    CacheTools::SetVal("quality", 2);
    EXPECT_TRUE(Files::Exists(folder / "DataCache"));
}

TEST_F(CacheToolsTest, WhatCannotBeSavedIsToldAndTriedAgain)
{
    // A folder in the place of the file makes the saves fail.
    ASSERT_TRUE(Files::MakeFolders(folder / "DataCache"));
    int changes = 0;
    const Connection heard = Saving::Changed().Add([&] { changes++; });
    CacheTools::SetVal("gold", 1);
    CacheTools::SetVal("gold", 2);
    // Two sets have failed, but one change is heard. Posted work has to run before the count is
    // read.
    MainThread::RunPosted();
    EXPECT_THAT(Saving::Problem(), testing::HasSubstr(folder / "DataCache"));
    EXPECT_EQ(changes, 1);

    ASSERT_TRUE(Files::Delete(folder / "DataCache"));
    // No set follows the repair: the retry itself writes the 2 that was kept in memory, and the
    // reload finds it on disk.
    Saving::TryAgain();
    MainThread::RunPosted();
    EXPECT_EQ(Saving::Problem(), "");
    EXPECT_EQ(changes, 2);
    CacheTools::LoadData();
    EXPECT_EQ(CacheTools::GetVal("gold", 0), 2);
}

TEST_F(CacheToolsTest, DocumentsAreOfTheirKind)
{
    CacheTools::SetObjVal("map", Json::Object({{"size", 5}}));
    EXPECT_EQ(CacheTools::GetObjVal("map")["size"].ToInt(), 5);
    // A list, broken text and a bare number are no objects, so an empty object comes back in their
    // place.
    for (const char* text : {"[1]", "{broken", "5"})
    {
        CacheTools::SetVal("map", text);
        EXPECT_EQ(CacheTools::GetObjVal("map").Write(), "{}") << text;
    }
    EXPECT_EQ(CacheTools::GetArrVal("none").Write(), "[]");
}

TEST_F(CacheToolsTest, RepliesAreKeptForTheirTime)
{
    // Both fetches count in this one number, so the texts heard tell fresh replies from kept ones:
    // 1 and 2 are fetched first, 3 and 4 later.
    int fetches = 0;
    const auto get = [&](const CacheTools::ListReply& done) { done(ValueArray{++fetches}); };
    const auto getNode = [&](const CacheTools::JsonReply& done) { done(Json::Object({{"n", ++fetches}})); };
    std::string heard;
    const auto ask = [&] {
        CacheTools::GetData("list", 60, get, [&](const Value& list) { heard += list.MaskedText(); });
        CacheTools::GetJsonData("node", 60, getNode, [&](const Json& node) { heard += node.Write(); });
    };
    ask();
    // An age of exactly 60 seconds still counts as fresh; at 61 both are fetched again.
    SetTime(start + 60);
    ask();
    SetTime(start + 61);
    ask();
    EXPECT_EQ(heard, R"([1]{"n":2}[1]{"n":2}[3]{"n":4})");

    // A failed fetch is told and not kept.
    CacheTools::GetData(
        "failed", 60, [](const CacheTools::ListReply& done) { done({}); },
        [&](const Value& list) { heard = list.MaskedText(); });
    EXPECT_EQ(heard, "null");
    EXPECT_TRUE(CacheTools::GetVal("failed").IsNil());
}

TEST_F(CacheToolsTest, ListsGrowByWhatChanged)
{
    // Gives the since that the fetch was asked with, followed by the merged list.
    const auto fetch = [&](std::string_view reply) {
        std::string result;
        CacheTools::GetData(
            "api7", "id",
            [&](int32_t since, const CacheTools::JsonReply& done) {
                result = std::to_string(since);
                done(Json::ParseOrMissing(reply));
            },
            [&](const Json& list) { result += " " + list.Write(); });
        return result;
    };
    // An empty text is no list, so nothing is kept and the next fetch is asked from 0 again.
    EXPECT_EQ(fetch(""), "0 []");
    EXPECT_EQ(fetch(R"([{"id":1,"v":"a"},{"id":2}])"), R"(0 [{"id":1,"v":"a"},{"id":2}])");
    SetTime(start + 5);
    // The new 2 takes the place of the old one, while the text "2" is a different id. The second 3
    // replaces the first. An entry without an id is dropped, but one whose id is null stays. The
    // since is the time of the fetch before.
    EXPECT_EQ(fetch(R"([{"id":2,"v":"b"},{"id":"2"},{"id":3},{"id":3,"v":"c"},{"v":1},{"id":null}])"),
              R"(1000000 [{"id":1,"v":"a"},{"id":2,"v":"b"},{"id":"2"},{"id":3,"v":"c"},{"id":null}])");
    EXPECT_EQ(fetch("[]").substr(0, 8), "1000005 ");
}

TEST_F(CacheToolsTest, ListsOfValuesGrowByComparison)
{
    const auto fetch = [&](const Value& reply) {
        std::string result;
        CacheTools::GetData(
            "rows",
            [&](int32_t since, const CacheTools::ListReply& done) {
                result = std::to_string(since);
                done(reply);
            },
            [&](const Value& list) { result += " " + list.MaskedText(); },
            [](const Value& a, const Value& b) { return Same(a.At(0), b.At(0)); });
        return result;
    };
    EXPECT_EQ(fetch(ValueArray{ValueArray{1, "a"}, ValueArray{2, "b"}}), R"(0 [[1,"a"],[2,"b"]])");
    // New ones are not compared with each other.
    EXPECT_EQ(fetch(ValueArray{ValueArray{2, "c"}, ValueArray{3}, ValueArray{3}}),
              R"(1000000 [[1,"a"],[2,"c"],[3],[3]])");
    // A reply without a value leaves the list as it was. The clock stands still in this test, so
    // the since is the same again.
    EXPECT_EQ(fetch({}), R"(1000000 [[1,"a"],[2,"c"],[3],[3]])");
}

TEST_F(CacheToolsTest, ThreadsShareTheStores)
{
    {
        // The block ends before the reload because a jthread joins when it is destroyed; otherwise
        // the load could run between two sets.
        std::vector<std::jthread> threads;
        for (int32_t thread = 0; thread < 4; thread++)
            threads.emplace_back([thread] {
                // The keys run from 0 to 49, from 100 to 149 and so on, so no two threads share
                // one and a lost set shows as -1.
                for (int32_t i = 0; i < 50; i++)
                    CacheTools::SetVal(std::to_string(thread * 100 + i), i);
            });
    }
    CacheTools::LoadData();
    for (int32_t thread = 0; thread < 4; thread++)
        for (int32_t i = 0; i < 50; i++)
            EXPECT_EQ(CacheTools::GetVal(std::to_string(thread * 100 + i), -1), i);
}

TEST(LocalTools, MakesANodeOnce)
{
    int made = 0;
    const auto make = [&] { return Json::Object({{"number", ++made}}); };
    const Json node = LocalTools::GetData("rows", make);
    // The second call hands back the very same node and does not call make.
    EXPECT_TRUE(LocalTools::GetData("rows", make).IsSameNode(node));
    EXPECT_EQ(made, 1);
    EXPECT_TRUE(LocalTools::GetData("none").IsMissing());
}
