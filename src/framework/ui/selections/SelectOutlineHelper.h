#pragma once

#include "framework/ui/NodeHelper.h"

class Outline;

namespace Qel {

// Shows an outline while its value is true.
class SelectOutlineHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

protected:
    BindDataType bindDataType() const override { return BindDataType::Bool; }
    void BindBool(bool value) override;

private:
    Ref<::Outline> outline;
};

}
