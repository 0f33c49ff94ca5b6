/*
 * Packs the forms of records into MessagePack bytes, unpacks them again and checks their shape.
 * SubmitRef writes through Wire::Pack; DefineBaseType::Parse reads through Wire::Unpack and leaves
 * the slots to the record.
 */
#include "game/mapdata/wire/SubmitData.h"

#include "engine/base/text/Format.h"
#include "engine/base/values/MessagePack.h"

namespace Qel::MapData {

Value SubmitRef::Object() const
{
    return record ? record->Object() : Value();
}

Value SubmitRef::Packed() const
{
    return record ? Wire::Pack(record->Object()) : Wire::EmptyBytes();
}

const SubmitRef& SubmitRef::Required(std::string_view name) const
{
    if (!record)
        throw std::logic_error(::Format("{0} is missing", name));
    // Returning itself lets the check stand inline in front of Object or Packed.
    return *this;
}

Value Wire::Pack(const Value& form)
{
    return Value::Bytes(MessagePack::Write(form));
}

Value Wire::Unpack(const Value& bytes)
{
    std::span<const uint8_t> rest = bytes.BytesView();
    Result<Value> form = MessagePack::Read(rest);
    if (!form)
        throw DataError(form.ErrorText());
    // Nil passes, so a record whose form is nil, such as TaskDemo, can be read back.
    if (!form->IsArray() && !form->IsNil())
        form->Refuse("an array");
    return *std::move(form);
}

Value Wire::EmptyBytes()
{
    return Value::Bytes(std::string_view(""));
}

Value Wire::ArrayOrEmpty(const Value& array)
{
    return array.Size() == 0 ? Value::Array(0) : array;
}

std::span<const Value> Wire::Slots(const Value& form, size_t count)
{
    if (form.Size() < count)
        throw DataError(::Format("a record of {0} slots has only {1}", count, form.Size()));
    // The span points into the form, which must outlive it; hence the deleted overload for
    // temporaries.
    return form.Items();
}

void DefineBaseType::Parse(DuplexData& record, const Value& bytes)
{
    record.Parse(Wire::Unpack(bytes));
}

}
