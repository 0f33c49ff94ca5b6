/*
 * Makes random MessagePack and JSON documents and compares what this codec and the peer make of
 * them. Source builds each MessagePack value together with the text that the peer uses for it, so
 * the expected text does not come from the codec under test. Each test collects its documents
 * first, hands them to the peer in one call and matches the answers by index.
 */
#include "tests/support/CodecPeer.h"
#include "engine/base/json/Json.h"
#include "engine/base/maths/Random.h"
#include "engine/base/text/Text.h"
#include "engine/base/values/MessagePack.h"

#include <bit>
#include <gtest/gtest.h>

// Both ways against a second implementation, with random documents from a fixed seed.
namespace {

class Source
{
public:
    // In the peer's text form beside the value itself.
    std::pair<Value, std::string> NextValue(int depth = 0)
    {
        // Draws 8 and 9 are the lists. From depth 4 on they cannot come up, which ends the
        // nesting.
        switch (random.Next(depth < 4 ? 10 : 8))
        {
        case 0:
            return {nullptr, "nil"};
        case 1:
            return {true, "true"};
        case 2:
        case 3:
        {
            const int64_t whole = NextWhole();
            return {whole, std::to_string(whole)};
        }
        case 4:
        {
            // A negative number wraps to the upper half of the unsigned range, which int64_t
            // cannot hold: -1 becomes 18446744073709551615.
            const uint64_t whole = static_cast<uint64_t>(NextWhole());
            return {whole, std::to_string(whole)};
        }
        case 5:
        {
            // BigEndian leaves the number in lastBits, so it must run before the next line reads
            // it.
            const std::string bits = BigEndian(random.Next(), 4);
            return {std::bit_cast<float>(static_cast<uint32_t>(lastBits)), "f32:" + bits};
        }
        case 6:
        {
            // Bit 62 is the top bit of a double's exponent. With it cleared the exponent is never
            // all ones, so no NaN or infinity comes up here, and the value stays between -2 and 2.
            const std::string bits = BigEndian(NextWhole() & ~(int64_t{1} << 62), 8);
            return {std::bit_cast<double>(lastBits), "f64:" + bits};
        }
        case 7:
        {
            const std::string bytes = NextBytes();
            // The same bytes go out either as binary or as text, which MessagePack marks as
            // different types.
            if (random.Next(2))
                return {Value::Bytes(bytes), "<" + Text::Hex(bytes) + ">"};
            // Bytes outside printable ASCII, quotes and backslashes are escaped, a tab as \x09, so
            // the text stays on one line even when the bytes are not valid UTF-8.
            std::string text = "\"";
            for (const char c : bytes)
                text += c >= ' ' && c <= '~' && c != '"' && c != '\\' ? std::string(1, c)
                                                                      : "\\x" + Text::Hex({&c, 1});
            return {bytes, text + '"'};
        }
        default:
            return NextList(depth);
        }
    }

    Json NextJson(int depth = 0)
    {
        switch (random.Next(depth < 4 ? 8 : 6))
        {
        case 0:
            return nullptr;
        case 1:
            return random.Next(2) == 1;
        case 2:
            return NextWhole();
        case 3:
            // Dividing by a power of two is exact and leaves at most ten decimals, as in 1 / 1024
            // = 0.0009765625.
            return random.Next() / 1024.0;
        case 4:
        case 5:
            return NextText();
        case 6:
        {
            const Json list = Json::Array();
            for (int i = random.Next(6); i > 0; i--)
                list.Append(NextJson(depth + 1));
            return list;
        }
        default:
        {
            const Json object = Json::Object();
            // The added x keeps a key from being empty.
            for (int i = random.Next(6); i > 0; i--)
                object.Set(NextText() + "x", NextJson(depth + 1));
            return object;
        }
        }
    }

