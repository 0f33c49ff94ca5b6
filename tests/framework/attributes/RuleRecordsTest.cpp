/*
 * Checks the small records that rules are made of, without a manager: computations on a variable,
 * conditions, the reading of an attribute by its kind, and the parsing of whole rule rows. Random
 * numbers come from seeded generators, so the tests can say which number is drawn and also that
 * none was. Much of the value lies in the edges, such as wrapping, division by zero, unknown codes
 * and nil lists.
 */
#include "engine/base/maths/Random.h"
#include "engine/base/text/Format.h"
#include "framework/attributes/definitions/AttrEvent.h"
#include "framework/attributes/definitions/AttrGroup.h"
#include "framework/attributes/definitions/AttrInfo.h"
#include "tests/support/Rows.h"

#include <gmock/gmock.h>

using namespace Qel;

namespace {

constexpr int32_t smallest = INT32_MIN;

int32_t Compute(int action, int32_t source, int32_t other, SeededRandom& random)
{
    // The target and value cells do not matter here, since the operand is passed in directly as
    // other.
    return AttrCompute(Rows("[0, " + std::to_string(action) + ", 0, 0]")).Compute(source, other, random);
}

// A generator whose next number in [1, 100) is this one.
SeededRandom Drawing(int32_t number)
{
    // The loop has no other end, so the number must lie from 1 to 99. A new generator is returned
    // because the one tested has already spent its number.
    for (int32_t seed = 0;; seed++)
        if (SeededRandom(seed).Next(1, 100) == number)
            return SeededRandom(seed);
}

}

TEST(AttrCompute, ChangesAVariable)
{
    // Actions 4 and 5 scale by a percentage more or less and cut towards zero: 7 * 150 / 100 is
    // 10, and 10 * 70 / 100 is 7. Division by 0 gives 0, and the smallest number divided by -1
    // stays as it is. 14 is an unknown action and leaves the source alone.
    const struct
    {
        int action;
        int32_t source;
        int32_t other;
        int32_t result;
    } cases[] = {
        {0, INT32_MAX, 1, smallest},
        {1, 5, 7, -2},
        {2, 65536, 65536, 0},
        {3, 7, -2, -3},
        {3, 7, 0, 0},
        {3, smallest, -1, smallest},
        {4, 7, 50, 10},
        {4, -7, 50, -10},
        {4, 100'000'000, 100, -14'748'364}, // The product wraps before it is divided.
        {5, 10, 30, 7},
        {6, 3, 33, 0},
        {7, 3, -2, -2},
        {8, 3, -2, 3},
        {9, 3, -2, -2},
        {14, 3, -2, 3},
    };
    SeededRandom random(1);
    for (const auto& [action, source, other, result] : cases)
        EXPECT_EQ(Compute(action, source, other, random), result)
            << action << ": " << source << ", " << other;
    // Still the first number of seed 1, so none of these actions touched the generator.
    EXPECT_EQ(random.Next(), SeededRandom(1).Next()) << "a number was drawn";
}

TEST(AttrCompute, DrawsOneNumberForARandomAction)
{
    // Seed 42 draws 66, 14, 12, 52, 16 of 100.
    SeededRandom random(42);
    EXPECT_EQ(Compute(10, 1000, 100, random), 1660);
    EXPECT_EQ(Compute(11, 1000, 100, random), 860);
    // The draw covers twice the given 50 and is shifted down by it: 12 - 50 is -38 percent, which
    // leaves 620 of 1000.
    EXPECT_EQ(Compute(12, 1000, 50, random), 620);
    // A range of 0 still uses up a number, the 52, so that later draws do not depend on the
    // amount.
    Compute(10, 1000, 0, random);
    EXPECT_EQ(random.Next(100), 16);

    // A draw of 50 lands halfway between the two operands, and halves go to the even neighbour:
    // 2.5 becomes 2 and 3.5 becomes 4.
    for (const auto& [source, other, result] : {std::tuple(0, 5, 2), {0, 7, 4}, {10, 20, 15}})
    {
        SeededRandom half = Drawing(50);
        EXPECT_EQ(Compute(13, source, other, half), result);
    }
    for (const int action : {10, 11, 12})
        EXPECT_THROW(Compute(action, 1, -1, random), DataError);
    // Action 12 needs a range of twice the operand, which does not fit here.
    EXPECT_THROW(Compute(12, 1, INT32_MAX, random), DataError);
}

