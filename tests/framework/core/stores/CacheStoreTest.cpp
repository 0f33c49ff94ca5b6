/*
 * Runs a store of keys and values against real files in a temporary folder and checks what a save
 * leaves behind and what a load finds. The fixture points the data folder at its own TestFolder
 * before a test builds a store. A load tells through Found whether the file was sound, was
 * replaced by the copy of the save before, was damaged or could not be opened. Several tests spoil
 * files by hand between the calls, and the last one kills a saving process again and again.
 */
#include "framework/core/stores/CacheStore.h"

#include "engine/base/files/Files.h"
#include "engine/base/maths/Random.h"
#include "tests/support/TestFolder.h"

#include <csignal>
#include <filesystem>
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
    // Asking with a default adds it to the entries but writes no file. The save below takes it
    // along, which is why the second store answers 75 although it is asked with 100.
    EXPECT_EQ(store.GetInt("resolution", 75), 75);
    EXPECT_FALSE(Files::Exists(folder / "Test"));
    store.SetFloat("volume", 0.5f);
    store.SetLong("time", 5000000000);
    ASSERT_TRUE(store.Save());

    CacheStore again("Test");
    again.Load();
    EXPECT_EQ(again.GetInt("resolution", 100), 75);
    EXPECT_EQ(again.GetFloat("volume"), 0.5f);
    EXPECT_EQ(again.GetObject("time").ToInt64(), 5000000000);
    // Of another kind than asked for.
    EXPECT_EQ(again.GetString("resolution"), "75");
    // 5000000000 does not fit into 32 bits, so the given default comes back and not a truncated
    // number.
    EXPECT_EQ(again.GetInt("time", 3), 3);
    EXPECT_FALSE(again.HasKey("none"));
}

TEST_F(CacheStoreTest, PrefixesAreAnchoredPatterns)
{
    CacheStore store("Test");
    for (const char* key : {"api1", "apix", "xapi", "b1"})
        store.SetInt(key, 1);
    // The match has to begin at the first character: api1 and apix go, xapi stays.
    store.DeletePrefixKey("api");
    // A pattern that cannot be parsed must neither throw nor take xapi with it.
    store.DeletePrefixKey("[");
    store.DeletePrefixKey("b[0-9]");
    EXPECT_FALSE(store.HasKey("api1") || store.HasKey("apix") || store.HasKey("b1"));
    EXPECT_TRUE(store.HasKey("xapi"));
}

TEST_F(CacheStoreTest, EachOwnerHasAFileInsideTheFolder)
{
    CacheStore store("Test");
    // The second owner would climb out of the folder. The list below shows that its file still
    // lands beside 42Test.
    for (const char* owner : {"42", "../../etc/x"})
    {
        store.Load(owner);
        EXPECT_FALSE(store.HasKey("name"));
        store.SetString("name", owner);
        ASSERT_TRUE(store.Save());
    }
    store.Load("42");
    EXPECT_EQ(store.GetString("name"), "42");
    EXPECT_THAT(Files::List(folder.Path()),
                testing::UnorderedElementsAre("42Test", testing::EndsWith("xTest")));
}

TEST_F(CacheStoreTest, TheFileBeforeTheLastSaveTakesOverFromADamagedOne)
{
    CacheStore store("Test");
    for (const int32_t round : {1, 2, 3})
    {
        store.SetInt("round", round);
        ASSERT_TRUE(store.Save());
    }
    const std::string whole = *Files::Read(folder / "Test");
    // Round 3 is cut in half, so the load falls back to the copy that the third save kept of round
    // 2.
    ASSERT_TRUE(Files::Write(folder / "Test", whole.substr(0, whole.size() / 2)));
    EXPECT_EQ(store.Load(), CacheStore::Found::Before);
    EXPECT_EQ(store.GetInt("round"), 2);
    // It stays the second copy until a save has put a sound file before it.
    EXPECT_EQ(store.Load(), CacheStore::Found::Sound);
    EXPECT_EQ(store.GetInt("round"), 2);
    store.SetInt("round", 4);
    ASSERT_TRUE(store.Save());

    for (const char* file : {"Test", "Test.before"})
        ASSERT_TRUE(Files::Write(folder / file, "no store"));
    EXPECT_EQ(store.Load(), CacheStore::Found::Damaged);
    EXPECT_FALSE(store.HasKey("round"));
    // The damaged file no longer stands under its own name; what is left carries a suffix after
    // "Test.".
    EXPECT_THAT(Files::List(folder.Path()), testing::Each(testing::StartsWith("Test.")));
}

