/*
 * Turns press, release and drag into Down, Up and Move, each through Report, which asks the flag
 * that the bound value sets.
 */
#pragma once

#include "engine/view/ui/PointerHandler.h"
#include "framework/ui/NodeHelper.h"

namespace Qel {

// Reports presses, releases and moves while its value is true.
class ActionHelper : public NodeHelper, public PointerHandler
{
public:
    static const FieldTable& Fields();

    int Takes() const override { return Press | Drag; }
    void OnPress(const PointerEvent&) override { Report(UIEvent::Down); }
    void OnRelease(const PointerEvent&) override { Report(UIEvent::Up); }
    void OnDrag(const PointerEvent& event) override;

protected:
    BindDataType bindDataType() const override { return BindDataType::Bool; }
    void BindBool(bool value) override { allow = value != invert; }

private:
    void Report(UIEvent event);

    bool invert = false;

    // False until a value is bound, so nothing is reported before that, even with invert.
    bool allow = false;
};

}
