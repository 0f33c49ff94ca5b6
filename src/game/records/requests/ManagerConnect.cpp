/*
 * Turns typed calls into requests on one shared ConnectDefine, each with an event code, a list of
 * values and, for records, a schema to decode the answer. The order in the braces is the order in
 * which the values are handed over, so it must match what the server expects. Most calls leave
 * decoding to ConnectDefine, while ChangeBehaviorPattern and the map queries use RequestNow and
 * judge the raw answer here.
 */
#include "game/records/requests/ManagerConnect.h"

#include "game/records/definitions/BuildRows.h"
#include "game/records/definitions/UnitRows.h"
#include "game/records/players/OwnedUnits.h"
#include "game/records/requests/Arguments.h"

namespace manager::Corvane::ManagerConnect {

using namespace project::core;
using namespace project::core::Corvane;

static void QueryMap(uint8_t key, ValueArray data, const Reply<Value>& reply)
{
    // The reply is captured by copy, because the answer may come after the caller's own reference
    // has ended.
    Instance().RequestNow(key, std::move(data), [reply](const Result<Value>& answer) {
        const Value* first = answer ? answer->Find(0) : nullptr;
        // An array or nil in first place is passed on as it is; anything else fails. An answer of
        // [[1, 2]] gives [1, 2], [nil] gives nil, and [5] fails.
        if (first && (first->IsArray() || first->IsNil()))
            reply.Done(*first);
        else
            reply.Fail();
    });
}

ConnectDefine& Instance()
{
    // Created at the first call and never destroyed, so the reference stays valid even while other
    // statics are torn down at exit.
    static auto& instance = *new ConnectDefine;
    return instance;
}

void OperationList(const std::vector<std::string>& selectIds, uint8_t dataType, const Value& id,
                   const Reply<JsonArray>& reply)
{
    Instance().RequestList(ManagerEvent::OperationList, {Arguments::Texts(selectIds), dataType, id},
                           OperationInfo::fields(), reply);
}

void Operate(const std::vector<std::string>& selectIds, int32_t operationId, const ValueArray& param,
             const Reply<bool>& reply)
{
    // Wrapping param makes it one nested value. With a param of 7 and 8 the request holds three
    // values, the last being [7, 8], instead of four.
    Instance().RequestBool(ManagerEvent::Operate, {Arguments::Texts(selectIds), operationId, Value(param)},
                           reply);
}

void UnitPut(int32_t unitId, std::span<const uint8_t> position, int32_t identity, const Reply<bool>& reply)
{
    Instance().RequestBool(ManagerEvent::UnitPut, {unitId, Value::Bytes(position), identity}, reply);
}

void UnitMove(const std::string& userUnitId, MoveMode moveMode, uint8_t dataType, const Value& id,
              const Reply<bool>& reply)
{
    // A scoped enum doesn't convert to a number by itself, so the cast is what puts its byte in
    // the list.
    Instance().RequestBool(ManagerEvent::UnitMove, {userUnitId, static_cast<uint8_t>(moveMode), dataType, id},
                           reply);
}

void UnitDetail(const std::string& userUnitId, const Reply<Json>& reply)
{
    Instance().RequestObject(ManagerEvent::UnitDetail, {userUnitId}, UserUnitDetailInfo::fields(), reply);
}

void CreateUnitList(const Reply<JsonArray>& reply)
{
    Instance().RequestList(ManagerEvent::CanUnitList, {}, CreateUnitInfo::fields(), reply);
}

void CreateBuildList(const std::string& userUnitId, const Reply<JsonArray>& reply)
{
    Instance().RequestList(ManagerEvent::CanUnitBuildList, {userUnitId}, CreateBuildInfo::fields(), reply);
}

void ChangeBehaviorPattern(const std::string& userUnitId, int32_t behaviorPattern, const Reply<bool>& reply)
{
    // Success means that the answer is an array; its contents aren't read, so an empty one counts
    // too. Failure goes through Done(false), so the caller's handler for failure isn't used.
    Instance().RequestNow(ManagerEvent::UnitBehaviorPattern, {userUnitId, behaviorPattern},
                          [reply](const Result<Value>& answer) { reply.Done(answer && answer->IsArray()); });
}

void MapDepend(const std::string& mapNoId, uint8_t t, const Value& id, const std::string& key,
               const Reply<Value>& reply)
{
    QueryMap(ManagerEvent::DataDepend, {mapNoId, t, id, key}, reply);
}

void MapNodes(const std::string& mapNoId, uint8_t t, const Value& id, const std::string& key,
              const Reply<Value>& reply)
{
    QueryMap(ManagerEvent::DataNodes, {mapNoId, t, id, key}, reply);
}

void MapData(const std::string& mapNoId, uint8_t t, const Value& id, const Reply<Value>& reply)
{
    // Sends three values, without the key that MapDepend and MapNodes add as a fourth.
    QueryMap(ManagerEvent::Data, {mapNoId, t, id}, reply);
}

void MapDataList(const std::string& mapNoId, uint8_t t, const Value& id, const Reply<Value>& reply)
{
    QueryMap(ManagerEvent::DataList, {mapNoId, t, id}, reply);
}

}
