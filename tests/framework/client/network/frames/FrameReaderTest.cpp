/*
 * Checks both directions of the frame format: MessageWriter builds the bytes, FrameReader finds
 * the frames in them again, and NsDataArray reads and writes the packets inside. ReadAll is the
 * common way in: it cuts bytes into pieces, feeds them to a new reader and lists code and body of
 * each message, so a test can compare a whole stream with one list. Damage comes in two kinds, a
 * frame that can be skipped and one after which a stream has to end, and the tests keep the two
 * apart by the "end" entry.
 */
#include "framework/client/network/frames/FrameReader.h"

#include "engine/base/Log.h"
#include "engine/base/codecs/Snappy.h"
#include "engine/base/values/MessagePack.h"
#include "framework/client/network/NsData.h"
#include "framework/client/network/frames/MessageWriter.h"
#include "tests/support/Fuzz.h"

#include <gmock/gmock.h>

namespace Qel::Corvane::Network {

namespace {

using Frames = std::vector<std::pair<int, std::string>>;
constexpr uint8_t bare = 2; // the code that comes without a length
constexpr size_t limit = 100000;

// Feeds bytes in pieces of a size and gives what was read; "end" when the stream had to end.
Frames ReadAll(ProtocolType type, std::string_view bytes, size_t piece)
{
    Frames frames;
    FrameReader reader(
        type, [](uint8_t code) { return code != bare; },
        [&](MessageReader& message, size_t) {
            const int code = message.Code();
            frames.emplace_back(code, message.ReadBytes().value_or("none"));
            // A message holds one body, so a second read must give nothing.
            EXPECT_FALSE(message.ReadBytes());
        },
        limit);
    for (size_t at = 0; at < bytes.size(); at += piece)
        if (!reader.Read(bytes.substr(at, piece)))
        {
            // No frame has the code -1, so this entry can't be taken for a message.
            frames.emplace_back(-1, "end");
            break;
        }
    return frames;
}

}

TEST(MessageWriter, BuildsTheFramesOfTheProtocol)
{
    using namespace std::string_literals;
    // An empty body brings no length byte. The s suffix keeps the zero byte, which a plain literal
    // would lose.
    EXPECT_EQ(MessageWriter::Frame(0, CompressType::None, ""), "\0"s);
    // Seven bits of the length go in each byte, lowest first, with the top bit set while more
    // follow: 300 is 2 * 128 + 44, so 44 + 128 = 0xac and then 2. The values stand on both sides
    // of each step to a longer form.
    const std::pair<size_t, std::string> lengths[] = {{127, "\x7f"},           {128, "\x80\x01"},
                                                      {300, "\xac\x02"},       {16383, "\xff\x7f"},
                                                      {16384, "\x80\x80\x01"}, {1 << 21, "\x80\x80\x80\x01"}};
    for (const auto& [length, bytes] : lengths)
    {
        const std::string body(length, 'x');
        // The first byte is the code times two, 3 giving 6, with the lowest bit free for
        // compression. Comparing inside EXPECT_TRUE keeps a failure from printing two megabytes.
        EXPECT_TRUE(MessageWriter::Frame(3, CompressType::None, body) == "\x06" + bytes + body) << length;
    }
    const std::string packed = SnappyWriter::Pack(std::string(300, 'x'));
    // Compression sets the lowest bit, so 6 becomes 7, and the length counts the packed bytes,
    // here few enough for one byte.
    EXPECT_EQ(MessageWriter::Frame(3, CompressType::Snappy, std::string(300, 'x')),
              "\x07" + std::string(1, char(packed.size())) + packed);
    // The literal is cut after \xa1 because the letter a would otherwise be read as another digit
    // of the escape.
    EXPECT_EQ(AppPacket({"a", "", "t"}).Packet(), "\x93\xa1"s + "a\xa0\xa1t");
}

TEST(Extensions, NameTheTransports)
{
    for (const EnumName& type : NamesOf(ProtocolType()))
        EXPECT_EQ(Extensions::ToProtocol(Extensions::Protocol(ProtocolType(type.value))),
                  ProtocolType(type.value));
    EXPECT_EQ(Extensions::ToProtocol("quic"), ProtocolType::Default);
}

TEST(FrameReader, FindsTheFramesHoweverTheyAreCut)
{
    const std::string text(500, 'y');
    // Code 2 makes the byte 4 with no length after it, and 127 is the highest code that fits
    // beside the compression bit.
    const std::string bytes = MessageWriter::Frame(5, CompressType::None, "hello") + "\x04" +
                              MessageWriter::Frame(127, CompressType::Snappy, text) +
                              std::string("\x0a\x00", 2) + // no length, no message
                              MessageWriter::Frame(9, CompressType::None, text);
    const Frames expected = {{5, "hello"}, {bare, "none"}, {127, text}, {9, text}};
    // From single bytes to everything at once, so a cut falls at every place, inside lengths and
    // packed bodies too.
    for (size_t piece = 1; piece <= bytes.size(); piece++)
        ASSERT_EQ(ReadAll(ProtocolType::Default, bytes, piece), expected) << piece;
}

TEST(FrameReader, LeavesOutWhatCantBeUnderstood)
{
    const std::string good = MessageWriter::Frame(5, CompressType::None, "hello");
    Log::Capture log;
    // A packed body that is no such thing, and one that grows too large.
    const std::string endless = SnappyWriter::Pack(std::string(limit + 1, 'x'));
    for (const std::string& body : {std::string("rubbish"), endless})
    {
        std::string bad = MessageWriter::Frame(5, CompressType::None, body);
        // Claims compression for a body that was framed as plain. The length is still right, so
        // the reader can skip to the good frame.
        bad[0] |= 1;
        EXPECT_EQ(ReadAll(ProtocolType::Speed, bad + good, 65536), (Frames{{5, "hello"}}));
    }
    EXPECT_EQ(log.Count("[ SOCKET ] Speed: Accept Error -> "), 2);

    // Where the next frame begins can't be told any more.
    EXPECT_EQ(ReadAll(ProtocolType::Default, good + "\x0a\xff\xff\xff\xff\x01" + good, 4),
              (Frames{{5, "hello"}, {-1, "end"}}));

    // A WebSocket begins anew with each message; what follows its frame is left out.
    for (size_t size = 1; size < good.size(); size++)
        EXPECT_EQ(ReadAll(ProtocolType::Safe, good.substr(0, size), size), Frames());
    EXPECT_EQ(ReadAll(ProtocolType::Safe, good + "more", 100), (Frames{{5, "hello"}}));
    EXPECT_EQ(ReadAll(ProtocolType::Safe, "\x0a\xff\xff\xff\xff\x01", 100), Frames());
}

TEST(FrameReader, SurvivesDamagedBytes)
{
    // The damaged input would flood the console with errors.
    Log::SetConsole(false);
    const std::string sample = MessageWriter::Frame(5, CompressType::None, "hello") +
                               MessageWriter::Frame(6, CompressType::Snappy, std::string(300, 'x'));
    size_t size = 0;
    Fuzz(sample, 20000, [&](const std::string& bytes) {
        size += ReadAll(ProtocolType::Safe, bytes, bytes.size() + 1).size();
        size += ReadAll(ProtocolType::Default, bytes, 7).size();
    });
    EXPECT_GT(size, 0);
    Log::SetConsole(true);
}

TEST(NsDataArray, ReadsWhatOthersLeaveOutOrAdd)
{
    using namespace std::string_literals;
    std::vector<NsData> packets;
    // [nil, [], [2, 7, path [3], ["x"], true]]
    ASSERT_TRUE(NsDataArray::Read("\x93\xc0\x90\x95\x02\x07\xc4\x01\x03\x91\xa1x\xc3"s, packets));
    // The nil is left out, while the empty array counts as a packet with default values.
    ASSERT_EQ(packets.size(), 2);
    EXPECT_EQ(packets[0].type, DataType::Connect);
    EXPECT_TRUE(packets[0].nsp.IsNil() && packets[0].data.IsNil() && packets[0].id == 0);
    EXPECT_EQ(packets[1].type, DataType::Event);
    EXPECT_EQ(packets[1].id, 7);
    EXPECT_EQ(packets[1].nsp.BytesView()[0], 3);
    EXPECT_EQ(packets[1].data.At(0).TextView(), "x");

    std::string written;
    NsDataArray::Write({packets[1]}, written);
    // Four elements are written, so the extra fifth one that was read does not come back.
    EXPECT_EQ(written, "\x91\x94\x02\x07\xc4\x01\x03\x91\xa1x");

    Fuzz(written, 50000, [&](const std::string& bytes) {
        // The vector still holds packets of earlier rounds, so a failed read has to empty it.
        if (!NsDataArray::Read(bytes, packets))
            EXPECT_TRUE(packets.empty());
    });
}

}
