/*
 * Checks the file helpers in a temporary folder: writing lines and bytes, measuring, deleting and
 * moving, and at the end turning a value into bytes and back. The files are mostly made with the
 * helpers themselves and then loaded or listed. A refused call is seen by what stays in the
 * folder, since these helpers are called without looking at a result.
 */
#include "framework/core/stores/FileTools.h"

#include "engine/base/files/Files.h"
#include "tests/support/TestFolder.h"

#include <gmock/gmock.h>

using namespace Qel;

TEST(FileTools, AppendMeansOverwriteForBytesOnly)
{
    const TestFolder folder;
    const std::string file = folder / "a" + "/notes";
    FileTools::SaveFile(file, "one", false);
    FileTools::SaveFile(file, "two", true);
    // With false an existing file is left alone, so this line is lost. The first call could use
    // false because there was no file yet.
    FileTools::SaveFile(file, "three", false);
    EXPECT_EQ(FileTools::LoadFile(file), (std::vector<std::string>{"one", "two"}));

    FileTools::SaveByteFile(file, "new", false);
    EXPECT_EQ(FileTools::LoadByteFile(file), "one\ntwo\n");
    // For bytes, true replaces the whole content, where SaveFile added a line.
    FileTools::SaveByteFile(file, "new", true);
    EXPECT_EQ(FileTools::LoadByteFile(file), "new");
    EXPECT_EQ(FileTools::LoadByteFile(folder / "none"), std::nullopt);
}

TEST(FileTools, SizesAreWholeKilobytesOfEachFile)
{
    const TestFolder folder;
    FileTools::SaveByteFile(folder / "a", std::string(1500, 'x'), true);
    FileTools::SaveByteFile(folder / "b/c", std::string(2047, 'x'), true);
    // Both files round down to 1 before they are added. Their 3547 bytes taken together would give
    // 3.
    EXPECT_EQ(FileTools::AllFileSize(folder.Path()), 2);
    EXPECT_EQ(FileTools::FileSize(folder / "", "a"), 1);
    // Folder and name are joined without a slash, so this path names no file and the size is 0.
    // The line before passes a folder that ends in one.
    EXPECT_EQ(FileTools::FileSize(folder.Path(), "a"), 0);
}

TEST(FileTools, DeletesOnlyWhatItIsAskedTo)
{
    const TestFolder folder;
    const std::string inner = FileTools::CreateFolder(folder.Path(), "inner");
    FileTools::SaveByteFile(folder / "a", "x", true);
    FileTools::SaveByteFile(inner + "/b", "x", true);
    // Three calls that must change nothing: a folder given to DeleteFile, a name that climbs out
    // to a, and a file given to DeleteFolder.
    FileTools::DeleteFile(folder.Path(), "inner");
    FileTools::DeleteFile(inner, "../a");
    FileTools::DeleteFolder(folder / "a");
    EXPECT_THAT(Files::List(folder.Path()), testing::UnorderedElementsAre("a", "inner"));
    FileTools::DeleteFile(folder.Path(), "a");
    FileTools::DeleteFolder(inner);
    EXPECT_THAT(Files::List(folder.Path()), testing::IsEmpty());
}

TEST(FileTools, MovesFoldersAndRefusesNestedOnes)
{
    const TestFolder folder;
    FileTools::SaveByteFile(folder / "a/1", "x", true);
    FileTools::SaveByteFile(folder / "a/2/3", "y", true);
    FileTools::SaveByteFile(folder / "b/old", "z", true);
    // Fails the test when it is called, so a refused move must not tell an entry either.
    const auto never = [](const std::string& entry) { ADD_FAILURE() << entry; };
    FileTools::MoveFile(folder / "a", folder / "a/2", never);
    FileTools::MoveFile(folder / "a", folder / "a", never);
    EXPECT_EQ(FileTools::LoadByteFile(folder / "a/2/3"), "y");

    std::vector<std::string> told;
    FileTools::MoveFile(folder / "a", folder / "b", [&](const std::string& entry) { told.push_back(entry); });
    // The direct entries are told, with the folder 2 as a whole and without the file inside it.
    EXPECT_THAT(told, testing::ElementsAre(folder / "a/1", folder / "a/2"));
    EXPECT_EQ(FileTools::LoadByteFile(folder / "b/2/3"), "y");
    // The target is replaced and not merged, so what it held before is gone.
    EXPECT_FALSE(Files::Exists(folder / "b/old"));
    EXPECT_FALSE(Files::Exists(folder / "a"));
}

TEST(FileTools, ValuesKeepTheirKinds)
{
    // Several numbers lie beyond the signed range of their width, such as 200 in one byte and
    // 4000000000 in four, so a lost sign would show. The bytes begin with a zero, which must not
    // end them.
    const Value value = ValueArray{nullptr,
                                   true,
                                   int8_t(-5),
                                   int16_t(5),
                                   int32_t(5),
                                   int64_t(5),
                                   uint8_t(200),
                                   uint16_t(5),
                                   uint32_t(4000000000u),
                                   UINT64_MAX,
                                   0.1f,
                                   0.1,
                                   "text",
                                   Value::Bytes(std::string_view("\0x", 2)),
                                   ValueArray{ValueArray{}, 5},
                                   Value::Map({{"key", 5}, {5, "key"}}),
                                   Vec2i{-1, 2}};
    const std::string bytes = FileTools::Serialize(value);
    const Result<Value> read = FileTools::Deserialize(bytes);
    ASSERT_TRUE(read) << read.ErrorText();
    EXPECT_TRUE(Same(*read, value)) << read->MaskedText();

    // No part of it passes for the whole.
    for (size_t length = 0; length < bytes.size(); length++)
        EXPECT_FALSE(FileTools::Deserialize(std::string_view(bytes).substr(0, length))) << length;
}
