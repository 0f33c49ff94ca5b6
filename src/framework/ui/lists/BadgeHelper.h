#pragma once

#include "framework/ui/NodeHelper.h"

class Label;

namespace Qel {

// A count that is there only while it is not 0.
class BadgeHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

protected:
    BindDataType bindDataType() const override { return BindDataType::Int; }
    void BindInt(int32_t value) override;

private:
    Ref<::Label> Text;
};

}
