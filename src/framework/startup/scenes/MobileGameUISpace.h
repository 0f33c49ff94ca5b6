#pragma once

#include "framework/core/interfaces/GameServices.h"
#include "framework/core/messages/SystemInput.h"
#include "framework/startup/scenes/BaseUISpace.h"

#include <optional>

namespace Qel {

// The interface space of scenes that are played in. After the page's update it turns the touches, and what
// the sticks and the screen handle publish in SystemInput, into calls of the hooks below. A subclass that has
// work of its own overrides OnUpdate and calls this one first.
class MobileGameUISpace : public BaseUISpace
{
public:
    static const FieldTable& Fields();

    // Until StartPlay the sticks enter and exit, but report no values.
    void StartPlay() override { disabled = false; }
    void EndPlay() override;
    // Gets the left and the right stick.
    void SetControl(MobilePlayerControl* receiver) { control = receiver; }
    // The press has lasted too long for a click, or there is none.
    bool IsDrag() const;
    // The screen has been moved further than a finger trembles.
    bool IsMove() const;
    // Degrees clockwise from straight up, from 0 to below 360.
    static float GetAngle(float h, float v);
    // None over the interface, else All. An element on a layer other than 0 and 5 lets the gestures through.
    static RUITypte CheckRUI(Vec2f p);

    void OnUpdate() override;
    void OnFocus(bool focused) override;

    bool leftRocker = false;
    bool rightRocker = false;
    bool screenRocker = false;
    bool screenMove = false;
    bool screenSize = false;
    bool screenClick = false;
    bool screenDrag = false;
    bool screenTouch = false;

protected:
    virtual void LeftRockerEnter();
    virtual void LeftRocker(float angle, float h, float v);
    virtual void LeftRockerExit();
    virtual void RightRockerEnter();
    virtual void RightRocker(float angle, float h, float v);
    virtual void RightRockerExit();
    virtual void ScreenRockerEnter() {}
    virtual void ScreenRocker(float /*angle*/, float /*h*/, float /*v*/) {}
    virtual void ScreenRockerExit() {}
    // These get movements; all that follow get pixels of the screen.
    virtual void ScreenMoveEnter() {}
    virtual void ScreenMove(float /*x*/, float /*y*/) {}
    virtual void ScreenBoundary(float /*x*/, float /*y*/) {}
    virtual void ScreenMoveExit() {}
    // Negative when the fingers move apart.
    virtual void ScreenSize(float /*size*/) {}
    virtual void ScreenDragEnter() {}
    virtual void ScreenDrag(float /*x*/, float /*y*/) {}
    virtual void ScreenDragExit() {}
    // Every press, also on the interface.
    virtual void ScreenTouch(float /*x*/, float /*y*/) {}
    virtual void ScreenClick(float /*x*/, float /*y*/) {}
    virtual void ScreenRightClick(float /*x*/, float /*y*/) {}
    virtual void ScreenBack() {}

    // For a space that is steered with W, A, S, D and the mouse, in place of the touch reader.
    void ReadDesktop();

    Vec2f moveInfo; // summed since the move began

private:
    enum class PressPhase
    {
        None,
        Down,
        Held,
        Up
    };
    struct PressStart
    {
        // Its release still makes it a click.
        bool IsShort() const;

        double time;
        int64_t frame;
    };
    struct Stick
    {
        void (MobileGameUISpace::*enter)();
        void (MobileGameUISpace::*report)(float angle, float h, float v);
        void (MobileGameUISpace::*exit)();
        bool running = false;
    };

    void ReadTouch();
    void StepStick(Stick& stick, bool isHeld, float h, float v);
    void Report(const Stick& stick, float h, float v);
    void StepPhase();
    // True if the press ends as a click.
    bool StepClick(PressPhase press);
    void StepRightClick();
    void StepDrag(PressPhase press, bool isSingle);
    void StepMove();
    void StepZoom();
    void ReadKeyboardStick();
    void ReadMouseStick();

    Stick left = {&MobileGameUISpace::LeftRockerEnter, &MobileGameUISpace::LeftRocker,
                  &MobileGameUISpace::LeftRockerExit};
    Stick right = {&MobileGameUISpace::RightRockerEnter, &MobileGameUISpace::RightRocker,
                   &MobileGameUISpace::RightRockerExit};
    Stick screen = {&MobileGameUISpace::ScreenRockerEnter, &MobileGameUISpace::ScreenRocker,
                    &MobileGameUISpace::ScreenRockerExit};
    Ref<MobilePlayerControl> control;
    PressPhase phase = PressPhase::None;
    std::optional<PressStart> clickStart;
    std::optional<PressStart> rightClickStart;
    bool disabled = true;
    bool isDragging = false;
    bool isMoving = false;
};

}
