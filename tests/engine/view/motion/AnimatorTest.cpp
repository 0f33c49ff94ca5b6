/*
 * Checks that an animator moves, turns and stretches its object by named clips, calls methods at
 * set times, and keeps parameters and triggers; a last test covers the curve type. Frames advances
 * the clock and then all motion players, in that order, because the players move by the time of
 * the current frame. A frame lasts 0.125 s.
 */
#include "engine/view/motion/Animator.h"
#include "engine/tree/Classes.h"
#include "tests/engine/tree/Recorder.h"

namespace {

class Listener : public Component
{
public:
    // Shared by all listeners and kept between tests, so SetUp has to clear it.
    static inline std::vector<std::string> heard;
    void Step(const Payload& payload) { heard.push_back("step " + payload.Get<std::string>()); }
};

class AnimatorTest : public TreeTest
{
protected:
    void SetUp() override
    {
        TreeTest::SetUp();
        Listener::heard.clear();
        animator->clips = {
            {.name = "Walk", .length = 0.5f, .move = {0, 4, 0}, .events = {{0.25f, "Step", "left"}}},
            {.name = "Die", .length = 0.25f, .loop = false, .turn = {0, 0, 90}, .stretch = {1, 0.5f, 1}}};
    }
    void Frames(int count)
    {
        for (int i = 0; i < count; i++)
        {
            Clock::BeginFrame();
            MotionPlayer::UpdateAll();
        }
    }

    SceneObject* object = SceneObject::New("a");
    Animator* animator = object->Add<Animator>();
};

}

TEST_F(AnimatorTest, MovesFromThePlaceThatOthersGive)
{
    Frames(1);
    animator->Play("Walk");
    // There is no such clip; the one that is playing goes on.
    animator->Play("Fly");
    EXPECT_EQ(animator->Playing(), "Walk");
    Frames(1);
    // One frame is a quarter of the clip's 0.5 s, and so a quarter of its move of 4.
    EXPECT_FLOAT_EQ(object->LocalPosition().y, 1);
    // The clip's share of 1 is taken off the new place, which makes (5, 0) the place it moves
    // from. The next frame adds 2 to that, and Stop leaves y at 0.
    object->SetLocalPosition({5, 1, 0});
    Frames(1);
    EXPECT_FLOAT_EQ(object->LocalPosition().x, 5);
    EXPECT_FLOAT_EQ(object->LocalPosition().y, 2);
    animator->Stop();
    EXPECT_FLOAT_EQ(object->LocalPosition().y, 0);
}

TEST_F(AnimatorTest, AClipThatDoesNotLoopStaysAtItsEnd)
{
    Frames(1);
    animator->Play("Die");
    // The clip is over after two frames; the other three show that its last pose is held.
    Frames(5);
    EXPECT_NEAR(ToEuler(object->LocalRotation()).z, 90, 1e-3f);
    EXPECT_FLOAT_EQ(object->LocalScale().y, 0.5f);
}

TEST_F(AnimatorTest, EventsCallMethodsByName)
{
    Classes::AddMethod<Listener>("Step", &Listener::Step);
    object->Add<Listener>();
    Frames(1);
    animator->Play("Walk");
    // Eight frames are two rounds of the clip, with the event due at 0.25 s and 0.75 s.
    Frames(8);
    EXPECT_EQ(Listener::heard, (std::vector<std::string>{"step left", "step left"}));
}

TEST_F(AnimatorTest, TriggersReadAsTrueForAMoment)
{
    animator->SetFloat("speed", 1.5f);
    EXPECT_EQ(animator->GetFloat("speed"), 1.5f);
    EXPECT_FALSE(animator->GetBool("Die"));
    // A trigger also plays the clip of the same name.
    animator->SetTrigger("Die");
    EXPECT_TRUE(animator->GetBool("Die"));
    EXPECT_EQ(animator->Playing(), "Die");
    Frames(2);
    EXPECT_FALSE(animator->GetBool("Die"));
}

TEST(AnimationCurve, IsAStraightLineUnlessAuthored)
{
    AnimationCurve curve;
    for (const float t : {0.0f, 0.3f, 1.0f})
        EXPECT_NEAR(curve.Value(t), t, 1e-6f);
    EXPECT_EQ(curve.Value(-1), 0);
    EXPECT_EQ(curve.Value(9), 1);
    curve.keys = {{0, 0, 0, 0}, {1, 2, 0, 0}};
    // With flat tangents the curve is 3t² - 2t³: 0.1875 - 0.03125 = 0.15625 at a quarter, times
    // the height of 2.
    EXPECT_FLOAT_EQ(curve.Value(0.25f), 2 * 0.15625f);
    curve.keys.clear();
    EXPECT_EQ(curve.Value(1), 0);
}
