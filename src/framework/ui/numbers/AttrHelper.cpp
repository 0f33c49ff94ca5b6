/*
 * Shows one attribute of the bound object after converting it. The raw text is compared with the
 * last one, replaced by the placeholder if empty, converted, put into the optional template, and
 * then sent to the linked text node or else to the own label.
 */
#include "framework/ui/numbers/AttrHelper.h"

#include "engine/base/text/Text.h"
#include "engine/view/ui/graphics/Label.h"
#include "framework/core/texts/StringTools.h"
#include "framework/ui/texts/TextHelper.h"

#include <algorithm>

namespace Qel {

// The numbers repeat the values of Handle, so a change to one must be made in both.
std::span<const EnumName> NamesOf(AttrHelper::Handle)
{
    static constexpr EnumName names[] = {
        {0, "None"}, {1, "RateToSpeed"}, {2, "TimeToSpeed"}, {3, "ReplaceValue"}};
    return names;
}

const FieldTable& AttrHelper::ReplaceValueItem::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ReplaceValueItem>("ReplaceValueItem")
            .Add("value", &ReplaceValueItem::value, "The text stands for values up to this one")
            .Add("text", &ReplaceValueItem::text, "What is shown");
    return table;
}

const FieldTable& AttrHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<AttrHelper>("AttrHelper")
            .Base<NodeHelper>()
            .Add("handle", &AttrHelper::handle, "How the value is converted")
            .Add("attrKey", &AttrHelper::attrKey, "The attribute")
            .Add("customAttrKey", &AttrHelper::customAttrKey, "The attribute in place of attrKey")
            .Add("placeholder", &AttrHelper::placeholder, "Stands for a missing value")
            .Add("format", &AttrHelper::format, "Template with the value as {0}")
            .Add("list", &AttrHelper::list, "For ReplaceValue: texts by value, in ascending order")
            .Add("TextHelper", &AttrHelper::TextHelper, "The node that gets the text; else the own label");
    return table;
}

void AttrHelper::BindObject(const Json& object)
{
    std::string value = object[customAttrKey.empty() ? attrKey : customAttrKey].ToText();
    // The comparison is on the raw text, before conversion. Since bound starts without a value,
    // even an empty first text gets through and shows the placeholder.
    if (bound == value)
        return;
    bound = value;
    // The placeholder is converted like a real value, so for ReplaceValue it picks a text from the
    // list.
    std::string text = Convert(value.empty() ? placeholder : value);
    if (!format.empty())
        text = ::Format(format, text);
    if (TextHelper)
        TextHelper->SetValue(std::string_view(text));
    else
        label.Get(*this).SetText(text);
}

std::string AttrHelper::Convert(const std::string& text) const
{
    if (handle == Handle::TimeToSpeed)
    {
        constexpr double minute = 60'000;
        const double time = StringTools::ToDouble(text);
        // 500 milliseconds give 60000 / 500 = 120 times a minute. Zero is answered apart because
        // it can't be a divisor.
        return time == 0 ? "0" : ::Text::FromNumber(minute / time);
    }
    if (handle != Handle::ReplaceValue || list.empty())
        return text;
    const double value = StringTools::ToDouble(text);
    // The first item that is not below the value wins, hence the ascending order. With items at 10
    // and 20, 15 takes the text of 20, and 25 falls back to the last item, again that of 20.
    const auto found = std::ranges::find_if(list, [value](const auto& item) { return item.value >= value; });
    return found == list.end() ? list.back().text : found->text;
}

}
