#pragma once

#include "engine/view/ui/PointerHandler.h"
#include "framework/ui/NodeHelper.h"

namespace Qel {

class TouchItemHelper;

// Shows a marker, bound to its own data, while it is pressed.
class TouchHelper : public NodeHelper, public PointerHandler
{
public:
    static const FieldTable& Fields();

    int Takes() const override { return Press | Drag; }
    void OnPress(const PointerEvent&) override;
    void OnDrag(const PointerEvent&) override;
    void OnRelease(const PointerEvent&) override;

private:
    Ref<TouchItemHelper> touchItemHelper;
};

}
