/*
 * Turns mouse, wheel and touches into one frame's pan, zoom and edge push in the shared
 * SystemInput. OnLateUpdate first lets a released pan glide on, then writes wheel and push afresh,
 * then reads mouse and touches, so a later source overwrites an earlier one. Pan publishes a
 * movement and also feeds it to the glide that GlideOn plays out.
 */
#include "framework/ui/sticks/ScreenHandleHelper.h"

#include "engine/view/input/Input.h"
#include "framework/core/messages/SystemInput.h"

namespace Qel {

namespace {

void PublishPan(Vec2f movement)
{
    SystemInput::Get().sx = movement.x;
    SystemInput::Get().sy = movement.y;
}

void PublishEdgePush(std::optional<Vec2f> push)
{
    SystemInput& input = SystemInput::Get();
    input.sb = push.has_value();
    input.bx = push ? push->x : 0;
    input.by = push ? push->y : 0;
}

}

const FieldTable& ScreenHandleHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ScreenHandleHelper>("ScreenHandleHelper")
            .Base<AllowHelper>()
            .Add("mouseIndex", &ScreenHandleHelper::mouseIndex, "The mouse button that pans")
            .Add("boundarySpeed", &ScreenHandleHelper::boundarySpeed, "Strength of the push at the edges")
            .Add("pre", &ScreenHandleHelper::pre, "The higher, the less a glide slows down");
    return table;
}

void ScreenHandleHelper::OnLateUpdate()
{
    if (!allow)
        return;
    if (moving && !Input::IsButtonHeld(mouseIndex) && Input::TouchCount() == 0)
        GlideOn();
    SystemInput::Get().si = Input::MouseScroll().y;
    PublishEdgePush({});
    ReadMouse();
    ReadTouches();
}

void ScreenHandleHelper::GlideOn()
{
    // Published directly and not through Pan, which would feed the glide its own steps.
    if (!glide.IsOver())
        return PublishPan(glide.Step(pre));
    SetMoving(false);
    Emit(UIEvent::End);
}

void ScreenHandleHelper::ReadMouse()
{
    if (Input::IsButtonDown(mouseIndex))
    {
        SetMoving(true);
        Pan({});
        // Without this, the first movement would span the way from where the last drag ended to
        // this press.
        oldPosition.reset();
        Emit(UIEvent::Start);
    }
    if (!moving || !Input::IsButtonHeld(mouseIndex))
        return;
    if (oldPosition)
        Pan(Input::MousePosition() - *oldPosition);
    oldPosition = Input::MousePosition();
}

void ScreenHandleHelper::ReadTouches()
{
    if (Input::TouchCount() == 0)
        return;
    const Input::Touch first = Input::GetTouch(0);
    // A second finger ends the pan, so lifting both at once starts no glide.
    SetMoving(Input::TouchCount() == 1);
    if (first.phase == Input::Phase::Began)
        Emit(UIEvent::Start);
    if (Input::TouchCount() > 1)
    {
        SystemInput::Get().si = pinch.Step();
        return;
    }
    Pan(first.delta * 0.5f);
    if (first.phase != Input::Phase::Ended && first.phase != Input::Phase::Cancelled)
        PushAtEdge(first.position);
}

void ScreenHandleHelper::PushAtEdge(Vec2f point) const
{
    const SystemInput& input = SystemInput::Get();
    const auto isWithin = [point](Vec2f low, Vec2f high) {
        return point.x >= low.x && point.y >= low.y && point.x <= high.x && point.y <= high.y;
    };
    // Applies between the inner box and the edge of the screen. With a centre of (500, 250), a
    // point at (950, 250) gives the direction (-1, 0), times boundarySpeed.
    if (isWithin({}, input.screenSize) && !isWithin(input.screenMin, input.screenMax))
        PublishEdgePush(Normalised(input.screenCenter - point) * boundarySpeed);
}

void ScreenHandleHelper::SetMoving(bool value)
{
    moving = SystemInput::Get().sm = value;
}

void ScreenHandleHelper::Pan(Vec2f movement)
{
    glide.Push(movement);
    PublishPan(movement);
}

// OnLateUpdate writes nothing while allow is off, so without this the last values would stay in
// SystemInput. No End is reported.
void ScreenHandleHelper::Clear()
{
    SetMoving(false);
    PublishPan({});
    PublishEdgePush({});
    SystemInput::Get().si = 0;
}

}
