#pragma once

#include "framework/ui/NeededSettings.h"
#include "framework/ui/NodeHelper.h"

class Rect;

namespace Qel {

// Stretches an arrow from itself to the pointer while its value is true.
class DragArrowHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    void OnUpdate() override;

protected:
    BindDataType bindDataType() const override { return BindDataType::Bool; }
    void BindBool(bool value) override;

private:
    void Refresh();

    Ref<::Rect> arrow;
    bool invert = false;

    bool allow = false;
    NeededSettings needed;
};

}
