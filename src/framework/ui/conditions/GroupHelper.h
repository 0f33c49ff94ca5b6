/*
 * Declares a helper that passes its bound bool on to Enabled or Disabled, which can also be called
 * directly.
 */
#pragma once

#include "engine/base/maths/Color.h"
#include "framework/ui/NodeHelper.h"

class CanvasGroup;

namespace Qel {

// Makes a whole group pale while its value is false.
class GroupHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    void Enabled();
    void Disabled();

protected:
    BindDataType bindDataType() const override { return BindDataType::Bool; }
    void BindBool(bool value) override { value ? Enabled() : Disabled(); }

private:
    Ref<::CanvasGroup> group;
    // Just the alpha counts: 0.4 against 1 for the enabled state.
    Color disableColor = {255, 255, 255, 0.4f};
    Color originColor = {255, 255, 255, 1};
};

}
