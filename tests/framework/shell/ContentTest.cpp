/*
 * Tests how bundles, texts and files are fetched, kept on disk and mended over several starts of a
 * small program. The fixtures write source files, let the packer turn them into out/packaged and
 * out/server, and serve the latter through a local HTTP peer. Start hands a coroutine to a new
 * process, which runs frames until it is done and returns a string for the test to compare.
 * Between starts only the test folder carries state, so a test can damage, move or delete files
 * there and see what the next start makes of them.
 */
#include "engine/base/Log.h"
#include "engine/base/files/Files.h"
#include "engine/base/files/Resources.h"
#include "engine/base/text/Text.h"
#include "engine/run/Tasks.h"
#include "engine/tree/Frame.h"
#include "engine/tree/assets/Bundles.h"
#include "engine/tree/assets/Scenes.h"
#include "engine/tree/templates/Template.h"
#include "engine/view/ViewContent.h"
#include "engine/view/art/Picture.h"
#include "engine/view/art/Texture.h"
#include "framework/core/LogTools.h"
#include "framework/shell/content/Resource.h"
#include "tests/support/FreshProcess.h"
#include "tests/support/Peer.h"
#include "tests/support/Tool.h"

#include <gmock/gmock.h>

#include <csignal>
#include <filesystem>
#include <sys/resource.h>
#include <thread>

using namespace Qel;

namespace {

// Holds below content/ for the sources as well as below out/ for what the packer makes of them.
const std::string place = "server/1.0.0/namespace/main/Bundle/Android/";

// What goes wrong in a started process; a default one lets it run undisturbed.
struct Harm
{
    // Counted down before it is compared with 0: 3 kills at the third line, while the default 0
    // becomes -1 at the first line and misses.
    int killedAtLine = 0; // of the log
    rlim_t roomOnDisk = RLIM_INFINITY;
};

using Work = Task<std::string> (*)();

// Everything the new process is told. The folder is stored as characters inside the struct, and
// the work is a plain function pointer, so a lambda given as work must not capture anything.
struct StartRequest
{
    char folder[100];
    Work work;
    Harm harm;
};
auto* const fresh = FreshProcess<StartRequest>::Register();

// Runs in the new process. The harm is set up first, so that it covers everything after it;
// folders, frames and packaged resources follow, and the work comes last.
std::string RunProgram(const StartRequest& request)
{
    // With the signal ignored, a write past the limit fails with an error that the program can
    // deal with. By default the signal would end the process.
    signal(SIGXFSZ, SIG_IGN);
    // The limit holds for the size of each single file, not for all files together.
    const rlimit room = {request.harm.roomOnDisk, RLIM_INFINITY};
    setrlimit(RLIMIT_FSIZE, &room);
    Log::SetConsole(false);
    // SIGKILL cannot be handled, so no destructor runs and no buffer is flushed: the disk stays as
    // it was at that line of the log.
    Log::AddSink([left = request.harm.killedAtLine](const Log::Line&) mutable {
        if (--left == 0)
            raise(SIGKILL);
    });
    const std::string folder = request.folder;
    Folders::SetData(folder + "/data");
    Folders::SetPackaged(folder + "/out/packaged");
    Frame::Start();
    ViewContent::Register();
    Resources::Open(*Pack::Open(Folders::Packaged() + "/resources.pack"));
    LogTools::LoadSettings();
    const Task<std::string> task = request.work();
    // The work goes on from frame to frame, so frames must run until it is done; the yield lets
    // other threads get on in between.
    for (; !task.IsDone(); std::this_thread::yield())
        Frame::Run();
    return task.Result();
}

// Each start of the program is a process of its own, so that it can be killed, and so that the next one knows
// no more than what lies on the disk.
class ContentTest : public testing::Test
{
protected:
    // The members exist before this body runs, so the peer already has a port to put into the
    // settings. A test may write any of these files again before it calls Pack.
    ContentTest()
    {
        Author("settings/AppMainifestSettings.json",
               Format(R"({"AppInfoPath": "http://localhost:{0}", "Update": true, "Auto": true})",
                      server.Port("http")));
        Author("settings/LogSettings.json", R"({"process": true, "info": true, "warn": true})");
        Author("texts/manifest.json", R"({"version": "1.0.0", "date": "2020-01-01 00:00:00"})");
        Author("texts/manifest_namespace.json", R"({"main": {"version": "2020-01-01 00:00:00"}})");
    }

