#pragma once

#include "engine/base/Signal.h"
#include "engine/view/ui/Control.h"

#include <string>

// Calls its handlers, and the method that content names for it.
class Button final : public Control
{
public:
    static const FieldTable& Fields();

    Signal<> clicked;

    void OnClick(const PointerEvent&) override;

private:
    Ref<SceneObject> receiver;
    std::string method;
};
