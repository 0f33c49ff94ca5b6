/*
 * Checks what reaches captures and log files: lines from several threads, the types of thrown
 * values, sinks that fail, and the size and plain text of files. The log is shared by the whole
 * process and no test here removes a sink it added.
 */
#include "engine/base/Log.h"

#include "engine/base/files/Files.h"
#include "tests/support/TestFolder.h"

#include <fstream>
#include <gmock/gmock.h>
#include <sstream>
#include <thread>

TEST(Log, CapturesLinesOfAllThreads)
{
    Log::SetConsole(false);
    const Log::Capture capture;
    {
        std::vector<std::jthread> writers;
        for (int writer = 0; writer < 4; ++writer)
            writers.emplace_back([writer] {
                for (int i = 0; i < 200; ++i)
                    Log::Warning("writer {0} line {1}", writer, i);
            });
    }
    Log::SetConsole(true);
    EXPECT_EQ(capture.Lines().size(), 800u);
    EXPECT_EQ(capture.Count("writer 3 "), 200u);
}

TEST(Log, TellsWhatWasThrown)
{
    const Log::Capture capture;
    EXPECT_FALSE(RunGuarded("reading", [] { throw std::out_of_range("row 7"); }));
    // A thrown int carries no message, so its type is all that can be told.
    EXPECT_FALSE(RunGuarded("reading", [] { throw 7; }));
    const auto lines = capture.Lines();
    ASSERT_EQ(lines.size(), 2u);
    EXPECT_EQ(lines[0].severity, Log::Severity::Exception);
    EXPECT_EQ(lines[0].text, "reading: std::out_of_range: row 7");
    EXPECT_EQ(lines[1].text, "reading: int");
}

TEST(Log, SurvivesSinksThatFailOrWrite)
{
    const Log::Capture capture;
    // Static, because the sink is still there after the test and must not refer to a local that is
    // gone.
    static thread_local bool isOn = true;
    Log::AddSink([](const Log::Line&) {
        if (!isOn)
            return;
        // If this line went to the sinks again, it would call this one without end. The count of 2
        // below shows that neither it nor the exception reaches the capture.
        Log::Info("from inside a sink");
        throw std::runtime_error("broken sink");
    });
    Log::Info("first");
    Log::Info("second");
    isOn = false;
    EXPECT_EQ(capture.Lines().size(), 2u);
}

TEST(Log, KeepsTheLastRunAndTheNewestLinesOfThisOne)
{
    const TestFolder folder;
    const std::string path = folder / "game.log";
    ASSERT_TRUE(Files::Write(path, "the last run"));
    Log::AddFileSink(path);
    Log::SetConsole(false);
    // 50 lines of 100,000 characters are about 5 MB, more than the 4,194,304 bytes allowed, so the
    // oldest must make way.
    for (int i = 0; i < 50; i++)
        Log::Info("{0} line {1}", std::string(100'000, 'x'), i);
    Log::SetConsole(true);

    EXPECT_EQ(*Files::Read(path + ".old"), "the last run");
    const std::string written = *Files::Read(path);
    EXPECT_LE(written.size(), 4u << 20);
    EXPECT_TRUE(written.ends_with("line 49\n"));
}

TEST(Log, FilesHoldPlainText)
{
    const std::string path = BUILD_FOLDER "/log-test/engine.log";
    Log::AddFileSink(path);
    // Control characters go and a line break becomes a plain \n, while the tab stays. Of the
    // escape sequence the printable rest remains.
    Log::Info("\x1b]0;title\a\u009b2J\t你好\r\nnext\x7f");
    // Whole tags are cut out; a lone < and an unfinished tag are kept.
    Log::Error("<color=#ff0000>red</color> a < b <color=");
    std::stringstream written;
    // Read while the sink is still in use, so the lines must have been flushed by now.
    written << std::ifstream(path).rdbuf();
    EXPECT_THAT(written.str(), testing::EndsWith("Error: red a < b <color=\n"));
    EXPECT_THAT(written.str(), testing::HasSubstr(" ]0;title2J\t你好\nnext\n"));
}
