/*
 * Stores lists of 32-bit integers as MessagePack, packed with LZ4 from a certain size on. Reading
 * goes through Unframe, which undoes the packing, and ReadEntries, which checks the structure;
 * Read adds the file's name to an error. ReadCells and ReadPieces give the numbers a meaning,
 * check them against the grid or the number of templates, and throw DataError where Read returns
 * an error.
 */
#include "game/terrain/maps/MapFile.h"

#include "engine/base/codecs/Lz4.h"
#include "engine/base/text/Format.h"
#include "engine/base/values/MessagePack.h"
#include "engine/tree/assets/TextAsset.h"

#include <algorithm>

namespace Qel::MapFile {

namespace {

constexpr size_t packedFrom = 64;
constexpr uint8_t packedType = 99;

void AppendBigEndian(std::string& out, size_t number)
{
    // Four bytes, the highest first: 300 becomes 00 00 01 2C.
    for (int shift = 24; shift >= 0; shift -= 8)
        out += char(number >> shift);
}

std::optional<int32_t> WholeNumber(const Value& value)
{
    // A double holds each 32-bit integer exactly, so the limits compare without rounding:
    // 2147483647 passes and 2147483648 gives none.
    if (!value.IsInteger() || value.ToDouble() < INT32_MIN || value.ToDouble() > INT32_MAX)
        return std::nullopt;
    return value.ToInt32();
}

// The content of an extension value of our type, in any of its sizes; none for other bytes.
std::optional<std::span<const uint8_t>> PackedContent(std::span<const uint8_t> bytes)
{
    const uint8_t mark = bytes.empty() ? 0 : bytes[0];
    const bool isFixed = mark >= 0xD4 && mark <= 0xD8;
    if (!isFixed && (mark < 0xC7 || mark > 0xC9))
        return std::nullopt;
    // Marks 0xC7 to 0xC9 are followed by 1, 2 or 4 bytes of length. Marks 0xD4 to 0xD8 have none
    // and stand for 1, 2, 4, 8 or 16 bytes of content.
    const size_t lengthBytes = isFixed ? 0 : size_t(1) << (mark - 0xC7);
    // Mark, length and type must be there before the type is read, which comes right after the
    // length.
    if (bytes.size() < lengthBytes + 2 || bytes[lengthBytes + 1] != packedType)
        return std::nullopt;
    size_t length = isFixed ? size_t(1) << (mark - 0xD4) : 0;
    for (const uint8_t byte : bytes.subspan(1, lengthBytes))
        length = length << 8 | byte;
    bytes = bytes.subspan(lengthBytes + 2);
    // A length beyond the end is cut to the bytes at hand, and bytes after the content are left
    // out.
    return bytes.first(std::min(length, bytes.size()));
}

Result<std::string> Unframe(std::string_view bytes)
{
    auto content = PackedContent({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()});
    // Bytes without the frame count as plain MessagePack, which is how Write leaves short files.
    if (!content)
        return std::string(bytes);
    const auto stated = MessagePack::Read(*content);
    const auto size = stated ? WholeNumber(*stated) : std::nullopt;
    // An LZ4 block can't grow by more than about 255 times, so a block of 100 bytes that claims a
    // million is refused before room for it is needed.
    if (!size || *size < 0 || size_t(*size) > 255 * content->size())
        return Error{"states a length that its block can't give"};
    return Lz4::Unpack({reinterpret_cast<const char*>(content->data()), content->size()}, size_t(*size));
}

Result<Entries> ReadEntries(std::string_view bytes)
{
    const auto plain = Unframe(bytes);
    if (!plain)
        return Error{plain.ErrorText()};
    const auto list = MessagePack::Read(*plain);
    if (!list)
        return Error{list.ErrorText()};
    if (!list->IsArray())
        return Error{"is no list of entries"};
    Entries entries;
    for (const Value& item : list->Items())
    {
        if (!item.IsArray())
            return Error{Format("entry {0} is no list", entries.size())};
        Entry& entry = entries.emplace_back();
        for (const Value& value : item.Items())
        {
            const auto number = WholeNumber(value);
            if (!number)
                return Error{Format("entry {0} holds what is no 32-bit integer", entries.size() - 1)};
            // The entry is in the list already, hence the - 1; in the check above it is not. Both
            // messages count from 0.
            entry.push_back(*number);
        }
    }
    return entries;
}

[[noreturn]] void Refuse(const TextAsset& file, size_t entry, std::string_view reason)
{
    throw DataError(Format("{0}: entry {1} {2}", file.Name(), entry, reason));
}

Vec2i CheckedCell(const TextAsset& file, size_t entry, Vec2i cell, const IsInGrid& isInGrid)
{
    // Far beyond any map, and far enough from the end of the integers for sums of cells.
    constexpr int32_t farthest = 1 << 15;
    // The limit is tested first and holds even without a grid test, so isInGrid is not asked about
    // cells beyond it.
    if (std::min(cell.x, cell.y) < -farthest || std::max(cell.x, cell.y) > farthest ||
        (isInGrid && !isInGrid(cell)))
        Refuse(file, entry, "has a cell outside the grid");
    return cell;
}

Entries ReadOrThrow(const TextAsset* file)
{
    if (!file)
        throw DataError("A file of the map is missing");
    auto entries = Read(file->Name(), file->Bytes());
    if (!entries)
        throw DataError(entries.ErrorText());
    return *std::move(entries);
}

}

std::string Write(const Entries& entries)
{
    std::string plain;
    MessagePack::WriteArrayHead(entries.size(), plain);
    for (const Entry& entry : entries)
    {
        MessagePack::WriteArrayHead(entry.size(), plain);
        for (const int32_t number : entry)
            MessagePack::Write(number, plain);
    }
    // A short file starts with an array head, which PackedContent can't take for one of its marks.
    if (plain.size() < packedFrom)
        return plain;
    const std::string block = Lz4::Pack(plain);
    std::string file = "\xC9";
    // The 5 counts the mark 0xD2 and the four bytes of the plain size, which belong to the
    // content. With a block of 120 bytes the length is 125 and the file has 6 + 125 = 131 bytes.
    AppendBigEndian(file, block.size() + 5);
    file += {char(packedType), '\xD2'};
    AppendBigEndian(file, plain.size());
    return file + block;
}

Result<Entries> Read(std::string_view name, std::string_view bytes)
{
    auto entries = ReadEntries(bytes);
    if (!entries)
        return Error{Format("{0}: {1}", name, entries.ErrorText())};
    return entries;
}

Entry FromCells(std::span<const Vec2i> cells)
{
    Entry entry;
    // Cells (1, 2) and (3, 4) become 1, 2, 3, 4; ReadCells pairs them up again.
    for (const Vec2i cell : cells)
        entry.insert(entry.end(), {cell.x, cell.y});
    return entry;
}

Entries FromCells(const CellLists& lists)
{
    Entries entries;
    for (const auto& cells : lists)
        entries.push_back(FromCells(cells));
    return entries;
}

CellLists ReadCells(const TextAsset* file, size_t least, const IsInGrid& isInGrid)
{
    CellLists lists;
    for (const Entry& entry : ReadOrThrow(file))
    {
        // The least is counted in cells, not numbers. This runs before the list is added, so
        // lists.size() is the number of the current entry; ReadOrThrow has already refused a null
        // file.
        if (entry.size() / 2 < least)
            Refuse(*file, lists.size(), "is too short");
        std::vector<Vec2i>& cells = lists.emplace_back();
        // Steps in pairs and drops an odd number at the end: five numbers give two cells.
        for (size_t i = 0; i + 1 < entry.size(); i += 2)
            cells.push_back(CheckedCell(*file, lists.size() - 1, {entry[i], entry[i + 1]}, isInGrid));
    }
    return lists;
}

std::vector<Piece> ReadPieces(const TextAsset* file, size_t templateCount, const IsInGrid& isInGrid)
{
    std::vector<Piece> pieces;
    for (const Entry& entry : ReadOrThrow(file))
    {
        // The first two numbers are the cell and the third picks a template. The fourth is passed
        // on unchecked, and further ones are ignored.
        if (entry.size() < 4)
            Refuse(*file, pieces.size(), "is too short");
        if (entry[2] < 0 || size_t(entry[2]) >= templateCount)
            Refuse(*file, pieces.size(), "names an unknown piece");
        pieces.push_back(
            {CheckedCell(*file, pieces.size(), {entry[0], entry[1]}, isInGrid), entry[2], entry[3]});
    }
    return pieces;
}

}
