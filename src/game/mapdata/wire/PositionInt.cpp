/*
 * Converts cells to and from position bytes, with empty bytes standing for no cell in both
 * directions. ParseArray keeps an entry for each absent cell, so places in the result match those
 * in the array.
 */
#include "game/mapdata/wire/PositionInt.h"

#include "framework/client/logic/streams/SerializeInt.h"
#include "game/mapdata/wire/SubmitData.h"

namespace Qel::MapData {

namespace SerializeInt = Corvane::Logic::SerializeInt;

Value PositionInt::Object(std::optional<PositionInt> position)
{
    return position ? SerializeInt::Int2Byte(position->X, position->Y) : Wire::EmptyBytes();
}

std::optional<PositionInt> PositionInt::Parse(const Value& bytes)
{
    if (bytes.BytesView().empty())
        return std::nullopt;
    return FromVector(SerializeInt::Byte2Vector(bytes));
}

std::vector<std::optional<PositionInt>> PositionInt::ParseArray(const Value& array)
{
    std::vector<std::optional<PositionInt>> positions;
    for (const Value& bytes : array.Items())
        positions.push_back(Parse(bytes));
    return positions;
}

// The cell is required here: its bytes are decoded directly, without the test for none that Parse
// makes.
MapNode::MapNode(const Value& form)
    : MapNoId(form.At(0).ToText()), Position(SerializeInt::Byte2Vector(form.At(1)))
{
}

}
