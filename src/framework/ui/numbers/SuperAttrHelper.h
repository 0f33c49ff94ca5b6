#pragma once

#include "engine/base/maths/Color.h"
#include "framework/ui/Beside.h"
#include "framework/ui/NodeHelper.h"

class Label;

namespace Qel {

// An attribute with what changed it: the original value, the change and the present value.
class SuperAttrHelper : public NodeHelper
{
public:
    enum class Handle : int32_t
    {
        None = 0,
        RateToSpeed = 1, // as it stands
        TimeToSpeed = 2  // milliseconds to times a minute, in whole numbers
    };

    static const FieldTable& Fields();

    void SetColor(Color color);

protected:
    BindDataType bindDataType() const override { return BindDataType::All; }
    void BindObject(const Json& object) override;

private:
    Handle handle = Handle::None;
    std::string attrKey;
    SelectKey attrDataKey;
    SelectKey originalAttrDataKey;
    std::string originalFormat;
    std::string changeFormat;

    Beside<::Label> label;
};
std::span<const EnumName> NamesOf(SuperAttrHelper::Handle);

}
