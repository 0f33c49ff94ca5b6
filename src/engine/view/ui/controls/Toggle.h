#pragma once

#include "engine/base/calls/Signal.h"
#include "engine/view/ui/controls/UiControl.h"

// A switch with two positions; on, it is in the selected state and shows its mark.
class Toggle final : public UiControl
{
public:
    static const FieldTable& Fields();

    bool IsOn() const { return on; }
    // Silent: only the player's changes are told.
    void SetOn(bool value);
    Signal<bool> changed;

    void OnClick(const PointerEvent&) override;
    void OnEnable() override { SetOn(on); }
    void OnFieldsSet() override { SetOn(on); }

private:
    bool on = false;
    Ref<SceneObject> mark;
};