TEST_F(CacheStoreTest, AFileThatCannotBeOpenedIsNeverWrittenOver)
{
    CacheStore store("Test");
    store.SetInt("a", 1);
    ASSERT_TRUE(store.Save());
    // A link to itself, since no right is missing to the one who runs the tests as root.
    std::filesystem::rename(folder / "Test", folder / "away");
    std::filesystem::create_symlink("Test", folder / "Test");
    EXPECT_EQ(store.Load(), CacheStore::Found::Closed);
    store.SetInt("a", 2);
    EXPECT_THAT(store.Save().ErrorText(), testing::HasSubstr(folder / "Test"));

    std::filesystem::rename(folder / "away", folder / "Test");
    // The file is back, but the last load could not read it, so the save is still refused. The
    // load after it finds the 1 that was not overwritten.
    EXPECT_FALSE(store.Save());
    EXPECT_EQ(store.Load(), CacheStore::Found::Sound);
    EXPECT_EQ(store.GetInt("a"), 1);
}

TEST_F(CacheStoreTest, AFailedSaveIsTriedAgain)
{
    // A folder stands where the file should be.
    ASSERT_TRUE(Files::MakeFolders(folder / "Test/inside"));
    CacheStore store("Test");
    store.SetInt("a", 1);
    EXPECT_FALSE(store.Save());
    ASSERT_TRUE(Files::Delete(folder / "Test"));
    // The failed save left the entry waiting, so this one writes it without another set.
    EXPECT_TRUE(store.Save());
    store.Load();
    EXPECT_EQ(store.GetInt("a"), 1);
}

TEST_F(CacheStoreTest, WhatAnEarlierOwnerCouldNotSaveIsNotLost)
{
    CacheStore store("Test");
    store.Load("ada");
    ASSERT_TRUE(Files::MakeFolders(folder / "adaTest/inside"));
    store.SetInt("a", 1);
    EXPECT_FALSE(store.Save());
    store.Load("bob");
    EXPECT_FALSE(store.HasKey("a"));
    // Bob's save also tries what ada left unsaved, and its error names her file. Her entry stays
    // in memory meanwhile, as the next load shows.
    EXPECT_THAT(store.Save().ErrorText(), testing::HasSubstr("adaTest"));
    store.Load("ada");
    EXPECT_EQ(store.GetInt("a"), 1);
    store.Load("bob");

    ASSERT_TRUE(Files::Delete(folder / "adaTest"));
    ASSERT_TRUE(store.Save());
    CacheStore again("Test");
    again.Load("ada");
    EXPECT_EQ(again.GetInt("a"), 1);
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
                // The long text stretches the save, so that a kill can fall into the middle of it.
                // The numbers on both sides of it would differ in a mixed file.
                store.SetString("text", std::string(100000, 'x'));
                store.SetInt("after", round);
                if (!store.Save())
                    _exit(1);
                // Told after Save has returned, so a round that reaches the pipe must be found
                // after the kill.
                if (write(done[1], &round, sizeof round) != sizeof round)
                    _exit(1);
            }
        }
        // While the parent held this end open, the reading loop below would wait forever, as the
        // pipe would not end with the child.
        close(done[1]);
        int32_t saved = 0;
        // Waits for the first complete save, so there is a file to load whenever the kill comes.
        ASSERT_EQ(read(done[0], &saved, sizeof saved), ssize_t(sizeof saved));
        std::this_thread::sleep_for(std::chrono::microseconds(Random::Range(0, 2000)));
        ::kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        // Empties the pipe, which leaves the last round told in saved.
        while (read(done[0], &saved, sizeof saved) == ssize_t(sizeof saved))
        {
        }
        close(done[0]);

        CacheStore store("Test");
        ASSERT_EQ(store.Load(), CacheStore::Found::Sound);
        lastRound = store.GetInt("after");
        // The store may be ahead of the pipe, when the kill fell between the save and the write,
        // but not behind it.
        ASSERT_GE(lastRound, saved);
        ASSERT_EQ(store.GetInt("before"), lastRound);
    }
}
