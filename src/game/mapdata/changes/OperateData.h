#pragma once

#include "game/mapdata/changes/EventData.h"
#include "game/mapdata/wire/PositionInt.h"

// A batch of operations and its entries. From is who acts, Data the object that is acted on.
namespace Qel::MapData {

struct DataMessage : SubmitData
{
    DataMessage() = default;
    DataMessage(uint8_t event, SubmitRef content, Value params);
    Value Object() const override;

    uint8_t Event = 0;
    SubmitRef Content;
    Value Params; // an array, or nil
};

// The message of a whole batch.
struct OperateMessage : SubmitData
{
    Value Object() const override;

    DataRef Data;
    DataMessage Message;
    Value Position; // bytes, or nil
};

// An object that a new one depends on, such as its "user".
struct DependItem : ListedData<DependItem>
{
    DependItem(std::string_view key, BaseData depend) : Key(key), Depend(std::move(depend)) {}
    explicit DependItem(const Value& form);
    Value Object() const override;

    std::string Key;
    BaseData Depend;
};

struct CreateOperateData : SubmitData
{
    Value Object() const override;

    DataRef From;
    DataRef Data; // required
    std::optional<PositionInt> Position;
    // Keys and values are the two arrays of a SubmitKeyData, or nil.
    Value InfoKey;
    Value Infos; // required
    Value ExtendKey;
    Value Extends;
    std::vector<DependItem> Dependents;
    std::vector<EventItem> Events;
    CheckLists Checks;
};

struct ResetOperateData : SubmitData
{
    Value Object() const override;

    DataRef From;
    DataRef Data; // required
    Value InfoKey;
    Value Infos;
    std::vector<DependItem> Dependents;
    std::vector<EventItem> Events;
    CheckLists Checks;
    std::string Scene;
};

// The change of one field. Index is an element's number, a bound or a kind, depending on the operation.
struct UpdateOperateContent : ListedData<UpdateOperateContent>
{
    UpdateOperateContent(UpdateOperate operate, std::string_view key, int32_t index, ::Value value);
    ::Value Object() const override;

    std::string Key;
    int32_t Index;
    ::Value Value;
    UpdateOperate Operate;
};

struct UpdateOperateData : SubmitData
{
    Value Object() const override;

    DataRef From;
    DataRef Data; // required
    std::vector<UpdateOperateContent> Operates;
    std::optional<DataMessage> Message;
    CheckLists Checks;
};

struct DeleteOperateData : SubmitData
{
    Value Object() const override;

    DataRef From;
    MapData::DataType DataType;
    Value Id;
    CheckLists Checks;
};

// Binds an event payload to an object.
struct EventOperateData : ListedData<EventOperateData>
{
    Value Object() const override;

    DataRef Data;
    uint8_t Event = 0;
    EventMode Mode = EventMode::Node;
    Value Content; // packed
};

// One entry of a batch; its content is the record above that belongs to the operation.
struct OperateData : ListedData<OperateData>
{
    OperateData(MapData::Operate operate, SubmitRef content) : Operate(operate), Content(std::move(content))
    {
    }
    Value Object() const override;

    MapData::Operate Operate;
    SubmitRef Content; // required
};

// A batch as an event payload.
struct OperateContent : SubmitData
{
    Value Object() const override;

    std::string Key;
    std::string MapNoId;
    CheckLists Checks;
    DataRef From;
    DataRef Target;
    std::vector<OperateData> Operates;
    std::optional<OperateMessage> Message;
};

// A kind and an id, with the kind as a byte.
struct CreateRelationContent : ListedData<CreateRelationContent>
{
    CreateRelationContent(MapData::DataType type, Value id) : DataType(type), Id(std::move(id)) {}
    Value Object() const override { return ValueArray{DataType.Value(), Id}; }

    MapData::DataType DataType;
    Value Id;
};

// An entry of a sorted extension list.
struct SortedData : ListedData<SortedData>
{
    SortedData(::Value value, int32_t score) : Value(std::move(value)), Score(score) {}
    explicit SortedData(const ::Value& form) : Value(form.At(0)), Score(form.At(1).ToInt32()) {}
    ::Value Object() const override { return ValueArray{Value, Score}; }

    ::Value Value;
    int32_t Score;
};

}