    void Author(const std::string& file, std::string_view text)
    {
        ASSERT_TRUE(Files::Write(folder / "content/" + file, text));
    }
    // Has to follow every change made with Author, since the program and the peer read what lies
    // below out/ and not the sources.
    void Pack()
    {
        RunTool(BUILD_FOLDER "/tools/packer " + (folder / "content") + " " + (folder / "out") + " 2>&1");
    }

    // What the task answers in a new process, or "killed".
    std::string Start(Work work, Harm harm = {}) const
    {
        StartRequest request = {{}, work, harm};
        // copy adds no terminator. The request starts out zeroed and the last byte is left alone,
        // so the folder ends with a zero; a path has room for 99 characters.
        folder.Path().copy(request.folder, sizeof request.folder - 1);
        return fresh->Run(RunProgram, request);
    }

    TestFolder folder;
    // Declared after folder because its arguments use it, and therefore ended before the folder
    // goes.
    const Peer server{"http-peer", {"--files", folder / "out/server"}};
};

// The start of the program: the progress of an update, and the texts of the bundles.
Task<std::string> Play()
{
    const Resource::ContentCheck check = co_await Resource::InitApp();
    // A release that was published since the check leaves nothing of the last one.
    const std::string served = Folders::Packaged() + "/../server", newer = served + "-newer";
    // Tests put a folder named server-newer beside the served one to have it swapped in here,
    // between the check and the update.
    if (std::filesystem::exists(newer))
    {
        std::filesystem::remove_all(served);
        std::filesystem::rename(newer, served);
    }
    std::string told = check.success ? "" : "failed";
    if (check.resource)
        co_await Resource::Update([&told](int32_t remaining, const std::string& name) {
            told += Format("{0}{1} ", remaining, name);
        });
    for (const char* bundle : {"Common", "Map"})
        co_await Resource::LoadBundle(bundle, "", {});
    for (const char* text : {"a", "b"})
        told += Format(" {0}", Resource::LoadText(text).value_or("none"));
    // A scene finds its templates by their full names, in whichever bundle is open.
    const auto* part = static_cast<Template*>(
        Bundles::FindAsset("assets/resources/bundle/common/part", AssetKind::Template));
    // Publish writes the same version into the template's name and into text a, so a difference
    // means that files of two versions are in use. Some tests publish no template; part is null
    // then and nothing is compared.
    if (part && part->Root().Name() != Resource::LoadText("a"))
        told += " mixed";
    co_return told;
}

const std::string whole = "2common 1map 0  new new";
const std::string upToDate = " new new";

// One start has fetched the old content, and newer is published.
class UpdateTest : public ContentTest
{
protected:
    UpdateTest()
    {
        Publish("old");
        EXPECT_EQ(Start(Play), "2common 1map 0  old old");
        // Sets the state after the first start aside, so that each test can return to it.
        std::filesystem::rename(folder / "data", folder / "before");
        // Has to be read before the next Publish puts the newer list in its place.
        oldList = *Files::Read(folder / "out/" + place + "Android");
        Publish("new");
    }

    // Writes the version into everything a bundle holds, so any text read later tells which
    // release it came from. Map needs Common.
    void Publish(const std::string& version)
    {
        Author(place + "Common/texts/a.txt", version);
        Author(place + "Common/templates/Part.json", Format(R"({"name": "{0}"})", version));
        Author(place + "Map/texts/b.txt", version);
        Author(place + "Map/needs.json", R"(["Common"])");
        Pack();
    }
    // Begins from the old content again, whatever earlier starts left in data; the tests that call
    // it in a loop count on that.
    std::string StartAfterTheOldOne(Harm harm) const
    {
        EXPECT_TRUE(Files::Copy(folder / "before", folder / "data"));
        return Start(Play, harm);
    }

