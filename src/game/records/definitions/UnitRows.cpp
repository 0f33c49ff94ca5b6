/*
 * Describes units, their levels, and the commands and operations given to them. The rows link up
 * by id: a unit offered for creation finds its UnitInfo, and an operation finds the DirectInfo
 * that it carries out. Unit levels derive their attributes from their effects, while creation and
 * operation rows derive whether the player meets their conditions. The linked tables are named by
 * UnitData and DirectData, so those must be loaded before such rows are decoded.
 */
#include "game/records/definitions/UnitRows.h"

#include "game/records/common/Conditions.h"
#include "game/records/common/ShowTexts.h"
#include "game/records/definitions/BuildRows.h"
#include "game/records/definitions/StaticTables.h"
#include "game/records/schema/FieldKinds.h"

namespace project::core::Corvane {

// clang-format off
const Schema& UnitLevelInfo::fields()
{
    // attr is derived from the row by EffectInfo::Attributes, so it stays after the effect list.
    // That list is separate from effect_text, which holds texts to show.
    static const Schema schema("UnitLevelInfo", "部队等级信息", {
        List("show", "初始化show", Field::Int),
        Int("recoverTime", "恢复时间"),
        Int("powerPoint", "天赋点"),
        Int("level", "等级"),
        String("name", "名称key"),
        String("desc", "描述key"),
        List("require", "升级条件", CompareDataRelationTextInfo::fields),
        List("consume", "升级消耗", DataRelationReachInfo::fields),
        List("effect_text", "佩戴效果", ShowTextInfo::fields),
        List("defineDefault", "同步默认", Field::Int),
        List("noticeDefault", "同步默认值", Field::Int),
        List("healths", "血量", Field::Int),
        Boolean("canDefense", "能防御"),
        List("effect", "效果", EffectInfo::fields),
        Map("attr", "属性").Custom(EffectInfo::Attributes),
    });
    return schema;
}

const Schema& UnitInfo::fields()
{
    // What changes with the level, such as conditions, costs and attributes, is in levels; the
    // fields beside it hold for the unit as a whole.
    static const Schema schema("UnitInfo", "部队结构", {
        Int("id", "id"),
        String("key", "key"),
        Int("category", "分类"),
        Byte("type", "类型"),
        Int("range", "同步层级"),
        Int("mode", "模式"),
        Boolean("canDestroy", "可被摧毁"),
        Boolean("canAi", "可Ai"),
        List("levels", "等级信息", UnitLevelInfo::fields),
        String("name", "名称key"),
        String("desc", "描述key"),
        List("defineKeys", "同步值", Field::String),
        List("healths", "分血量", Field::Int),
        String("dimensionScor", "维度评分"),
        List("noticeKeys", "同步值", Field::String),
    });
    return schema;
}

const Schema& CreateUnitInfo::fields()
{
    // The id is also that of the unit kind: info is the row of the unit table with the same id.
    // The require and consume here are for creating the unit, apart from those in the levels of
    // info. Here satisfy comes from Availability::Satisfies, not from Conforms as in
    // OperationInfo, so the two flags don't mean the same.
    static const Schema schema("CreateUnitInfo", "创建部队结构", {
        Int("id", "id"),
        String("key", "key"),
        Int("category", "分类"),
        Int("range", "同步层级"),
        Int("mode", "模式"),
        String("name", "名称key"),
        String("desc", "描述key"),
        List("require", "创建条件", CompareDataRelationTextInfo::fields),
        List("consume", "创建消耗", DataRelationReachInfo::fields),
        List("defineKeys", "同步值", Field::String),
        List("defineDefault", "同步默认值", Field::Int),
        List("noticeKeys", "同步值", Field::String),
        List("noticeDefault", "同步默认值", Field::Int),
        Struct("info", "信息", UnitInfo::fields).Referer(UnitData.type, "id"),
        Boolean("satisfy", "满足条件").Custom(Availability::Satisfies),
        Boolean("error", "错误").Custom(Availability::FirstError),
        Boolean("filter", "过滤").Default(true),
    });
    return schema;
}

const Schema& DirectInfo::fields()
{
    // Times are of the Duration kind, lengths rather than moments. coolTimeEnd is different: it is
    // marked Ignore and has no function here to derive it.
    static const Schema schema("DirectInfo", "指令结构", {
        Int("id", "id"),
        String("icon", "图标"),
        String("iconType", "图标类型"),
        Int("range", "范围"),
        Byte("maxDistance", "最大释放距离"),
        Boolean("autoMove", "自动移动"),
        Duration("coolTime", "冷却时长"),
        Duration("readyTime", "准备时长"),
        Duration("castTime", "施法时长"),
        Duration("sustainedTime", "持续时长"),
        Duration("intervalTime", "间隔时长"),
        Byte("multi", "目标数"),
        Int("identity", "目标身份"),
        Byte("mode", "指令模式"),
        Byte("autoMode", "自动模式"),
        Int("autoType", "自动类型"),
        Byte("targetMode", "目标模式"),
        Int("operationId", "指令关联操作"),
        Byte("releaseType", "计划接口"),
        List("params", "参数列表", Field::Object),
        List("default", "指令关联操作", Field::Object),
        Int("triggerEvent", "触发事件"),
        List("effect", "指令效果", ShowTextInfo::fields),
        String("name", "名称key"),
        String("desc", "描述key"),
        Int("coolTimeEnd", "冷却").Ignore(),
    });
    return schema;
}

const Schema& OperationInfo::fields()
{
    // The operation has its own id, and directId leads to the command, so several operations can
    // share one. Its coolTime is a Timestamp, a moment, while the coolTime inside directInfo is a
    // length; don't mix the two. Its params are texts, where those of DirectInfo are objects.
    static const Schema schema("OperationInfo", "操作结构", {
        Int("id", "id"),
        String("icon", "图标"),
        String("iconType", "图标类型"),
        Int("directId", "指令id"),
        String("key", "客户端key"),
        List("require", "使用条件", CompareDataRelationTextInfo::fields),
        List("consume", "使用消耗", DataRelationReachInfo::fields),
        Timestamp("coolTime", "冷却时间"),
        List("params", "参数列表", Field::String),
        String("name", "名称key"),
        String("desc", "描述key"),
        List("show", "显示对象", Field::Int),
        List("targets", "目标类型", Field::Byte),
        Boolean("satisfy", "满足条件").Custom(Availability::Conforms),
        Struct("directInfo", "信息", DirectInfo::fields).Referer(DirectData.type, "directId"),
    });
    return schema;
}
// clang-format on

}
