/*
 * Turns objects about the world's axes, with TurnInWorld as the shared last step. The two auto
 * spinners scale their speeds by the frame time, while the tumbling helper keeps its own decaying
 * speed per frame between a Start and an End event. The drag helper turns its model by the
 * pointer's sideways movement since the last event.
 */
#include "framework/ui/movers/Spinners.h"

#include "engine/base/Clock.h"
#include "engine/base/maths/Random.h"
#include "engine/tree/SceneObject.h"
#include "framework/ui/movers/Glide.h"

namespace Qel {

// The new turn stands on the left of the product, which makes its axes those of the world; on the
// right they would be the object's own. Normalising keeps rounding errors from piling up over many
// frames.
void TurnInWorld(SceneObject& object, Vec3f degrees)
{
    object.SetRotation(Normalised(FromEuler(degrees) * object.Rotation()));
}

const FieldTable& AutoRotate::Fields()
{
    static const FieldTable table = FieldTable::Of<AutoRotate>("AutoRotate")
                                        .Add("speedX", &AutoRotate::speedX, "Degrees a second about x")
                                        .Add("speedY", &AutoRotate::speedY, "Degrees a second about y")
                                        .Add("speedZ", &AutoRotate::speedZ, "Degrees a second about z");
    return table;
}

void AutoRotate::OnUpdate()
{
    TurnInWorld(Object(), Vec3f{speedX, speedY, speedZ} * Clock::FrameTime());
}

const FieldTable& AutoRotateHelper::Fields()
{
    static const FieldTable table = FieldTable::Of<AutoRotateHelper>("AutoRotateHelper")
                                        .Base<AllowHelper>()
                                        .Add("speedX", &AutoRotateHelper::speedX, "Degrees a second about x")
                                        .Add("speedY", &AutoRotateHelper::speedY, "Degrees a second about y")
                                        .Add("speedZ", &AutoRotateHelper::speedZ, "Degrees a second about z")
                                        .Add("auto", &AutoRotateHelper::isAuto, "Spin whatever the value is");
    return table;
}

void AutoRotateHelper::OnUpdate()
{
    if (isAuto || allow)
        TurnInWorld(Object(), Vec3f{speedX, speedY, speedZ} * Clock::FrameTime());
}

const FieldTable& RandomRotateHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<RandomRotateHelper>("RandomRotateHelper")
            .Base<NodeHelper>()
            .Add("waitTime", &RandomRotateHelper::waitTime, "Seconds that it tumbles")
            .Add("speed", &RandomRotateHelper::speed,
                 "Most degrees a frame at first, for each of those seconds")
            .Add("pre", &RandomRotateHelper::pre, "The higher, the less it slows down");
    return table;
}

// The value is a moment in game time, and only one later than the last starts a tumble, so binding
// the same data again does not restart it. With the default speed and waitTime each part of the
// turn begins between 0 and 300 degrees a frame.
void RandomRotateHelper::BindInt(int32_t value)
{
    if (value <= randomTime)
        return;
    randomTime = value;
    random = Vec2f{Random::Range(0.0f, 1.0f), Random::Range(0.0f, 1.0f)} * (speed * waitTime);
    randoming = true;
    Emit(UIEvent::Start);
}

void RandomRotateHelper::OnUpdate()
{
    if (!randoming)
        return;
    // Bound to 100 with a waitTime of 3, it tumbles until game time 103. The first update at or
    // past that moment reports End without turning, and later ones return above.
    randoming = Clock::GameTime() < randomTime + double(waitTime);
    if (!randoming)
        return Emit(UIEvent::End);
    random = Damped(random, pre, waitTime);
    TurnInWorld(Object(), {random.y, random.x, 0});
}

const FieldTable& ModelHandleHelper::Fields()
{
    static const FieldTable table = FieldTable::Of<ModelHandleHelper>("ModelHandleHelper")
                                        .Add("obj", &ModelHandleHelper::obj, "The model");
    return table;
}

// The first event after a drag begins only records the position, so the model doesn't jump. Moving
// from x 100 to 110 turns it by -10 degrees about y.
void ModelHandleHelper::OnDrag(const PointerEvent& event)
{
    if (oldPosition && obj)
        TurnInWorld(*obj, {0, oldPosition->x - event.position.x, 0});
    oldPosition = event.position;
}

}
