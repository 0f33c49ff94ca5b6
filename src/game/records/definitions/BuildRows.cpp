/*
 * Declares the rows for builds, their levels and modes, and the two lists of what can be built
 * now. The latter share one head of fields, including the conditions and costs, and differ in the
 * hooks that judge them. For a unit only the costs count; for the legion the conditions count too,
 * and its attributes supply the current count and limit. Levels also get a map of their attribute
 * effects, collected from the effect list.
 */
#include "game/records/definitions/BuildRows.h"

#include "engine/base/text/Format.h"
#include "game/records/common/Conditions.h"
#include "game/records/definitions/AccountRows.h"
#include "game/records/definitions/StaticTables.h"
#include "game/records/schema/FieldKinds.h"
#include "game/records/schema/RecordStores.h"

namespace project::core::Corvane {

namespace {

Json CostError(const Json& record)
{
    // Leaves out unmet conditions, in line with "satisfy" of CreateBuildInfo, which looks only at
    // the costs.
    return DataRelationInfo::GetError(record["consume"]);
}

int32_t LegionBuildValue(const Json& build, const char* suffix, int32_t defaultValue)
{
    // The attribute's key is the build's key plus the suffix: a build "tower" has its limit under
    // "towerBuildMax". The table gives the id for that key, and the legion's relation holds the
    // value.
    return RelationGroupInfo::GetValue(RecordStores::GetRefererData(RelationGroupData.type),
                                       RecordStores::GetRelationData("legion"),
                                       build["key"].ToText() + suffix, defaultValue);
}

Json HasLegionLimit(const Json& build)
{
    // The default of -1 marks a build without such an attribute. A limit of 0 is thus still a
    // limit, while a missing one gives false.
    return LegionBuildValue(build, "BuildMax", -1) >= 0;
}

Json LegionBuildCount(const Json& build)
{
    // Gives the count and then the limit, such as "2,5". A missing limit becomes 0 here, so
    // HasLegionLimit has to be asked whether the second number means anything.
    return Format("{0},{1}", LegionBuildValue(build, "BuildNumber", 0),
                  LegionBuildValue(build, "BuildMax", 0));
}

// clang-format off
std::vector<Field> CreateBuildHead()
{
    // Conditions and costs belong to this shared head because the hooks in both tails read
    // "require" or "consume" from the record.
    return {
        Int("id", "id"),
        String("key", "key"),
        Byte("type", "类型"),
        Int("range", "同步范围"),
        Int("fixRange", "范围"),
        String("name", "名称key"),
        String("desc", "描述key"),
        List("require", "创建条件", CompareDataRelationTextInfo::fields),
        List("consume", "创建消耗", DataRelationReachInfo::fields),
        List("defineKeys", "同步值", Field::String),
        List("defineDefault", "同步默认值", Field::Int),
        Int("time", "建造时间"),
        Int("timeChange", "建造时间变化"),
        Int("ConsumeChange", "建造消耗变化"),
        List("noticeKeys", "同步值", Field::String),
        List("noticeDefault", "同步默认值", Field::Int),
    };
}
// clang-format on

}

Json EffectInfo::Attributes(const Json& level)
{
    // A fresh object for each call, so levels do not share their attributes; a level without
    // effects gets an empty one.
    const Json attributes = Json::Object();
    AddAttributes(level["effect"], attributes);
    return attributes;
}

void EffectInfo::AddAttributes(const Json& entries, const Json& attributes)
{
    for (size_t i = 0; i < entries.Count(); i++)
        if (const Json entry = entries[i]; entry["type"].TextView() == "attr")
            attributes.Set(std::to_string(entry["key"].ToInt()), entry["value"].ToInt());
}

// clang-format off
const Schema& EffectInfo::fields()
{
    static const Schema schema("EffectInfo", "效果信息", {
        String("type", "类型"),
        Int("key", "Key"),
        Int("value", "Value"),
    });
    return schema;
}

const Schema& BuildMode::fields()
{
    static const Schema schema("BuildMode", "建筑模式信息", {
        Byte("mode", "模式"),
        Int("type", "类型"),
    });
    return schema;
}

const Schema& BuildLevelInfo::fields()
{
    // "attr" is derived from "effect" and comes after it, as its hook reads the decoded entries.
    static const Schema schema("BuildLevelInfo", "建筑等级信息", {
        List("show", "初始化show", Field::Int),
        Int("canDefense", "是否防御"),
        Int("defendRange", "驻守范围"),
        Int("recoverTime", "恢复时间"),
        Int("buildTime", "建造时间"),
        Int("removeTime", "拆除时间"),
        Int("level", "等级"),
        String("name", "名称key"),
        String("desc", "描述key"),
        List("require", "升级条件", CompareDataRelationTextInfo::fields),
        List("consume", "升级消耗", DataRelationReachInfo::fields),
        String("other", "其他"),
        List("defineDefault", "同步默认值", Field::Int),
        List("noticeDefault", "通知默认值", Field::Int),
        List("effect", "效果", EffectInfo::fields),
        Map("attr", "属性").Custom(EffectInfo::Attributes),
    });
    return schema;
}

const Schema& BuildInfo::fields()
{
    static const Schema schema("BuildInfo", "建筑结构", {
        Int("id", "id"),
        String("key", "key"),
        Byte("type", "类型"),
        Int("range", "同步范围"),
        Int("targetMode", "目标模式"),
        Int("fixRange", "范围"),
        Boolean("canDestroy", "可销毁"),
        List("levels", "等级", BuildLevelInfo::fields),
        String("name", "名称key"),
        String("desc", "描述key"),
        List("defineKeys", "同步值", Field::String),
        Int("logicRange", "逻辑范围"),
        List("modes", "建照模式", BuildMode::fields),
        Byte("buildingType", "建照类型"),
        List("noticeKeys", "同步值", Field::String),
    });
    return schema;
}

const Schema& CreateBuildInfo::fields()
{
    // Conditions do not affect "allow" or "error" here, and the fixed "isMax" and "content" keep
    // the same members as for legion builds.
    static const Schema schema("CreateBuildInfo", "创建建筑结构", CreateBuildHead(), {
        Boolean("satisfy", "满足条件").Custom(Availability::CanPay),
        Boolean("allow", "允许").Default(true),
        Boolean("error", "错误").Custom(CostError),
        Boolean("isMax", "有限制").Default(false),
        String("content", "数据").Default(0),
    });
    return schema;
}

const Schema& CreateLegionBuildInfo::fields()
{
    // "allow" covers the conditions alone and "satisfy" the costs as well. If the conditions are
    // met but a cost is not, "allow" is true, "satisfy" is false, and the error hook returns the
    // text of that cost.
    static const Schema schema("CreateBuildInfo", "创建建筑结构", CreateBuildHead(), {
        Boolean("satisfy", "满足条件").Custom(Availability::Satisfies),
        Boolean("allow", "允许").Custom(Availability::Conforms),
        Boolean("error", "错误").Custom(Availability::FirstError),
        Boolean("isMax", "有限制").Custom(HasLegionLimit),
        String("content", "数据").Custom(LegionBuildCount),
    });
    return schema;
}
// clang-format on

}