    std::string oldList;
};
}

TEST_F(UpdateTest, AKilledOneLeavesOneWholeVersion)
{
    const std::string served = folder / "out/server", away = folder / "out/away";
    int line = 1;
    for (std::string told = "killed"; told == "killed"; line += 3)
    {
        told = StartAfterTheOldOne({.killedAtLine = line});
        // Without the server, the start can only show what the killed one left on disk. That must
        // be all old or all new; a mixture would match neither text.
        std::filesystem::rename(served, away);
        const std::string alone = Start(Play);
        EXPECT_THAT(alone, testing::AnyOf("failed old old", "failed new new")) << "killed at line " << line;
        std::filesystem::rename(away, served);
        // If the new version was already complete, nothing is left to fetch; otherwise both
        // bundles are fetched.
        EXPECT_EQ(Start(Play), alone.ends_with("new") ? upToDate : whole) << "killed at line " << line;
    }
    // Makes sure that the loop met enough places to be killed at. To end with 22, the starts at 1,
    // 4, 7, 10, 13 and 16 were killed and the one at 19 was not.
    EXPECT_GT(line, 20);
}

TEST_F(UpdateTest, AHarmedOneIsWholeOrNotMadeAndIsMadeAgain)
{
    const std::string served = folder / "out/" + place;
    const std::vector<std::string> names = Files::List(served);
    ASSERT_THAT(names,
                testing::ElementsAre("Android", testing::StartsWith("Common_"), testing::StartsWith("Map_")));
    const std::string offer = folder / "out/server/1.0.0/namespace/main.json";
    const std::string list = served + names[0], common = served + names[1], map = served + names[2];
    // Each case writes content into file and expects told. A bundle is told once it has come
    // whole: harm to Map still shows "2common", harm to Common or to the list shows only the
    // closing 0. A harmed offer already fails the check, so no update begins. In each case the
    // texts stay old, even where Common had arrived.
    const struct
    {
        std::string file;
        std::string content;
        std::string told;
    } cases[] = {
        {list + ".cut", "", "0  old old"},
        {common + ".cut", "", "0  old old"},
        {map + ".cut", "", "2common 0  old old"},
        {list, "<html>", "0  old old"},
        {list, *Files::Read(common), "0  old old"},
        {map, *Files::Read(common), "2common 0  old old"},
        {offer, "<html>", "failed old old"},
        {list, Text::Replace(*Files::Read(list), "Map_", "Mop_"), "0  old old"},
        {list, oldList, "0  old old"},
    };
    for (const auto& harm : cases)
    {
        // Empty for the .cut files, which do not exist beforehand. Those are deleted after the
        // case, while the others get their content back.
        const auto sound = Files::Read(harm.file);
        ASSERT_TRUE(Files::Write(harm.file, harm.content));
        EXPECT_EQ(StartAfterTheOldOne({}), harm.told) << harm.file;
        ASSERT_TRUE(sound ? Files::Write(harm.file, *sound) : Files::Delete(harm.file));
        // The failed start must not stand in the way of the next one, which fetches both bundles,
        // even if Common had come before.
        EXPECT_EQ(Start(Play), whole) << harm.file;
    }
    // Who has nothing yet tries once more.
    std::filesystem::remove_all(folder / "data");
    ASSERT_TRUE(Files::Write(map + ".cut", ""));
    // Both tries get Common and stop at Map. Text a is then new although the release is
    // incomplete, and b, which lies in Map, is missing.
    EXPECT_EQ(Start(Play), "2common 2common 0  new none");
    ASSERT_TRUE(Files::Delete(map + ".cut"));
    for (const rlim_t room : {0, 100, 300})
    {
        // Even with no room for a single byte, this start shows the new texts; only keeping them
        // can fail.
        EXPECT_EQ(StartAfterTheOldOne({.roomOnDisk = room}), whole) << room;
        // Which files fitted depends on the room, so this start may or may not fetch again. Only
        // the end of its answer is certain.
        EXPECT_THAT(Start(Play), testing::EndsWith(upToDate)) << room;
    }
}

