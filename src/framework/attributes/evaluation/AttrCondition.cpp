/*
 * Decides whether one value passes one test of a rule. The caller fetches the tested value
 * according to the target and index; Compute then compares it with the constant in the condition
 * or with a variable of the run. It changes nothing and draws no random numbers.
 */
#include "framework/attributes/evaluation/AttrCondition.h"

#include "framework/attributes/evaluation/RuleSlots.h"
#include "framework/core/tables/RowReader.h"

namespace Qel {

namespace {

// Zero is a multiple of everything, but only zero is a multiple of zero. The sign doesn't matter:
// -6 passes for 3, while 7 leaves a remainder of 1 and fails.
bool IsMultiple(int32_t value, int32_t of)
{
    // The smallest integer divided by -1 does not fit.
    return of == 0 ? value == 0 : of == -1 || value % of == 0;
}

}

std::span<const EnumName> NamesOf(AttrConditionCompute)
{
    static constexpr EnumName names[] = {{0, "EQUAL"},
                                         {1, "GREATER"},
                                         {2, "LESS"},
                                         {3, "GREATER_EQUAL"},
                                         {4, "LESS_EQUAL"},
                                         {5, "MULTIPLE"},
                                         {6, "EQUAL_VAR"},
                                         {7, "GREATER_VAR"},
                                         {8, "LESS_VAR"},
                                         {9, "GREATER_EQUAL_VAR"},
                                         {10, "LESS_EQUAL_VAR"},
                                         {11, "MULTIPLE_VAR"},
                                         {12, "NO_EQUAL_VAR"},
                                         {13, "NO_EQUAL"}};
    return names;
}

AttrCondition::AttrCondition(const Value& cells)
{
    RowReader row(cells);
    // The codes are cast without a check. An unknown comparison fails in Compute, and an unknown
    // target fails in AttrTools::Judge.
    target = static_cast<AttrConditionTarget>(row.Byte("target"));
    index = row.Byte("index");
    compute = static_cast<AttrConditionCompute>(row.Byte("compute"));
    value = row.Integer("value");
}

bool AttrCondition::Compute(std::span<const int32_t> vars, int32_t v) const
{
    using enum AttrConditionCompute;
    // Looked up only when a VAR form asks for it. In the other forms the value is a plain
    // constant, say 500, and need not be the number of any variable.
    const auto var = [&] { return RuleSlot("variable", vars, value); };
    switch (compute)
    {
    case EQUAL:
        return v == value;
    case GREATER:
        return v > value;
    case LESS:
        return v < value;
    case GREATER_EQUAL:
        return v >= value;
    case LESS_EQUAL:
        return v <= value;
    case MULTIPLE:
        return IsMultiple(v, value);
    case EQUAL_VAR:
        return v == var();
    case GREATER_VAR:
        return v > var();
    case LESS_VAR:
        return v < var();
    case GREATER_EQUAL_VAR:
        return v >= var();
    case LESS_EQUAL_VAR:
        return v <= var();
    case MULTIPLE_VAR:
        return IsMultiple(v, var());
    case NO_EQUAL_VAR:
        return v != var();
    case NO_EQUAL:
        return v != value;
    }
    return false;
}

std::string AttrCondition::ToString() const
{
    // Neither the text nor the array tells the target, so First and Second look alike in both.
    return Format("AttrCondition: index->{0} compute->{1} value->{2}", index, compute, value);
}

Value AttrCondition::ToObject() const
{
    return ValueArray{index, static_cast<uint8_t>(compute), value};
}

}
