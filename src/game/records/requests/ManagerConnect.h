#pragma once

#include "game/records/requests/ConnectDefine.h"

namespace Qel::MapData::Strategy {
enum class MoveMode : uint8_t;
}

namespace manager::Corvane {

namespace ManagerEvent {

enum : uint8_t
{
    OperationList = 2,
    Operate = 3,
    UnitPut = 4,
    UnitMove = 5,
    UnitDetail = 6,
    CanUnitList = 7,
    CanUnitBuildList = 8,
    UnitBehaviorPattern = 9,
    DataDepend = 100,
    DataNodes = 101,
    Data = 102,
    DataList = 103,
};

}

// The requests of the manager project, namespace 101. No scene of the game connects it.
namespace ManagerConnect {

using project::core::Reply;
using Qel::MapData::Strategy::MoveMode;

project::core::ConnectDefine& Instance();

void OperationList(const std::vector<std::string>& selectIds, uint8_t dataType, const Value& id,
                   const Reply<JsonArray>& reply);
void Operate(const std::vector<std::string>& selectIds, int32_t operationId, const ValueArray& param,
             const Reply<bool>& reply);
void UnitPut(int32_t unitId, std::span<const uint8_t> position, int32_t identity, const Reply<bool>& reply);
void UnitMove(const std::string& userUnitId, MoveMode moveMode, uint8_t dataType, const Value& id,
              const Reply<bool>& reply);
void UnitDetail(const std::string& userUnitId, const Reply<Json>& reply);
void CreateUnitList(const Reply<JsonArray>& reply);
void CreateBuildList(const std::string& userUnitId, const Reply<JsonArray>& reply);

// The rest leave at once, log nothing and raise no error event. This one answers false on any failure.
void ChangeBehaviorPattern(const std::string& userUnitId, int32_t behaviorPattern, const Reply<bool>& reply);
// These answer an array as it came, or nil.
void MapDepend(const std::string& mapNoId, uint8_t t, const Value& id, const std::string& key,
               const Reply<Value>& reply);
void MapNodes(const std::string& mapNoId, uint8_t t, const Value& id, const std::string& key,
              const Reply<Value>& reply);
void MapData(const std::string& mapNoId, uint8_t t, const Value& id, const Reply<Value>& reply);
void MapDataList(const std::string& mapNoId, uint8_t t, const Value& id, const Reply<Value>& reply);

}

}
