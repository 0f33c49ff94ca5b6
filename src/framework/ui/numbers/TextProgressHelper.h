#pragma once

#include "engine/base/maths/Color.h"
#include "framework/ui/Beside.h"
#include "framework/ui/NodeHelper.h"

class Label;

namespace Qel {

// A value and its limit, "3/5"; what is over the limit shows as the limit in a colour of its own.
class TextProgressHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

protected:
    BindDataType bindDataType() const override { return BindDataType::All; }
    void BindObject(const Json& object) override;

private:
    SelectKey maxKey;
    Color color;
    Color maxColor;

    Beside<::Label> label;
};

}
