/*
 * Describes the battles and commands of a legion, and packs a command for sending. Decoded rows
 * are completed with values that depend on the player, such as whether they lead the legion or
 * sent the command, and on the clock, such as whether the command has run out. These are worked
 * out at decoding and don't follow the clock by themselves. LegionCommandInfo::Object goes the
 * other way and turns a command into an array whose meaning lies in the positions.
 */
#include "game/records/legions/LegionBattles.h"

#include "engine/base/Clock.h"
#include "framework/client/logic/streams/SerializeInt.h"
#include "game/records/common/Hooks.h"
#include "game/records/common/ShowDataInfo.h"
#include "game/records/legions/Regions.h"
#include "game/records/schema/FieldKinds.h"
#include "game/records/schema/RecordStores.h"

namespace game::Corvane {

using namespace project::core;
using namespace project::core::Corvane;

namespace {

Json AttackOrDefend(const Json& type)
{
    // 0 is an attack, and every other number counts as defence.
    return type.ToInt() == 0 ? "attack" : "defend";
}

// The server says whether the reward is still to be received.
Json Negated(const Json& flag)
{
    // A flag sent as true, still to be received, is turned into false, so receiveStatus means
    // already received.
    return !flag.ToBool();
}

void MarkBattleReward(const Json& battle, const Json& received)
{
    // The flag belongs to the battle as a whole, so it is handed on together with the full reward
    // list.
    ShowDataInfo::Handle(battle["reward"], received.ToBool());
}

Json IsLegionCommander(const Json& /*battle*/)
{
    // The answer comes from the player's own legion data, not from the battle, so it is the same
    // for every battle. The legion data has to be there first.
    return RecordStores::GetRelationData(RelationData::LEGION_INFO)["isMaster"];
}

Json ShowsBattleReward(const Json& battle)
{
    return battle["isMaster"].ToBool() && battle["isFail"].ToBool();
}

Json IsOwnCommand(const Json& command)
{
    // The sender is compared with the showId of the own user, so masterId is an id of that kind.
    return IsSameId(command["masterId"], OwnUser()["showId"]);
}

Json IsAnswered(const Json& command)
{
    return command["response"].ToInt() > 0;
}

Json CommandEndTime(const Json& command)
{
    // Both parts are widened before adding: 2147483000 + 3600 is 2147486600, more than 32 bits can
    // hold.
    return command["startTime"].ToInt64() + command["sustainTime"].ToInt64();
}

Json CommandTimeText(const Json& command)
{
    // A sustainTime of 0 means no time limit. It must be tested first, because endTime then equals
    // startTime and the command would count as expired right after it starts.
    if (command["sustainTime"].ToInt() == 0)
        return "不限时";
    // The end second itself still counts: a start of 1000 and 60 seconds give 1060, and the text
    // for expired appears from 1061 on. A running command gets an empty text.
    return command["endTime"].ToInt64() < Clock::UnixSeconds() ? "已过期" : "";
}

}

Value LegionCommandInfo::Object(const Json& command)
{
    // An empty position is sent as empty bytes and is not given to String2Byte.
    const std::string position = command["position"].ToText();
    ValueArray userIds;
    for (size_t i = 0; i < command["userIds"].Count(); i++)
        userIds.push_back(command["userIds"][i].ToInt());
    // The order of the elements is the format, so don't move or drop any, not even the constant 0
    // and the empty map at the end.
    return ValueArray{command["type"].ToInt(),
                      position.empty() ? Value::Bytes(position)
                                       : Qel::Corvane::Logic::SerializeInt::String2Byte(position),
                      command["sustainTime"].ToInt(),
                      std::move(userIds),
                      command["title"].ToText(),
                      command["description"].ToText(),
                      0,
                      Value::Map({})};
}

// clang-format off
const Schema& LegionBattleInfo::fields()
{
    static const Schema schema("LegionBattleInfo", "军团战役数据", {
        Int("id", "id"),
        Int("startTime", "开始时间"),
        Int("endTime", "结束时间"),
        Int("completeTime", "完成时间"),
        Int("joinTime", "参与时间"),
        Int("rank", "排名"),
        Int("all", "总数"),
        Int("type", "战役类型").Fix(AttackOrDefend),
        Boolean("isComplete", "是否完成"),
        Boolean("isFail", "是否失败"),
        Int("star", "星级"),
        List("reward", "奖励", ShowDataInfo::fields),
        Boolean("receiveStatus", "是否领取").Fix(Negated).After(MarkBattleReward),
        Boolean("isMaster", "司令").Custom(IsLegionCommander),
        Boolean("showReward", "显示奖励").Custom(ShowsBattleReward),
    });
    return schema;
}

const Schema& RankItem::fields()
{
    static const Schema schema("RankItem", "排行信息", {
        Int("id", "id"),
        String("name", "名称"),
        Int("rank", "排名"),
        Int("kill", "击杀"),
        Int("beKill", "销毁"),
        Int("contribute", "贡献"),
    });
    return schema;
}

const Schema& LegionBattleDetail::fields()
{
    // info is a whole LegionBattleInfo, so its derived fields are worked out here as well. Both
    // rankings use RankItem and differ only in whom they cover.
    static const Schema schema("LegionBattleDetail", "军团战役详情", {
        Struct("info", "基础信息", LegionBattleInfo::fields),
        Int("contribute", "贡献"),
        List("contributes", "贡献统计", StatItem::fields),
        List("kill", "击杀统计", StatItem::fields),
        List("beKill", "销毁统计", StatItem::fields),
        List("legionRank", "军团内用户排行", RankItem::fields),
        List("allRank", "全部用户排行", RankItem::fields),
        MapList("star_reward", "星级奖励", ShowDataInfo::fields),
        MapList("rank_reward", "排行奖励", ShowDataInfo::fields),
    });
    return schema;
}

const Schema& LegionCommandInfo::fields()
{
    // text reads endTime, so endTime must stay before it. userIds is marked Ignore, yet Object
    // reads it, so it has to be filled in before a command is packed.
    static const Schema schema("LegionCommandInfo", "军团命令信息", {
        Int("id", "id"),
        Int("type", "命令类型"),
        Times("startTime", "开始时间"),
        Int("sustainTime", "持续时间"),
        Vector2("position", "坐标"),
        String("title", "标题"),
        String("description", "描述"),
        Int("targetNumber", "目标数"),
        Map("responseMap", "响应", Field::String),
        Int("masterId", "发送者id"),
        Map("responoseNumber", "回复数", Field::Int),
        Int("response", "回复"),
        List("userIds", "用户列表,").Ignore(),
        Boolean("isMaster", "是发送者").Custom(IsOwnCommand),
        Boolean("ok", "收到").Custom(IsAnswered),
        Boolean("edit", "编辑").Ignore(),
        Boolean("confirm", "确认").Ignore(),
        Int("endTime", "结束时间").Custom(CommandEndTime),
        Boolean("text", "文本").Custom(CommandTimeText),
    });
    return schema;
}

const Schema& LegionCommandNotice::fields()
{
    // The label of status gives its values: 1 adds the command, 2 changes it and 3 deletes it.
    static const Schema schema("LegionCommandNotice", "军团命令通知", {
        Int("status", "状态：1:添加，2修改，3删除"),
        Int("response", "回复"),
        Struct("info", "info", LegionCommandInfo::fields),
    });
    return schema;
}
// clang-format on

}