    SeededRandom random{7};

private:
    int64_t NextWhole()
    {
        // The shifts lay three draws side by side: 2 low bits, 31 above them and the rest on top.
        const uint64_t bits =
            uint64_t(random.Next()) << 33 ^ uint64_t(random.Next()) << 2 ^ uint64_t(random.Next(4));
        // The shift keeps the sign and varies the size, so that short and long encodings both come
        // up: a shift of 60 leaves -8 to 7.
        return static_cast<int64_t>(bits) >> random.Next(64);
    }
    std::string BigEndian(int64_t bits, int width)
    {
        lastBits = static_cast<uint64_t>(bits);
        std::string bytes;
        for (int i = width - 1; i >= 0; i--)
            bytes += static_cast<char>(lastBits >> 8 * i);
        return Text::Hex(bytes);
    }
    std::string NextBytes()
    {
        // About one string in 300 may reach 69,999 bytes, past the 65,535 that a 16-bit length can
        // tell. The others stay below 40.
        std::string bytes(static_cast<size_t>(random.Next(random.Next(300) ? 40 : 70'000)), ' ');
        for (char& c : bytes)
            c = static_cast<char>(random.Next(256));
        return bytes;
    }
    std::string NextText()
    {
        std::u32string points;
        // Two points in three are ASCII, with the quotes and control characters that JSON must
        // escape. The rest stay below 0xd800, where the surrogates begin, so the text is always
        // valid.
        for (int i = random.Next(20); i > 0; i--)
            points += static_cast<char32_t>(random.Next(3) ? random.Next(128) : random.Next(0xd800));
        return Text::FromPoints(points);
    }
    std::pair<Value, std::string> NextList(int depth)
    {
        const bool isMap = random.Next(2) == 1;
        ValueArray items;
        ValueMap entries;
        std::string text;
        // Map keys count down, as in 3, 2, 1, so they are unique, and a codec that sorted them
        // would be noticed.
        for (int i = random.Next(8); i > 0; i--)
        {
            auto [item, itemText] = NextValue(depth + 1);
            // An item's text is never empty, since even an empty string has its quotes, so an
            // empty `text` means the first item.
            text.append(text.empty() ? "" : ",")
                .append(isMap ? std::to_string(i) + ":" : "")
                .append(itemText);
            if (isMap)
                entries.emplace_back(i, std::move(item));
            else
                items.push_back(std::move(item));
        }
        if (isMap)
            return {Value::Map(std::move(entries)), "{" + text + "}"};
        return {std::move(items), "[" + text + "]"};
    }

    uint64_t lastBits = 0;
};

}

TEST(CodecPeer, AgreesOnMessagePack)
{
    Source source;
    std::vector<Value> values;
    std::vector<std::string> texts;
    std::vector<std::string> written;
    for (int i = 0; i < 2000; i++)
    {
        auto [value, text] = source.NextValue();
        written.push_back(MessagePack::Write(value));
        values.push_back(std::move(value));
        texts.push_back(std::move(text));
    }
    // The peer reads our bytes and, apart from that, writes its own from our texts, so a mistake
    // made alike in our reader and writer still shows.
    const auto read = CodecPeer::Ask("msgpack-read", written);
    const auto peers = CodecPeer::Ask("msgpack-write", texts);
    ASSERT_EQ(read.size(), values.size());
    ASSERT_EQ(peers.size(), values.size());
    for (size_t i = 0; i < values.size(); i++)
    {
        ASSERT_EQ(read[i].bytes, texts[i]);
        ASSERT_EQ(Text::Hex(peers[i].bytes), Text::Hex(written[i])) << texts[i];
        const Result<Value> back = MessagePack::Read(peers[i].bytes);
        ASSERT_TRUE(back) << back.ErrorText();
        // Written again rather than compared: a NaN equals nothing.
        ASSERT_EQ(MessagePack::Write(*back), written[i]);
    }
}

TEST(CodecPeer, AgreesOnJson)
{
    Source source;
    std::vector<std::string> compact;
    std::vector<std::string> pretty;
    for (int i = 0; i < 2000; i++)
    {
        const Json document = source.NextJson();
        compact.push_back(document.Write());
        pretty.push_back(document.WritePretty());
    }
    // The peer gets the pretty form and must answer with the compact one, which checks both
    // writers in one go.
    const auto peers = CodecPeer::Ask("json", pretty);
    ASSERT_EQ(peers.size(), pretty.size());
    for (size_t i = 0; i < peers.size(); i++)
    {
        ASSERT_EQ(peers[i].bytes, compact[i]);
        ASSERT_EQ(Json::Parse(pretty[i])->Write(), compact[i]);
    }
}

TEST(CodecPeer, RefusesTheSameBrokenJson)
{
    // The same character stands here once as an escape and once as UTF-8, so that the changes can
    // damage either form.
    const std::string whole =
        R"({"a":[1,-2.5e3,true,null,"x\u516d\n"],"b":{"c":{},"d":"六"},"e":12345678901234})";
    SeededRandom random(7);
    std::vector<std::string> texts;
    for (int i = 0; i < 20'000; i++)
    {
        std::string text = whole;
        // The replacements are mostly JSON's own signs, to hit the structure. The literal has 15
        // characters and its closing zero, so a draw of 15 puts in a zero byte.
        for (int change = random.Next(1, 4); change > 0; change--)
            text[static_cast<size_t>(random.Next(static_cast<int32_t>(text.size())))] =
                "{}[]\",:\\u0e-. 1"[random.Next(16)];
        texts.push_back(std::move(text));
    }
    const auto peers = CodecPeer::Ask("json", texts);
    ASSERT_EQ(peers.size(), texts.size());
    int accepted = 0;
    for (size_t i = 0; i < peers.size(); i++)
    {
        const Result<Json> parsed = Json::Parse(texts[i]);
        // The peer keeps numbers as text.
        if (!parsed && parsed.ErrorText().ends_with("out of range"))
            continue;
        ASSERT_EQ(bool(parsed), peers[i].accepted) << texts[i] << "\n" << peers[i].bytes;
        accepted += peers[i].accepted;
    }
    // If nearly all texts were refused, two parsers that accept nothing would agree as well.
    EXPECT_GT(accepted, 100);
}