TEST_F(UpdateTest, AReleaseThatIsReplacedMeanwhileGivesWayToTheNewerOne)
{
    const std::string served = folder / "out/server", newer = served + "-newer", last = served + "-last";
    std::filesystem::copy(served, last, std::filesystem::copy_options::recursive);
    Publish("newest");
    // The first round has the old content on disk. No folder is called "nothing", so the second
    // round starts without data.
    for (const char* before : {"before", "nothing"})
    {
        // The newest release is in the served place at the beginning of both rounds, the second
        // time because Play moved it back there. It has to go before the last one can be copied
        // in.
        std::filesystem::rename(served, newer);
        std::filesystem::copy(last, served, std::filesystem::copy_options::recursive);
        std::filesystem::remove_all(folder / "data");
        if (Files::Exists(folder / before + "/manifest.json"))
            std::filesystem::copy(folder / before, folder / "data", std::filesystem::copy_options::recursive);
        // The check saw the last release, yet the progress and both texts belong to the newest one
        // alone.
        EXPECT_EQ(Start(Play), "2common 1map 0  newest newest") << before;
        EXPECT_EQ(Start(Play), " newest newest") << before;
    }
}

TEST_F(UpdateTest, WhoLacksSomeOfAReleaseThatIsTakenBackTakesTheOlderOne)
{
    const std::string served = folder / "out/server", last = served + "-last";
    std::filesystem::copy(served, last, std::filesystem::copy_options::recursive);
    Publish("newest");
    EXPECT_EQ(StartAfterTheOldOne({}), "2common 1map 0  newest newest");
    std::filesystem::remove_all(served);
    std::filesystem::rename(last, served);
    // A newer version that is complete on disk is kept, though the server now offers an older one.
    EXPECT_EQ(Start(Play), " newest newest");
    const std::string cache = folder / "data/bundles/";
    // One file of the newest version is now missing and the server no longer has it, so the next
    // start fetches the older release as a whole rather than mixing the two.
    ASSERT_TRUE(Files::Delete(cache + Files::List(cache).back()));
    EXPECT_EQ(Start(Play), whole);
    EXPECT_EQ(Start(Play), upToDate);
}

TEST_F(UpdateTest, OneThatComesPackedIsUnpacked)
{
    // The markers are empty files beside the served ones. Progress and texts must be the same as
    // without them.
    for (const std::string& name : Files::List(folder / "out/" + place))
        ASSERT_TRUE(Files::Write(folder / "out/" + place + name + ".packed", ""));
    ASSERT_TRUE(Files::Write(folder / "out/server/1.0.0/namespace/main.json.packed", ""));
    EXPECT_EQ(StartAfterTheOldOne({}), whole);
}

TEST_F(UpdateTest, ALaterStartKeepsTheNewestVersionOnlyAndMendsIt)
{
    const std::string cache = folder / "data/bundles/", leftover = folder / "data/.aside-2147483647-0";
    ASSERT_EQ(StartAfterTheOldOne({}), whole);
    // Stands for a file that an interrupted start left half written; the next start has to remove
    // it.
    ASSERT_TRUE(Files::Write(leftover, "half"));
    EXPECT_EQ(Start(Play), upToDate);
    EXPECT_FALSE(Files::Exists(leftover));
    const std::vector<std::string> kept = Files::List(cache);
    // Had the old version been kept too, there would be more than three.
    ASSERT_EQ(kept.size(), 3u) << "the list and two bundles";

    // "now" is as long as "new", so the file keeps its size and only its content gives the damage
    // away.
    ASSERT_TRUE(Files::Write(cache + kept[2], Text::Replace(*Files::Read(cache + kept[2]), "new", "now")));
    // The damaged file is mended without being told as progress, and the text is right again.
    EXPECT_EQ(Start(Play), upToDate);
    std::filesystem::remove_all(folder / "out/server");
    // With the server gone, the texts can only come from disk, so the mended file was stored and
    // not just used.
    EXPECT_EQ(Start(Play), "failed new new");
}

