/*
 * Describes the player's units in the list, in detail, in the line-up and in the garage, with
 * their status, AI settings, repair and training. Small functions attached to the fields derive
 * what the page shows: the text of an activity, padded item slots, and whether an action is
 * allowed and can be paid. Many of them depend on the unit being idle, and the hooks on "status"
 * can end that by writing a new activity type. The order of the fields therefore matters to the
 * flags that follow.
 */
#include "game/records/players/OwnedUnits.h"

#include "game/records/common/Conditions.h"
#include "game/records/definitions/ConfigInfo.h"
#include "game/records/definitions/ScienceRows.h"
#include "game/records/definitions/StaticTables.h"
#include "game/records/definitions/UnitRows.h"
#include "game/records/players/OwnedItems.h"
#include "game/records/schema/FieldKinds.h"

namespace project::core::Corvane {

namespace {

// The index of the "准备中" text in ActivityText; the two must stay in step.
constexpr int32_t readyActivity = 5;
// Lies outside the table of texts, so ActivityText handles it by itself. The table must stay
// shorter than this value.
constexpr int32_t awaitingRepair = 99;

Json ActivityText(const Json& status)
{
    // The activity type is the index, so entries must keep their places. Type 0, an idle unit, has
    // an empty text, and types 4 and 7 share one.
    static constexpr const char* texts[] = {"",       "作战中", "训练中", "托管中", "修理中",
                                            "准备中", "锁定中", "修理中", "已损毁", "驻守中"};
    // The cast turns a negative type into a huge number, so the single bound check below catches
    // it too: both -1 and 10 give an empty text.
    const auto type = static_cast<size_t>(status["type"].ToInt());
    if (type == awaitingRepair)
        return "待修理";
    return type < std::size(texts) ? texts[type] : "";
}

// A unit whose status isn't an object does not count as idle. Type 0 and negative types do.
Json IsIdleUnit(const Json& unit)
{
    return unit["status"].IsObject() && unit["status"]["type"].ToInt() < 1;
}

// The type must be written first, because ActivityText reads it back from the same status. Setting
// the type alone would leave the old text in place.
void SetActivity(const Json& status, int32_t type)
{
    status.Set("type", type);
    status.Set("text", ActivityText(status));
}

// An idle unit with no health left is shown as waiting for repair. A unit that is already busy,
// for example with type 4, keeps its activity.
void MarkForRepair(const Json& unit, const Json& status)
{
    if (IsIdleUnit(unit).ToBool() && unit["health"].ToInt() <= 0)
        SetActivity(status, awaitingRepair);
}

// An index of 0 or more means a place in the line-up, so an idle unit there is shown as getting
// ready. Its type becomes 5, after which IsIdleUnit is false for it.
void MarkAsReady(const Json& unit, const Json& status)
{
    if (IsIdleUnit(unit).ToBool() && unit["index"].ToInt() >= 0)
        SetActivity(status, readyActivity);
}

// A free slot is an empty object.
Json FilledSlots(const Json& list, size_t slots)
{
    // A list that already fills the slots is returned as it is, and a longer one isn't cut.
    if (list.Count() >= slots)
        return list;
    const Json filled = Json::Array();
    // Reading past the end of the list is expected to give none. Two items and five slots give the
    // two items followed by three empty objects.
    for (size_t i = 0; i < slots; i++)
        filled.Append(list[i].IsNone() ? Json::Object() : list[i]);
    return filled;
}

Json FillEquipSlots(const Json& list)
{
    return FilledSlots(list, 5);
}

Json FillPropSlots(const Json& list)
{
    return FilledSlots(list, 2);
}

// A repair value of 0 means there is nothing to restore, so even an idle unit is refused.
Json AllowsRepair(const Json& unit)
{
    return IsIdleUnit(unit).ToBool() && unit["repair"]["value"].ToInt() != 0;
}

// Reads the "allowRepair" flag instead of testing the unit again, so that field must be filled
// before this one. The first entry of the cost decides whether it can be paid.
Json CanPayRepair(const Json& unit)
{
    return unit["allowRepair"].ToBool() && unit["repair"]["consume"][0]["ok"].ToBool();
}

// Works like CanPayRepair, with "allowTrain", which comes straight from IsIdleUnit.
Json CanPayTraining(const Json& unit)
{
    return unit["allowTrain"].ToBool() && unit["train"]["consume"][0]["ok"].ToBool();
}

// The counterpart of MarkAsReady: a negative index means the unit has no place yet, so an idle one
// may still be made ready.
Json AllowsReady(const Json& unit)
{
    return IsIdleUnit(unit).ToBool() && unit["index"].ToInt() < 0;
}

// Turns a place counted from 0 into one counted from 1: 0 becomes 1, and -1 becomes 0. The sum is
// done in 64 bits, so the largest 32-bit index can't overflow.
Json CountedFromOne(const Json& index)
{
    return int64_t(index.ToInt()) + 1;
}

}

// clang-format off
const Schema& Sustain::fields()
{
    // "text" is computed from "type", and SetActivity renews it when a hook changes the type
    // later.
    static const Schema schema("SustainInfo", "持久化状态", {
        Byte("type", "类型"),
        List("params", "参数", Field::Plain),
        Timestamp("start", "开始"),
        Timestamp("time", "时间"),
        Boolean("canBreak", "可打断"),
        String("schedule", "计划任务"),
        String("text", "文字").Custom(ActivityText),
    });
    return schema;
}

const Schema& ChangeStatus::fields()
{
    static const Schema schema("ChangeStatusInfo", "变更状态信息", {
        Int("time", "时间"),
        Int("value", "值"),
        List("consume", "消耗", DataRelationReachInfo::fields),
        Int("changeTime", "调整时间比"),
        Int("changeValue", "调整获取值比"),
        Int("changeConsume", "调整消耗比"),
        List("speedConsume", "加速消耗信息", DataRelationReachInfo::fields),
    });
    return schema;
}

const Schema& UnitAi::fields()
{
    static const Schema schema("UnitAi", "部队Ai设置", {
        Int("targetSelect", "目标选择"),
        Int("prioritySelect", "优先级选择"),
        Boolean("behaviorAuto", "自动技能"),
    });
    return schema;
}

const Schema& UserUnitInfo::fields()
{
    // "health" is listed before "status" because MarkForRepair compares it once the status is
    // there.
    static const Schema schema("UserUnitInfo", "部队信息", {
        String("id", "Id"),
        Int("unitId", "UnitId"),
        String("name", "名称"),
        String("desc", "描述"),
        Int("health", "当前血量"),
        Int("allHealth", "血量"),
        Int("index", "上场序号"),
        Int("level", "等级"),
        Struct("status", "状态", Sustain::fields).After(MarkForRepair),
        Int("group", "编组"),
        Struct("ai", "Ai模式", UnitAi::fields),
        Int("action", "行动力"),
        Int("showIndex", "显示序号").Default(0),
        Boolean("select", "选中").Default(false),
        Boolean("disabled", "禁选").Default(false),
        Struct("info", "信息", UnitInfo::fields).Referer(UnitData.type, "unitId"),
    });
    return schema;
}

const Schema& UserUnitDetailInfo::fields()
{
    // "index" comes before "status", whose hook reads it, and the allow flags come after, so they
    // judge the changed status. A unit at index 2 with type 0 becomes type 5 and is then refused
    // repair, training and getting ready. Each ok flag follows the allow flag it reads.
    static const Schema schema("UnitDetailInfo", "部队详细信息", {
        String("id", "Id"),
        Int("unitId", "部队ID"),
        String("name", "名称"),
        String("desc", "描述"),
        Int("index", "上场序号"),
        Int("level", "等级"),
        String("title", "称号"),
        List("equipList", "装备列表", EquipInUserInfo::fields).Fix(FillEquipSlots),
        List("propList", "道具列表", PropInUserInfo::fields).Fix(FillPropSlots),
        Map("powerMap", "天赋字典", Field::Int).SetRelation("power"),
        Map("data", "数据字典", Field::Int).SetRelation("unit"),
        Map("dataOriginal", "原始数据字典", Field::Int),
        Map("total", "统计", Field::Int).SetRelation("total"),
        Struct("status", "状态", Sustain::fields).After(MarkAsReady),
        Int("group", "编组"),
        Struct("ai", "Ai模式", UnitAi::fields),
        Struct("repair", "修理", ChangeStatus::fields),
        Struct("train", "训练", ChangeStatus::fields),
        Boolean("allowRepair", "允许修理").Custom(AllowsRepair),
        Boolean("okRepair", "可以修理").Custom(CanPayRepair),
        Boolean("allowTrain", "允许训练").Custom(IsIdleUnit),
        Boolean("okTrain", "可以训练").Custom(CanPayTraining),
        Boolean("allowReady", "允许准备").Custom(AllowsReady),
        Struct("info", "信息", UnitInfo::fields).Referer(UnitData.type, "unitId"),
        Map("powerInfo", "天赋信息", PowerInfo::fields).Referer(PowerData.type, "unitId").Refreshed(),
        Struct("xpInfo", "xp信息", ConfigData::XPFields).RefererRow(ConfigData::type, ConfigData::unitXPKey),
    });
    return schema;
}

const Schema& UserFightUnitInfo::fields()
{
    // Here "index" counts from 1, unlike in the other unit rows, so the tests for an index below 0
    // don't fit it. The status has no hook and keeps the activity it came with.
    static const Schema schema("UserCurrentUnitInfo", "作战部队信息", {
        String("id", "Id"),
        Int("unitId", "部队ID"),
        String("name", "名称"),
        String("desc", "描述"),
        Int("health", "当前血量"),
        Int("allHealth", "血量"),
        Int("index", "上场序号").Fix(CountedFromOne),
        Int("level", "等级"),
        String("title", "称号"),
        List("propList", "道具列表", PropInUserInfo::fields),
        Int("group", "编组"),
        Struct("ai", "Ai模式", UnitAi::fields),
        Struct("status", "状态", Sustain::fields),
        Struct("info", "信息", UnitInfo::fields).Referer(UnitData.type, "unitId"),
        List("buffList", "buff列表").Ignore(),
    });
    return schema;
}

const Schema& GarageReadyInfo::fields()
{
    static const Schema schema("GarageReadyInfo", "车库Ready信息", {
        String("id", "ID"),
        String("key", "KEY"),
        Boolean("open", "打开"),
        Boolean("ready", "准备"),
        Boolean("lock", "锁定"),
        Boolean("fight", "战斗"),
        Boolean("clear", "清除"),
        Struct("unit", "单位", UserUnitInfo::fields),
    });
    return schema;
}

// A team slot has the fields of GarageReadyInfo without "lock" and "fight".
const Schema& GarageTeamInfo::fields()
{
    static const Schema schema("GarageTeamInfo", "车库Team信息", {
        String("id", "ID"),
        String("key", "KEY"),
        Boolean("open", "打开"),
        Boolean("ready", "准备"),
        Boolean("clear", "清除"),
        Struct("unit", "单位", UserUnitInfo::fields),
    });
    return schema;
}
// clang-format on

}
