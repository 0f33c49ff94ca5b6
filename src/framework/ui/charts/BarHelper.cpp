/*
 * Turns a bound array into bars whose fills share one scale. BindList sorts a copy of the
 * elements, derives the axis step from the largest value, writes the axis labels and hands each
 * bar its fill, value and name through BarItemHelper::Init. Make reaches the same path through
 * SetValue.
 */
#include "framework/ui/charts/BarHelper.h"

#include "engine/base/maths/Random.h"
#include "engine/view/ui/graphics/Image.h"
#include "engine/view/ui/graphics/Label.h"
#include "engine/view/ui/layout/Rect.h"

#include <algorithm>

namespace Qel {

const FieldTable& BarItemHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<BarItemHelper>("BarItemHelper")
            .Add("bg", &BarItemHelper::bg, "The image that is filled")
            .Add("value", &BarItemHelper::value, "Shows the value, at the top of the bar")
            .Add("text", &BarItemHelper::text, "Shows the name")
            .Add("height", &BarItemHelper::height, "Of a full bar")
            .Add("width", &BarItemHelper::width, "Shared by all bars");
    return table;
}

void BarItemHelper::Init(float fill, int32_t amount, std::string_view name, int32_t barCount)
{
    if (bg)
    {
        bg->SetFill(fill);
        // The total width is split by integer division, so 500 over three bars gives 166 each; a
        // count of zero gives width 0 instead of a division by zero.
        bg->Object().FindOrAdd<Rect>()->SetWidth(barCount > 0 ? float(width / barCount) : 0);
    }
    if (value)
    {
        value->SetText(std::to_string(amount));
        // The position counts from the middle of the bar, hence the half height taken off: height
        // 200 and fill 0.75 give 150 - 100 = 50.
        value->Object().SetLocalPosition({0, float(height) * fill - float(height / 2), 0});
    }
    if (text)
        text->SetText(name);
}

const FieldTable& BarHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<BarHelper>("BarHelper")
            .Base<NodeHelper>()
            .Add("item", &BarHelper::item, "Copied for each bar; it has a BarItemHelper")
            .Add("content", &BarHelper::content, "Where the bars go; else the own object")
            .Add("totalList", &BarHelper::totalList, "The six labels of the axis, from the bottom")
            .Add("valueKey", &BarHelper::valueKey, "Member that holds an element's value")
            .Add("nameKey", &BarHelper::nameKey, "Member that holds its name");
    return table;
}

void BarHelper::BindList(const Json& array)
{
    if (!needed.Get(*this, item, "item"))
        return;
    std::vector<Json> sorted;
    for (size_t i = 0; i < array.Count(); i++)
        sorted.push_back(array.At(i));
    const auto valueOf = [this](const Json& element) { return element[valueKey].ToInt(); };
    // Equal values keep the order of the array.
    std::ranges::stable_sort(sorted, std::greater(), valueOf);

    const int64_t largest = sorted.empty() ? 0 : std::max(valueOf(sorted.front()), 0);
    // A fifth of the largest value, rounded up to a whole hundred: 1200 gives 1699 / 500 = 3, so a
    // step of 300, labels 300 to 1500 and a fill of 1200 / (4 * 300) = 1. An empty list or a
    // largest value below 1 gives step 0, and then each fill is 0.
    const int64_t step = (largest + 499) / 500 * 100;
    // Starts at 1, so the lowest label keeps the text it has.
    for (size_t i = 1; i < totalList.size(); i++)
        if (totalList[i])
            totalList[i]->SetText(std::to_string(step * int64_t(i)));
    for (size_t i = 0; i < sorted.size(); i++)
        if (BarItemHelper* bar = bars.Show(i, *item, content ? *content : Object()).Find<BarItemHelper>())
            bar->Init(step > 0 ? sorted[i][valueKey].ToFloat() / float(4 * step) : 0, valueOf(sorted[i]),
                      sorted[i][nameKey].ToText(), int32_t(sorted.size()));
    // A shorter list than the last one must not leave old bars standing.
    bars.HideFrom(sorted.size());
}

void BarHelper::Make()
{
    SeededRandom random(100);
    const Json sample = Json::Array();
    for (int32_t i = 0, count = random.Next(1, 5); i < count; i++)
        sample.Append(Json::Object({{valueKey, random.Next(10000)}, {nameKey, i}}));
    SetValue(JsonArray{sample});
}

}
