/*
 * Tests the program as a whole, opened without a display and with a fixed seed. Each test opens it
 * on a test folder holding one empty scene, then runs frames or draws by hand. They check the
 * clock, what survives a change of scene or of program, and whether the digest of a frame follows
 * what is drawn.
 */
#include "framework/shell/Program.h"

#include "engine/base/Clock.h"
#include "engine/base/files/Files.h"
#include "engine/base/files/Pack.h"
#include "engine/tree/ProcessWide.h"
#include "engine/tree/assets/Scenes.h"
#include "engine/view/DrawList.h"
#include "engine/view/FrameDigest.h"
#include "engine/view/renderers/MeshRenderer.h"
#include "engine/view/scene/Camera.h"
#include "engine/view/scene/SceneDrawing.h"
#include "framework/core/geometry/ModelTools.h"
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
        // The program is opened right afterwards and takes its packaged resources from this
        // folder, so the pack must be written first. The folder also serves as the data folder.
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
    // Loading a scene takes effect in the next frame only, so the service is still there at this
    // point.
    EXPECT_TRUE(unregistered);
    program->RunFrame();
    EXPECT_FALSE(unregistered);
    EXPECT_EQ(ProcessWide<std::string>::Get(), "kept");

    // Needed before the next line: the assignment alone would open the second program while the
    // first was still running.
    program.reset();
    program = Open();
    EXPECT_EQ(ProcessWide<std::string>::Get(), "");
}

TEST_F(ProgramTest, TheDigestOfAFrameChangesWithWhatItShows)
{
    const auto program = Open();
    SceneObject::New("camera")->Add<Camera>();
    const auto mesh = ModelTools::CreateMesh(1, 1, 1);
    Material material;
    auto* box = SceneObject::New("box")->Add<MeshRenderer>();
    box->mesh = mesh.get();
    box->SetMaterial(&material);
    Texture glyphs(4, 4, TextureFormat::Alpha8);
    DrawList interface;
    interface.Use(&glyphs, {0, 0, 9, 9});
    interface.Quad({{}, {}, {}, {}});
    const auto digest = [&] {
        FrameDigest frame;
        SceneDrawing::Draw(frame);
        frame.Draw(interface);
        return frame.Digest();
    };
    // The changes add up, each starting from what the one before left. The second moves the box by
    // only 0.01, and the last applies the texture without altering a pixel.
    const std::function<void()> changes[] = {
        [&] { box->Object().SetPosition({0, 0, 5}); }, [&] { box->Object().SetPosition({0.01f, 0, 5}); },
        [&] { material.SetColor({1, 0, 0, 1}); }, [&] { glyphs.Apply(); }};
    for (const auto& change : changes)
    {
        const uint64_t before = digest();
        // Drawing the same state twice must give the same digest, otherwise a difference after the
        // change would prove nothing.
        EXPECT_EQ(digest(), before);
        change();
        EXPECT_NE(digest(), before) << &change - changes;
    }
}
