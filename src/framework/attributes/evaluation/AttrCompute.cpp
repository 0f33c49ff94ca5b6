/*
 * Carries out one arithmetic step of a rule: a variable's old value and an operand go in, its new
 * value comes out. Compute changes no field, so the caller stores the result. The random actions
 * draw from the generator they are given, which ties their outcome to its state and to the order
 * of the draws.
 */
#include "framework/attributes/evaluation/AttrCompute.h"

#include "engine/base/maths/Random.h"
#include "engine/base/maths/Rounding.h"
#include "engine/base/text/Format.h"
#include "framework/core/geometry/MathTools.h"
#include "framework/core/tables/RowReader.h"

namespace Qel {

namespace {

// The product is cut to 32 bits before the division, which then drops the fraction towards zero.
// 200 at 115 percent gives 23000 / 100 = 230; -5 at 50 percent gives -250 / 100 = -2.
int32_t Percent(int32_t value, int64_t percent)
{
    return WrapInt32(value * percent) / 100;
}

int32_t Draw(SeededRandom& random, int64_t below)
{
    // The bound arrives in 64 bits so that one too large is refused here instead of being cut by
    // the cast.
    if (below < 0 || below > INT32_MAX)
        throw DataError(Format("no random number is in 0 to {0}", below));
    return random.Next(static_cast<int32_t>(below));
}

}

std::span<const EnumName> NamesOf(AttrComputeAction)
{
    // Static, because the returned span points into it. The numbers must match those of the enum.
    static constexpr EnumName names[] = {{0, "Add"},
                                         {1, "Subtract"},
                                         {2, "Multiply"},
                                         {3, "Divide"},
                                         {4, "AddPercent"},
                                         {5, "SubtractPercent"},
                                         {6, "Percent"},
                                         {7, "Min"},
                                         {8, "Max"},
                                         {9, "Equal"},
                                         {10, "AddRandomPercent"},
                                         {11, "SubtractRandomPercent"},
                                         {12, "RandomPercent"},
                                         {13, "Lerp"}};
    return names;
}

AttrCompute::AttrCompute(const Value& cells)
{
    RowReader row(cells);
    index = row.Byte("index");
    action = static_cast<AttrComputeAction>(row.ConvertedByte("action"));
    target = row.ConvertedByte("target");
    value = row.Integer("value");
}

int32_t AttrCompute::Compute(int32_t source, int32_t other, SeededRandom& random) const
{
    using enum AttrComputeAction;
    // Sums, products and quotients of two 32-bit numbers fit in 64 bits, so nothing overflows
    // before the result is wrapped.
    const int64_t s = source;
    const int64_t o = other;
    switch (action)
    {
    case Add:
        return WrapInt32(s + o);
    case Subtract:
        return WrapInt32(s - o);
    case Multiply:
        return WrapInt32(s * o);
    case Divide:
        // Division by zero gives 0 instead of failing. The smallest integer divided by -1 wraps
        // back to itself.
        return o == 0 ? 0 : WrapInt32(s / o);
    case AddPercent:
        // The qualification is needed: inside this method Percent alone is the enum member.
        return Qel::Percent(source, o + 100);
    case SubtractPercent:
        return Qel::Percent(source, 100 - o);
    case Percent:
        return Qel::Percent(source, o);
    case Min:
        return std::min(source, other);
    case Max:
        return std::max(source, other);
    case Equal:
        return other;
    case AddRandomPercent:
        return Qel::Percent(source, Draw(random, o) + 100);
    case SubtractRandomPercent:
        return Qel::Percent(source, 100 - Draw(random, o));
    case RandomPercent:
        // Shifts the draw so that it spreads around 100 percent. With an operand of 20, a draw of
        // 3 means 3 - 20 + 100 = 83 percent, which makes 166 out of 200.
        return Qel::Percent(source, Draw(random, 2 * o) - o + 100);
    case Lerp:
    {
        const float share = static_cast<float>(random.Next(1, 100)) / 100;
        const float result = MathTools::Lerp(static_cast<float>(source), static_cast<float>(other), share);
        return TruncToInt32(RoundEven(result));
    }
    }
    // Reached by an action code outside the enum; the variable then keeps its value.
    return source;
}

std::string AttrCompute::ToString() const
{
    return Format("AttrCompute: index->{0} action->{1} target->{2} value->{3}", index, action, target, value);
}

Value AttrCompute::ToObject() const
{
    return ValueArray{index, static_cast<uint8_t>(action), value};
}

}
