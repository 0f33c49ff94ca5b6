#include "engine/base/Log.h"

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
    static thread_local bool isOn = true;
    Log::AddSink([](const Log::Line&) {
        if (!isOn)
            return;
        Log::Info("from inside a sink");
        throw std::runtime_error("broken sink");
    });
    Log::Info("first");
    Log::Info("second");
    isOn = false;
    EXPECT_EQ(capture.Lines().size(), 2u);
}

TEST(Log, FilesHoldPlainText)
{
    const std::string path = BUILD_FOLDER "/log-test/engine.log";
    Log::AddFileSink(path);
    Log::Error("<color=#ff0000>red</color> a < b <color=");
    std::stringstream written;
    written << std::ifstream(path).rdbuf();
    EXPECT_THAT(written.str(), testing::EndsWith("Error: red a < b <color=\n"));
}