// A and B need each other, so loading must not wait in a circle. Map is asked for twice at the
// same time and tells one "Map:2" but two "Map:0", and the unknown bundle answers with no bundle,
// shown as "!".
TEST_F(ContentTest, BundlesLoadOnceAfterWhatTheyNeedAndTakeTheirAssetsAlong)
{
    Author(place + "A/texts/a.txt", "a");
    Author(place + "A/needs.json", R"(["B"])");
    Author(place + "B/texts/b.txt", "b");
    Author(place + "B/needs.json", R"(["A"])");
    Author(place + "Map/textures/Texture/Dot.png", WritePng({1, 1, {0xffffffff}}));
    Author(place + "Map/needs.json", R"(["A", "B"])");
    Author("texts/b.txt", "packaged");
    Pack();
    const auto told = Start([]() -> Task<std::string> {
        std::string told;
        const auto load = [&told](const std::string& name) {
            // The callback runs after load has returned, so it takes a copy of name; told lives on
            // in the coroutine.
            return Resource::LoadBundle(name, "", [&told, name](int32_t remaining, const auto& bundle) {
                told += Format("{0}:{1}{2} ", name, remaining, bundle ? "" : "!");
            });
        };
        co_await Resource::InitApp();
        Resource::PushBundle();
        co_await Tasks::All({load("Map"), load("B"), load("Map"), load("none")});
        told += Resource::LoadText("B").value_or("none");

        const Ref<Texture> dot = Resource::GetTexture("Dot");
        told += dot ? " shown" : " missing";
        Resource::PopBundle();
        Resource::PopBundle();
        told += Format(" {0}", Resource::LoadText("B").value_or("none"));
        // Gives the removal time to happen before the reference is asked whether its texture still
        // exists.
        co_await Tasks::Delay(0.001);
        told += dot ? " kept " : " gone ";
        told += Resource::GetTexture("Dot") ? "shown " : "";
        Resource::PushBundle();
        co_await load("Map");
        const Ref<Texture> again = Resource::GetTexture("Dot");
        told += again ? "shown" : "missing";

        // What was taken from them stays, unlike after PopBundle.
        Resource::UnloadBundle();
        co_await Tasks::Delay(0.001);
        told += Format(" {0} {1}", Resource::LoadText("B").value_or("none"), again ? "kept" : "gone");
        co_return told;
    });
    EXPECT_EQ(told, "none:0! B:0 Map:2 Map:0 Map:0 b shown packaged gone Map:2 Map:0 shown packaged kept");
}

// The two templates lie in the package and the card in a bundle of the other namespace, so the
// answer "extra ace 2" draws on both. The main namespace is not among those that InitNamespace
// returns.
TEST_F(ContentTest, OtherNamespacesHaveBundlesOfTheirOwn)
{
    Author("texts/manifest_namespace.json", R"({"main": {"version": "2020-01-01 00:00:00"},
                                                "extra": {"version": "2020-01-01 00:00:00"}})");
    Author("server/1.0.0/namespace/extra/Bundle/Android/Deck/texts/card.txt", "ace");
    Author("templates/Deck/One.json", "{}");
    Author("templates/Deck/Two.json", "{}");
    Pack();
    const auto told = Start([]() -> Task<std::string> {
        co_await Resource::InitApp();
        std::string told;
        for (const NamespaceInfo* other : co_await Resource::InitNamespace())
            told += other->ns + " ";
        co_await Resource::LoadBundle("Deck", "", {}, "extra");
        co_return told + Format("{0} {1}", Resource::LoadText("card").value_or("none"),
                                Resource::GetAllObject("Deck").size());
    });
    EXPECT_EQ(told, "extra ace 2");
}

