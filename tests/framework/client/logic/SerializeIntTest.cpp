/*
 * Checks that pairs of integers survive SerializeInt as bytes and as text, and how it reads input
 * of odd or unexpected lengths.
 */
#include "framework/client/logic/SerializeInt.h"

#include "engine/base/Result.h"
#include "engine/base/Text.h"

#include <gmock/gmock.h>

using namespace Qel::Corvane::Logic;

namespace {

Vec2i Read(std::string_view bytes)
{
    return SerializeInt::Byte2Vector({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
}

}

TEST(SerializeInt, BothNumbersShareTheSmallestWidth)
{
    // Low byte first, with the sign in the top bit of the last byte: -300 is 2c 01 80, since 300
    // is 0x012c. Its partner 70000 needs three bytes, so both take three.
    const std::pair<Vec2i, std::string> cases[] = {
        {{0, 0}, "0000"},
        {{5, -3}, "0583"},
        {{126, -126}, "7efe"},
        {{127, 0}, "7f000000"},
        {{200, 1}, "c8000100"},
        {{32766, -1}, "fe7f0180"},
        {{-300, 70000}, "2c0180701101"},
        {{0, 40000}, "000000409c00"},
        {{8388607, -8388607}, "ffff7f00ffff7f80"},
    };
    for (const auto& [position, hex] : cases)
    {
        const std::string bytes = SerializeInt::Vector2Byte(position);
        EXPECT_EQ(Text::Hex(bytes), hex);
        EXPECT_EQ(Read(bytes), position) << hex;
        EXPECT_EQ(SerializeInt::String2Vector(SerializeInt::Vector2String(position)), position);
    }
}

TEST(SerializeInt, TakesAnyBytes)
{
    EXPECT_EQ(Read(""), Vec2i());
    EXPECT_EQ(Read("\x09"), Vec2i());
    EXPECT_EQ(Read("\x05\x83\xff"), (Vec2i{5, -3})) << "an odd byte is not looked at";
    // Ten bytes give each number five, of which the first four make up the value.
    EXPECT_EQ(Read(std::string(5, '\x01') + std::string(5, '\x02')), (Vec2i{0x01010101, 0x02020202}));
    EXPECT_THROW(SerializeInt::String2Vector("12"), DataError);
}
