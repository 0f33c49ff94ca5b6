/*
 * Compares an attribute's present value with its original one and writes both, with the change
 * between them, into a template. The two values are read under the same attribute name from two
 * different paths, then converted alike.
 */
#include "framework/ui/numbers/SuperAttrHelper.h"

#include "engine/view/ui/graphics/Label.h"

namespace Qel {

std::span<const EnumName> NamesOf(SuperAttrHelper::Handle)
{
    static constexpr EnumName names[] = {{0, "None"}, {1, "RateToSpeed"}, {2, "TimeToSpeed"}};
    return names;
}

const FieldTable& SuperAttrHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<SuperAttrHelper>("SuperAttrHelper")
            .Base<NodeHelper>()
            .Add("handle", &SuperAttrHelper::handle, "How the values are converted")
            .Add("attrKey", &SuperAttrHelper::attrKey, "The attribute")
            .Add("attrDataKey", &SuperAttrHelper::attrDataKey, "Path of the present attributes")
            .Add("originalAttrDataKey", &SuperAttrHelper::originalAttrDataKey,
                 "Path of the original attributes")
            .Add("originalFormat", &SuperAttrHelper::originalFormat,
                 "Template while both are equal: {0} original, {1} change, {2} present")
            .Add("changeFormat", &SuperAttrHelper::changeFormat, "The template while they differ");
    return table;
}

void SuperAttrHelper::SetColor(Color color)
{
    label.Get(*this).SetColor(color);
}

void SuperAttrHelper::BindObject(const Json& object)
{
    const int32_t present = attrDataKey.Get(object)[attrKey].ToInt();
    const int32_t original = originalAttrDataKey.Get(object)[attrKey].ToInt();
    const auto convert = [this](int32_t value) -> int64_t {
        if (handle != Handle::TimeToSpeed)
            return value;
        // Whole seconds are the divisor: 3000 gives 3 and so 20 times a minute. Anything under
        // 1000 comes to 0 seconds and is answered with 0 instead of being divided by.
        const int32_t seconds = value / 1000;
        return seconds == 0 ? 0 : 60 / seconds;
    };
    const int64_t from = convert(original);
    const int64_t to = convert(present);
    // The raw values choose the template, so two that differ but convert alike still use
    // changeFormat, with a change of 0. For TimeToSpeed, 3000 originally and 2000 now give 20, 10
    // and 30.
    label.Get(*this).SetText(
        ::Format(present == original ? originalFormat : changeFormat, from, to - from, to));
}

}
