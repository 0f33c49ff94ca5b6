#pragma once

#include "engine/base/Signal.h"
#include "engine/view/ui/Control.h"

class Button final : public Control
{
public:
    static const FieldTable& Fields();

    Signal<> clicked;

    void OnClick(const PointerEvent&) override;
};
