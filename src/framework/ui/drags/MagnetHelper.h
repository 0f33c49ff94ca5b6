#pragma once

#include "framework/ui/NodeHelper.h"

namespace Qel {

// A place that can attract what is dragged, while its value is true.
class MagnetHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    bool IsAllowed() const { return allow; }

protected:
    BindDataType bindDataType() const override { return BindDataType::Bool; }
    void BindBool(bool value) override { allow = value != invert; }

private:
    bool invert = false;

    bool allow = false;
};

}
