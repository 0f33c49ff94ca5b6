/*
 * Checks when tweens start, step, loop, pause and end, and that work tied to one use of an object
 * does not reach the next. Noted gives a tween callbacks that write to a list, Frames moves the
 * clock and then the tweens, and the tests compare the list with the expected order.
 */
#include "engine/view/motion/Tweens.h"
#include "tests/engine/tree/Recorder.h"

using testing::ElementsAre;

namespace {

// A frame lasts 0.125 s.
class TweensTest : public TreeTest
{
protected:
    void Frames(int count)
    {
        for (int i = 0; i < count; i++)
        {
            Clock::BeginFrame();
            Tweens::Update();
        }
    }
    Tween Noted(Tween tween)
    {
        tween.onStart = [this] { told.push_back("start"); };
        // Cuts off the fraction, so the tests use times whose steps are exact: 0.125 of 0.5 s is a
        // quarter.
        tween.onStep = [this](float value) { told.push_back(std::to_string(int(value))); };
        tween.onEnd = [this] { told.push_back("end"); };
        return tween;
    }

    SceneObject* object = SceneObject::New("a");
};

}

TEST_F(TweensTest, GoesFromStartToEndAfterItsDelay)
{
    Frames(1);
    Tweens::Start(*object, Noted({.from = 0, .to = 100, .time = 0.5f, .delay = 0.25f}));
    Frames(1);
    EXPECT_THAT(told, ElementsAre());
    // The delay ends on the second frame, which tells "start" and 0. Four steps of 25 follow, and
    // the remaining frames add nothing.
    Frames(9);
    EXPECT_THAT(told, ElementsAre("start", "0", "25", "50", "75", "100", "end"));
    EXPECT_FALSE(Tweens::HasAny(*object));
}

TEST_F(TweensTest, WithoutTimeItEndsAtOnce)
{
    // Start itself makes all three calls; no frame is needed.
    Tweens::Start(*object, Noted({.to = 7, .time = 0}));
    EXPECT_THAT(told, ElementsAre("start", "7", "end"));
}

TEST_F(TweensTest, LoopsForthAndBackUntilStopped)
{
    Frames(1);
    Tweens::Start(*object, Noted({.to = 100, .time = 0.25f, .loop = TweenLoop::pingPong}));
    Frames(5);
    EXPECT_THAT(told, ElementsAre("start", "50", "100", "50", "0", "50"));
    Tweens::Pause(*object);
    Frames(3);
    EXPECT_EQ(told.size(), 6u);
    // The tween goes on from 50 where it was held; the three paused frames do not count.
    Tweens::Resume(*object);
    Frames(1);
    EXPECT_EQ(told.back(), "100");
    Tweens::Stop(*object);
    Frames(3);
    // Stopping does not tell "end".
    EXPECT_EQ(told.size(), 7u);
}

TEST_F(TweensTest, EndsWithItsObject)
{
    Frames(1);
    Tweens::Start(*object, Noted({.to = 100}));
    // Destroyed before its first frame, the object takes the tween along without any callback.
    object->DestroyNow();
    Frames(3);
    EXPECT_THAT(told, ElementsAre());
}

TEST_F(TweensTest, NothingOfOneUseActsOnTheNext)
{
    Component* component = object->Add<Component>();
    auto guarded = component->life.Guard([this] { told.push_back("old use"); });
    auto wired = component->UntilDestroyed([this] { told.push_back("wired"); });
    Tweens::Start(*object, Noted({}));

    // Ends the current use without destroying the component: the tween and the guarded call fall
    // silent, while the call wired until destruction still works. A guard made afterwards belongs
    // to the new use and runs.
    object->EndPendingWork();
    Frames(2);
    guarded();
    wired();
    component->life.Guard([this] { told.push_back("new use"); })();
    EXPECT_THAT(told, ElementsAre("wired", "new use"));
}