TEST_F(ContentTest, PackagedBundlesServeWhereTheServerHasNoNewerOnes)
{
    const std::string packaged = "raw/Namespace/Bundle/Android/";
    Author("texts/manifest_namespace.json", R"({"main": {"version": "2020-01-01 00:00:00", "local": true}})");
    Author(packaged + "Common/texts/a.txt", "old");
    Author(packaged + "Map/texts/b.txt", "old");
    Pack();
    // An empty server is no failure here: the answer has neither "failed" nor any progress.
    EXPECT_EQ(Start(Play), " old old") << "there is nothing on the server";
    Author(place + "Common/texts/a.txt", "old");
    Author(place + "Map/texts/b.txt", "new");
    Pack();
    // Common is the same in the package and on the server, so only Map counts as remaining and the
    // progress begins at 1.
    EXPECT_EQ(Start(Play), "1map 0  old new");
}

TEST_F(ContentTest, AFileIsFetchedOnceAVersion)
{
    Author("server/1.0.0/namespace/main/Project/rules", "code");
    Pack();
    const auto told = Start([]() -> Task<std::string> {
        co_await Resource::InitApp();
        std::string told = (co_await Resource::Download("Project/rules")).value_or("none");
        // Losing the server leaves the copy in the data folder, which still answers "code". Losing
        // that copy as well leaves nothing, hence "none".
        for (const std::string& lost : {Folders::Packaged() + "/../server", Folders::Data() + "/download"})
        {
            std::filesystem::remove_all(lost);
            told += " " + (co_await Resource::Download("Project/rules")).value_or("none");
        }
        co_return told;
    });
    EXPECT_EQ(told, "code code none");
}

TEST_F(ContentTest, WithoutUpdatesAllComesFromThePackage)
{
    // Replaces the settings of the fixture with some that name no server address. The check still
    // succeeds, and b is "none" because nobody wrote it.
    Author("settings/AppMainifestSettings.json", R"({"CStatus": true, "Update": true, "Namespace": true})");
    Author("texts/Bundle/main/common/a.txt", "a");
    Pack();
    EXPECT_EQ(Start(Play), " a none");
}

// Uses the bundles of the real build instead of small made-up ones, by putting a link to them
// where the peer looks for its files.
TEST_F(ContentTest, ScenesOfTheGameOpenAsTheyAreServed)
{
    Pack();
    std::filesystem::remove_all(folder / "out/server");
    std::filesystem::create_directory_symlink(BUILD_FOLDER "/server", folder / "out/server");
    const auto told = Start([]() -> Task<std::string> {
        Resources::Open(*Pack::Open(BUILD_FOLDER "/packaged/resources.pack"));
        // Stays in the answer unless the update tells of at least one bundle, so an update that
        // does nothing cannot pass.
        std::string told = "nothing came ";
        co_await Resource::InitApp();
        co_await Resource::Update([&told](int32_t remaining, const std::string&) {
            if (remaining > 0)
                told.clear();
        });
        const NamespaceInfo& content = Resource::GetNamespace("");
        told += *content.received == content.lastSize ? "all of it " : "";
        const Log::Capture log;
        for (const char* scene : {"Login", "Main"})
        {
            std::shared_ptr<const Loading> loading;
            co_await Resource::LoadBundle(
                scene, "", [&loading](int32_t, const auto& bundle) { loading = Scenes::Load(bundle); });
            // loading was set by the callback of LoadBundle, whose task is done by now. The scene
            // itself still needs frames to open.
            while (!loading->IsDone())
                co_await Tasks::NextFrame();
            told += Format("{0}{1} ", Scenes::Current(), loading->ErrorText());
        }
        // Counts the log lines about things that were looked for in vain while the scenes opened;
        // there must be none.
        co_return told + std::to_string(log.Count("which is not there"));
    });
    EXPECT_EQ(told, "all of it assets/resources/bundle/login/login assets/resources/bundle/main/main 0");
}
