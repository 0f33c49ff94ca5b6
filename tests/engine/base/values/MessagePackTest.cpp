/*
 * Checks MessagePack writing and reading against exact bytes, then against broken and randomly
 * damaged input. Writing picks the shortest form, so a number may come back as a smaller kind than
 * it went in. Reading takes one value from the front of a span and moves the span on only when it
 * succeeds.
 */
#include "engine/base/values/MessagePack.h"

#include "engine/base/maths/Random.h"
#include "engine/base/text/Text.h"

#include <gtest/gtest.h>
#include <limits>

using namespace std::string_literals;

// The third column is needed because the kind can change: an int64_t 5 comes back as uint8_t, and
// a Vec2i as a list of two numbers. The rows sit at the edges of the forms: -32 still fits in one
// byte, while -33 needs a second.
TEST(MessagePack, WritesTheShortestFormAndReadsTheSmallestKind)
{
    struct Case
    {
        Value value;
        std::string hex;
        Value read;
    };
    const Case cases[] = {
        {nullptr, "c0", nullptr},
        {false, "c2", false},
        {int64_t{5}, "05", uint8_t{5}},
        {128, "cc80", uint8_t{128}},
        {256, "cd0100", uint16_t{256}},
        {65536, "ce00010000", uint32_t{65536}},
        {int64_t{1} << 32, "cf0000000100000000", uint64_t{1} << 32},
        {std::numeric_limits<uint64_t>::max(), "cfffffffffffffffff", std::numeric_limits<uint64_t>::max()},
        {int64_t{-32}, "e0", int8_t{-32}},
        {-33, "d0df", int8_t{-33}},
        {-129, "d1ff7f", int16_t{-129}},
        {-32769, "d2ffff7fff", int32_t{-32769}},
        {std::numeric_limits<int64_t>::min(), "d38000000000000000", std::numeric_limits<int64_t>::min()},
        {1.5f, "ca3fc00000", 1.5f},
        {1.5, "cb3ff8000000000000", 1.5},
        {"ab", "a26162", "ab"},
        {Value::Bytes("ab"), "c4026162", Value::Bytes("ab")},
        {ValueArray{}, "90", ValueArray{}},
        {Vec2i{1, -1}, "9201ff", ValueArray{uint8_t{1}, int8_t{-1}}},
        {Value::Map({{"a", 1}}), "81a16101", Value::Map({{"a", uint8_t{1}}})},
    };
    for (const Case& each : cases)
    {
        const std::string bytes = MessagePack::Write(each.value);
        EXPECT_EQ(Text::Hex(bytes), each.hex);
        const Result<Value> read = MessagePack::Read(bytes);
        ASSERT_TRUE(read) << read.ErrorText();
        EXPECT_TRUE(Same(*read, each.read)) << each.hex;
    }
    // A plain int held as an object has no form on the wire, so writing it throws.
    EXPECT_THROW(MessagePack::Write(Value::Object(std::make_shared<const int>(1))), std::logic_error);
}

TEST(MessagePack, WritesRecordsThatHaveAFormOfTheirOwn)
{
    struct Record
    {
        int number;
        // Writing finds this method through the object and writes its result instead: 91 opens the
        // outer list of one, 92 the record's list of two, then come 05 and c0 for null.
        Value ToWire() const { return ValueArray{number, nullptr}; }
    };
    const Value value = ValueArray{Value::Object(std::make_shared<const Record>(Record{5}))};
    EXPECT_EQ(Text::Hex(MessagePack::Write(value)), "919205c0");
}

TEST(MessagePack, HeadersGrowWithTheirContent)
{
    // These sizes lie on both sides of each header change: 15 for lists and maps, 31 for texts,
    // and then the largest lengths that fit in one and in two bytes.
    for (const size_t size : {15, 16, 31, 32, 255, 256, 65535, 65536})
    {
        const Value values[] = {std::string(size, 'x'), Value::Bytes(std::string(size, 'x')),
                                ValueArray(size, Value(1)), Value::Map(ValueMap(size, {1, 2}))};
        for (const Value& value : values)
            EXPECT_TRUE(Equivalent(*MessagePack::Read(MessagePack::Write(value)), value)) << size;
    }
}

TEST(MessagePack, ReadsOneValueAndLeavesTheRest)
{
    const std::string bytes = "\x92\x01\x02\x07"s;
    std::span<const uint8_t> left(reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size());
    // This takes the list 92 01 02 and leaves 07 for the next call, so the order of the two reads
    // matters.
    EXPECT_EQ(MessagePack::Read(left)->Size(), 2u);
    EXPECT_EQ(MessagePack::Read(left)->ToInt32(), 7);
    EXPECT_TRUE(left.empty());
}

TEST(MessagePack, RefusesWhatIsBrokenOrOutOfBounds)
{
    const std::string cases[] = {
        "",                                  // nothing
        "\xc1"s,                             // unused
        "\xd4\x01\x02"s,                     // extension
        "\xcd\x01"s,                         // cut off
        "\xa5"s + "abc",                     // cut off
        "\xdd\xff\xff\xff\xff\x01"s,         // more elements than bytes
        "\x92\x93\x01\x02\x03"s,             // the same bytes claimed by two lists
        "\x81\xc0\x01"s,                     // key of a wrong kind
        std::string(1000, '\x91') + "\x01"s, // too deep
    };
    for (const std::string& bytes : cases)
    {
        std::span<const uint8_t> left(reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size());
        EXPECT_FALSE(MessagePack::Read(left)) << Text::Hex(bytes);
        // A refused read leaves the span where it was, even if some bytes were already understood.
        EXPECT_EQ(left.size(), bytes.size());
    }
}

TEST(MessagePack, SurvivesMutatedBytes)
{
    const std::string whole = MessagePack::Write(ValueArray{
        1, -70000, "a text that is longer than a value", 1.5, Value::Bytes("ab"),
        ValueArray{1, 2, ValueArray{}}, Value::Map({{"key", ValueArray{nullptr, true}}, {300, 0.5f}})});
    // The seed is fixed, so a failure can be repeated.
    SeededRandom random(7);
    int accepted = 0;
    for (int i = 0; i < 50'000; i++)
    {
        std::string bytes = whole;
        for (int change = random.Next(1, 4); change > 0; change--)
            bytes[static_cast<size_t>(random.Next(static_cast<int32_t>(bytes.size())))] =
                static_cast<char>(random.Next(256));
        // Also cuts the bytes to a random length. The + 1 makes the full length possible, since
        // the upper bound itself is not drawn.
        bytes.resize(static_cast<size_t>(random.Next(static_cast<int32_t>(bytes.size()) + 1)));
        const Result<Value> read = MessagePack::Read(bytes);
        if (!read)
            continue;
        accepted++;
        const std::string written = MessagePack::Write(*read);
        // Whatever was accepted must survive another trip unchanged.
        ASSERT_TRUE(Same(*MessagePack::Read(written), *read)) << Text::Hex(bytes);
    }
    // Makes sure that enough damaged inputs were accepted for the check above to mean something.
    EXPECT_GT(accepted, 100);
}
