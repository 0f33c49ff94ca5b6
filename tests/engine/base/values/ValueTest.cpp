/*
 * Pins down how a value that holds one of many kinds converts, compares, copies, prints and dies.
 * Two tables drive the first tests: a row holds the input and the expected answers, with a thrown
 * DataError written as "refused". The later tests edit lists while copies exist, move values out,
 * nest them deeply and use them from several threads, to show that a change reaches only the value
 * it was made on.
 */
#include "engine/base/values/Value.h"

#include <gtest/gtest.h>
#include <limits>
#include <thread>

namespace {

const std::string longText = "a text that is longer than a value";

struct Record
{
    int number;
};

// The outcome as a text, so that one table holds answers and refusals.
template <class T>
std::string Outcome(T (Value::*convert)() const, const Value& value)
{
    try
    {
        // The answer goes back into a Value so that numbers, bools and texts all compare as text,
        // a bool as "True" for example. Only DataError counts as a refusal; another exception
        // fails the test.
        return Value((value.*convert)()).ToText();
    }
    catch (const DataError&)
    {
        return "refused";
    }
}

}

TEST(Value, ConvertsAsPayloadsNeed)
{
    struct Case
    {
        Value value;
        const char* int32;
        const char* byte;
        const char* number;
        const char* truth;
        const char* text;
    };
    // Halves go to the even neighbour: 2.5 gives 2 and 3.5 gives 4. What does not fit is refused,
    // not cut: -1 is no byte and 1 << 40 no int32. 0.1f shows its widened digits as a double but
    // the short "0.1" as text.
    const Case cases[] = {
        {nullptr, "0", "0", "0", "False", ""},
        {true, "1", "1", "1", "True", "True"},
        {uint8_t{200}, "200", "200", "200", "True", "200"},
        {int16_t{-1}, "-1", "refused", "-1", "True", "-1"},
        {int64_t{1} << 40, "refused", "refused", "1099511627776", "True", "1099511627776"},
        {std::numeric_limits<uint64_t>::max(), "refused", "refused", "1.8446744073709552e+19", "True",
         "18446744073709551615"},
        {2.5, "2", "2", "2.5", "True", "2.5"},
        {3.5f, "4", "4", "3.5", "True", "3.5"},
        {-0.5f, "0", "0", "-0.5", "True", "-0.5"},
        {0.1f, "0", "0", "0.10000000149011612", "True", "0.1"},
        {1e300, "refused", "refused", "1e+300", "True", "1e+300"},
        {std::numeric_limits<double>::quiet_NaN(), "refused", "refused", "nan", "True", "nan"},
        {"12", "12", "12", "12", "refused", "12"},
        {"1.5", "refused", "refused", "1.5", "refused", "1.5"},
        {"fALSE", "refused", "refused", "refused", "False", "fALSE"},
        {longText, "refused", "refused", "refused", "refused", longText.c_str()},
        {Vec2i{3, -4}, "refused", "refused", "refused", "refused", "(3, -4)"},
        {ValueArray{1, 2}, "refused", "refused", "refused", "refused", "refused"},
        {Value::Bytes("1"), "refused", "refused", "refused", "refused", "refused"},
        {Value::Map({{1, 2}}), "refused", "refused", "refused", "refused", "refused"},
    };
    for (const Case& each : cases)
    {
        // MaskedText has a form for lists and maps too, where ToText would throw.
        SCOPED_TRACE(each.value.MaskedText());
        EXPECT_EQ(Outcome(&Value::ToInt32, each.value), each.int32);
        EXPECT_EQ(Outcome(&Value::ToByte, each.value), each.byte);
        EXPECT_EQ(Outcome(&Value::ToDouble, each.value), each.number);
        EXPECT_EQ(Outcome(&Value::ToBool, each.value), each.truth);
        EXPECT_EQ(Outcome(&Value::ToText, each.value), each.text);
    }
    // -2^63 is the lowest int64 and fits; 2^63 is one more than the highest and must not wrap.
    EXPECT_EQ(Value(-0x1p63).ToInt64(), std::numeric_limits<int64_t>::min());
    EXPECT_THROW(Value(0x1p63).ToInt64(), DataError);
    EXPECT_EQ(Value(Vec2i{3, -4}).ToCell(), (Vec2i{3, -4}));
    EXPECT_FALSE(Value().ToCell());
    EXPECT_THROW(Value(1).ToCell(), DataError);
}

