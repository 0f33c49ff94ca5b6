/*
 * Checks how a pair of whole numbers is written as bytes and read back. Both numbers take the same
 * width, lowest byte first, with the sign in the top bit of the last byte rather than as two's
 * complement. The exact bytes are compared as well as the round trip, since both directions could
 * otherwise agree on a wrong form.
 */
#include "framework/client/logic/streams/SerializeInt.h"

#include "engine/base/text/Text.h"

#include <gmock/gmock.h>

namespace Qel::Corvane::Logic {

namespace {

std::string HexOf(const Value& bytes)
{
    return Text::Hex({reinterpret_cast<const char*>(bytes.BytesView().data()), bytes.BytesView().size()});
}

Vec2i Read(std::vector<uint8_t> bytes)
{
    return SerializeInt::Byte2Vector(Value::Bytes(bytes));
}

}

TEST(SerializeInt, BothNumbersTakeTheWidthOfTheLarger)
{
    // -3 is 83, which is 3 with the top bit set. The largest value of a width below four bytes
    // already moves up: 126 takes one byte but 127 takes two, and 32766 takes two but 32767 three.
    // In {-300, 70000} the second number needs three bytes, so -300 becomes 2c 01 80.
    const std::pair<Vec2i, std::string> cases[] = {{{0, 0}, "0000"},
                                                   {{5, -3}, "0583"},
                                                   {{126, 0}, "7e00"},
                                                   {{126, -126}, "7efe"},
                                                   {{127, 0}, "7f000000"},
                                                   {{-1, -1}, "8181"},
                                                   {{200, 1}, "c8000100"},
                                                   {{32766, -1}, "fe7f0180"},
                                                   {{-32766, 0}, "feff0000"},
                                                   {{-300, 70000}, "2c0180701101"},
                                                   {{0, 40000}, "000000409c00"},
                                                   {{32767, 2}, "ff7f00020000"},
                                                   {{8388607, -8388607}, "ffff7f00ffff7f80"},
                                                   {{INT32_MAX, -INT32_MAX}, "ffffff7fffffffff"}};
    for (const auto& [place, hex] : cases)
    {
        const Value bytes = SerializeInt::Vector2Byte(place);
        EXPECT_EQ(HexOf(bytes), hex);
        EXPECT_EQ(SerializeInt::Byte2Vector(bytes), place);
    }
    // It has no form; what matters is that nothing breaks.
    EXPECT_EQ(HexOf(SerializeInt::Int2Byte(INT32_MIN, 0)).size(), 16);
}

TEST(SerializeInt, ReadsBytesOfAnyNumber)
{
    EXPECT_EQ(Read({}), Vec2i());
    // The length is halved to get the width, so a single byte leaves no width and reads as (0, 0),
    // and the odd third byte below is ignored.
    EXPECT_EQ(Read({5}), Vec2i());
    EXPECT_EQ(Read({5, 0x83, 0xff}), Vec2i(5, -3));
    // Ten bytes give five to each number. Only the low four fit, so the 7 is dropped, but the top
    // bit of 0x87 still makes the 2 negative.
    EXPECT_EQ(Read({1, 0, 0, 0, 7, 2, 0, 0, 0, 0x87}), Vec2i(1, -2));
}

TEST(SerializeInt, HasATextFormAndLists)
{
    EXPECT_EQ(HexOf(SerializeInt::String2Byte("12,-7")), "0c87");
    EXPECT_EQ(SerializeInt::Byte2String(SerializeInt::Int2Byte(12, -7)), "12,-7");
    EXPECT_EQ(SerializeInt::Byte2String({}), std::nullopt);
    EXPECT_THROW(SerializeInt::String2Vector("12"), DataError);

    const std::vector<Vec2i> places = {{1, 2}, {-300, 4}};
    EXPECT_EQ(SerializeInt::Bytes2Vectors(SerializeInt::Vector2Byte(places)), places);
    EXPECT_TRUE(SerializeInt::Bytes2Vectors(Value()).empty());
    EXPECT_EQ(HexOf(SerializeInt::TOByte(ValueArray{1, 255})), "01ff");
}

}
