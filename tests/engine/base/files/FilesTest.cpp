/*
 * Writes, copies, moves and deletes real files below a TestFolder and looks at what is left on the
 * disk. Most of it checks that a change happens whole or not at all: a failed set or a refused
 * move leaves the old content, and a killed writer leaves one whole version. FolderLock and the
 * checks on names from outside are covered as well.
 */
#include "engine/base/files/Files.h"

#include "engine/base/files/FolderLock.h"
#include "tests/support/TestFolder.h"

#include <csignal>
#include <filesystem>
#include <gtest/gtest.h>
#include <random>
#include <sys/wait.h>
#include <unistd.h>

namespace fs = std::filesystem;

TEST(Files, WritesWholeFilesAndMakesTheirFolders)
{
    const TestFolder folder;
    const std::string path = folder / "a/b/file";
    ASSERT_TRUE(Files::Write(path, "first, the longer one", Files::Durable::Yes));
    ASSERT_TRUE(Files::Write(path, "second"));
    // The length 8 carries the zero byte over; with the 6 of "second" that makes 14.
    ASSERT_TRUE(Files::Append(path, std::string_view(" \0 third", 8)));
    EXPECT_EQ(*Files::Read(path), std::string("second \0 third", 14));
    EXPECT_EQ(Files::Size(path), 14);
    EXPECT_EQ(Files::List(folder / "a/b"), std::vector<std::string>{"file"});

    ASSERT_TRUE(Files::WritePrivate(path, "secret"));
    EXPECT_EQ(fs::status(path).permissions(), fs::perms::owner_read | fs::perms::owner_write);

    EXPECT_FALSE(Files::Read(folder / "none"));
    EXPECT_FALSE(Files::Read(folder.Path()));
    EXPECT_EQ(Files::Size(folder / "none"), -1);
    EXPECT_EQ(Files::ChangedAt(folder / "none"), -1);
    // Files in /proc state a size of 0, so Read can't rely on the stated size.
    EXPECT_FALSE(Files::Read("/proc/self/status")->empty());
}

TEST(FolderLock, HoldsUntilItsOwnerEnds)
{
    const TestFolder folder;
    {
        const FolderLock first(folder / "data");
        EXPECT_FALSE(first.IsTaken());
        EXPECT_TRUE(FolderLock(folder / "data").IsTaken());
    }
    EXPECT_FALSE(FolderLock(folder / "data").IsTaken());
    // Failing to make the folder isn't the same as finding it taken.
    EXPECT_FALSE(FolderLock("/proc/none").IsTaken());
}

TEST(Files, ASetThatCannotBeWrittenWholeChangesNothing)
{
    const TestFolder folder;
    ASSERT_TRUE(Files::Write(folder / "a", "old"));
    // A folder at b stands in the way of the second part, so the set fails, and the first part
    // must not show.
    ASSERT_TRUE(Files::MakeFolders(folder / "b"));
    const Files::Part parts[] = {{folder / "a", "new"}, {folder / "b", "new"}};
    EXPECT_FALSE(Files::WriteSet(parts));
    EXPECT_EQ(*Files::Read(folder / "a"), "old");

    ASSERT_TRUE(Files::Delete(folder / "b"));
    ASSERT_TRUE(Files::WriteSet(parts));
    EXPECT_EQ(*Files::Read(folder / "a") + *Files::Read(folder / "b"), "newnew");
    // Just a and b: no temporary file may stay behind.
    EXPECT_EQ(std::distance(fs::directory_iterator(folder.Path()), {}), 2);
}

