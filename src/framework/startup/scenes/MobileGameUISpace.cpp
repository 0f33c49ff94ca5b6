/*
 * Turns each frame's input into calls such as ScreenClick, ScreenDrag and ScreenMove. OnUpdate
 * lets the base class go first, then steps the sticks, the press phase, clicks and drags, and at
 * last pan and zoom, most of them behind a flag of their own. The values come from the shared
 * SystemInput, where StepPhase also notes whether a press began on the interface; the later steps
 * read that before they report a gesture.
 */
#include "framework/startup/scenes/MobileGameUISpace.h"

#include "engine/base/Clock.h"
#include "engine/view/input/Input.h"
#include "engine/view/ui/Pointer.h"
#include "engine/view/ui/gui/Gui.h"

#include <cmath>

namespace Qel {

namespace {

// All lets each gesture through and a single gesture lets through itself. None lets nothing
// through, since the callers ask for Click or Drag.
bool AllowsGesture(RUITypte area, RUITypte gesture)
{
    return area == gesture || area == RUITypte::All;
}

// A touch is still listed in the frame in which it ends.
size_t FingersDown()
{
    size_t count = 0;
    for (size_t i = 0; i < Input::TouchCount(); i++)
    {
        const Input::Phase phase = Input::GetTouch(i).phase;
        count += phase != Input::Phase::Ended && phase != Input::Phase::Cancelled;
    }
    return count;
}

}

const FieldTable& MobileGameUISpace::Fields()
{
    static const FieldTable table =
        FieldTable::Of<MobileGameUISpace>("MobileGameUISpace")
            .Base<BaseUISpace>()
            .Add("leftRocker", &MobileGameUISpace::leftRocker, "Read the left stick")
            .Add("rightRocker", &MobileGameUISpace::rightRocker, "Read the right stick")
            .Add("screenRocker", &MobileGameUISpace::screenRocker, "Read the screen stick")
            .Add("screenMove", &MobileGameUISpace::screenMove, "Report the screen handle's pan and edge push")
            .Add("screenSize", &MobileGameUISpace::screenSize, "Report its zoom")
            .Add("screenClick", &MobileGameUISpace::screenClick, "Report clicks and right clicks")
            .Add("screenDrag", &MobileGameUISpace::screenDrag, "Report drags")
            .Add("screenTouch", &MobileGameUISpace::screenTouch, "Report every press; needs screenClick");
    return table;
}

float MobileGameUISpace::GetAngle(float h, float v)
{
    // Zero lies along positive v and the angle grows towards positive h: (1, 0) gives 90, while
    // (-1, 0) gives -90 and so 270. With both at zero it is 0.
    const float angle = std::atan2(h, v) * 57.29578f;
    return angle < 0 ? angle + 360 : angle;
}

RUITypte MobileGameUISpace::CheckRUI(Vec2f p)
{
    // Content seldom names a layer, so what lies on a canvas without one is interface too.
    const auto isInterface = [](const Pointer::Hit& hit) { return hit.layer == 5 || hit.layer == 0; };
    return Gui::IsOver(p) || std::ranges::any_of(Pointer::Raycast(p), isInterface) ? RUITypte::None
                                                                                   : RUITypte::All;
}

bool MobileGameUISpace::IsDrag() const
{
    // Without a start the answer is true as well, as it is after StepClick has reported a click
    // and cleared it.
    return !clickStart || Clock::GameTime() > clickStart->time + double(SystemInput::Get().clickTime);
}

// On a slow machine one frame may last longer than a click.
bool MobileGameUISpace::PressStart::IsShort() const
{
    // A press in frame 100 that ends in frame 101 is short however long that took; from frame 102
    // on only the time counts.
    return Clock::GameTime() < time + double(SystemInput::Get().clickTime) ||
           Clock::FrameNumber() <= frame + 1;
}

bool MobileGameUISpace::IsMove() const
{
    // The steps are added with their signs, so a pan of 5 to the right and 5 back counts as none.
    return Length(moveInfo) > SystemInput::Get().moveDistance;
}

void MobileGameUISpace::OnFocus(bool focused)
{
    // The button may be let go while another window has the focus. With the start forgotten, a
    // later release reports no click.
    if (!focused)
        rightClickStart.reset();
}

void MobileGameUISpace::OnUpdate()
{
    // Has to go first: when the interface uses Escape it takes the key, and ReadTouch must not
    // call ScreenBack for it.
    BaseUISpace::OnUpdate();
    ReadTouch();
    if (screenMove)
        StepMove();
    if (screenSize)
        StepZoom();
}

void MobileGameUISpace::ReadTouch()
{
    const SystemInput& input = SystemInput::Get();
    if (leftRocker)
        StepStick(left, input.lo, input.lh, input.lv);
    if (rightRocker)
        StepStick(right, input.ro, input.rh, input.rv);
    if (screenRocker)
        StepStick(screen, input.so, input.sh, input.sv);
    // Runs whatever the flags say, since StepMove and StepZoom also go by the area that it notes.
    StepPhase();
    if (screenClick)
    {
        // The area is not asked here, so a press on the interface is reported too.
        if (screenTouch && phase == PressPhase::Down)
            ScreenTouch(input.cp.x, input.cp.y);
        if (StepClick(phase))
            ScreenClick(input.cp.x, input.cp.y);
        StepRightClick();
    }
    if (screenDrag)
        StepDrag(phase, FingersDown() == 1);
    if (Input::IsKeyDown(Key::Escape))
        ScreenBack();
}

// A second finger starts no new press.
void MobileGameUISpace::StepPhase()
{
    // The phase is still that of the last frame. Fingers counted as 0, 1, 2, 1, 0, 0 give None,
    // Down, Held, Held, Up, None.
    const bool wasDown = phase == PressPhase::Down || phase == PressPhase::Held;
    if (FingersDown() > 0)
        phase = wasDown ? PressPhase::Held : PressPhase::Down;
    else
        phase = wasDown ? PressPhase::Up : PressPhase::None;
    // The area is judged at the press alone, so a finger that slides from the interface onto the
    // scene still starts no gesture there.
    if (phase == PressPhase::Down)
        SystemInput::Get().rUI = CheckRUI(SystemInput::Get().cp);
}

bool MobileGameUISpace::StepClick(PressPhase press)
{
    if (!AllowsGesture(SystemInput::Get().rUI, RUITypte::Click))
        return false;
    if (press == PressPhase::Down)
        clickStart = {Clock::GameTime(), Clock::FrameNumber()};
    // A press that was too long or cancelled keeps its start until the next one, so IsDrag goes on
    // measuring from it.
    if (press != PressPhase::Up || !clickStart || !clickStart->IsShort() || SystemInput::Get().cancelled)
        return false;
    clickStart.reset();
    return true;
}

void MobileGameUISpace::StepRightClick()
{
    const Vec2f mouse = Input::MousePosition();
    // The right button has no part in the press phase, so it checks the place under the mouse
    // itself.
    if (Input::IsButtonDown(1) && CheckRUI(mouse) == RUITypte::All)
        rightClickStart = {Clock::GameTime(), Clock::FrameNumber()};
    if (!Input::IsButtonUp(1))
        return;
    // The start is cleared at each release, short or not, so that it can't serve a second one.
    if (const auto start = std::exchange(rightClickStart, {}); start && start->IsShort())
        ScreenRightClick(mouse.x, mouse.y);
}

void MobileGameUISpace::StepDrag(PressPhase press, bool isSingle)
{
    const SystemInput& input = SystemInput::Get();
    if (!AllowsGesture(input.rUI, RUITypte::Drag))
        return;
    // While the screen stick runs no drag is entered, and Held and Up report nothing without one.
    // A second finger only pauses a drag: it goes on once a single finger is left.
    if (press == PressPhase::Down && !screen.running)
    {
        ScreenDragEnter();
        isDragging = true;
    }
    else if (press == PressPhase::Held && isDragging && isSingle)
        ScreenDrag(input.cp.x, input.cp.y);
    else if (press == PressPhase::Up && std::exchange(isDragging, false))
        ScreenDragExit();
}

void MobileGameUISpace::StepMove()
{
    const SystemInput& input = SystemInput::Get();
    if (!AllowsGesture(input.rUI, RUITypte::Drag))
        return;
    if (input.sm)
    {
        if (!std::exchange(isMoving, true))
        {
            ScreenMoveEnter();
            // Cleared at the start and not at the end, so IsMove can still be asked about a pan
            // that is over.
            moveInfo = {};
        }
        moveInfo += Vec2f{input.sx, input.sy};
        ScreenMove(input.sx, input.sy);
    }
    else if (std::exchange(isMoving, false))
        ScreenMoveExit();
    if (input.bx != 0 || input.by != 0)
        ScreenBoundary(input.bx, input.by);
}

void MobileGameUISpace::StepZoom()
{
    const SystemInput& input = SystemInput::Get();
    if (input.si == 0)
        return;
    // The wheel needs no press, so what counts for it is where the mouse is now.
    const RUITypte area = Input::TouchCount() == 0 ? CheckRUI(Input::MousePosition()) : input.rUI;
    // The sign is turned on the way out: 0.2 reaches ScreenSize as -0.2.
    if (AllowsGesture(area, RUITypte::Drag))
        ScreenSize(-input.si);
}

}
