/*
 * Turns a bound value of each kind into one verdict, which Decide passes to the virtual Show or
 * Hide. Numbers and list sizes are compared with judgeValue, texts with judgeValue or the key, and
 * objects by whether they have members. The timed judgements compare whole numbers and doubles
 * with the clock.
 */
#include "framework/ui/conditions/CompareHelper.h"

#include "engine/base/maths/Rounding.h"
#include "framework/core/LogTools.h"
#include "framework/core/texts/StringTools.h"

namespace Qel {

const FieldTable& CompareHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<CompareHelper>("CompareHelper")
            .Base<NodeHelper>()
            .Add("dataType", &CompareHelper::dataType, "The kind of the value")
            .Add("judge", &CompareHelper::judge, "The comparison")
            .Add("withKey", &CompareHelper::withKey, "Compare texts with the node's key")
            .Add("judgeValue", &CompareHelper::judgeValue, "What the value is compared with");
    return table;
}

void CompareHelper::Decide(bool holds)
{
    if (holds)
        Show();
    else
        Hide();
}

void CompareHelper::DecideNumber(double value, int32_t other, bool holds)
{
    if (debug)
        LogTools::Log("{0} {1} {2}", value, other, holds);
    Decide(holds);
}

void CompareHelper::BindText(std::string_view text)
{
    // An ordering or timed judgement is false for texts and so hides.
    Decide(JudgeEqual<std::string_view>(judge, text, withKey ? key : judgeValue));
}

void CompareHelper::BindFloat(float value)
{
    // With nothing to compare with, neither Show nor Hide is called and the last look stays.
    if (!judgeValue.empty())
        Decide(Judge(judge, value, StringTools::ToFloat(judgeValue)));
}

void CompareHelper::BindInt(int32_t value)
{
    // Tested before judgeValue, which timed judgements do not need.
    if (IsTimed(judge))
        DecideNumber(value, 0, JudgeTime(judge, value));
    else if (!judgeValue.empty())
    {
        const int32_t other = StringTools::ToInt(judgeValue);
        DecideNumber(value, other, Judge(judge, value, other));
    }
}

void CompareHelper::BindDouble(double value)
{
    // A double holds milliseconds here, while BindInt takes seconds: 1700000000000 becomes
    // 1700000000.
    if (IsTimed(judge))
        DecideNumber(value, 0, JudgeTime(judge, TruncToInt32(RoundEven(value / 1000))));
    else if (!judgeValue.empty())
    {
        const int32_t other = StringTools::ToInt(judgeValue);
        DecideNumber(value, other, Judge(judge, value, double(other)));
    }
}

void CompareHelper::BindList(const Json& array)
{
    if (!judgeValue.empty())
        Decide(Judge(judge, int64_t(array.Count()), int64_t(StringTools::ToInt(judgeValue))));
}

void CompareHelper::BindObject(const Json& object)
{
    // Equal shows for an object with members, UnEqual for an empty one.
    Decide(JudgeEqual(judge, object.Count() > 0, true));
}

}
