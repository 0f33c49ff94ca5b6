/*
 * Reads each notice of the map-block service from its wire array, slot by slot. A created object
 * passes its time on to the ChessData within it, and a move builds on the reading of an update.
 */
#include "framework/client/logic/map/ChessNotices.h"

#include "framework/client/logic/map/Slots.h"

namespace Qel::Corvane::Logic {

ChessSingleData::ChessSingleData(const Value& data, int64_t t)
    : Data(data.At(2), t), DataType(data.At(0).ToByte()), Id(data.At(1)), Time(t)
{
}

UpdateData::UpdateData(const Value& data, int64_t t)
    : Data(data.At(3)), DataType(data.At(1).ToByte()), Id(data.At(2)), Position(Slots::Position(data.At(4))),
      Range(data.At(0).ToUInt16()), Time(t)
{
}

// With (7, 8) in slot 4 and (5, 8) in slot 5, the base reads Position as (7, 8); the exchange
// hands that to Current and leaves (5, 8) in Position.
MoveData::MoveData(const Value& data, int64_t t) : UpdateData(data, 0), Time(t)
{
    // The form of an update, but its cell is the destination and the object's own follows.
    Current = std::exchange(Position, Slots::Position(data.At(5)));
}

DestroyData::DestroyData(const Value& data, int64_t t)
    : DataType(data.At(1).ToByte()), Id(data.At(2)), Position(Slots::Position(data.At(3))),
      Range(data.At(0).ToUInt16()), Time(t)
{
    // The message is optional: a form without slot 4 is accepted and leaves it as none.
    if (const Value* message = data.Find(4))
        Message = EventMessage::OrNone(*message);
}

UpdateNode::UpdateNode(const Value& data)
    : Data(data.At(3)), DataType(data.At(1).ToByte()), Id(Slots::Position(data.At(2))),
      Range(data.At(0).ToUInt16())
{
}

ReceiveMessage::ReceiveMessage(const Value& data, int64_t t)
    : DataType(data.At(0).ToByte()), Id(data.At(1)), Message(data.At(2)), Time(t)
{
}

ReceiveMessage::ReceiveMessage(uint8_t dataType, Value id, EventMessage message)
    : DataType(dataType), Id(std::move(id)), Message(std::move(message))
{
}

}
