/*
 * Checks how views smooth what they receive and what they put on the wire. The step tests call the
 * position and rotation rules directly with fixed times. The view tests build a sender and a
 * receiver, and Relay passes one update between them through the packed form and returns it for
 * inspection. Their fixture fixes the clock step at 0.1 seconds, so results do not depend on the
 * speed of the machine.
 */
#include "engine/base/Clock.h"
#include "engine/tree/Frame.h"
#include "engine/view/motion/Animator.h"
#include "framework/client/logic/streams/Packed.h"
#include "framework/client/logic/views/AnimatorView.h"
#include "framework/client/logic/views/RigidbodyView.h"
#include "tests/online/sync-player/Thing.h"

#include <gmock/gmock.h>

namespace Qel::Corvane::Scripts {

using namespace Logic;

namespace {

constexpr SyncTimes times = {.pingTime = 0, .frameInterval = 100, .localTimestamp = 1000};

// Makes one update of 0.1 seconds from x 0 towards the target; the result is how far that mode
// gets.
float Step(PositionParam mode, float target, SyncPositionData data = {})
{
    data.m_NetworkPosition = {target, 0, 0};
    return TransformWrap::GetPosition({.positionParam = mode}).Update(data, {}, {}, 0.1f, times).x;
}

// Sends one update over the wire's form, and returns it.
Value Relay(GameObservable& from, GameObservable& to)
{
    StreamWriter writer(UINT8_MAX);
    from.Send(writer, {});
    const Value sent = Packed::Read(Packed::Write(writer.ToArray()));
    StreamReader reader(sent);
    to.Receive(reader, {});
    return sent;
}

TransformView* ViewOf(const TransformOptions& options, Vec3f scale = {1, 1, 1})
{
    SceneObject* object = SceneObject::New("object");
    object->SetLocalScale(scale);
    const auto esse = std::make_shared<NetworkEsse>(nullptr);
    // Attach is given only the synchronized object, so Sync has to tie it to the scene object
    // first.
    esse->Sync(Synchronization::Precise, object, object);
    return TransformWrap::Attach(*esse, options);
}

class Views : public testing::Test
{
protected:
    Views()
    {
        Clock::SetStep(0.1);
        Frame::Start();
        Frame::Run(); // the first frame takes no time
    }
    ~Views() override
    {
        SyncService::Leave(true);
        Frame::Finish();
        Clock::SetStep(0);
    }
};

}

TEST(TransformSteps, FollowAPosition)
{
    using enum PositionParam;
    // 0.3 in 0.1 seconds is a speed of 3, and a target only 0.2 away is reached without overshoot.
    // SynchronizeValues moves at the received speed instead: none gives 0, and 5 gives 0.5. Lerp
    // covers 0.3 of the way, so 0.6 of 2.
    EXPECT_FLOAT_EQ(Step(FixedSpeed, 2), 0.3f);
    EXPECT_EQ(Step(FixedSpeed, 0.2f), 0.2f);
    EXPECT_EQ(Step(SynchronizeValues, 2), 0);
    EXPECT_FLOAT_EQ(Step(SynchronizeValues, 2, {0, 5, {}, {}}), 0.5f);
    EXPECT_FLOAT_EQ(Step(MoveTowardsComplex, 2, {1, 0, {}, {}}), 0.12f);
    EXPECT_FLOAT_EQ(Step(PositionParam::Lerp, 2), 0.6f);
    EXPECT_EQ(Step(Disabled, 2), 2);
    // A gap of 5 is jumped in one step in these modes too.
    for (const auto mode : {FixedSpeed, SynchronizeValues, MoveTowardsComplex, PositionParam::Lerp})
        EXPECT_EQ(Step(mode, 5), 5);
}

TEST(TransformSteps, GuessAheadFromFreshPositionsOnly)
{
    const Extrapolated param =
        TransformWrap::GetPosition({.extrapolatedParam = ExtrapolatedParam::EstimateSpeed}).extrapolated;
    // The positions arrive with the same age, and stored limits how many the history keeps. The
    // result is the guessed offset, not the position itself.
    const auto offset = [&](size_t stored, std::vector<float> received, int64_t age) {
        PositionHistory history(stored);
        ExtrapolatedData data;
        for (const float x : received)
            data.DeserializePosition(history, {x, 0, 0}, times.localTimestamp - age);
        return data.GetPosition(param, history, 0, times).x;
    };
    // The age divided by the frame interval of 100 gives the ticks: 50 is half a tick and 400 is
    // four. At 401 the position is too old and nothing is guessed. Nor is it with a single
    // position or a history of one, since neither leaves an earlier position to measure a speed
    // from.
    EXPECT_FLOAT_EQ(offset(3, {50, 51, 52}, 50), 0.5f); // one unit a tick
    EXPECT_FLOAT_EQ(offset(3, {50, 51, 52}, 400), 4);
    EXPECT_EQ(offset(3, {50, 51, 52}, 401), 0);
    EXPECT_EQ(offset(3, {50}, 50), 0);
    EXPECT_EQ(offset(1, {50, 51}, 50), 0);
}

TEST(TransformSteps, TurnAtTheirSpeed)
{
    const auto turned = [](float degrees, float deltaTime) {
        const SyncRotationData data = {AboutAxis(degrees, {0, 1, 0})};
        return ToEuler(TransformWrap::GetRotation({}).Update(data, {}, deltaTime)).y;
    };
    // With 90 degrees to go, 0.1 seconds yield 18, which is 180 degrees a second. A gap as small
    // as 0.1 degrees is closed at once, even when no time passes.
    EXPECT_NEAR(turned(90, 0.1f), 18, 0.01);
    EXPECT_NEAR(turned(0.1f, 0), 0.1, 0.001);
}

TEST_F(Views, ScaleDrivesOnlyX)
{
    const auto make = [](Vec3f scale) {
        return ViewOf({.TransformParam = TransformParam::OnlyScale}, scale);
    };
    TransformView* copy = make({1, 1, 1});
    Relay(*make({4, 5, 6}), *copy);
    EXPECT_TRUE(Identical(copy->Object().LocalScale(), {4, 1, 1}));
}

TEST_F(Views, AnAgentSendsItsSpeeds)
{
    const TransformOptions options = {.TransformParam = TransformParam::PositionAndRotation,
                                      .positionParam = PositionParam::SynchronizeValues,
                                      .rotationParam = RotationParam::SynchronizeValues};
    TransformView* sender = ViewOf(options);
    sender->SetSynchronizedValues(5, 90);
    const Value sent = Relay(*sender, *ViewOf(options));
    // The speed for moving travels at place 0 and the one for turning at place 2.
    EXPECT_EQ(sent.At(0).ToFloat(), 5);
    EXPECT_EQ(sent.At(2).ToFloat(), 90);
}

TEST_F(Views, AnAnimatorSendsItsValuesAndEachFiringOnce)
{
    using Kind = AnimatorView::ParameterType;
    using How = AnimatorView::SynchronizeType;
    ThingMaker maker;
    SyncService::StartInit(&maker);
    SyncService::Instance(0, 3, {});
    const auto make = [&](How speed) {
        SceneObject* object = SceneObject::New("actor");
        object->Add<Animator>();
        auto* view = object->Add<AnimatorView>();
        view->SetLayerSynchronized(1, How::Discrete);
        view->SetParameterSynchronized("speed", Kind::Float, speed);
        view->SetParameterSynchronized("wave", Kind::Trigger, How::Discrete);
        view->SetParameterSynchronized("bow", Kind::Trigger, How::Discrete);
        view->SetParameterSynchronized("mood", Kind::Int, How::Discrete);
        return std::pair(view, object->Find<Animator>());
    };
    const auto [sender, source] = make(How::Continuous);
    const auto [receiver, target] = make(How::Disabled);
    EXPECT_EQ(Relay(*sender, *receiver).Size(), 0);
    sender->Bind(*maker.things[0]->esse);
    receiver->Bind(*maker.things[0]->esse);
    receiver->Object().SetActive(false); // both are the agent's, but this one only listens
    Relay(*sender, *receiver);
    // The receiver was set up with Disabled for the speed, so Continuous can only have come with
    // the sender's update.
    EXPECT_EQ(receiver->GetParameterSynchronizeType("speed"), How::Continuous);

    source->SetLayerWeight(1, 0.5f);
    source->SetFloat("speed", 2);
    source->SetInt("mood", 7);
    source->SetTrigger("wave");
    source->SetTrigger("bow");
    sender->OnUpdate();
    // Two counts and the sampled speed 2 come first, then the discrete values: weight 0.5, wave,
    // bow and mood. Both triggers were set, but this update carries just one firing; bow follows
    // after the next frame, when wave is already false.
    EXPECT_EQ(Relay(*sender, *receiver).MaskedText(), "[1,1,2,0.5,true,false,7]");
    EXPECT_TRUE(target->GetBool("wave") && target->GetInt("mood") == 7 && target->LayerWeight(1) == 0.5f);
    Frame::Run();
    EXPECT_EQ(Relay(*sender, *receiver).MaskedText(), "[1,1,2,0.5,false,true,7]");

    // Too many types are left alone, and a value of the wrong kind ends the update.
    StreamReader odd(ValueArray{Value::Bytes("\1\1\1\1\1\1\1"), 0, 0, 0.25f, 3, false, false, 8});
    receiver->Receive(odd, {});
    // The weight 0.25 is read before the integer 3 that stands where the float speed is due. The
    // update ends there, so mood keeps its 7 and the 8 is not taken.
    EXPECT_TRUE(target->LayerWeight(1) == 0.25f && target->GetInt("mood") == 7);
}

TEST_F(Views, ABodySendsTheVelocitiesOfItsMode)
{
    const auto make = [] {
        SceneObject* object = SceneObject::New("body");
        return std::pair(object->Add<Rigidbody2D>(), object->Add<Rigidbody2DView>());
    };
    const auto [source, sender] = make();
    const auto [target, receiver] = make();
    source->velocity = {1.5f, 2};
    source->angularVelocity = 3;
    receiver->rigidBodyParam = RigidBodyParam::OnlyVelocity;
    // The sender keeps its default mode and writes two values; the receiver is set to
    // OnlyVelocity, so its angular velocity stays at 0.
    EXPECT_EQ(Relay(*sender, *receiver).Size(), 2);
    EXPECT_TRUE(Identical(target->velocity, {1.5f, 2}));
    EXPECT_EQ(target->angularVelocity, 0);
}

}
