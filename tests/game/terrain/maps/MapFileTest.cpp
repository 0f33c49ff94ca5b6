/*
 * Checks the map file format from both sides: what MapFile writes is unpacked and read by other
 * tools, and what those write is read by MapFile. Lists below 64 bytes are plain MessagePack;
 * larger ones are wrapped in an extension that holds an LZ4 block. Further tests feed headers of
 * other lengths, broken input and random damage.
 */
#include "game/terrain/maps/MapFile.h"

#include "engine/base/text/Format.h"
#include "engine/tree/assets/TextAsset.h"
#include "tests/support/CodecPeer.h"
#include "tests/support/Fuzz.h"
#include "tests/support/Tool.h"

#include <gmock/gmock.h>

using namespace Qel;
using namespace std::string_literals;

namespace {

// One entry whose MessagePack form has exactly that many bytes.
MapFile::Entries OfSize(size_t bytes)
{
    // The outer array takes one byte and the inner one three, as it has more than 15 numbers; each
    // 7 takes one byte. So 63 bytes need 59 numbers.
    return {MapFile::Entry(bytes - 4, 7)};
}

MapFile::Entries WholeMap()
{
    MapFile::Entries entries;
    for (int32_t i = 0; i < 1554; i++)
        entries.push_back({i % 70 - 35, i / 70 - 11, i % 22, i % 6 * 60});
    return entries;
}

// Writes the lists as JSON without spaces, exactly as the peer prints them, because the texts are
// compared letter by letter.
std::string AsPeerText(const MapFile::Entries& entries)
{
    std::string text;
    for (const auto& entry : entries)
    {
        std::string numbers;
        for (const int32_t number : entry)
            numbers += (numbers.empty() ? "" : ",") + std::to_string(number);
        text += (text.empty() ? "[" : ",[") + numbers + "]";
    }
    return "[" + text + "]";
}

// MessagePack wants the highest byte first, the LZ4 tool's old format the lowest.
std::string Word(size_t number, bool bigEndian = true)
{
    std::string bytes = {char(number), char(number >> 8), char(number >> 16), char(number >> 24)};
    if (bigEndian)
        std::ranges::reverse(bytes);
    return bytes;
}

// The stock tool's oldest format is a mark, a size and a bare block.
const std::string legacyMark = "\x02\x21\x4C\x18";

}

TEST(MapFile, ExchangesFilesWithOtherLibraries)
{
    for (const MapFile::Entries& entries : {OfSize(63), OfSize(64), WholeMap()})
    {
        const std::string plain = CodecPeer::Ask("msgpack-write", {AsPeerText(entries)}).at(0).bytes;
        const std::string own = MapFile::Write(entries);
        std::string theirs = plain, unpacked = own;
        if (plain.size() >= 64)
        {
            // The header has 11 bytes: the mark C9, a length of four, the type 63, and D2 with the
            // unpacked size in four. The length counts what follows the type, hence the total less
            // 6.
            EXPECT_EQ(own.substr(0, 11), "\xC9" + Word(own.size() - 6) + "\x63\xD2" + Word(plain.size()));
            unpacked = RunTool("lz4 -dc", legacyMark + Word(own.size() - 11, false) + own.substr(11));
            // The first 8 bytes are the tool's mark and block size, which the extension replaces
            // with its own header.
            const std::string block = RunTool("lz4 -l -9 -c", plain).substr(8);
            theirs = "\xC9" + Word(block.size() + 5) + "\x63\xD2" + Word(plain.size()) + block;
        }
        EXPECT_EQ(unpacked, plain);
        EXPECT_EQ(CodecPeer::Ask("msgpack-read", {unpacked}).at(0).bytes, AsPeerText(entries));
        EXPECT_EQ(*MapFile::Read("theirs", theirs), entries);
    }
    EXPECT_EQ(MapFile::Write(OfSize(63)).size(), 63u);
    EXPECT_EQ(MapFile::Write({}), "\x90");
}

TEST(MapFile, ReadsAnyFormOfTheHeader)
{
    const MapFile::Entries wanted = {{-5}};
    // After the length 5 and the type come the unpacked size 3, an LZ4 token for three literal
    // bytes, and those bytes: 91 91 FB is a list holding the list of -5.
    EXPECT_EQ(*MapFile::Read("ext8", "\xC7\x05\x63\x03\x30\x91\x91\xFB"), wanted);
    EXPECT_EQ(*MapFile::Read("ext16", "\xC8\x00\x06\x63\xCC\x03\x30\x91\x91\xFB"s), wanted);
    // A fixed extension of four bytes has no length field. It unpacks to 91 90, which is one empty
    // entry.
    EXPECT_EQ(*MapFile::Read("fixed", "\xD6\x63\x02\x20\x91\x90"), MapFile::Entries(1));
}

TEST(MapFile, RefusesWhatIsNoListOfIntegerLists)
{
    const std::string whole = MapFile::Write(WholeMap());
    // Among them are an empty file, wrong types, a number too large for int32_t and a block cut
    // short. The last two replace bytes 7 to 10, the unpacked size, with a huge and a negative
    // one.
    for (const std::string& bytes :
         {""s, "\x05"s, "\xC0"s, "\x91\x05"s, "\x91\xC0"s, "\x91\x91\xA1x"s, "\x91\x91\xC0"s,
          "\x91\x91\xCE\xFF\xFF\xFF\xFF"s, whole.substr(0, whole.size() - 9),
          whole.substr(0, 7) + Word(0x7FFFFFFF) + whole.substr(11),
          whole.substr(0, 7) + Word(~0u) + whole.substr(11)})
    {
        const auto read = MapFile::Read("Maps/1-b", bytes);
        ASSERT_FALSE(read) << testing::PrintToString(bytes.substr(0, 12));
        EXPECT_THAT(read.ErrorText(), testing::StartsWith("Maps/1-b: "));
    }
}

TEST(MapFile, ItsReadersNameTheFileAndTheEntry)
{
    TextAsset file(MapFile::Write({{1, 2, 0, 60}, {3, 4, 2, 0, 9}}));
    file.SetName("Maps/1-b");
    const auto refuses = [](const char* text) {
        return testing::ThrowsMessage<DataError>(testing::StrEq(text));
    };
    // The third number of an entry is its piece and must be below the given count: piece 2 passes
    // with 3 and fails with 2.
    EXPECT_EQ(MapFile::ReadPieces(&file, 3).size(), 2u);
    EXPECT_THAT([&] { MapFile::ReadPieces(&file, 2); }, refuses("Maps/1-b: entry 1 names an unknown piece"));
    // Numbers are taken in pairs, so the odd 9 at the end is dropped.
    EXPECT_EQ(MapFile::ReadCells(&file)[1], (std::vector<Vec2i>{{3, 4}, {2, 0}}));
    EXPECT_THAT([&] { MapFile::ReadCells(&file, 3); }, refuses("Maps/1-b: entry 0 is too short"));
    EXPECT_THROW(MapFile::ReadCells(nullptr), DataError);
}

TEST(MapFile, SurvivesDamage)
{
    MapFile::Entries entries = WholeMap();
    // The counts must fall, as resize would otherwise add empty entries. 40 entries are large
    // enough to be packed, while 8 take 48 bytes and stay plain, so both forms get damaged.
    for (const size_t count : {40, 8})
    {
        entries.resize(count);
        Fuzz(MapFile::Write(entries), 10'000,
             [](const std::string& bytes) { (void)MapFile::Read("fuzz", bytes); });
    }
}
