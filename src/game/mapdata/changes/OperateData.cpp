/*
 * Writes a batch and its entries as arrays in which a value is known only by its slot.
 * OperateContent holds the entries, each OperateData packs the record of its operation, and the
 * records nest their own dependents, events and tests. An absent message or position leaves nil or
 * empty bytes in its slot, so the slots behind it don't shift.
 */
#include "game/mapdata/changes/OperateData.h"

namespace Qel::MapData {

DataMessage::DataMessage(uint8_t event, SubmitRef content, Value params)
    : Event(event), Content(std::move(content)), Params(std::move(params))
{
}

Value DataMessage::Object() const
{
    // Params left nil go out as an empty array, and the content isn't demanded here as it is in
    // OperateData.
    return ValueArray{Event, Content.Packed(), Wire::ArrayOrEmpty(Params)};
}

Value OperateMessage::Object() const
{
    return ValueArray{Data.Object(), Message.Object(), Position.IsNil() ? Wire::EmptyBytes() : Position};
}

DependItem::DependItem(const Value& form) : Key(form.At(0).ToText()), Depend(BaseData::Get(form.At(1)))
{
}

Value DependItem::Object() const
{
    return ValueArray{Key, Depend.Object()};
}

Value CreateOperateData::Object() const
{
    // Only the values are checked; nil keys or extensions are written as they are.
    if (Infos.IsNil())
        throw std::logic_error("The infos of a create are missing");
    return ValueArray{From.Object(),
                      Data->Object(),
                      PositionInt::Object(Position),
                      InfoKey,
                      Infos,
                      ExtendKey,
                      Extends,
                      DependItem::Array(Dependents),
                      EventItem::Array(Events),
                      CheckData::TwoArray(Checks)};
}

Value ResetOperateData::Object() const
{
    // Unlike a create, a reset accepts nil infos, carries no position or extensions, and ends with
    // the scene.
    return ValueArray{From.Object(),
                      Data->Object(),
                      InfoKey,
                      Infos,
                      DependItem::Array(Dependents),
                      EventItem::Array(Events),
                      CheckData::TwoArray(Checks),
                      Scene};
}

UpdateOperateContent::UpdateOperateContent(UpdateOperate operate, std::string_view key, int32_t index,
                                           ::Value value)
    : Key(key), Index(index), Value(std::move(value)), Operate(operate)
{
}

Value UpdateOperateContent::Object() const
{
    return ValueArray{Key, Index, Value, Wire::Byte(Operate)};
}

Value UpdateOperateData::Object() const
{
    // Nil for a missing message keeps the tests in slot 4.
    return ValueArray{From.Object(), Data->Object(), UpdateOperateContent::Array(Operates),
                      Message ? Message->Object() : Value(), CheckData::TwoArray(Checks)};
}

Value DeleteOperateData::Object() const
{
    return ValueArray{From.Object(), DataType.Value(), Id, CheckData::TwoArray(Checks)};
}

Value EventOperateData::Object() const
{
    // The payload isn't packed here, so the caller must store packed bytes.
    return ValueArray{Data.Object(), Event, Wire::Byte(Mode), Content};
}

Value OperateData::Object() const
{
    // Nothing here compares the operation with the type of its content; whoever builds the entry
    // must pair them.
    return ValueArray{Wire::Byte(Operate), Content.Required("The content of an operation").Packed()};
}

Value OperateContent::Object() const
{
    return ValueArray{Key,
                      MapNoId,
                      CheckData::TwoArray(Checks),
                      From.Object(),
                      Target.Object(),
                      OperateData::Array(Operates),
                      Message ? Message->Object() : Value()};
}

}
