#pragma once

#include "framework/ui/Beside.h"
#include "framework/ui/NodeHelper.h"

#include <optional>

class Label;

namespace Qel {

class TextHelper;

// One attribute of an object, converted for reading.
class AttrHelper : public NodeHelper
{
public:
    enum class Handle : int32_t
    {
        None = 0,
        RateToSpeed = 1,  // as it stands
        TimeToSpeed = 2,  // milliseconds to times a minute
        ReplaceValue = 3, // a text for each range of values
    };
    struct ReplaceValueItem
    {
        static const FieldTable& Fields();

        int32_t value = 0;
        std::string text;
    };

    static const FieldTable& Fields();

protected:
    BindDataType bindDataType() const override { return BindDataType::Object; }
    void BindObject(const Json& object) override;

private:
    std::string Convert(const std::string& text) const;

    Handle handle = Handle::None;
    std::string attrKey;
    std::string customAttrKey;
    std::string placeholder = "0";
    std::string format;
    std::vector<ReplaceValueItem> list;
    Ref<Qel::TextHelper> TextHelper;

    std::optional<std::string> bound;
    Beside<::Label> label;
};
std::span<const EnumName> NamesOf(AttrHelper::Handle);

}