TEST(Files, AKilledProcessLeavesTheOldOrTheNewFile)
{
    const TestFolder folder;
    const std::string path = folder / "file";
    constexpr size_t size = 300'000;
    ASSERT_TRUE(Files::Write(path, std::string(size, 'a')));

    std::mt19937 random(7);
    for (int i = 0; i < 100; i++)
    {
        const pid_t child = fork();
        // The child writes until it is killed. On failure it leaves through _exit, which skips the
        // exit handlers it has from the parent.
        if (child == 0)
            for (char fill = 'a';; fill = fill == 'z' ? 'a' : fill + 1)
                if (!Files::Write(path, std::string(size, fill)))
                    _exit(1);
        // 0 to 2999 microseconds, so that kills fall into different steps of writing.
        usleep(random() % 3000);
        kill(child, SIGKILL);
        int status = 0;
        waitpid(child, &status, 0);
        ASSERT_TRUE(WIFSIGNALED(status)) << "writing failed";

        const std::string found = *Files::Read(path);
        // One letter over the full size means neither a cut nor a mixed file.
        ASSERT_EQ(found, std::string(size, found.front()));
    }
    EXPECT_EQ(Files::List(folder.Path()), std::vector<std::string>{"file"});
}

TEST(Files, CopiesAndMovesWholeFolders)
{
    const TestFolder folder;
    ASSERT_TRUE(Files::Write(folder / "from/sub/file", "text"));
    ASSERT_TRUE(Files::Write(folder / "outside/file", "stays"));
    ASSERT_TRUE(Files::Write(folder / "to/old", "goes"));
    fs::create_symlink(folder / "outside", folder / "from/link");

    ASSERT_TRUE(Files::Copy(folder / "from", folder / "to"));
    // The target is replaced, not merged: old is gone.
    EXPECT_EQ(Files::List(folder / "to"), (std::vector<std::string>{"link", "sub"}));
    EXPECT_TRUE(fs::is_symlink(folder / "to/link"));

    ASSERT_TRUE(Files::Move(folder / "from", folder / "to"));
    EXPECT_FALSE(Files::Exists(folder / "from"));
    EXPECT_EQ(*Files::Read(folder / "to/sub/file"), "text");
    ASSERT_TRUE(Files::Move(folder / "to", folder / "new/place"));

    // Deleting must remove the link and not what it points to.
    ASSERT_TRUE(Files::Delete(folder / "new"));
    EXPECT_EQ(*Files::Read(folder / "outside/file"), "stays");
    EXPECT_FALSE(Files::Move(folder / "none", folder / "outside"));
    EXPECT_EQ(*Files::Read(folder / "outside/file"), "stays");
}

TEST(Files, RefusesEqualAndNestedPaths)
{
    const TestFolder folder;
    ASSERT_TRUE(Files::Write(folder / "a/b/file", "text"));
    fs::create_symlink(folder / "a", folder / "link");
    // Equal paths and both ways of nesting, also hidden by a slash, by .. or by a link.
    const std::pair<const char*, const char*> cases[] = {{"a", "a"},     {"a", "a/"},       {"a", "a/b/c"},
                                                         {"a/b", "a"},   {"a", "a/../a/x"}, {"a/b", "link/b"},
                                                         {"a", "link/x"}};
    for (const auto& [from, to] : cases)
    {
        EXPECT_FALSE(Files::Copy(folder / from, folder / to)) << from << " to " << to;
        EXPECT_FALSE(Files::Move(folder / from, folder / to)) << from << " to " << to;
    }
    EXPECT_EQ(*Files::Read(folder / "a/b/file"), "text");
    // The name ab starts with a, yet isn't inside it.
    EXPECT_TRUE(Files::Copy(folder / "a", folder / "ab"));
}

TEST(Files, NamesFromOutsideStayInTheirFolder)
{
    for (const char* name :
         {"", "/etc/passwd", "..", "../x", "a/../../x", "a/..", "C:/x", "a\\b", "a\nb", "a\x7f"})
        EXPECT_FALSE(Files::Join("/data", name)) << name;
    // Two dots count only as a whole part of the path.
    EXPECT_EQ(*Files::Join("/data", "a/b..c/.d"), "/data/a/b..c/.d");

    EXPECT_EQ(Files::SafeName("user-42_é"), "user-42_é");
    EXPECT_EQ(Files::SafeName("../a%\\"), "%2E%2E%2Fa%25%5C");
    // No other name gives a lone %, since % itself becomes %25.
    EXPECT_EQ(Files::SafeName(""), "%");
}
