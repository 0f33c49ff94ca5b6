#pragma once

#include "framework/client/logic/map/ChessData.h"

// What the map-block service reports about the objects of the registered blocks. The constructors from a
// Value read the positional forms of the wire and throw DataError; `t` is the time of the notice's envelope.
// An id is kept as it came: a number, a text or bytes, by the kind of the object.
namespace Qel::Corvane::Logic {

// A created object.
struct ChessSingleData
{
    ChessSingleData() = default;
    ChessSingleData(const Value& data, int64_t t);

    ChessData Data;
    uint8_t DataType = 0;
    Value Id;
    int64_t Time = 0;
};

struct UpdateData
{
    UpdateData() = default;
    UpdateData(const Value& data, int64_t t);

    UpdatePublicData Data;
    uint8_t DataType = 0;
    Value Id;
    Vec2i Position;
    uint16_t Range = 0;
    int64_t Time = 0;
};

struct MoveData : UpdateData
{
    MoveData() = default;
    MoveData(const Value& data, int64_t t);

    Vec2i Current;    // where the object moves to
    int64_t Time = 0; // read as an update, a move has the time 0
};

struct DestroyData
{
    DestroyData() = default;
    DestroyData(const Value& data, int64_t t);

    uint8_t DataType = 0;
    Value Id;
    std::optional<EventMessage> Message;
    Vec2i Position;
    uint16_t Range = 0;
    int64_t Time = 0;
};

// An update of an object that is addressed by its cell.
struct UpdateNode
{
    explicit UpdateNode(const Value& data);

    UpdatePublicData Data;
    uint8_t DataType = 0;
    Vec2i Id;
    uint16_t Range = 0;
};

// An event for one object.
struct ReceiveMessage
{
    ReceiveMessage(const Value& data, int64_t t);
    ReceiveMessage(uint8_t dataType, Value id, EventMessage message);

    uint8_t DataType = 0;
    Value Id;
    EventMessage Message;
    int64_t Time = 0;
};

// Receives the notices, on the main thread and in the order of their arrival.
class ChessDataListener
{
public:
    virtual ~ChessDataListener() = default;

    virtual void OnMoveData(const MoveData& /*data*/) {}
    virtual void OnUpdateData(const UpdateData& /*data*/) {}
    virtual void OnDestroyData(const DestroyData& /*data*/) {}
    virtual void OnCreateData(const ChessSingleData& /*data*/) {}
    virtual void OnSingleNode(const UpdateNode& /*node*/) {}
    virtual void OnMessage(const ReceiveMessage& /*message*/) {}
};

// Follows the subscription, on the main thread. SwitchMap and SwitchLevel report that the client has asked;
// their On... forms report the server's confirmation.
class ChessStatusListener
{
public:
    virtual ~ChessStatusListener() = default;

    virtual void OnSwitchMode(int32_t /*mode*/) {}
    virtual void SwitchMap(const std::string& /*mapNoId*/) {}
    virtual void SwitchLevel(uint8_t /*level*/) {}
    virtual void OnSwitchMap(const std::string& /*mapNoId*/) {}
    virtual void OnSwitchLevel(uint8_t /*level*/) {}
    virtual void Leave() {}
};

}
