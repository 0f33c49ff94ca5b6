/*
 * Tests the running game object: its managers, loops, sound, screen settings and the notices it
 * passes on. Each test acts on the game that the fixture started, runs a counted number of frames
 * and compares what was recorded. As a frame has a fixed length, the frame in which something
 * happens can be worked out beforehand.
 */
#include "engine/host/Application.h"
#include "engine/run/Tasks.h"
#include "engine/view/audio/AudioClip.h"
#include "engine/view/audio/AudioMixer.h"
#include "engine/view/audio/AudioOutput.h"
#include "framework/core/interfaces/GameServices.h"
#include "framework/core/stores/CacheTools.h"
#include "framework/shell/LoopTimer.h"
#include "tests/framework/shell/ShellTest.h"

using namespace Qel;
using testing::ElementsAre;

namespace {

class GameTest : public ShellTest
{
protected:
    static std::unique_ptr<AudioClip> Clip(const char* name)
    {
        // 441000 samples at 44100 a second are ten seconds of silence, so music begun in a test is
        // still playing after the few frames that the test runs.
        auto clip = std::make_unique<AudioClip>(AudioClip::Sound{44100, 1, std::vector<int16_t>(441000)});
        clip->SetName(name);
        return clip;
    }
    static std::vector<std::string> Played()
    {
        std::vector<std::string> names;
        for (const AudioOutput::Played& played : AudioOutput::PlayedClips())
            names.push_back(played.clip);
        return names;
    }
};

// Writes down each call in a list shared by all managers, so that the order between them shows. A
// test can swap work between frames to make a manager wait or fail.
struct Manager : GameManager
{
    std::vector<std::string>& told;
    std::string name;
    std::function<Task<>()> work = [] { return Tasks::Done(); };

    Manager(std::vector<std::string>& told, std::string name) : told(told), name(std::move(name)) {}
    void OnInit() override { told.push_back(name + " init"); }
    Task<> OnUpdate() override
    {
        told.push_back(name);
        return work();
    }
    void OnDestroy() override { told.push_back(name + " destroy"); }
    void OnPage(BasePage* /*page*/) override {}
};

}

TEST_F(GameTest, AManagerThatWaitsHoldsBackTheLaterOnesOfItsFrameOnly)
{
    std::vector<std::string> told;
    Manager first(told, "first");
    Manager second(told, "second");
    Manager late(told, "late");
    game().RegisterManager(first);
    game().RegisterManager(second);
    const TaskSource<> answer;
    // The task stays open until answer.Finish(), so the first run stops at this manager and does
    // not reach the second.
    first.work = [&] { return answer.GetTask(); };
    Frame::Run();
    game().RegisterManager(late);
    first.work = [] { return Tasks::Done(); };
    Frame::Run();
    EXPECT_THAT(told,
                ElementsAre("first init", "second init", "first", "late init", "first", "second", "late"));

    // The first frame's run goes on with whom it now finds; a failing manager ends a run at itself.
    told.clear();
    // Not a coroutine: the exception leaves OnUpdate itself instead of coming with a task.
    second.work = []() -> Task<> { throw std::runtime_error("broken manager"); };
    answer.Finish();
    const Log::Capture log;
    Frame::Run();
    // Two runs make these three entries: the new one tells first and second, the held one goes on
    // with second. Both break there, so late is not told and the message is logged twice.
    EXPECT_THAT(told, ElementsAre("first", "second", "second"));
    EXPECT_EQ(log.Count("broken manager"), 2u);

    told.clear();
    // Has to happen while the managers still exist, as they are local to this test and are called
    // once more here.
    Frame::Finish();
    EXPECT_THAT(told, ElementsAre("first destroy", "second destroy", "late destroy"));
    EXPECT_FALSE(Game::single);
}

TEST_F(GameTest, ALoopEndsAtTheTickThatFindsItStoppedOrStartedAnew)
{
    int ticks = 0;
    // At a tenth of a second a frame, 0.45 seconds have passed in the fifth frame, so twelve
    // frames hold two ticks.
    const auto timer = game().GlobalLoop(0.45f, [&] { ticks++; });
    const auto ticksIn = [&](int frames) {
        const int before = ticks;
        RunFrames(frames);
        return ticks - before;
    };
    EXPECT_EQ(ticksIn(12), 2);
    timer->Stop();
    timer->Resume();
    EXPECT_EQ(ticksIn(5), 1) << "resumed in time";
    timer->Stop();
    // Six frames are sure to contain a tick, which finds the loop stopped and ends the run.
    // Resuming afterwards does not bring it back.
    RunFrames(6);
    timer->Resume();
    EXPECT_EQ(ticksIn(10), 0) << "the run has ended";
    timer->Restart();
    RunFrames(2);
    // Two frames into its wait, the earlier run would tick in the third frame from here and the
    // new one in the fifth. Six frames with one tick show that the earlier run is silent.
    timer->Restart();
    EXPECT_EQ(ticksIn(6), 1) << "only the newest run calls";
    const int soFar = ticks;
    timer->Now();
    EXPECT_EQ(ticks, soFar + 1);

    int inScene = 0;
    game().SceneLoop(0.1f, [&] { inScene++; });
    RunFrames(3);
    // The count is set back to 0 before the loops are cleared, so any later call would show. The
    // global loop has to go on.
    const int before = std::exchange(inScene, 0);
    game().ClearLoop();
    EXPECT_GT(before, 0);
    EXPECT_GT(ticksIn(10), 0);
    EXPECT_EQ(inScene, 0);
}

