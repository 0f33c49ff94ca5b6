#include "framework/core/stores/CacheStore.h"

#include "engine/base/Log.h"
#include "engine/base/files/Files.h"
#include "engine/base/maths/Random.h"
#include "tests/support/TestFolder.h"

#include <csignal>
#include <gmock/gmock.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

using namespace Qel;

namespace {

class CacheStoreTest : public testing::Test
{
protected:
    CacheStoreTest() { Folders::SetData(folder.Path()); }

    const TestFolder folder;
};

}

TEST_F(CacheStoreTest, DefaultsAreStoredByTheNextSave)
{
    CacheStore store("Test");
    EXPECT_EQ(store.GetInt("resolution", 75), 75);
    EXPECT_FALSE(Files::Exists(folder / "Test"));
    store.SetFloat("volume", 0.5f);
    store.SetLong("time", 5000000000);
    store.Save();

    CacheStore again("Test");
    again.Load();
    EXPECT_EQ(again.GetInt("resolution", 100), 75);
    EXPECT_EQ(again.GetFloat("volume"), 0.5f);
    EXPECT_EQ(again.GetObject("time").ToInt64(), 5000000000);
    // Of another kind than asked for.
    EXPECT_EQ(again.GetString("resolution"), "75");
    EXPECT_EQ(again.GetInt("time", 3), 3);
    EXPECT_FALSE(again.HasKey("none"));
}

TEST_F(CacheStoreTest, PrefixesAreAnchoredPatterns)
{
    CacheStore store("Test");
    for (const char* key : {"api1", "apix", "xapi", "b1"})
        store.SetInt(key, 1);
    store.DeletePrefixKey("api");
    store.DeletePrefixKey("[");
    store.DeletePrefixKey("b[0-9]");
    EXPECT_FALSE(store.HasKey("api1") || store.HasKey("apix") || store.HasKey("b1"));
    EXPECT_TRUE(store.HasKey("xapi"));
}

TEST_F(CacheStoreTest, EachOwnerHasAFileInsideTheFolder)
{
    CacheStore store("Test");
    for (const char* owner : {"42", "../../etc/x"})
    {
        store.Load(owner);
        EXPECT_FALSE(store.HasKey("name"));
        store.SetString("name", owner);
        store.Save();
    }
    store.Load("42");
    EXPECT_EQ(store.GetString("name"), "42");
    EXPECT_THAT(Files::List(folder.Path()),
                testing::UnorderedElementsAre("42Test", testing::EndsWith("xTest")));
}

TEST_F(CacheStoreTest, ABrokenFileIsKeptAside)
{
    ASSERT_TRUE(Files::Write(folder / "Test", "no store"));
    const Log::Capture capture;
    CacheStore store("Test");
    store.Load();
    EXPECT_EQ(capture.Count(folder / "Test"), 1u);
    store.SetInt("a", 1);
    store.Save();
    store.Load();
    EXPECT_EQ(store.GetInt("a"), 1);
    EXPECT_EQ(capture.Lines().size(), 1u);

    const std::vector<std::string> files = Files::List(folder.Path());
    ASSERT_THAT(files, testing::ElementsAre("Test", testing::StartsWith("Test.broken-")));
    EXPECT_EQ(*Files::Read(folder / files[1]), "no store");
}

TEST_F(CacheStoreTest, AFailedSaveIsTriedAgain)
{
    // A folder stands where the file should be.
    ASSERT_TRUE(Files::MakeFolders(folder / "Test/inside"));
    CacheStore store("Test");
    store.SetInt("a", 1);
    const Log::Capture capture;
    store.Save();
    EXPECT_EQ(capture.Lines().size(), 1u);
    ASSERT_TRUE(Files::Delete(folder / "Test"));
    store.Save();
    store.Load();
    EXPECT_EQ(store.GetInt("a"), 1);
}

// The child saves ever higher rounds and tells each one that is done, until it is killed.
TEST_F(CacheStoreTest, AKilledProcessLosesNoCompleteSave)
{
    int32_t lastRound = 0;
    for (int kill = 0; kill < 40; kill++)
    {
        int done[2];
        ASSERT_EQ(pipe(done), 0);
        const pid_t child = fork();
        if (child == 0)
        {
            CacheStore store("Test");
            store.Load();
            for (int32_t round = lastRound + 1;; round++)
            {
                store.SetInt("before", round);
                store.SetString("text", std::string(100000, 'x'));
                store.SetInt("after", round);
                store.Save();
                if (write(done[1], &round, sizeof round) != sizeof round)
                    _exit(1);
            }
        }
        close(done[1]);
        int32_t saved = 0;
        ASSERT_EQ(read(done[0], &saved, sizeof saved), ssize_t(sizeof saved));
        std::this_thread::sleep_for(std::chrono::microseconds(Random::Range(0, 2000)));
        ::kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        while (read(done[0], &saved, sizeof saved) == ssize_t(sizeof saved))
        {
        }
        close(done[0]);

        const Log::Capture capture;
        CacheStore store("Test");
        store.Load();
        ASSERT_TRUE(capture.Lines().empty());
        lastRound = store.GetInt("after");
        ASSERT_GE(lastRound, saved);
        ASSERT_EQ(store.GetInt("before"), lastRound);
    }
}
