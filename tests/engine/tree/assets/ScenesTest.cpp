/*
 * Checks how one scene takes the place of another within a frame, and how bundles are opened,
 * joined, cached and unloaded. The fixture points the data folder at a temporary one, starts the
 * frame and registers Recorder, whose calls are collected in `told`. Content comes from packs
 * built in memory or from files, one of them served over HTTP by a local peer. A test requests
 * something, runs frames by hand and then looks at `told`, the object tree and the returned
 * Loading.
 */
#include "engine/tree/assets/Scenes.h"

#include "engine/base/files/Files.h"
#include "engine/base/files/Resources.h"
#include "engine/tree/Classes.h"
#include "engine/tree/Frame.h"
#include "engine/tree/assets/BundleManifest.h"
#include "engine/tree/assets/Bundles.h"
#include "engine/tree/templates/Template.h"
#include "tests/engine/tree/Recorder.h"
#include "tests/support/Peer.h"
#include "tests/support/TestFolder.h"

#include <thread>

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

namespace {

// A list of one object whose Recorder reports under the given name, so SceneOf("map") leads to
// "map create" and "map enable". The name goes into the JSON unescaped and so must not contain
// quotes or backslashes.
std::string SceneOf(const std::string& name)
{
    return "[ { \"name\": \"" + name + "\", \"components\": [ { \"Recorder\": {} } ] } ]";
}

class ScenesTest : public TreeTest
{
protected:
    void SetUp() override
    {
        TreeTest::SetUp();
        Folders::SetData(folder.Path());
        Frame::Start();
        Classes::AddComponent(ComponentType::Of<Recorder>(), "Recorder");
    }
    // Undoes SetUp from the inside out: the frame ends before the packs close, and the base class
    // comes last. The folder is a member, so it is still there while all this runs.
    void TearDown() override
    {
        Frame::Finish();
        Resources::CloseAll();
        TreeTest::TearDown();
    }

    // Writes the entries to pack bytes and reads those back, so the tests go through the real
    // format without a file on disk.
    static void OpenPackaged(std::vector<PackEntry> entries)
    {
        Resources::Open(*Pack::FromBytes(Pack::Write(std::move(entries)), "packaged"));
    }
    // Returns on failure as well as on success, so callers still have to check the result.
    // Yielding between frames gives other threads and the peer process time to work.
    static void RunUntilDone(const Loading& loading)
    {
        while (!loading.IsDone())
        {
            Frame::Run();
            std::this_thread::yield();
        }
    }

    TestFolder folder;
};

}

TEST_F(ScenesTest, ANewSceneReplacesTheOldOneAtTheEndOfAFrame)
{
    OpenPackaged({{"scenes/main", AssetKind::Scene, SceneOf("main")},
                  {"scenes/map", AssetKind::Scene, SceneOf("map")}});
    // The pack says "scenes/main": letter case in a path doesn't matter.
    Scenes::Load("Scenes/Main");
    // This frame creates and enables "main" but doesn't start it yet, which is why "main start"
    // still turns up after `told` is cleared below.
    Frame::Run();
    SceneObject::New("kept")->KeepAcrossScenes();
    told.clear();

    const auto loading = Scenes::Load("scenes/map");
    // While one load is pending, a second is refused: its Loading is done at once and carries an
    // error, and the first goes on undisturbed.
    const auto refused = Scenes::Load("scenes/main");
    EXPECT_TRUE(refused->IsDone());
    EXPECT_FALSE(refused->ErrorText().empty());
    EXPECT_FALSE(loading->IsDone());
    Frame::Run();
    EXPECT_TRUE(loading->IsDone());
    // The old scene still gets its full frame, from start to gui. Then it is disabled and
    // destroyed before the new one is created, and the start of "map" is left to the next frame.
    EXPECT_THAT(told, ElementsAre("main start", "main update", "main late", "main gui", "main disable",
                                  "main destroy", "map create", "map enable"));
    // The roots are "kept", which was told to outlive scene changes, and "map".
    EXPECT_EQ(ObjectTree::Get().Roots().size(), 2u);
    EXPECT_EQ(Scenes::Current(), "scenes/map");
}

TEST_F(ScenesTest, ASceneThatWasReadAheadIsCreatedInTheFrame)
{
    OpenPackaged({{"scenes/main", AssetKind::Scene, SceneOf("main")}});
    Scenes::Load("scenes/main");
    // Takes what it needs from the pack now, so the pack can be closed before the frame. Creating
    // the objects still waits for the frame, as the empty `told` shows.
    Scenes::ReadAhead();
    Resources::CloseAll();
    EXPECT_THAT(told, IsEmpty());
    Frame::Run();
    EXPECT_THAT(told, ElementsAre("main create", "main enable"));
}

