/*
 * Reads a row one slot after another, from an array by position or from a map by name. Each
 * reading method goes through Next, which counts the slot, fetches its value with Cell, lets the
 * method's own function check and convert it, and adds the slot to the text of a DataError. In a
 * map, Cell also writes the slot names into the layout of the current NamedRows. The calls must
 * therefore come in the order of the columns.
 */
#include "framework/core/tables/RowReader.h"

#include "framework/core/tables/NamedRows.h"

namespace Qel {

RowReader::RowReader(const Value& row)
{
    // The spans point into the row, which must outlive the reader. Without a NamedRows on this
    // thread LayoutOf gives null, so a map is refused like any other value that is no array.
    if (row.IsArray())
        cells = row.Items();
    else if ((layout = NamedRows::LayoutOf(row)))
        named = row.Entries();
    else
        row.Refuse("a row");
}

const Value& RowReader::Cell(size_t slot, std::string_view name, const Value& leftOut)
{
    if (!layout)
    {
        // Reading a fourth slot from an array of three ends here with slot 3.
        if (slot >= cells.size())
            throw DataError("the row ends before it");
        return cells[slot];
    }
    // The first reader to reach a position names it. A second reader of the same row starts at
    // slot 0 again, finds the earlier names and adds only those beyond them; its own names for the
    // earlier slots are not used.
    if (slot == layout->slots.size())
        layout->slots.push_back({std::string(name), leftOut});
    const Value* written = NamedRows::Find(named, layout->slots[slot].name);
    // Counts the entries that were found, which HasMore compares with the size of the map.
    namedRead += written != nullptr;
    return written ? *written : leftOut;
}

bool RowReader::HasMore() const
{
    // In a map, more remains while some entry has not been found: with three entries and two
    // found, one is left, whatever the number of slots asked for.
    return layout ? namedRead < named.size() : next < cells.size();
}

Value RowReader::Raw(std::string_view name)
{
    // Returns a copy, since the left-out value may be a temporary that ends with the call.
    return Next(name, [](const Value& cell) { return cell; });
}

uint16_t RowReader::UInt16(std::string_view name)
{
    return Next(
        name,
        [](const Value& cell) {
            if (!cell.IsNumber() && !cell.IsNil())
                cell.Refuse("a number");
            return cell.ToUInt16();
        },
        0);
}

int32_t RowReader::Integer(std::string_view name)
{
    // Shares ToInteger with Items, so a number in a slot and one in a list follow the same rule.
    return Next(name, ToInteger, 0);
}

uint8_t RowReader::Byte(std::string_view name)
{
    return Next(
        name,
        [](const Value& cell) {
            if (!cell.IsByte())
                cell.Refuse("an integer from 0 to 255");
            // The left-out value passes the same check, so it has to be a byte itself.
            return cell.ToByte();
        },
        uint8_t(0));
}

uint8_t RowReader::ConvertedByte(std::string_view name)
{
    return Next(
        name,
        [](const Value& cell) {
            // Looser than Byte: this takes nil and numbers of other kinds, and leaves the
            // conversion to ToByte.
            if (!cell.IsNumber() && !cell.IsNil())
                cell.Refuse("a number");
            return cell.ToByte();
        },
        0);
}

float RowReader::Float(std::string_view name)
{
    return Next(
        name,
        [](const Value& cell) {
            if (!cell.IsNumber() && !cell.IsNil())
                cell.Refuse("a number");
            return cell.ToFloat();
        },
        0.0f);
}

float RowReader::Float32(std::string_view name)
{
    return Next(
        name,
        [](const Value& cell) {
            // Nil is refused here, unlike in Float. A left-out slot goes through this check too,
            // hence the 0.0f.
            if (!cell.IsFloat32())
                cell.Refuse("a number with a decimal point in single precision");
            return cell.ToFloat();
        },
        0.0f);
}

bool RowReader::Boolean(std::string_view name)
{
    return Next(
        name,
        [](const Value& cell) {
            // Only texts are turned away here; what remains is up to ToBool.
            if (cell.IsText())
                cell.Refuse("a bool");
            return cell.ToBool();
        },
        false);
}

std::string RowReader::Text(std::string_view name)
{
    return Next(name, [](const Value& cell) { return std::string(cell.TextView()); }, "");
}

std::string RowReader::AnyText(std::string_view name)
{
    return Next(name, [](const Value& cell) { return cell.ToText(); }, "");
}

Value RowReader::Array(std::string_view name)
{
    return Next(name, [](const Value& cell) {
        if (!cell.IsArray() && !cell.IsNil())
            cell.Refuse("an array");
        return cell;
    });
}

int32_t RowReader::ToInteger(const Value& cell)
{
    if (!cell.IsNumber() && !cell.IsNil())
        cell.Refuse("a number");
    return cell.ToInt32();
}

// Errors from nested readings are joined from the outside in. A bad third item of the list in slot
// 4, costs, reads "slot 4 costs: item 2: ", then the cause; both numbers count from 0.
void RowReader::Fail(std::string_view word, size_t number, std::string_view name, const DataError& error)
{
    std::string place = std::string(word) + " " + std::to_string(number);
    if (!name.empty())
        place.append(" ").append(name);
    throw DataError(place + ": " + error.what());
}

}
