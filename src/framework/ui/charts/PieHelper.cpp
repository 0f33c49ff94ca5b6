/*
 * Turns a bound array into pie slices and legend texts. BindList sums the values first, then walks
 * the array with a running start share, so that each slice begins where the one before it ended.
 * For each slice, handle looks up the colour by id and writes the legend, and PieItemHelper::Init
 * turns the shares into fill, rotation and label position.
 */
#include "framework/ui/charts/PieHelper.h"

#include "engine/base/maths/Random.h"
#include "engine/base/maths/Rounding.h"
#include "engine/view/ui/graphics/Image.h"
#include "engine/view/ui/graphics/Label.h"
#include "framework/core/geometry/MathTools.h"

#include <algorithm>
#include <cmath>

namespace Qel {

const FieldTable& PieItemHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<PieItemHelper>("PieItemHelper")
            .Add("bg", &PieItemHelper::bg, "The image that is filled clockwise")
            .Add("line", &PieItemHelper::line, "Turned to the middle of the slice")
            .Add("text", &PieItemHelper::text, "Shows the percentage")
            .Add("radio", &PieItemHelper::radio, "Its distance from the centre");
    return table;
}

void PieItemHelper::Init(float share, float startShare, Color color)
{
    // A slice of share 0.75 that starts at 0.25 has its middle at 0.625, which is 225 degrees.
    const float middle = GetAngle(startShare + share / 2);
    if (bg)
    {
        bg->SetFill(share);
        bg->SetColor(color);
        // Negated because a positive angle turns counter-clockwise, while the shares run
        // clockwise.
        bg->Object().SetLocalRotation(FromEuler({0, 0, -GetAngle(startShare)}));
    }
    if (line)
        line->SetLocalRotation(FromEuler({0, 0, -middle}));
    if (!text)
        return;
    const double radians = MathTools::Radians(middle);
    // Sine gives x and cosine gives y, because the angle counts from the top: 0 degrees is
    // straight up, 90 degrees is to the right.
    text->Object().SetLocalPosition({radio * float(std::sin(radians)), radio * float(std::cos(radians)), 0});
    // The fraction is cut off, so three equal slices show 33% each and the texts need not add up
    // to 100.
    text->SetText(::Format("{0}%", TruncToInt32(double(share * 100))));
}

const FieldTable& PieHelper::PieColorItem::Fields()
{
    static const FieldTable table =
        FieldTable::Of<PieHelper::PieColorItem>("PieColorItem")
            .Add("id", &PieHelper::PieColorItem::id, "The elements that it stands for")
            .Add("color", &PieHelper::PieColorItem::color, "Colour of their slice")
            .Add("text", &PieHelper::PieColorItem::text, "Shows their value");
    return table;
}

const FieldTable& PieHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<PieHelper>("PieHelper")
            .Base<NodeHelper>()
            .Add("item", &PieHelper::item, "Copied for each slice; it has a PieItemHelper")
            .Add("content", &PieHelper::content, "Where the slices go; else the own object")
            .Add("cList", &PieHelper::cList, "The legend")
            .Add("valueKey", &PieHelper::valueKey, "Member that holds an element's value")
            .Add("idKey", &PieHelper::idKey, "Member that holds its id");
    return table;
}

Color PieHelper::handle(std::string_view id, float value)
{
    // The first entry with the id wins. Its text is replaced, not added to, so of several elements
    // with one id the last value stays in the legend.
    const auto entry = std::ranges::find(cList, id, &PieColorItem::id);
    if (entry == cList.end())
        return {0, 0, 0, 1};
    if (entry->text)
        entry->text->SetText(::Format("{0}", value));
    return entry->color;
}

void PieHelper::BindList(const Json& array)
{
    if (!needed.Get(*this, item, "item"))
        return;
    int64_t sum = 0;
    for (size_t i = 0; i < array.Count(); i++)
        sum += array[i][valueKey].ToInt();
    // Reset before the slices are made, so an entry whose id is not in the new array shows 0 and
    // not its old value.
    for (const PieColorItem& entry : cList)
        if (entry.text)
            entry.text->SetText("0");

    // Counted apart from i, because elements of value 0 take no slice and must leave no gap among
    // the copies.
    size_t shown = 0;
    float start = 0;
    // The test of sum guards the division below; with a sum of 0 no slice is shown.
    for (size_t i = 0; i < array.Count() && sum > 0; i++)
    {
        const float value = array[i][valueKey].ToFloat();
        if (value == 0)
            continue;
        // Values 1, 0 and 3 give shares 0.25 and 0.75, starting at 0 and 0.25.
        const float share = value / float(sum);
        if (auto* slice = slices.Show(shown++, *item, content ? *content : Object()).Find<PieItemHelper>())
            slice->Init(share, start, handle(array[i][idKey].ToText(), value));
        start += share;
    }
    slices.HideFrom(shown);
}

void PieHelper::Make()
{
    SeededRandom random(100);
    const Json sample = Json::Array();
    for (int32_t count = random.Next(1, 5); count > 0; count--)
        sample.Append(Json::Object({{idKey, "1"}, {valueKey, random.Next(100)}}));
    SetValue(JsonArray{sample});
}

}