TEST_F(ScenesTest, AFailureKeepsTheOldScene)
{
    OpenPackaged({{"scenes/main", AssetKind::Scene, SceneOf("main")},
                  {"scenes/broken", AssetKind::Scene, "[ { \"name\": "}});
    Scenes::Load("scenes/main");
    Frame::Run();
    // One scene has JSON that breaks off, the other is in no pack. Either way the Loading finishes
    // with an error and "main" stays.
    for (const char* name : {"scenes/broken", "scenes/none"})
    {
        const auto loading = Scenes::Load(name);
        Frame::Run();
        EXPECT_TRUE(loading->IsDone());
        EXPECT_FALSE(loading->ErrorText().empty()) << name;
    }
    EXPECT_EQ(Scenes::Current(), "scenes/main");
    EXPECT_EQ(ObjectTree::Get().Roots().at(0)->Name(), "main");
}

TEST_F(ScenesTest, ABundleIsFetchedOnceAVersionAndTakesItsAssetsAlong)
{
    const std::string bytes = Pack::Write(
        {{"maps/one", AssetKind::Scene, SceneOf("one")}, {"units/tank", AssetKind::Template, "{}"}});
    const std::string served = folder / "served/maps";
    // These bytes are no pack, so the first attempt gets an answer from the server but fails on
    // its content.
    ASSERT_TRUE(Files::Write(served, "broken"));
    const Peer server("http-peer", {"--files", folder / "served"});
    const std::string url = "http://localhost:" + std::to_string(server.Port("http")) + "/maps?token=1";
    const Hash128 version = Hash128::Of("1");

    const auto failed = Bundles::Open(url, version);
    RunUntilDone(*failed);
    // The message names the path but leaves out the query, so the token doesn't end up in it.
    EXPECT_THAT(failed->ErrorText(), AllOf(HasSubstr("/maps: "), Not(HasSubstr("token"))));
    EXPECT_EQ(failed->Result(), nullptr);

    ASSERT_TRUE(Files::Write(served, bytes));
    // Same address and version as the failed attempt: a failure isn't remembered, and the file is
    // fetched anew.
    const auto load = Bundles::Open(url, version);
    EXPECT_EQ(Bundles::Open(url, version), load) << "the second request joins the first";
    RunUntilDone(*load);
    ASSERT_TRUE(load->Result()) << load->ErrorText();
    const auto bundle = load->Result();
    EXPECT_THAT(bundle->ScenePaths(), ElementsAre("maps/one"));

    // The template's text is "{}" and gives no name, so the root is named after the last part of
    // its path, "tank".
    const Ref<Template> tank = bundle->Load<Template>("Units/Tank");
    ASSERT_TRUE(tank);
    EXPECT_EQ(tank->Root().Name(), "tank");
    Scenes::Load(bundle);
    Frame::Run();
    EXPECT_EQ(ObjectTree::Get().Roots().at(0)->Name(), "one");

    // With Destroy, the template taken from the bundle goes too, but not before the next frame:
    // the Ref holds until Frame::Run and is empty after it. The unloaded bundle then answers with
    // null.
    Bundles::Unload(bundle, Bundles::Taken::Destroy);
    EXPECT_TRUE(tank);
    Frame::Run();
    EXPECT_FALSE(tank);
    EXPECT_EQ(bundle->Load<Template>("units/tank"), nullptr);

    // With the file gone a new download would fail, so a result can only come from the copy cached
    // for this address and version.
    ASSERT_TRUE(Files::Delete(served));
    const auto again = Bundles::Open(url, version);
    RunUntilDone(*again);
    ASSERT_TRUE(again->Result()) << "it lies in the cache";
    const Ref<Template> kept = again->Result()->Load<Template>("units/tank");
    // With Keep, the template outlives its bundle, even past the next frame.
    Bundles::Unload(again->Result(), Bundles::Taken::Keep);
    Frame::Run();
    EXPECT_TRUE(kept);
}

TEST_F(ScenesTest, ABundleManifestNamesWhatEachBundleNeeds)
{
    const std::string path = folder / "list";
    ASSERT_TRUE(Files::Write(path, Pack::Write({{"manifest", AssetKind::Manifest,
                                                 R"({"maps_01": ["common_02"], "common_02": []})"}})));
    // A local file is ready without running a frame, so the result is checked right away.
    const auto load = Bundles::Open("file://" + path);
    ASSERT_TRUE(load->Result()) << load->ErrorText();
    const auto* manifest = load->Result()->Load<BundleManifest>("manifest");
    ASSERT_TRUE(manifest);
    ASSERT_EQ(manifest->bundles.size(), 2u);
    // The bundles keep the order of the text: maps_01 comes first although common_02 would sort
    // before it.
    EXPECT_EQ(manifest->bundles[0].fullName, "maps_01");
    EXPECT_THAT(manifest->bundles[0].needs, ElementsAre("common_02"));
    EXPECT_THAT(Bundles::Open(folder / "none")->ErrorText(), HasSubstr("none"));
}
