#pragma once

#include <cstdint>

// The byte codes of the map server's protocol.
namespace Qel::MapData {

// A code to which both the engine and the game add values. Codes of any class are equal when their bytes are.
class TypeEnumExtend
{
public:
    constexpr TypeEnumExtend() = default;
    // Keeps the lowest byte.
    constexpr explicit TypeEnumExtend(int32_t code) : code(static_cast<uint8_t>(code)) {}

    constexpr uint8_t Value() const { return code; }
    constexpr bool Equals(TypeEnumExtend other) const { return code == other.code; }
    friend constexpr bool operator==(TypeEnumExtend, TypeEnumExtend) = default;

private:
    uint8_t code = 0;
};

// The kind of a map object; 0 is any kind, or none.
struct DataType : TypeEnumExtend
{
    using TypeEnumExtend::TypeEnumExtend;
};

struct SystemEvent : TypeEnumExtend
{
    using TypeEnumExtend::TypeEnumExtend;
};

// The kind of payload that a move or touch schedule carries; 0 is none.
class LogicType
{
public:
    constexpr LogicType() = default;
    constexpr explicit LogicType(uint8_t code) : code(code) {}

    constexpr uint8_t Value() const { return code; }
    friend constexpr bool operator==(LogicType, LogicType) = default;

private:
    uint8_t code = 0;
};

// The kind of one entry of an operation batch.
enum class Operate : uint8_t
{
    None,
    Create,
    BatchUpdate,
    Delete,
    Reset,
    Event
};

enum class ScheduleLogic : uint8_t
{
    None,
    Once,
    Repeat,
    RepeatEvery,
    Move,
    Touch,
    Query,
    SelfProcess,
    Custom
};

// What an event payload holds.
enum class EventMode : uint8_t
{
    Node,
    Operate,
    Task,
    Schedule,
    Event
};

enum class MapMode : uint8_t
{
    Square,
    RowHex,
    ColumnHex
};

enum class CheckIntMode : uint8_t
{
    Equal,
    Greater,
    Less
};

enum class CheckExistMode : uint8_t
{
    Exist,
    NoExist
};

enum class CheckSortedMode : uint8_t
{
    Exist,
    NoExist,
    Greater,
    Less
};

// A test that the server makes before it applies something.
enum class CheckType : uint8_t
{
    None,
    Exist,
    NoExist,
    PositionEqual,
    PositionUnEqual,
    Data,
    Equal,
    Greater,
    Less,
    ListEqual,
    ListGreater,
    ListLess,
    SetExist,
    SetNoExist,
    SortedExist,
    SortedNoExist,
    SortedGreater,
    SortedLess,
    SustainTimeExist,
    SustainTimeNoExist
};

// The change that an update makes to one field.
enum class UpdateOperate : uint8_t
{
    ChangeData,
    ChangeDataSync,
    ChangeDateTime,
    ChangePosition,
    ChangeIgnore,
    ChangeInherit,
    ChangeDataGreater,
    ChangeDataLesser,
    ChangeDataGreaterSync,
    ChangeDataLesserSync,
    IncrData,
    IncrDataSync,
    IncrDataGreater,
    IncrDataLesser,
    IncrDataGreaterSync,
    IncrDataLesserSync,
    ChangeList,
    ChangeListTime,
    IncrList,
    IncrListFrom,
    AddSet,
    RemoveSet,
    ResetSet,
    AddSorted,
    RemoveSorted,
    ResetSorted,
    AddTimeSorted,
    RemoveTimeSorted,
    ClearTimeSorted,
    ResetTimeSorted,
    PushSchedule,
    ResetSchedule,
    RemoveSchedule,
    ChangeParamSchedule,
    HoldSchedule,
    BindEvent,
    ClearEvent,
    AddTask,
    AddDepend,
    RemoveDepend,
    AddRelation,
    RemoveRelation,
    AddLink,
    RemoveLink,
    AddToLink,
    RemoveFromLink
};

}
