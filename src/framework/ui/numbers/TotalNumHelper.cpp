/*
 * Writes two counts into a template picked by comparing them. BindObject reads the counts, has
 * GetTemplate choose among three templates, translates the choice if asked to, and only then fills
 * in the numbers. The label's colour is separate and changes only through SetColor.
 */
#include "framework/ui/numbers/TotalNumHelper.h"

#include "engine/view/ui/graphics/Label.h"
#include "framework/ui/texts/LocalText.h"

namespace Qel {

// The numbers must stay equal to those of CompareType.
std::span<const EnumName> NamesOf(TotalNumHelper::CompareType)
{
    static constexpr EnumName names[] = {
        {0, "None"},           {1, "Zero"},        {2, "Equal"},   {3, "UnEqual"},
        {4, "GreaterOrEqual"}, {5, "LessOrEqual"}, {6, "Greater"}, {7, "Less"}};
    return names;
}

const FieldTable& TotalNumHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<TotalNumHelper>("TotalNumHelper")
            .Base<NodeHelper>()
            .Add("numKey", &TotalNumHelper::numKey, "The object's member with the first count")
            .Add("numTotalKey", &TotalNumHelper::numTotalKey, "The object's member with the second")
            .Add("numDataKey", &TotalNumHelper::numDataKey, "Path of the first count, without attr")
            .Add("numTotalDataKey", &TotalNumHelper::numTotalDataKey, "Path of the second, without attr")
            .Add("compareType", &TotalNumHelper::compareType, "What chooses the template")
            .Add("format", &TotalNumHelper::format, "The template for None: {0} and {1} are the counts")
            .Add("successFormat", &TotalNumHelper::successFormat, "The template when the comparison holds")
            .Add("failFormat", &TotalNumHelper::failFormat, "The template when it fails")
            .Add("local", &TotalNumHelper::local, "The template is a key of the group \"language\"")
            .Add("online", &TotalNumHelper::online, "Look the template up in the current language")
            .Add("attr", &TotalNumHelper::attr, "Read the counts by member name, not by path")
            .Add("dataType", &TotalNumHelper::dataType, "Object, or All for the whole data");
    return table;
}

void TotalNumHelper::SetColor(Color color)
{
    label.Get(*this).SetColor(color);
}

// Returns a reference to one of the object's own strings, so it holds only as long as the object
// does and that string is unchanged. With GreaterOrEqual, 3 against 5 gives failFormat and 5
// against 5 gives successFormat.
const std::string& TotalNumHelper::GetTemplate(int32_t number, int32_t total) const
{
    // The return type is spelled out because a deduced one would be a copy, and the reference
    // passed on from it would dangle.
    const auto choose = [this](bool holds) -> const std::string& {
        return holds ? successFormat : failFormat;
    };
    switch (compareType)
    {
    case CompareType::None:
        break;
    // Holds for a first count other than 0 and ignores the second.
    case CompareType::Zero:
        return choose(number != 0);
    case CompareType::Equal:
        return choose(number == total);
    case CompareType::UnEqual:
        return choose(number != total);
    case CompareType::GreaterOrEqual:
        return choose(number >= total);
    case CompareType::LessOrEqual:
        return choose(number <= total);
    case CompareType::Greater:
        return choose(number > total);
    case CompareType::Less:
        return choose(number < total);
    }
    // Reached for None and for a value outside the enumeration.
    return format;
}

void TotalNumHelper::BindObject(const Json& object)
{
    // attr decides for both counts at once: either both are members of the object or both are
    // found by path.
    const int32_t number = (attr ? object[numKey] : numDataKey.Get(object)).ToInt();
    const int32_t total = (attr ? object[numTotalKey] : numTotalDataKey.Get(object)).ToInt();
    const std::string& found = GetTemplate(number, total);
    // The lookup comes before formatting, since the key is the bare template and would no longer
    // match with numbers in it. Without online the template is used as written and local has no
    // effect.
    const std::string text = online ? LookUp(found, local ? TextGroup::Language : TextGroup::InKey) : found;
    label.Get(*this).SetText(::Format(text, number, total));
}

}
