/*
 * Turns each bound value into a verdict and passes it to the child nodes. With a data key, the
 * typed Bind methods compare the value with the node's key or with the constant of that type.
 * Without one, BindObject picks two values out of the object by path and JudgeBoth compares them
 * as dataType says. Both ways end in Tell.
 */
#include "framework/ui/conditions/JudgeHelper.h"

#include "framework/core/texts/StringTools.h"

namespace Qel {

const FieldTable& JudgeHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<JudgeHelper>("JudgeHelper")
            .Base<NodeHelper>()
            .Add("dataType", &JudgeHelper::dataType, "The kind of the values")
            .Add("judge", &JudgeHelper::judge, "The comparison")
            .Add("computeAKey", &JudgeHelper::computeAKey, "Path of the first value, without a data key")
            .Add("computeBKey", &JudgeHelper::computeBKey, "Path of the second value")
            .Add("withKey", &JudgeHelper::withKey, "Compare with the node's key")
            .Add("bString", &JudgeHelper::bString, "What texts are compared with")
            .Add("bFloat", &JudgeHelper::bFloat, "What floats are compared with")
            .Add("bBool", &JudgeHelper::bBool, "What truth values are compared with")
            .Add("bInt", &JudgeHelper::bInt, "What integers and the lengths of lists are compared with")
            .Add("bDouble", &JudgeHelper::bDouble, "What doubles are compared with");
    return table;
}

void JudgeHelper::Tell(bool verdict)
{
    // Empty slots are skipped; the other children get the same verdict.
    for (const Ref<NodeHelper>& node : child)
        if (node)
            node->SetValue(verdict);
}

bool JudgeHelper::JudgeInt(int32_t a, int32_t b) const
{
    // A timed judge looks at a alone, so b, and with it bInt or the key, has no effect then.
    return IsTimed(judge) ? JudgeTime(judge, a) : Judge(judge, a, b);
}

void JudgeHelper::BindText(std::string_view text)
{
    Tell(JudgeEqual<std::string_view>(judge, text, withKey ? key : bString));
}

void JudgeHelper::BindFloat(float value)
{
    Tell(Judge(judge, value, withKey ? StringTools::ToFloat(key) : bFloat));
}

void JudgeHelper::BindInt(int32_t value)
{
    Tell(JudgeInt(value, withKey ? StringTools::ToInt(key) : bInt));
}

void JudgeHelper::BindDouble(double value)
{
    Tell(Judge(judge, value, withKey ? StringTools::ToDouble(key) : bDouble));
}

void JudgeHelper::BindObject(const Json& object)
{
    // With a data key, the object is judged by whether it holds anything: a count of 3 compares
    // true with true, a count of 0 compares false with true. Without one, both paths must be set;
    // otherwise Tell is not called and the children keep what they had.
    if (!dataKey.IsEmpty())
        Tell(JudgeEqual(judge, object.Count() > 0, true));
    else if (!computeAKey.IsEmpty() && !computeBKey.IsEmpty())
        Tell(JudgeBoth(computeAKey.Get(object), computeBKey.Get(object)));
}

bool JudgeHelper::JudgeBoth(const Json& a, const Json& b) const
{
    switch (dataType)
    {
    case BindDataType::String:
        return JudgeEqual(judge, a.ToText(), b.ToText());
    case BindDataType::Float:
        return Judge(judge, a.ToFloat(), b.ToFloat());
    case BindDataType::Bool:
        return JudgeEqual(judge, a.ToBool(), b.ToBool());
    case BindDataType::Int:
        return JudgeInt(a.ToInt(), b.ToInt());
    case BindDataType::Double:
        return Judge(judge, a.ToNumber(), b.ToNumber());
    case BindDataType::List:
        // Lists are compared by length alone, so two lists of 3 count as equal whatever they hold.
        return JudgeInt(int32_t(a.Count()), int32_t(b.Count()));
    case BindDataType::None:
    case BindDataType::Object:
    case BindDataType::All:
        break;
    }
    // These kinds have no comparison: the verdict is false whatever the judge, and the caller
    // still tells it to the children.
    return false;
}

}