TEST(Value, SameAsksForTheKindAndEquivalentDoesNot)
{
    constexpr uint64_t large = std::numeric_limits<uint64_t>::max();
    constexpr int64_t odd = (int64_t{1} << 53) + 1; // has no double of its own
    struct Case
    {
        Value a;
        Value b;
        bool same;
        bool equivalent;
    };
    // Equivalent compares exact numbers, not rounded ones: the cast of odd gives 9007199254740992,
    // one less than odd, and large would round up to 0x1p64. A bool is no number here, and lists
    // are compared item by item.
    const Case cases[] = {
        {5, 5, true, true},
        {5, uint8_t{5}, false, true},
        {5, 5.0, false, true},
        {5.5f, 5.5, false, true},
        {5, 5.5, false, false},
        {odd, static_cast<double>(odd), false, false},
        {-1, large, false, false},
        {large, 0x1p64, false, false},
        {uint64_t{1} << 63, 0x1p63, false, true},
        {1, true, false, false},
        {nullptr, ValueArray{}, false, false},
        {longText, longText, true, true},
        {"ab", Value::Bytes("ab"), false, false},
        {Vec2i{1, 2}, Vec2i{1, 2}, true, true},
        {ValueArray{1, "x"}, ValueArray{1, "x"}, true, true},
        {ValueArray{1, ValueArray{2}}, ValueArray{1.0, ValueArray{int8_t{2}}}, false, true},
        {ValueArray{1, 2}, ValueArray{1}, false, false},
    };
    for (const Case& each : cases)
    {
        SCOPED_TRACE(each.a.MaskedText() + " and " + each.b.MaskedText());
        EXPECT_EQ(Same(each.a, each.b), each.same);
        EXPECT_EQ(Equivalent(each.a, each.b), each.equivalent);
        EXPECT_EQ(Equivalent(each.b, each.a), each.equivalent);
    }
}

TEST(Value, AnEditLeavesCopiesAlone)
{
    Value row = ValueArray{1, longText, ValueArray{2}};
    const Value copy = row;
    // The copy was taken before these edits, so each one, also the one inside the nested list,
    // must leave it as it was.
    row.EditItems()[0] = 7;
    row.EditItems()[2].Append(3);
    row.Append("end");
    EXPECT_EQ(row.MaskedText(), "[7,\"" + longText + "\",[2,3],\"end\"]");
    EXPECT_EQ(copy.MaskedText(), "[1,\"" + longText + "\",[2]]");

    Value list;
    for (int i = 0; i < 100; i++)
        list.Append(i);
    EXPECT_EQ(list.Size(), 100u);
    EXPECT_EQ(list.At(99).ToInt32(), 99);
    // Find answers a place past the end with null where At throws.
    EXPECT_EQ(list.Find(100), nullptr);
    EXPECT_THROW(list.At(100), DataError);
    EXPECT_THROW(Value(5).Size(), DataError);

    Value moved = list;
    const Value taken = std::move(moved);
    EXPECT_TRUE(Same(moved, nullptr));

    // An item of a list may be its own list: it is copied before the list is.
    list.Append(list);
    EXPECT_EQ(list.At(100).Size(), 100u);
}

TEST(Value, CarriesRecordsByTheirExactType)
{
    auto record = std::make_shared<const Record>(Record{5});
    const Value value = Value::Object(record);
    EXPECT_EQ(value.As<Record>(), record);
    EXPECT_EQ(value.As<int>(), nullptr);
    EXPECT_EQ(Value(5).As<Record>(), nullptr);
    // One owner is the local pointer, the other the value; the calls of As left none behind.
    EXPECT_EQ(record.use_count(), 2);
}

TEST(Value, MasksTokens)
{
    // The key counts in either letter case and inside nested lists, and a number is masked just
    // like a text.
    const Value value =
        Value::Map({{"token", "secret"}, {"list", ValueArray{Value::Map({{"Token", 1}}), nullptr}}});
    EXPECT_EQ(value.MaskedText(), R"({"token":"","list":[{"Token":""},null]})");
}

TEST(Value, DeepNestingIsFreedWithoutRecursion)
{
    Value value;
    for (int i = 0; i < 1'000'000; i++)
    {
        // Each turn moves the chain so far into a new list of one item, a million levels in the
        // end. The check is the end of the scope: a destructor that called itself once per level
        // would run out of stack.
        Value outer = Value::Array(1);
        outer.EditItems()[0] = std::move(value);
        value = std::move(outer);
    }
}

TEST(Value, CopiesMayLiveOnOtherThreads)
{
    const Value row = ValueArray{longText, ValueArray{1, 2}};
    std::vector<std::thread> threads;
    for (int i = 0; i < 4; i++)
        threads.emplace_back([row] {
            for (int turn = 0; turn < 10'000; turn++)
            {
                Value copy = row;
                // Four threads edit their own copies at the same time; the edit must not reach
                // row, which is read right after.
                copy.EditItems()[0] = turn;
                const Value text = row.At(0);
                ASSERT_EQ(text.TextView(), longText);
            }
        });
    for (std::thread& thread : threads)
        thread.join();
}