TEST_F(GameTest, MusicWaitsForItsVolumesAndIsNeverStartedTwice)
{
    // The record of played clips outlasts a test, so it is emptied first.
    AudioOutput::ForgetPlayed();
    CacheTools::SetVal("EFF", 20);
    const auto a = Clip("a");
    const auto b = Clip("b");
    const auto click = Clip("click");
    game().PlayBGM(a.get());
    game().PlayBGM(b.get());
    game().PlayEFF(click.get());
    // Both pieces of music are still waiting, while the effect plays at once. Later only b starts,
    // the last one asked for.
    EXPECT_THAT(Played(), ElementsAre("click"));
    RunFrames(12);
    game().PlayBGM(b.get());
    EXPECT_THAT(Played(), ElementsAre("click", "b"));
    game().StopBGM();
    game().PlayBGM(b.get());
    EXPECT_THAT(Played(), ElementsAre("click", "b", "b"));
    game().PlayEFF(click.get(), {3, 0, 0});
    EXPECT_EQ(Played().back(), "click");

    const auto* mixer = Assets::Load<AudioMixer>("AudioMixer");
    // The values fit -40 + 0.45 * volume: the stored 20 gives -31, and 1 gives -39.55. By the same
    // sum 5 belongs to 100 and -17.5 to 50. Volume 0 is a case of its own with -80 instead of -40.
    EXPECT_FLOAT_EQ(mixer->GetFloat("ALL"), 5);
    EXPECT_FLOAT_EQ(mixer->GetFloat("BGM"), -17.5f);
    EXPECT_FLOAT_EQ(mixer->GetFloat("EFF"), -31);
    game().SetEFFVolume(1);
    EXPECT_FLOAT_EQ(mixer->GetFloat("EFF"), -39.55f);
    game().SetEFFVolume(0);
    EXPECT_FLOAT_EQ(mixer->GetFloat("EFF"), -80);
    EXPECT_EQ(game().GetEFFVolume(), 0);
    // The clips end with this test body, before the fixture ends the game, so the music has to
    // stop first.
    game().StopBGM();
}

TEST_F(GameTest, TheScreenFollowsWhatIsStored)
{
    EXPECT_EQ(Screen::Size(), Vec2i(1280, 720));
    EXPECT_EQ(Screen::TargetFrameRate(), 30);
    Game::UpdateFull(1);
    EXPECT_TRUE(Screen::IsFullScreen());
    // Three quarters of the native 1920x1080 that the fixture sets.
    EXPECT_EQ(Screen::Size(), Vec2i(1440, 810));
    EXPECT_THROW(Game::UpdateSize("wide"), DataError);
    // Back in the window the size is the earlier one, so the refused "wide" has left no trace.
    Game::UpdateFull(0);
    EXPECT_EQ(Screen::Size(), Vec2i(1280, 720));

    CacheTools::SetVal("apiRank", "old reply");
    CacheTools::SetVal("guide", "kept");
    game().ChangeLanguage("日本語");
    EXPECT_EQ(Game::GetLanguage(), "日本語");
    // Changing the language drops the stored reply but leaves other values alone.
    EXPECT_EQ(CacheTools::GetVal("apiRank", ""), "");
    EXPECT_EQ(CacheTools::GetVal("guide", ""), "kept");
}

TEST_F(GameTest, NoticesOfTheStartAreNotPassedOn)
{
    std::vector<std::string> told;
    const Connection heard[] = {
        game().OnPauseEvent.Add([&] { told.push_back("pause"); }),
        game().OnResumeEvent.Add([&] { told.push_back("resume"); }),
        game().OnFocusEvent.Add([&] { told.push_back("focus"); }),
        game().OnDeepLinkEvent.Add([&](const Uri& link) { told.push_back(link.host); }),
    };
    // Before the first frame has run, focus and resume are swallowed and only the pause gets
    // through. After it, the same Pause(false) is told.
    Application::Start();
    ObjectTree::Get().Tell([](Component& component) { component.OnFocus(true); });
    Application::Pause(true);
    Application::Pause(false);
    Frame::Run();
    EXPECT_THAT(told, ElementsAre("pause"));
    Application::Pause(false);
    // Text that is no link is dropped without a notice; the valid one arrives with its host,
    // "team".
    Application::OpenLink("not a link");
    Application::OpenLink("sixborders://team/7");
    Frame::Run();
    EXPECT_THAT(told, ElementsAre("pause", "resume", "team"));
}
