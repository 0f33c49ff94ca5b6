/*
 * Turns held sticks, keys and mouse buttons into the hooks of MobileGameUISpace. Each stick
 * carries a running flag from frame to frame, and StepStick compares it with the new state to
 * choose between entering, reporting and leaving. By default the left and right hooks pass on to
 * the control, and do nothing while none is set. ReadDesktop feeds the same hooks from the
 * keyboard and the mouse.
 */
#include "engine/view/input/Input.h"
#include "framework/startup/scenes/MobileGameUISpace.h"

namespace Qel {

void MobileGameUISpace::EndPlay()
{
    // Set first, so no values are reported while the sticks are let go; a stick that isn't running
    // gets no exit call.
    disabled = true;
    for (Stick* stick : {&left, &right, &screen})
        StepStick(*stick, false, 0, 0);
}

void MobileGameUISpace::StepStick(Stick& stick, bool isHeld, float h, float v)
{
    // The exchange stores the new state and yields the old one, so a stick held for two frames and
    // then released gets enter, nothing, exit. The member pointers still call a subclass's
    // override.
    if (std::exchange(stick.running, isHeld) != isHeld)
        (this->*(isHeld ? stick.enter : stick.exit))();
    if (isHeld)
        Report(stick, h, v);
}

void MobileGameUISpace::Report(const Stick& stick, float h, float v)
{
    if (!disabled)
        (this->*stick.report)(GetAngle(h, v), h, v);
}

void MobileGameUISpace::LeftRockerEnter()
{
    if (control)
        control->LeftRockerEnter();
}

void MobileGameUISpace::LeftRocker(float angle, float h, float v)
{
    if (control)
        control->LeftRocker(angle, h, v);
}

void MobileGameUISpace::LeftRockerExit()
{
    if (control)
        control->LeftRockerExit();
}

void MobileGameUISpace::RightRockerEnter()
{
    if (control)
        control->RightRockerEnter();
}

void MobileGameUISpace::RightRocker(float angle, float h, float v)
{
    if (control)
        control->RightRocker(angle, h, v);
}

void MobileGameUISpace::RightRockerExit()
{
    if (control)
        control->RightRockerExit();
}

void MobileGameUISpace::ReadKeyboardStick()
{
    const auto axis = [](char more, char less) {
        // The first key wins when both are held: D with A gives 1, not 0.
        return Input::IsKeyHeld(Key(more)) ? 1.0f : Input::IsKeyHeld(Key(less)) ? -1.0f : 0.0f;
    };
    const float h = axis('d', 'a');
    const float v = axis('w', 's');
    if (h == 0 && v == 0)
        return StepStick(left, false, 0, 0);
    Report(left, h, v);
    if (!std::exchange(left.running, true))
        LeftRockerEnter();
}

void MobileGameUISpace::ReadMouseStick()
{
    const Vec2f half = {float(Screen::Size().x / 2), float(Screen::Size().y / 2)};
    const Vec2f offset = Input::MousePosition() - half;
    // Scaled by half the screen, so the edge is 1: on 1920 x 1080, 480 pixels beside the centre
    // give 480 / 960 = 0.5. The exact centre has no direction and isn't reported, and a screen
    // without size would divide by zero.
    if (half.x > 0 && half.y > 0 && !Identical(offset, {}))
        Report(right, offset.x / half.x, offset.y / half.y);
    if (Input::IsButtonDown(0) || Input::IsButtonDown(1))
        RightRockerEnter();
    if (Input::IsButtonUp(0) || Input::IsButtonUp(1))
        RightRockerExit();
}

void MobileGameUISpace::ReadDesktop()
{
    if (leftRocker)
        ReadKeyboardStick();
    if (rightRocker)
        ReadMouseStick();
    SystemInput& input = SystemInput::Get();
    input.cp = Input::MousePosition();
    // Asked only in the frame a button goes down, so the answer stays the same for the rest of the
    // press, wherever the pointer moves.
    if (Input::IsButtonDown(0) || Input::IsButtonDown(1))
        input.rUI = CheckRUI(input.cp);

    const auto phaseOf = [](int button) {
        if (Input::IsButtonDown(button))
            return PressPhase::Down;
        if (Input::IsButtonUp(button))
            return PressPhase::Up;
        return Input::IsButtonHeld(button) ? PressPhase::Held : PressPhase::None;
    };
    if (screenClick && screenTouch && Input::IsButtonDown(0))
        ScreenTouch(input.cp.x, input.cp.y);
    if (screenClick && StepClick(phaseOf(0)))
        ScreenClick(input.cp.x, input.cp.y);
    if (screenClick && StepClick(phaseOf(1)))
        ScreenRightClick(input.cp.x, input.cp.y);
    if (screenDrag)
        StepDrag(phaseOf(0), true);
}

}
