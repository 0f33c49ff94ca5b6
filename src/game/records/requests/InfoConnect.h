/*
 * Declares free functions for asking the server, for listening to its pushes and for looking up
 * rows of static tables. A request takes its arguments first and, as a rule, a Reply last, whose
 * type tells the form of the answer: Json for one record, JsonArray for a list, bool for yes or
 * no, Vec2i for a pair of coordinates. Ids that look alike differ in type: a userUnitId is text,
 * while userPropId and userEquipId are numbers.
 */
#pragma once

#include "game/records/requests/ConnectDefine.h"
#include "game/records/requests/InfoEvent.h"

namespace Qel::MapData::Strategy {
// Declared without its values, which is enough to pass a MoveMode by value and spares the
// includers its header. The full definition must keep uint8_t as its underlying type, or the two
// declarations conflict.
enum class MoveMode : uint8_t;
}

// The requests and pushed events of the core namespace, 127. The source files say which schema each answer
// has.
namespace game::Corvane::InfoConnect {

using project::core::Push;
using project::core::Reply;
using Qel::MapData::Strategy::MoveMode;

// Hands out a reference, so the caller neither owns the object nor may delete it.
project::core::ConnectDefine& Instance();

// The account, friends, the shop and advertisements.

// Also stores the record as the relation "info". Offline, the profile answers at once.
void Self(const Reply<Json>& reply);
// Gives OtherUser::Known.
void Other(const std::string& userId, const Reply<Json>& reply);
// Takes no Reply, so a caller can't learn from this call whether the value was accepted.
void Stat(const std::string& key, int32_t value);
void Friends(const Reply<JsonArray>& reply);
void InvitedFriends(const Reply<JsonArray>& reply);
// Answers a record, while AdResponse, with the same argument, answers only yes or no.
void AdRequest(int32_t plane, const Reply<Json>& reply);
void AdResponse(int32_t plane, const Reply<bool>& reply);
void ReceiveReward(int32_t messageId, const Reply<Json>& reply);
void ScienceUp(int32_t scienceId, const Reply<bool>& reply);
void ShopProps(const std::string& area, const Reply<JsonArray>& reply);
void BuyShopProps(int32_t shopPropId, const Reply<bool>& reply);
void Search(const std::string& keyword, const Reply<JsonArray>& reply);

// Props, equipment and units. An updateTime of 0 asks for the whole list.

void Props(int32_t updateTime, const Reply<JsonArray>& reply);
// The target is a kind code with an id held in a Value, because an id may be a number or text. The
// answer is a list, not a yes or no.
void UseProp(int32_t userPropId, uint8_t type, const Value& id, const Reply<JsonArray>& reply);
void SellProp(int32_t userPropId, int32_t number, const Reply<JsonArray>& reply);
// Both index and number are int32_t and stand side by side, so a swapped pair still compiles.
void PutOnProp(int32_t userPropId, const std::string& userUnitId, int32_t index, int32_t number,
               const Reply<bool>& reply);
// Takes propId, where UseProp, SellProp and PutOnProp take userPropId. Both are int32_t, so the
// compiler won't notice the wrong one.
void PutOutProp(int32_t propId, const std::string& userUnitId, int32_t index, const Reply<bool>& reply);
void Equips(int32_t updateTime, const Reply<JsonArray>& reply);
void IntensifyEquip(int32_t userEquipId, const Reply<bool>& reply);
void DismantleEquip(int32_t userEquipId, const Reply<JsonArray>& reply);
void EquipDetail(int32_t userEquipId, const Reply<Json>& reply);
// Needs an index and a location besides the two ids; PutOutEquip does with the ids alone.
void PutOnEquip(int32_t userEquipId, const std::string& userUnitId, int32_t index,
                const std::string& location, const Reply<bool>& reply);
void PutOutEquip(int32_t userEquipId, const std::string& userUnitId, const Reply<bool>& reply);
void Units(int32_t updateTime, const Reply<JsonArray>& reply);
void UnitDetail(const std::string& userUnitId, const Reply<Json>& reply);
void UnitCurrent(const Reply<JsonArray>& reply);
// Asks for several units in one request and answers a list, where UnitDetail takes one id and
// answers one record.
void UnitList(const std::vector<std::string>& userUnitIds, const Reply<JsonArray>& reply);
void UpUnitPower(const std::string& userUnitId, int32_t powerId, const Reply<bool>& reply);
void ResetUnitPower(const std::string& userUnitId, const Reply<bool>& reply);
// The unitId here is a number, unlike the text userUnitId by which the other unit requests name a
// unit.
void UnitCreate(const std::string& name, int32_t unitId, const Reply<bool>& reply);
void UnitDelete(const std::string& userUnitId, const Reply<bool>& reply);
// The two selections are both int32_t, so their order is the caller's responsibility.
void UnitChangeTargetMode(const std::string& userUnitId, int32_t prioritySelect, int32_t targetSelect,
                          const Reply<bool>& reply);
void UnitChangeAiMode(const std::string& userUnitId, bool behaviorAuto, const Reply<bool>& reply);
void UnitSort(const std::string& userUnitId, int32_t index, const Reply<bool>& reply);
// Despite its singular name, userUnitId is a list here. The answer is a Vec2i instead of a bool.
void UnitDepart(const std::vector<std::string>& userUnitId, const Reply<Vec2i>& reply);
// The flags isAd and speed are neighbours of one type, here and in UnitWithTrain and UnitToFree,
// so a swap goes unnoticed. Naming the values at the call site helps.
void UnitWithRepair(const std::string& userUnitId, bool isAd, bool speed, const Reply<bool>& reply);
void UnitWithTrain(const std::string& userUnitId, bool isAd, bool speed, const Reply<bool>& reply);
void UnitToFree(const std::string& userUnitId, bool isAd, bool speed, const Reply<bool>& reply);
// A bool and an int32_t convert into each other silently. With the two swapped, a call meant as
// flag true and index 2 still compiles and arrives as flag true and index 1.
void UnitWithReady(const std::string& userUnitId, bool flag, int32_t index, const Reply<bool>& reply);
void UnitWithLock(const std::string& userUnitId, bool flag, const Reply<bool>& reply);
// The server has no key for it: nothing is sent and no callback runs.
inline void UnitGroup(const std::string& /*userUnitId*/, int32_t /*group*/, const Reply<bool>& /*reply*/)
{
}

// Actions on the shared map. A target is the code of its kind and an id of any form.

void OperationList(const std::vector<std::string>& selectIds, uint8_t dataType, const Value& id,
                   const Reply<JsonArray>& reply);
// The param list may mix numbers, text and nested lists, since each entry is a Value.
void Operate(const std::vector<std::string>& selectIds, int32_t operationId, const ValueArray& param,
             const Reply<bool>& reply);
void CreateUnitList(const Reply<JsonArray>& reply);
void CreateBuildList(const std::string& userUnitId, const Reply<JsonArray>& reply);
void CreateLegionBuildList(const std::string& userUnitId, const Reply<JsonArray>& reply);
void CanPutList(const Reply<JsonArray>& reply);
void CanLegionDeliveryList(const Reply<JsonArray>& reply);
void MapList(const std::string& key, const Reply<JsonArray>& reply);
// Takes a level before r, while SearchResource goes straight from key to r. A call copied from one
// to the other needs its arguments changed.
void SearchMonster(const std::string& key, int32_t level, int32_t r, const Reply<bool>& reply);
void SearchResource(const std::string& key, int32_t r, const Reply<bool>& reply);
void AssistList(const Reply<JsonArray>& reply);
// Moves a list of units in one request. MoveMode is a scoped enum, so a plain number or the
// dataType next to it can't be passed in its place without a cast.
void UnitMove(const std::vector<std::string>& userUnitIds, MoveMode moveMode, uint8_t dataType,
              const Value& id, const Reply<bool>& reply);
// Both points are Vec2i: the position comes first and the next one second, and nothing but the
// order tells them apart.
void UnitFly(const std::string& userUnitId, Vec2i position, Vec2i nextPosition, const Reply<bool>& reply);
void UnitToRobot(const std::string& userUnitId, Vec2i position, bool flag, const Reply<bool>& reply);
void UserDirect(int32_t directId, uint8_t type, const Value& id, const Reply<bool>& reply);
// Carries two targets. The first has an id of any form in a Value, the second only a numeric one,
// so a text id can't go in targetId.
void UserDirectWithTarget(int32_t directId, uint8_t type, const Value& id, uint8_t targetType,
                          int32_t targetId, const Reply<bool>& reply);
// Position and direction are bytes here, not the Vec2i that UnitPut takes, and have the same type,
// so their order is unchecked. A span doesn't own its bytes: the buffer must stay alive at least
// until the call returns. CreateLegionBuild and CreateBuildFromAssist take them the same way.
void CreateBuild(const std::string& name, int32_t buildId, std::span<const uint8_t> position,
                 std::span<const uint8_t> direction, uint8_t mode, const std::string& userUnitId,
                 int32_t attrId, const Reply<bool>& reply);
// Places several units with one position and answers a Vec2i, so a handler written for the bool
// requests doesn't fit.
void UnitPut(const std::vector<std::string>& userUnitIds, Vec2i position, int32_t group,
             const Reply<Vec2i>& reply);
void UnitDown(const std::string& userUnitId, const Reply<bool>& reply);
void FinishStatus(const std::string& userUnitId, const Reply<bool>& reply);
void TaskAutoApply(int32_t taskId, int32_t t, const Value& id, Vec2i position, const Reply<bool>& reply);
// Has the same parameter types as TaskAutoApply, so passing a task's id here compiles; the
// function chosen decides how the first number is read.
void AssistApply(int32_t assistId, int32_t t, const Value& id, Vec2i position, const Reply<bool>& reply);
void AssistReturn(const std::string& userUnitId, const Reply<bool>& reply);
void CreateLegionBuild(const std::string& name, int32_t buildId, std::span<const uint8_t> position,
                       std::span<const uint8_t> direction, uint8_t mode, const std::string& userUnitId,
                       int32_t attrId, const Reply<bool>& reply);
void LegionRobot(const std::string& userUnitId, Vec2i position, bool flag, const Reply<bool>& reply);
// Like CreateBuild but without a userUnitId, so attrId follows directly after mode.
void CreateBuildFromAssist(const std::string& name, int32_t buildId, std::span<const uint8_t> position,
                           std::span<const uint8_t> direction, uint8_t mode, int32_t attrId,
                           const Reply<bool>& reply);
// Takes the position as bytes but answers a Vec2i, so the two can't be compared without converting
// one.
void TransferUserBase(std::span<const uint8_t> position, const Reply<Vec2i>& reply);

// Legions.

void GetLegionList(const Reply<JsonArray>& reply);
void GetLegionInvitation(const Reply<JsonArray>& reply);
// Also stores the record as the relation "legion_info".
void GetLegionDetail(const std::string& legionId, const Reply<Json>& reply);
void ApplyLegion(const std::string& legionId, const Reply<bool>& reply);
// One request serves both for accepting and for declining, by way of agree. It takes a legion's
// id, while AgreeUserApply has the same signature and takes a user's.
void AgreeLegionInvitation(const std::string& legionId, bool agree, const Reply<bool>& reply);
void AgreeUserApply(const std::string& userId, bool agree, const Reply<bool>& reply);
void GetLegionUser(const Reply<JsonArray>& reply);
void GetLegionApplyUser(const Reply<JsonArray>& reply);
// Every post of the table by its key, with its holder as "user".
void GetLegionManager(const Reply<Json>& reply);
// The key of the post comes first and the user second. Both are text, so a swapped pair compiles.
void SetLegionManager(const std::string& key, const std::string& userId, const Reply<bool>& reply);
void DevelopLegionScience(int32_t scienceId, const Reply<bool>& reply);
void LegionInvitationUser(const std::string& userId, const Reply<bool>& reply);
void LegionOutUser(const std::string& userId, const Reply<bool>& reply);
void UserLeaveLegion(const Reply<bool>& reply);
void GetLegionInfo(const std::string& legionId, const Reply<Json>& reply);
void CreateLegion(const std::string& title, const std::string& icon, const Reply<bool>& reply);
void DestroyLegion(const Reply<bool>& reply);
void TransferLegion(const std::string& userId, const Reply<bool>& reply);
void SwitchJoinLegion(bool flag, const Reply<bool>& reply);
void SetResourceRatio(const std::string& key, int32_t value, const Reply<bool>& reply);

// Tasks, orders and mail. A page of mail begins after the id of the last one loaded, or at 0.

void GetNewTask(const Reply<JsonArray>& reply);
void GetDayTask(const Reply<JsonArray>& reply);
void GetAutoTask(const Reply<JsonArray>& reply);
void GetSignTask(const Reply<Json>& reply);
void GetUserLegionTask(int32_t updateTime, const Reply<JsonArray>& reply);
void GetLegionTask(int32_t updateTime, const Reply<JsonArray>& reply);
void ReceiveTask(const std::string& taskId, const Reply<bool>& reply);
// The last three numbers, targetNumber, money and endTime, share one type and are told apart only
// by order. The target is a Value and may take any form.
void LegionReleaseTask(int32_t id, int32_t people, const Value& target, int32_t targetNumber, int32_t money,
                       int32_t endTime, const Reply<bool>& reply);
void FinishNewTask(const Reply<bool>& reply);
void GetLegionTaskDetail(const std::string& taskId, const Reply<Json>& reply);
void LegionGetOrder(const Reply<Json>& reply);
void LegionTransactionOrder(const std::string& orderId, const Reply<bool>& reply);
void RefreshLegionOrder(const Reply<Json>& reply);
void UserGetOrder(const Reply<Json>& reply);
void UserTransactionOrder(const std::string& orderId, const Reply<bool>& reply);
void RefreshUserOrder(const Reply<Json>& reply);
// The id is the paging position. With a size of 20 the first call passes 0 and 20; if the last
// mail loaded has the id 57, the next call passes 57 and 20. It is a number here, while reading,
// receiving and deleting take the messageId as text.
void ListUserMessage(int32_t id, int32_t size, const Reply<JsonArray>& reply);
void ReadUserMessage(const std::string& messageId, const Reply<bool>& reply);
void ReceiveUserMessage(const std::string& messageId, const Reply<bool>& reply);
void DeleteUserMessage(const std::string& messageId, const Reply<bool>& reply);
void ListLegionMessage(int32_t id, int32_t size, const Reply<JsonArray>& reply);
void ReadLegionMessage(const std::string& messageId, const Reply<bool>& reply);
void ReceiveLegionMessage(const std::string& messageId, const Reply<bool>& reply);
void DeleteLegionMessage(const std::string& messageId, const Reply<bool>& reply);

// Strongholds, legion battles and commands, activities and supply.

void BattleRegion(Vec2i region, const Reply<Json>& reply);
// Region and target are both Vec2i, region first. RegionTarget below has the same signature and a
// similar name but is a separate request, so check which of the two a caller means.
void BattleRegionTarget(Vec2i region, Vec2i target, const Reply<bool>& reply);
// The start of the period comes before its end; both are int32_t, so a reversed period compiles.
void BattleStat(Vec2i region, int32_t startTime, int32_t endTime, const Reply<Json>& reply);
void BattleStart(Vec2i region, const Reply<bool>& reply);
void BattleJoin(Vec2i region, const Reply<bool>& reply);
// Pages by lastId and size, like the mail lists.
void BattleLegionList(int32_t lastId, int32_t size, const Reply<JsonArray>& reply);
void BattleLegionDetail(int32_t legionBattleId, const Reply<Json>& reply);
void BattleReceive(int32_t legionBattleId, const Reply<bool>& reply);
// A command has "type", "position", "sustainTime", "userIds", "title" and "description"; one to update also
// has "id".
void CommandSend(const Json& command, const Reply<bool>& reply);
void CommandList(const Reply<JsonArray>& reply);
// The response is a number, not a bool, so a true passed here is sent on as 1.
void CommandResponse(int32_t commandId, int32_t response, const Reply<bool>& reply);
void CommandDelete(int32_t commandId, const Reply<bool>& reply);
void CommandUpdate(const Json& command, const Reply<bool>& reply);
// Answers a list, where the similarly named BattleRegion answers a single record for the same
// argument.
void RegionBattle(Vec2i region, const Reply<JsonArray>& reply);
void RegionTarget(Vec2i region, Vec2i target, const Reply<bool>& reply);
void ReceiveSupply(bool ad, const Reply<JsonArray>& reply);
void GetSupply(const Reply<Json>& reply);
void ExecActivity(const std::string& key, bool isFree, const Reply<JsonArray>& reply);
void GetActivity(const std::string& key, const Reply<Json>& reply);

// Answered at once from the static tables, for what the player has now. A row that is not there reads as an
// empty one. The first form of Config loads its table, which characters and the player's record look rows up
// in.

void Config(const Reply<Json>& reply);
// The caller brings the schema, so the form of the row is decided at the call. Being an overload
// with more arguments, it is not the one that loads the table.
void Config(std::string_view key, const project::core::Schema& fields, const Reply<Json>& reply);
void ScienceAll(const Reply<Json>& reply);
void Science(std::string_view key, const Reply<Json>& reply);
void LegionScienceAll(const Reply<Json>& reply);
void LegionScience(std::string_view key, const Reply<Json>& reply);
// Needs two keys, the unit's and the power's, both as text. A numeric unitId, as UnitCreate takes
// it, must be turned into text first.
void Power(std::string_view unitId, std::string_view key, const Reply<Json>& reply);

// Pushed events. Their handlers last until the scene changes.

void OnQueueNotice(Push<JsonArray> handler);
// Since handlers go with the scene, a scene that needs an event has to register for it again. This
// one delivers a bare number, not a record.
void OnUserBase(Push<int32_t> handler);
void OnReceive(Push<JsonArray> handler);
void OnUnitChange(Push<Json> handler);
// Delivers a list, while OnUnitChange, one letter away, delivers a single record. The handler
// types differ, which lets the compiler catch most mix-ups.
void OnUnitsChange(Push<JsonArray> handler);
void OnError(Push<std::string> handler);
void OnJoinLegion(Push<int32_t> handler);
// Carries no data, hence a plain function without parameters instead of a Push.
void OnLeaveLegion(std::function<void()> handler);
void OnInviteLegion(Push<int32_t> handler);
void OnTaskChange(Push<Json> handler);
// Offline, the profile calls it, until it is replaced.
void OnUserChange(Push<Json> handler);
void OnLegionMessage(Push<Json> handler);
void OnLegionCommand(Push<Json> handler);

}

namespace project::core::Corvane {
namespace CoreConnect = game::Corvane::InfoConnect;
}
