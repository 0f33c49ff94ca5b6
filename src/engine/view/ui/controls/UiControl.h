#pragma once

#include "engine/tree/Component.h"
#include "engine/view/ui/PointerHandler.h"
#include "engine/view/ui/controls/States.h"

class FieldTable;

// What buttons, toggles, sliders and fields have in common: they can be switched off and chosen, and tell the
// States beside them how they stand. Without States nothing on screen changes.
class UiControl : public Component, public PointerHandler
{
public:
    static const FieldTable& Fields();

    bool IsInteractable() const { return interactable; }
    void SetInteractable(bool value);
    void SetSelected(bool value);
    ControlState State() const;
    // A click closes what it belongs to. Escape clicks the topmost of these, see BackKey.
    virtual bool IsBack() const { return false; }

    int Takes() const override { return Press | Click | Hover; }
    void OnPress(const PointerEvent&) override;
    void OnRelease(const PointerEvent&) override;
    void OnHover(bool isOver) override;
    void OnEnable() override { ShowState(); }

protected:
    void ShowState();

private:
    bool interactable = true;
    bool selected = false;
    bool isHeld = false;
    bool isOver = false;
};
