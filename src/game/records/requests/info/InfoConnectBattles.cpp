/*
 * Sends the requests about region battles, legion battles, legion commands, supplies and
 * activities. Regions and targets are Vec2i values that Arguments::Position packs into one
 * argument each. Most functions forward their parameters directly to the shared Instance().
 * CommandSend is the exception: it has to serialize a whole object first, and fails the reply
 * itself if that doesn't work.
 */
#include "game/records/requests/InfoConnect.h"

#include "engine/base/values/MessagePack.h"
#include "game/records/common/ShowDataInfo.h"
#include "game/records/legions/LegionBattles.h"
#include "game/records/legions/Regions.h"
#include "game/records/players/Rewards.h"
#include "game/records/requests/Arguments.h"

namespace game::Corvane::InfoConnect {

using namespace project::core;
using namespace project::core::Corvane;

void BattleRegion(Vec2i region, const Reply<Json>& reply)
{
    Instance().RequestObject(InfoEvent::BattleRegion, {Arguments::Position(region)}, RegionDetail::fields(),
                             reply);
}

void BattleRegionTarget(Vec2i region, Vec2i target, const Reply<bool>& reply)
{
    // The region comes first and the target second. Both are Vec2i, so the compiler won't catch a
    // swap.
    Instance().RequestBool(InfoEvent::BattleRegionTarget,
                           {Arguments::Position(region), Arguments::Position(target)}, reply);
}

void BattleStat(Vec2i region, int32_t startTime, int32_t endTime, const Reply<Json>& reply)
{
    // Three arguments: the packed region, then the start and the end of the time span. Nothing
    // here checks that the start comes before the end.
    Instance().RequestObject(InfoEvent::BattleStat, {Arguments::Position(region), startTime, endTime},
                             RegionAnalize::fields(), reply);
}

void BattleStart(Vec2i region, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::BattleStart, {Arguments::Position(region)}, reply);
}

void BattleJoin(Vec2i region, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::BattleJoin, {Arguments::Position(region)}, reply);
}

void BattleLegionList(int32_t lastId, int32_t size, const Reply<JsonArray>& reply)
{
    // Takes a lastId where the ranking lists take a page number, so a caller has to keep an id
    // between calls rather than count pages.
    Instance().RequestList(InfoEvent::BattleLegionList, {lastId, size}, LegionBattleInfo::fields(), reply);
}

void BattleLegionDetail(int32_t legionBattleId, const Reply<Json>& reply)
{
    Instance().RequestObject(InfoEvent::BattleLegionDetail, {legionBattleId}, LegionBattleDetail::fields(),
                             reply);
}

void BattleReceive(int32_t legionBattleId, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::BattleReceive, {legionBattleId}, reply);
}

void CommandSend(const Json& command, const Reply<bool>& reply)
{
    // Declared outside the lambda because the request needs the bytes after the guarded step has
    // ended.
    Value packed;
    // The command is reduced to the LegionCommandInfo object, written as MessagePack and sent as
    // one block of bytes. If that fails, no request goes out and the caller's failure callback
    // runs at once, before CommandSend returns, with an empty error text.
    if (RunGuarded("legion command",
                   [&] { packed = Value::Bytes(MessagePack::Write(LegionCommandInfo::Object(command))); }))
        Instance().RequestBool(InfoEvent::LegionCommandSend, {packed}, reply);
    else
        reply.Fail();
}

void CommandList(const Reply<JsonArray>& reply)
{
    Instance().RequestList(InfoEvent::LegionCommandList, {}, LegionCommandInfo::fields(), reply);
}

void CommandResponse(int32_t commandId, int32_t response, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::LegionCommandResponse, {commandId, response}, reply);
}

void CommandDelete(int32_t commandId, const Reply<bool>& reply)
{
    Instance().RequestBool(InfoEvent::LegionCommandDelete, {commandId}, reply);
}

void CommandUpdate(const Json& command, const Reply<bool>& reply)
{
    // Unlike CommandSend, this sends four separate values and no packed object. An id of 7, a
    // sustainTime of 60 and two texts go out in just that order; changes to other keys of the
    // command are not sent.
    Instance().RequestBool(InfoEvent::LegionCommandUpdate,
                           {command["id"].ToInt(), command["sustainTime"].ToInt(), command["title"].ToText(),
                            command["description"].ToText()},
                           reply);
}

void RegionBattle(Vec2i region, const Reply<JsonArray>& reply)
{
    Instance().RequestList(InfoEvent::RegionBattle, {Arguments::Position(region)}, LegionRegionInfo::fields(),
                           reply);
}

void RegionTarget(Vec2i region, Vec2i target, const Reply<bool>& reply)
{
    // Same arguments as BattleRegionTarget, but a different event.
    Instance().RequestBool(InfoEvent::RegionTarget,
                           {Arguments::Position(region), Arguments::Position(target)}, reply);
}

void ReceiveSupply(bool ad, const Reply<JsonArray>& reply)
{
    // The answer is a list of ShowDataInfo rows, the same shape that ExecActivity returns, while
    // GetSupply and GetActivity return a single object.
    Instance().RequestList(InfoEvent::SupplyReceive, {ad}, ShowDataInfo::fields(), reply);
}

void GetSupply(const Reply<Json>& reply)
{
    Instance().RequestObject(InfoEvent::SupplyInfo, {}, UserSupplyInfo::fields(), reply);
}

void ExecActivity(const std::string& key, bool isFree, const Reply<JsonArray>& reply)
{
    Instance().RequestList(InfoEvent::ActivityExec, {key, isFree}, ShowDataInfo::fields(), reply);
}

void GetActivity(const std::string& key, const Reply<Json>& reply)
{
    Instance().RequestObject(InfoEvent::ActivityInfo, {key}, UserActivityInfo::fields(), reply);
}

}
