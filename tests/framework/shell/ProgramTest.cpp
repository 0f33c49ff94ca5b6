#include "framework/shell/Program.h"

#include "engine/base/Clock.h"
#include "engine/base/files/Files.h"
#include "engine/base/files/Pack.h"
#include "engine/tree/ProcessWide.h"
#include "engine/tree/assets/Scenes.h"
#include "framework/core/messages/NoticeService.h"
#include "tests/support/TestFolder.h"

#include <gtest/gtest.h>

using namespace Qel;

namespace {

class ProgramTest : public testing::Test
{
protected:
    std::unique_ptr<Program> Open()
    {
        EXPECT_TRUE(
            Files::Write(folder / "resources.pack", Pack::Write({{"empty", AssetKind::Scene, "[]"}})));
        return *Program::Open(
            {.display = Program::Display::None, .seed = 1, .data = folder.Path(), .packaged = folder.Path()});
    }

    TestFolder folder;
};

}

TEST_F(ProgramTest, ASeededRunBeginsAtARealDate)
{
    const auto program = Open();
    program->RunFrame();
    EXPECT_GT(Clock::UnixSeconds(), 1'700'000'000);
}

TEST_F(ProgramTest, ServicesEndWithTheSceneAndGameStateWithTheProgram)
{
    auto program = Open();
    const Ref<NoticeService> unregistered = NoticeService::single().get();
    ProcessWide<std::string>::Get() = "kept";
    Scenes::Load("empty");
    EXPECT_TRUE(unregistered);
    program->RunFrame();
    EXPECT_FALSE(unregistered);
    EXPECT_EQ(ProcessWide<std::string>::Get(), "kept");

    program.reset();
    program = Open();
    EXPECT_EQ(ProcessWide<std::string>::Get(), "");
}
