/*
 * Turns the player's actions with units, buildings, tasks and the map into requests on the shared
 * Instance(). Each function packs its parameters into a positional argument list, picks an event
 * and names the shape of the answer: a bool, a list with its fields, or a vector. Arguments are
 * not checked here, so a refusal can only reach the caller through the reply. Order matters
 * throughout, since the list carries no names.
 */
#include "game/records/requests/InfoConnect.h"

#include "game/records/definitions/BuildRows.h"
#include "game/records/definitions/UnitRows.h"
#include "game/records/maps/MapNodes.h"
#include "game/records/players/OwnedUnits.h"
#include "game/records/requests/Arguments.h"

namespace game::Corvane::InfoConnect {

using namespace project::core;
using namespace project::core::Corvane;

void OperationList(const std::vector<std::string>& selectIds, uint8_t dataType, const Value& id,
                   const Reply<JsonArray>& reply)
{
    // The ids travel as one argument, however many there are. The id is a Value, so its type is up
    // to the caller, and nothing here checks that it suits dataType.
    Instance().RequestList(InfoEvent::OperationList, {Arguments::Texts(selectIds), dataType, id},
                           OperationInfo::fields(), reply);
}

void Operate(const std::vector<std::string>& selectIds, int32_t operationId, const ValueArray& param,
             const Reply<bool>& reply)
{
    // Value(param) keeps the parameters together as one argument. Two selected ids, operation 7
    // and three parameters make three arguments, not six.
    Instance().RequestBool(InfoEvent::Operate, {Arguments::Texts(selectIds), operationId, Value(param)},
                           reply);
}

void CreateUnitList(const Reply<JsonArray>& reply)
{
    Instance().RequestList(InfoEvent::CanUnitList, {}, CreateUnitInfo::fields(), reply);
}

void CreateBuildList(const std::string& userUnitId, const Reply<JsonArray>& reply)
{
    Instance().RequestList(InfoEvent::CanUnitBuildList, {userUnitId}, CreateBuildInfo::fields(), reply);
}

void CreateLegionBuildList(const std::string& userUnitId, const Reply<JsonArray>& reply)
{
    // Takes the same argument as CreateBuildList, but the rows are read with a different set of
    // fields, so the two lists are not interchangeable.
    Instance().RequestList(InfoEvent::CanLegionBuildList, {userUnitId}, CreateLegionBuildInfo::fields(),
                           reply);
}

void CanPutList(const Reply<JsonArray>& reply)
{
    // CanPutList, CanLegionDeliveryList and MapList all read their rows as MapNode, so one
    // consumer can handle the three answers.
    Instance().RequestList(InfoEvent::CanPutList, {}, MapNode::fields(), reply);
}

void CanLegionDeliveryList(const Reply<JsonArray>& reply)
{
    Instance().RequestList(InfoEvent::CanLegionDeliveryList, {}, MapNode::fields(), reply);
}

void MapList(const std::string& key, const Reply<JsonArray>& reply)
{
    Instance().RequestList(InfoEvent::MapList, {key}, MapNode::fields(), reply);
}

void SearchMonster(const std::string& key, int32_t level, int32_t r, const Reply<bool>& reply)
{
    // The level comes before r. Both are int32_t, so swapping them would still compile.
    // SearchResource sends no level.
    Instance().RequestBool(InfoEvent::SearchMonster, {key, level, r}, reply);
}

void SearchResource(const std::string& key, int32_t r, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::SearchResource, {key, r}, reply);
}

void AssistList(const Reply<JsonArray>& reply)
{
    Instance().RequestList(InfoEvent::AssistList, {}, UserUnitInfo::fields(), reply);
}

void UnitMove(const std::vector<std::string>& userUnitIds, MoveMode moveMode, uint8_t dataType,
              const Value& id, const Reply<bool>& reply)
{
    // The move mode goes out as a single byte, so its values must stay within 0 to 255. The
    // closing 0 is a fixed fifth argument that callers can't set.
    Instance().RequestBool(InfoEvent::UnitMove,
                           {Arguments::Texts(userUnitIds), static_cast<uint8_t>(moveMode), dataType, id, 0},
                           reply);
}

void UnitFly(const std::string& userUnitId, Vec2i position, Vec2i nextPosition, const Reply<bool>& reply)
{
    // Each position is packed into one argument, so this sends three, not five: the unit, then
    // position, then nextPosition.
    Instance().RequestBool(InfoEvent::UnitFly,
                           {userUnitId, Arguments::Position(position), Arguments::Position(nextPosition)},
                           reply);
}

