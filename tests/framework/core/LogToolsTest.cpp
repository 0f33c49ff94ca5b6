/*
 * Writes one fixed set of messages through LogTools and compares the captured lines, once with all
 * levels switched on by the settings and once with the settings missing. The switches outlast a
 * test, so each test loads its settings before it writes.
 */
#include "framework/core/LogTools.h"

#include "engine/base/Log.h"
#include "engine/base/json/Json.h"
#include "tests/support/TestAssets.h"

#include <gmock/gmock.h>

using namespace Qel;

namespace {

std::vector<std::string> Texts(const Log::Capture& capture)
{
    std::vector<std::string> texts;
    for (const Log::Line& line : capture.Lines())
    {
        // Even warnings and errors go out as Info; only the colour tells the levels apart.
        EXPECT_EQ(line.severity, Log::Severity::Info);
        texts.push_back(line.text);
    }
    return texts;
}

void WriteAllLevels()
{
    LogTools::Process("start {0}", 1);
    LogTools::Data("Send", 31, "x");
    // The value of token is blanked before it is written, the id is not.
    LogTools::Data("Load", "map", "{0}", Json::Object({{"token", "abc"}, {"id", 5}}));
    // Without arguments the braces have to stay as they are, since JSON is full of them.
    LogTools::Info(R"({"a":{0}})");
    LogTools::Action("Login", "{0} ok", {5});
    // The third place has no argument and stays as {2}.
    LogTools::Warn("{1} {0} {2}", "b", "a");
    LogTools::Error("failed");
    LogTools::Log("done");
}

}

TEST(LogTools, WritesEachLevelInItsColour)
{
    const TestAssets assets({{"logsettings", AssetKind::Settings,
                              R"({"process": true, "data": true, "info": true, "action": true,
                                  "warn": true, "error": true})"}});
    LogTools::LoadSettings();
    const Log::Capture capture;
    WriteAllLevels();
    EXPECT_THAT(Texts(capture),
                testing::ElementsAre("<color=green>start 1</color>", "<color=white>[ SEND ] 31: x</color>",
                                     R"(<color=white>[ LOAD ] map: {"token":"","id":5}</color>)",
                                     R"(<color=teal>{"a":{0}}</color>)", "<color=olive>Login: 5 ok</color>",
                                     "<color=orange>a b {2}</color>", "<color=red>failed</color>",
                                     "<color=purple>done</color>"));
}

TEST(LogTools, WithoutSettingsOnlyLogWrites)
{
    const TestAssets assets({});
    {
        // This capture ends with the block, so the error about the missing settings isn't among
        // the lines compared below.
        const Log::Capture capture;
        LogTools::LoadSettings();
        ASSERT_EQ(capture.Lines().size(), 1u);
        EXPECT_EQ(capture.Lines()[0].text, "LogSettings is not exist (Resources)");
        EXPECT_EQ(capture.Lines()[0].severity, Log::Severity::Error);
    }
    const Log::Capture capture;
    WriteAllLevels();
    EXPECT_THAT(Texts(capture), testing::ElementsAre("<color=purple>done</color>"));
}
