/*
 * Moves a figure toward its goal and shares its position, animation, body and score with other
 * clients. OnInitSync attaches what is synchronised; after that OnUpdate walks on the client where
 * WalkTo has set a goal, and Wave goes out as a message before it counts.
 */
#include "tests/online/arena/Walker.h"

#include "engine/base/Clock.h"
#include "engine/view/motion/Animator.h"
#include "engine/world/Rigidbody.h"
#include "framework/client/logic/sync/NetworkEsse.h"
#include "framework/client/logic/sync/Proxy.h"
#include "framework/client/logic/views/AnimatorView.h"
#include "framework/client/logic/views/RigidbodyView.h"
#include "framework/client/logic/views/TransformView.h"

using namespace Qel::Corvane;

const FieldTable& Walker::Fields()
{
    static const FieldTable table = FieldTable::Of<Walker>("Walker").Base<TestControl>();
    return table;
}

const Logic::MessageCache& Walker::Messages()
{
    static const Logic::MessageCache table =
        Logic::MessageCache("Walker").Add({"Wave", Logic::MessageExcuter::Agent}, &Walker::Wave);
    return table;
}

void Walker::Wave()
{
    // The result of Message decides whether this call goes on to count. It needs esse, which
    // ArenaPlugin checks through Own() before it calls.
    if (!esse->Message("Wave"))
        return;
    waves++;
    UpdateData("score", 1);
}

void Walker::OnInitSync(NetworkEsse& object)
{
    using Scripts::AnimatorView;
    object.Sync(Logic::Synchronization::Precise, this, &Object());
    // So that the score leaves with the next record, whatever tick that is.
    object.SetRealtimeData({0});
    Scripts::TransformWrap::Attach(object, {.TransformParam = Scripts::TransformParam::PositionAndRotation,
                                            .positionParam = Scripts::PositionParam::FixedSpeed,
                                            .positionSpeed = 50});
    // OnUpdate finds this Animator and sets "walking", the name that the view below synchronises.
    Object().Add<Animator>();
    AnimatorView* animator = Object().Add<AnimatorView>();
    animator->SetParameterSynchronized("walking", AnimatorView::ParameterType::Bool,
                                       AnimatorView::SynchronizeType::Discrete);
    animator->Bind(object);
    object.AttachObservable(animator);
    Object().Add<Rigidbody>();
    object.AttachObservable(Object().Add<Logic::RigidbodyView>());
}

void Walker::OnUpdate()
{
    if (!goal)
        return;
    constexpr float speed = 8;
    const Vec3f here = Object().Position();
    const float step = speed * Clock::FrameTime();
    // The last step lands on the goal itself instead of passing it. With a frame of 0.05 a step is
    // 0.4, so 0.3 away arrives and 2 away does not. Standing on the goal also counts as arrival,
    // which keeps a zero vector out of Normalised.
    const bool arrives = Distance(here, *goal) <= step;
    Object().SetPosition(arrives ? *goal : here + Normalised(*goal - here) * step);
    // The flag has to be cleared in the update that arrives, because without a goal the next one
    // returns at the top.
    Object().Find<Animator>()->SetBool("walking", !arrives);
    if (arrives)
        goal.reset();
}