void UnitToRobot(const std::string& userUnitId, Vec2i position, bool flag, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::UnitToRobot, {userUnitId, Arguments::Position(position), flag}, reply);
}

void UserDirect(int32_t directId, uint8_t type, const Value& id, const Reply<bool>& reply)
{
    // Shares its event with UserDirectWithTarget. Only the number of arguments tells them apart:
    // three here, five there.
    Instance().RequestBool(InfoEvent::UseDirect, {directId, type, id}, reply);
}

void UserDirectWithTarget(int32_t directId, uint8_t type, const Value& id, uint8_t targetType,
                          int32_t targetId, const Reply<bool>& reply)
{
    // The target pair goes after the first three arguments, which must keep the same places as in
    // UserDirect.
    Instance().RequestBool(InfoEvent::UseDirect, {directId, type, id, targetType, targetId}, reply);
}

void CreateBuild(const std::string& name, int32_t buildId, std::span<const uint8_t> position,
                 std::span<const uint8_t> direction, uint8_t mode, const std::string& userUnitId,
                 int32_t attrId, const Reply<bool>& reply)
{
    // Position and direction are sent as raw bytes, in whatever layout the caller has prepared.
    // They have the same type and stand side by side, so a swap would go unnoticed by the
    // compiler.
    Instance().RequestBool(
        InfoEvent::BuildCreate,
        {name, buildId, Value::Bytes(position), Value::Bytes(direction), mode, userUnitId, attrId}, reply);
}

void UnitPut(const std::vector<std::string>& userUnitIds, Vec2i position, int32_t group,
             const Reply<Vec2i>& reply)
{
    // Answers with a vector instead of a bool, so success hands the caller a Vec2i.
    Instance().RequestVector(InfoEvent::UnitPut,
                             {Arguments::Texts(userUnitIds), Arguments::Position(position), group}, reply);
}

void UnitDown(const std::string& userUnitId, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::UnitDown, {userUnitId}, reply);
}

void FinishStatus(const std::string& userUnitId, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::FinishStatus, {userUnitId}, reply);
}

void TaskAutoApply(int32_t taskId, int32_t t, const Value& id, Vec2i position, const Reply<bool>& reply)
{
    // AssistApply uses the same layout after its first argument, so a change to the order here
    // probably concerns both.
    Instance().RequestBool(InfoEvent::TaskAutoApply, {taskId, t, id, Arguments::Position(position)}, reply);
}

void AssistApply(int32_t assistId, int32_t t, const Value& id, Vec2i position, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::AssistApply, {assistId, t, id, Arguments::Position(position)}, reply);
}

void AssistReturn(const std::string& userUnitId, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::AssistReturn, {userUnitId}, reply);
}

void CreateLegionBuild(const std::string& name, int32_t buildId, std::span<const uint8_t> position,
                       std::span<const uint8_t> direction, uint8_t mode, const std::string& userUnitId,
                       int32_t attrId, const Reply<bool>& reply)
{
    // The seven arguments match those of CreateBuild one for one; only the event differs.
    Instance().RequestBool(
        InfoEvent::LegionBuildCreate,
        {name, buildId, Value::Bytes(position), Value::Bytes(direction), mode, userUnitId, attrId}, reply);
}

void LegionRobot(const std::string& userUnitId, Vec2i position, bool flag, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::LegionRobot, {userUnitId, Arguments::Position(position), flag}, reply);
}

void CreateBuildFromAssist(const std::string& name, int32_t buildId, std::span<const uint8_t> position,
                           std::span<const uint8_t> direction, uint8_t mode, int32_t attrId,
                           const Reply<bool>& reply)
{
    // No unit is named here, so there are six arguments and attrId moves up from seventh place to
    // sixth.
    Instance().RequestBool(InfoEvent::LegionBuildCreateFromAssist,
                           {name, buildId, Value::Bytes(position), Value::Bytes(direction), mode, attrId},
                           reply);
}

void TransferUserBase(std::span<const uint8_t> position, const Reply<Vec2i>& reply)
{
    // The position is a span of bytes here, while the answer comes back as a Vec2i.
    Instance().RequestVector(InfoEvent::UserBaseTransfer, {Value::Bytes(position)}, reply);
}

}
