#pragma once

#include "game/mapdata/wire/Codes.h"
#include "game/mapdata/wire/SubmitData.h"

namespace Qel::MapData {

class FieldsDefine;

// Whatever names a map object. An id is a text, a number, a cell or position bytes, depending on the kind.
class DefineData : public SubmitData
{
public:
    virtual DataType GetDataType() const = 0;
    virtual Value GetId() const = 0;
    virtual const FieldsDefine& GetFieldDefine() const = 0;
};

// A bare reference to a map object: [kind, id].
struct BaseData final : DefineData
{
    BaseData() = default;
    BaseData(MapData::DataType type, Value id) : DataType(type), Id(std::move(id)) {}

    static BaseData Parse(MapData::DataType type, Value id) { return {type, std::move(id)}; }
    static BaseData Get(const Value& form);
    static BaseData From(const DefineData& data) { return {data.GetDataType(), data.GetId()}; }
    static Value Array(const std::vector<BaseData>& list) { return Wire::Forms(list); }

    // An id as a text. All forms of a cell give the same one, and no value is refused.
    static std::string IdText(const Value& id);
    // By value. A cell, its position bytes and the array [x, y] are the same id.
    static bool SameId(const Value& a, const Value& b);

    Value Object() const override;
    // The packed form, with the id as a text.
    Value Bytes() const;
    MapData::DataType GetDataType() const override { return DataType; }
    Value GetId() const override { return Id; }
    int32_t GetIntId() const { return Id.ToInt32(); }
    // A reference has no fields: throws std::logic_error.
    const FieldsDefine& GetFieldDefine() const override;
    bool Equals(const DefineData& other) const;

    MapData::DataType DataType;
    Value Id;
};

// The object that a record or a builder names, or none. Only a bare reference is copied. Anything else is
// shared, so whoever reads the record later recognises the very object that was handed in.
class DataRef
{
public:
    DataRef() = default;
    DataRef(std::nullptr_t) {}
    DataRef(BaseData reference) : data(std::make_shared<BaseData>(std::move(reference))) {}
    template <std::derived_from<DefineData> T>
    DataRef(std::shared_ptr<T> data) : data(std::move(data))
    {
    }

    explicit operator bool() const { return data != nullptr; }
    bool Is(const DefineData& object) const { return data.get() == &object; }
    // Both throw std::logic_error for none.
    const DefineData& operator*() const;
    const DefineData* operator->() const { return &**this; }
    // Nil for none.
    Value Object() const { return data ? data->Object() : Value(); }

private:
    std::shared_ptr<const DefineData> data;
};

}
