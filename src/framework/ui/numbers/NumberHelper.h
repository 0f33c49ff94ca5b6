#pragma once

#include "engine/base/maths/Color.h"
#include "framework/ui/Beside.h"
#include "framework/ui/NodeHelper.h"

class Label;

namespace Qel {

// A number with a placeholder below its least value and "99+" above its greatest. What the label says at
// first stands for 0.
class NumberHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    void SetData(const Json& object) override;
    void Enabled();
    void Disabled();

protected:
    BindDataType bindDataType() const override { return BindDataType::Int; }
    void BindInt(int32_t value) override;

private:
    Color disableColor = {255, 255, 255, 0.4f};
    Color originColor = {255, 255, 255, 1};
    std::string placeholder;
    int32_t min = 0;
    int32_t max = 0;
    SelectKey disabledKey;

    int32_t shown = 0;
    Beside<::Label> label;
};

}
