/*
 * Describes the rows of the map tables as schemas, one per struct, each listing the keys, labels
 * and kinds of its fields. Two helpers hold the shared fields: MapHead starts the chapter and PVP
 * rows, and MissionHead extends it for the PVE, challenge and endless rows. Nested rows, such as
 * steps or rewards, are named by their own fields function. A schema is a static local, built on
 * the first call and kept, so the returned reference stays valid.
 */
#include "game/records/maps/MapRows.h"

#include "game/records/common/Conditions.h"
#include "game/records/common/ShowDataInfo.h"
#include "game/records/schema/FieldKinds.h"

namespace project::core::Corvane {

namespace {

// clang-format off
std::vector<Field> MapHead()
{
    // The list is returned by value, so each schema built on it gets its own copy. A field added
    // here appears in the chapter, PVE, PVP, challenge and endless rows, but not in MapBaseInfo.
    return {
        Int("id", "id"),
        String("icon", "图标"),
        Int("no", "编号"),
        String("key", "key"),
        String("name", "名称"),
        String("desc", "描述"),
        Int("mapId", "地图id"),
        List("require", "达成条件", CompareDataRelationReachInfo::fields),
    };
}

std::vector<Field> MissionHead()
{
    // The unnamed schema serves just to join the map head and the mission fields; Fields() then
    // gives the joined list back for use as a head.
    return Schema("", "", MapHead(), {
        Int("people", "人数"),
        Int("unit", "单位数"),
        Int("recommend", "推荐等级"),
        Int("countDown", "倒计时"),
        String("successText", "成功文本"),
        String("failText", "失败文本"),
        List("features", "功能列表", MapFeatureInfo::fields),
        Boolean("base", "基地"),
    }).Fields();
}
// clang-format on

}

// clang-format off
const Schema& MapStepInfo::fields()
{
    static const Schema schema("MapStepInfo", "章节地图步骤信息", {
        String("key", "key"),
        String("name", "名称"),
        String("desc", "描述"),
        Int("number", "数量"),
        Int("current", "当前").Ignore(),
        Boolean("finish", "完成").Ignore(),
    });
    return schema;
}

const Schema& MapTeachInfo::fields()
{
    static const Schema schema("MapTeachInfo", "章节地图教学信息", {
        String("key", "key"),
        String("name", "名称"),
        String("desc", "描述"),
    });
    return schema;
}

const Schema& MapFeatureInfo::fields()
{
    static const Schema schema("MapFeatureInfo", "地图功能信息", {
        String("key", "key"),
        String("value", "value"),
    });
    return schema;
}

const Schema& MapStatus::fields()
{
    static const Schema schema("MapStatus", "地图信息", {
        Int("id", "地图id"),
        Int("star", "星级"),
        Int("score", "分数"),
        Timestamp("time", "最好成绩时间"),
        Timestamp("first", "首次时间"),
    });
    return schema;
}

const Schema& MapBaseInfo::fields()
{
    // Spells out its fields instead of starting from MapHead, so it has no "icon" or "no". The
    // default mode 3 is the PVE one.
    static const Schema schema("MapBaseInfo", "基础地图信息", {
        Int("id", "id"),
        String("key", "key"),
        String("name", "名称"),
        String("desc", "描述"),
        Int("mapId", "地图id"),
        List("require", "达成条件", CompareDataRelationReachInfo::fields),
        Int("people", "人数"),
        Int("unit", "单位数"),
        Boolean("base", "基地"),
        Int("mode", "模式").Default(3),
    });
    return schema;
}

const Schema& MapSingleInfo::fields()
{
    // "features" and "base" are listed here because MapHead lacks them, while rows on MissionHead
    // already have them. This row has no "mode" field.
    static const Schema schema("MapSingleInfo", "章节地图信息", MapHead(), {
        List("steps", "步骤信息", MapStepInfo::fields),
        List("teaching", "教学信息", MapTeachInfo::fields),
        List("features", "功能列表", MapFeatureInfo::fields),
        Boolean("base", "基地"),
        List("reward", "奖励", ShowDataInfo::fields),
        String("star", "星级").Ignore(),
        String("open", "打开").Ignore(),
    });
    return schema;
}

const Schema& MapPVEInfo::fields()
{
    static const Schema schema("MapPVEInfo", "PVE地图信息", MissionHead(), {
        List("reward", "奖励", ShowDataInfo::fields),
        List("random_reward", "随机奖励", ShowDataInfo::fields),
        Int("mode", "模式").Default(3),
        String("open", "打开").Ignore(),
        Struct("status", "状态", MapStatus::fields).Ignore(),
    });
    return schema;
}

const Schema& MapPVPInfo::fields()
{
    // Starts from MapHead, not MissionHead: a PVP map has people, units and teams, but no
    // recommended level, countdown or result texts.
    static const Schema schema("MapPVPInfo", "PVP地图信息", MapHead(), {
        Int("people", "人数"),
        Int("unit", "单位数"),
        Int("team", "队伍数"),
        Boolean("base", "基地"),
        Int("mode", "模式").Default(4),
    });
    return schema;
}

const Schema& MapChallengeInfo::fields()
{
    // Mode 5 sets challenge rows apart from PVE rows, which share the same head but default to 3.
    static const Schema schema("MapChallengeInfo", "挑战地图信息", MissionHead(), {
        List("win_reward", "胜利奖励", ShowDataInfo::fields),
        List("open_reward", "通关奖励", ShowDataInfo::fields),
        String("open_ratio", "通关比例"),
        String("card_list", "卡牌列表").Ignore(),
        String("lose_Reward", "失败奖励").Ignore(),
        String("init_config", "初始化配置").Ignore(),
        Int("mode", "模式").Default(5),
        String("open", "打开").Ignore(),
        String("finish", "完成").Ignore(),
        String("select", "选中").Ignore(),
        String("time", "时间").Ignore(),
    });
    return schema;
}

const Schema& MapEndlessInfo::fields()
{
    // The mission head is all that an endless map needs, apart from its own default mode 6.
    static const Schema schema("MapEndlessInfo", "无尽地图信息", MissionHead(), {
        Int("mode", "模式").Default(6),
    });
    return schema;
}
// clang-format on

}
