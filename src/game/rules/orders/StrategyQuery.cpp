/*
 * Packs each command into a list of values and passes it with its event number to QueryFunc. Send
 * is the single way out and adds the map, the account and the side. The answer comes back as one
 * Value, which an adapter chosen by the kind of callback turns into nothing, a bool or positions.
 * The order of the values in a list is what the receiver goes by, so it must not change on this
 * side alone.
 */
#include "game/rules/orders/StrategyQuery.h"

#include "framework/client/logic/map/CooperateConnect.h"
#include "framework/client/logic/streams/SerializeInt.h"
#include "game/mapdata/builders/StandardExecutor.h"

#include <algorithm>

namespace Qel::MapData::Strategy {

using Corvane::Logic::SerializeInt::Vector2Byte;

// A reply is the server's first value, or the text of an error.
template <class Callback, class Read>
static StrategyQuery::Reply ReadQueryReply(Callback callback, Read read)
{
    // The callback is moved into the closure because the reply may come after the caller has
    // returned. With an empty callback the reply is not even read.
    return [callback = std::move(callback), read](const Value& reply) {
        if (callback)
            callback(read(reply));
    };
}

// The reply is ignored, so the caller learns that the command is over, not whether it worked.
static StrategyQuery::Reply AsDoneReply(StrategyQuery::Done callback)
{
    return [callback = std::move(callback)](const Value&) {
        if (callback)
            callback();
    };
}

// Nil means success. An error text, and any other value too, gives false.
static StrategyQuery::Reply AsOkReply(StrategyQuery::Ok callback)
{
    return ReadQueryReply(std::move(callback), [](const Value& reply) { return reply.IsNil(); });
}

// Looser than AsOkReply: nil, a number or an array counts as success, and only a text or a bool as
// failure. Even a reply of true therefore gives false.
static StrategyQuery::Reply AsPutReply(StrategyQuery::Ok callback)
{
    return ReadQueryReply(std::move(callback), [](const Value& reply) {
        return !reply.IsText() && reply.GetKind() != Value::Kind::Bool;
    });
}

// Accepts only an array whose items are nil or bytes; one item of another kind rejects the whole
// reply.
static StrategyQuery::Reply AsPositionsReply(StrategyQuery::Positions callback)
{
    return ReadQueryReply(std::move(callback), [](const Value& reply) {
        const auto isPosition = [](const Value& item) {
            return item.IsNil() || item.GetKind() == Value::Kind::Bytes;
        };
        // The check comes before the parsing, so an error text never reaches ParseArray. An empty
        // array passes, which keeps "no cells" apart from a failure.
        const bool fits = reply.IsArray() && std::ranges::all_of(reply.Items(), isPosition);
        return fits ? std::optional(PositionInt::ParseArray(reply)) : std::nullopt;
    });
}

StrategyQuery::StrategyQuery(const StandardExecutor& executor)
    : QueryFunc(Corvane::Logic::CooperateConnect::QueryMap), executor(executor)
{
}

// Stays in force for the commands sent afterwards, until it is bound again.
StrategyQuery& StrategyQuery::BindAccount(int32_t id)
{
    accountId = id;
    return *this;
}

StrategyQuery& StrategyQuery::BindIdentity(int32_t side)
{
    identity = side;
    return *this;
}

// The map is read from the executor at each call, so a change of map applies to the next command.
// QueryFunc must hold a function: calling an empty std::function throws std::bad_function_call.
void StrategyQuery::Send(QueryEvent event, ValueArray params, Reply reply) const
{
    QueryFunc(executor.CurrentMapNoId(), accountId, identity, static_cast<uint8_t>(event), std::move(params),
              std::move(reply));
}

void StrategyQuery::Create(uint8_t type, const Value& id, std::string_view key, const Value& data,
                           Done callback) const
{
    Send(QueryEvent::Create, {type, id, key, data}, AsDoneReply(std::move(callback)));
}

void StrategyQuery::Update(uint8_t type, const Value& id, std::string_view scene, Done callback) const
{
    Send(QueryEvent::Update, {type, id, scene}, AsDoneReply(std::move(callback)));
}

void StrategyQuery::Upgrade(uint8_t type, const Value& id, Done callback) const
{
    Send(QueryEvent::Upgrade, {type, id}, AsDoneReply(std::move(callback)));
}

void StrategyQuery::Destroy(uint8_t type, const Value& id, Done callback) const
{
    Send(QueryEvent::Destroy, {type, id}, AsDoneReply(std::move(callback)));
}

void StrategyQuery::UseDirect(uint8_t type, const Value& id, int32_t directId, const Value& param,
                              Done callback) const
{
    // The two nullptr hold the places of target and position, so that param stays the seventh
    // value as in the other overload. The type is sent twice, as first and as third value.
    Send(QueryEvent::UseDirect, {type, id, type, directId, nullptr, nullptr, param},
         AsDoneReply(std::move(callback)));
}

void StrategyQuery::UseDirect(uint8_t type, const Value& id, int32_t directId, uint8_t target, Vec2i position,
                              const Value& param, Done callback) const
{
    Send(QueryEvent::UseDirect, {type, id, type, directId, target, Vector2Byte(position), param},
         AsDoneReply(std::move(callback)));
}

void StrategyQuery::CreateUnit(std::string_view key, Vec2i position, std::string_view name, int32_t level,
                               std::string_view templateKey, Done callback) const
{
    Send(QueryEvent::CreateUnit, {key, Vector2Byte(position), name, level, templateKey},
         AsDoneReply(std::move(callback)));
}

// Same event and same order of values as the overload above. Only the position differs: it may be
// absent and is converted by PositionInt::Object.
void StrategyQuery::CreateUnit(std::string_view key, std::optional<PositionInt> position,
                               std::string_view name, int32_t level, std::string_view templateKey,
                               Done callback) const
{
    Send(QueryEvent::CreateUnit, {key, PositionInt::Object(position), name, level, templateKey},
         AsDoneReply(std::move(callback)));
}

// Wraps the id in a span of one, which views the caller's string, so that one unit travels in the
// same form as many.
void StrategyQuery::MoveUnit(const std::string& unitId, MoveMode moveMode, DataType dataType, const Value& id,
                             int32_t distance, Ok callback) const
{
    MoveUnit(std::span(&unitId, 1), moveMode, dataType, id, distance, std::move(callback));
}

void StrategyQuery::MoveUnit(UnitIds unitIds, MoveMode moveMode, DataType dataType, const Value& id,
                             int32_t distance, Ok callback) const
{
    // A target given as a cell is packed into bytes, like the positions of the other commands. Any
    // other id goes out unchanged. The kind is tested first, so ToCell is dereferenced only for a
    // cell.
    const Value target = id.GetKind() == Value::Kind::Cell ? Vector2Byte(*id.ToCell()) : id;
    Send(QueryEvent::MoveUnit,
         {Wire::Values(unitIds), Wire::Byte(moveMode), dataType.Value(), target, distance},
         AsOkReply(std::move(callback)));
}

void StrategyQuery::FlyUnit(std::string_view unitId, Vec2i position, Ok callback) const
{
    Send(QueryEvent::FlyUnit, {unitId, Vector2Byte(position)}, AsOkReply(std::move(callback)));
}

void StrategyQuery::CreateBuild(std::string_view key, Vec2i position, Done callback) const
{
    Send(QueryEvent::CreateBuild, {key, Vector2Byte(position)}, AsDoneReply(std::move(callback)));
}

void StrategyQuery::RobotUnit(std::string_view unitId, Vec2i position, bool flag, Ok callback) const
{
    Send(QueryEvent::RobotUnit, {unitId, Vector2Byte(position), flag}, AsOkReply(std::move(callback)));
}

void StrategyQuery::ResetNode(std::string_view key, Vec2i position, Done callback) const
{
    Send(QueryEvent::ResetNode, {key, Vector2Byte(position)}, AsDoneReply(std::move(callback)));
}

// The one command read with AsPutReply, because its success may come with a value instead of nil.
void StrategyQuery::PutUnit(UnitIds unitIds, std::optional<PositionInt> position, Ok callback) const
{
    Send(QueryEvent::PutUnit, {Wire::Values(unitIds), PositionInt::Object(position)},
         AsPutReply(std::move(callback)));
}

void StrategyQuery::DownUnit(UnitIds unitIds, Ok callback) const
{
    Send(QueryEvent::DownUnit, {Wire::Values(unitIds)}, AsOkReply(std::move(callback)));
}

// Types go as one byte string and keys as a list of values, and their lengths are not compared
// here. The caller gets no callback, so an empty handler takes the reply.
void StrategyQuery::DependUpdate(uint8_t type, const Value& id, std::span<const uint8_t> targetTypes,
                                 std::span<const std::string> targetKeys, std::string_view scene) const
{
    Send(QueryEvent::DependUpdate, {type, id, Value::Bytes(targetTypes), Wire::Values(targetKeys), scene},
         [](const Value&) {});
}

void StrategyQuery::ChangeTargetMode(std::string_view unitId, TargetMode targetMode, Ok callback) const
{
    Send(QueryEvent::ChangeTargetMode, {unitId, targetMode.Value()}, AsOkReply(std::move(callback)));
}

// Takes the same type as ChangeTargetMode and sends the same shape; only the event number tells
// the two apart.
void StrategyQuery::ChangeAi(std::string_view unitId, TargetMode aiMode, Ok callback) const
{
    Send(QueryEvent::ChangeAi, {unitId, aiMode.Value()}, AsOkReply(std::move(callback)));
}

void StrategyQuery::ChangeBehaviorPattern(std::string_view unitId, BehaviorPattern pattern, Ok callback) const
{
    Send(QueryEvent::ChangeBehaviorPattern, {unitId, Wire::Byte(pattern)}, AsOkReply(std::move(callback)));
}

void StrategyQuery::TrainUnit(std::string_view unitId, bool isAd, bool speed, Ok callback) const
{
    Send(QueryEvent::TrainUnit, {unitId, isAd, speed}, AsOkReply(std::move(callback)));
}

void StrategyQuery::RepairUnit(std::string_view unitId, bool isAd, bool speed, Ok callback) const
{
    Send(QueryEvent::RepairUnit, {unitId, isAd, speed}, AsOkReply(std::move(callback)));
}

// All the cells go out together in the first value, not one query per cell.
void StrategyQuery::GetValidPositions(std::span<const Vec2i> positions, int32_t canType, bool canFix,
                                      bool canSeat, Positions callback) const
{
    Send(QueryEvent::ValidPosition, {Vector2Byte(positions), canType, canFix, canSeat},
         AsPositionsReply(std::move(callback)));
}

void StrategyQuery::GetRandomPositions(int32_t canType, bool canFix, bool canSeat, int32_t number,
                                       Positions callback) const
{
    Send(QueryEvent::RandomPosition, {canType, canFix, canSeat, number},
         AsPositionsReply(std::move(callback)));
}

// The centre and the radius come first, followed by the same four values in the same order as in
// GetRandomPositions.
void StrategyQuery::GetRandomPositionsWithNode(Vec2i center, int32_t radius, int32_t canType, bool canFix,
                                               bool canSeat, int32_t number, Positions callback) const
{
    Send(QueryEvent::RandomPositionWithNode, {Vector2Byte(center), radius, canType, canFix, canSeat, number},
         AsPositionsReply(std::move(callback)));
}

void StrategyQuery::TriggerEvent(const DefineData& target, int32_t event, int32_t value,
                                 const DefineData* from, Done callback) const
{
    // Without a source, a default BaseData fills the last two places, so the list has six values
    // either way.
    const BaseData source = from ? BaseData::From(*from) : BaseData();
    Send(QueryEvent::TriggerEvent,
         {target.GetDataType().Value(), target.GetId(), event, value, int32_t{source.DataType.Value()},
          source.Id},
         AsDoneReply(std::move(callback)));
}

// Start comes before target. Both are packed the same way, so swapping them would compile and send
// the group the wrong way round.
void StrategyQuery::CreateUnitGroupToTarget(int32_t groupId, Vec2i startPosition, Vec2i targetPosition,
                                            Done callback) const
{
    Send(QueryEvent::CreateUnitGroupToTargetQuery,
         {groupId, Vector2Byte(startPosition), Vector2Byte(targetPosition)},
         AsDoneReply(std::move(callback)));
}

}
