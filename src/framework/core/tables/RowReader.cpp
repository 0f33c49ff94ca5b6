#include "framework/core/tables/RowReader.h"

namespace Qel {

RowReader::RowReader(const Value& row)
{
    if (!row.IsArray())
        row.Refuse("a row");
    cells = row.Items();
}

int32_t RowReader::Integer(std::string_view name)
{
    return Next(name, ToInteger);
}

uint8_t RowReader::Byte(std::string_view name)
{
    return Next(name, [](const Value& cell) {
        if (!cell.IsByte())
            cell.Refuse("an integer from 0 to 255");
        return cell.ToByte();
    });
}

uint8_t RowReader::ConvertedByte(std::string_view name)
{
    return Next(name, [](const Value& cell) {
        if (!cell.IsNumber() && !cell.IsNil())
            cell.Refuse("a number");
        return cell.ToByte();
    });
}

float RowReader::Float(std::string_view name)
{
    return Next(name, [](const Value& cell) {
        if (!cell.IsNumber() && !cell.IsNil())
            cell.Refuse("a number");
        return cell.ToFloat();
    });
}

float RowReader::Float32(std::string_view name)
{
    return Next(name, [](const Value& cell) {
        if (!cell.IsFloat32())
            cell.Refuse("a number with a decimal point in single precision");
        return cell.ToFloat();
    });
}

bool RowReader::Boolean(std::string_view name)
{
    return Next(name, [](const Value& cell) {
        if (cell.IsText())
            cell.Refuse("a bool");
        return cell.ToBool();
    });
}

std::string RowReader::Text(std::string_view name)
{
    return Next(name, [](const Value& cell) { return std::string(cell.TextView()); });
}

std::string RowReader::AnyText(std::string_view name)
{
    return Next(name, [](const Value& cell) { return cell.ToText(); });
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

void RowReader::Fail(std::string_view word, size_t number, std::string_view name, const DataError& error)
{
    std::string place = std::string(word) + " " + std::to_string(number);
    if (!name.empty())
        place.append(" ").append(name);
    throw DataError(place + ": " + error.what());
}

}
