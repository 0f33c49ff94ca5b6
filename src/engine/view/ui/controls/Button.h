#pragma once

#include "engine/base/calls/Signal.h"
#include "engine/view/ui/controls/UiControl.h"

#include <string>

// Calls its handlers, and the method that content names for it.
class Button final : public UiControl
{
public:
    static const FieldTable& Fields();

    Signal<> clicked;
    bool IsBack() const override { return isBack; }

    void OnClick(const PointerEvent&) override;

private:
    Ref<SceneObject> receiver;
    std::string method;
    bool isBack = false;
};