TEST(AttrCondition, ComparesWithAConstantOrAVariable)
{
    // By code, for 4 against 3, 4 and 5.
    const char* passes[] = {"-x-", "x--", "--x", "xx-", "-xx", "-x-", "-x-", "x--",
                            "--x", "xx-", "-xx", "-x-", "x-x", "x-x", "---"};
    for (int code = 0; code < 15; code++)
        for (int32_t i = 0; i < 3; i++)
        {
            const bool isVar = code >= 6 && code <= 12;
            const int32_t vars[] = {3, 4, 5};
            // For the variable codes the last cell is a position in vars, otherwise the number
            // itself.
            const AttrCondition condition(Rows(Format("[2, 0, {0}, {1}]", code, isVar ? i : vars[i])));
            EXPECT_EQ(condition.Compute(vars, 4), passes[code][i] == 'x') << code << " against " << vars[i];
        }
    const auto isMultiple = [](int32_t v, int32_t of) {
        return AttrCondition(Rows(Format("[2, 0, 5, {0}]", of))).Compute({}, v);
    };
    EXPECT_TRUE(isMultiple(0, 0));
    EXPECT_FALSE(isMultiple(3, 0));
    EXPECT_TRUE(isMultiple(-8, 4));
    // A plain remainder of these two would overflow in C++, so this pair needs its own path.
    EXPECT_TRUE(isMultiple(smallest, -1));
    EXPECT_THROW(AttrCondition(Rows("[2, 0, 6, 3]")).Compute(std::vector{1, 2, 3}, 1), DataError);
}

TEST(AttrInfo, ReadsAValueByItsKind)
{
    const AttrInfo isSet(Rows(R"([1, 0, "", false, false, 0])"));
    const AttrInfo chance(Rows(R"([1, 1, "", false, false, 0])"));
    const AttrInfo number(Rows(R"([1, 2, "", false, false, 0])"));
    SeededRandom random(42); // 66, 14, 12
    EXPECT_EQ(isSet.Compute(-3, random), 0);
    EXPECT_EQ(isSet.Compute(3, random), 1);
    EXPECT_EQ(number.Compute(-3, random), -3);
    EXPECT_EQ(chance.Compute(0, random), 0);
    // A chance passes when the draw is below it: 66 against 66 fails, 14 against 15 passes. The
    // chance 0 before it drew nothing, or the third number, 12, would not be left at the end.
    EXPECT_EQ(chance.Compute(66, random), 0);
    EXPECT_EQ(chance.Compute(15, random), 1);
    EXPECT_EQ(random.Next(100), 12);
}

TEST(RuleRecords, ReadNilListsAndTellWhereARowIsBroken)
{
    const AttrLogic logic(Rows("[null, null, [[1, 9, 5, 3]]]"));
    // A nil parameter list becomes an empty one, while nil conditions stay absent.
    EXPECT_TRUE(logic.param.empty() && !logic.conditionList);
    EXPECT_EQ(logic.computeList.size(), 1u);

    const AttrEventList events(Rows("[null, [[7, [1, 2]]]]"));
    EXPECT_TRUE(events.Get(0)->list.empty());
    EXPECT_EQ(events.Get(1)->list[0].param.size(), 2u);
    EXPECT_FALSE(events.Get(2) || events.Get(-1));

    try
    {
        // Needs the message and not just the type, hence the try block. The fault is the index -1
        // in the second condition of the second rule, and the text names the way down to it.
        AttrGroup(Rows("[1, 2, 2, [[null, null, null], [null, [[0, 1, 0, 5], [0, -1, 0, 5]], null]]]"));
        ADD_FAILURE();
    }
    catch (const DataError& error)
    {
        EXPECT_STREQ(error.what(), "slot 3 logicList: item 1: slot 1 condition: item 1: slot 1 index: "
                                   "an int8 is not an integer from 0 to 255");
    }
    EXPECT_THROW(AttrGroup(Rows("[1, 2, 2, [null]]")), DataError);
}
