/*
 * Describes talents and sciences, and derives from each row what the player can do with it now.
 * The derivation is a chain: the level picks levelInfo from levels, levelInfo decides conform,
 * conform and the costs decide satisfy, and these with isMax decide update and the status numbers.
 * A change early in the chain therefore reaches all that follows, and the fields are listed in
 * that order. The two kinds of science share one field list, while the talent has its own.
 */
#include "game/records/definitions/ScienceRows.h"

#include "framework/core/LogTools.h"
#include "game/records/common/Conditions.h"
#include "game/records/common/Hooks.h"
#include "game/records/common/ShowTexts.h"
#include "game/records/schema/FieldKinds.h"

namespace project::core::Corvane {

namespace {

Json CurrentLevelEntry(const Json& row, std::string_view kind)
{
    const Json levels = row["levels"];
    // The entry is matched by its level value, not by its position in the list, and the first
    // match wins. Without a match a warning names the row, and levelInfo becomes null.
    for (size_t i = 0; i < levels.Count(); i++)
        if (levels[i].IsObject() && levels[i]["level"].ToInt() == row["level"].ToInt())
            return levels[i];
    Qel::LogTools::Warn("{0}->{1} Level->{2}", kind, row["key"].ToText(), row["level"].ToInt());
    return nullptr;
}

Json CurrentPowerLevel(const Json& row)
{
    return CurrentLevelEntry(row, "Power");
}

Json CurrentScienceLevel(const Json& row)
{
    return CurrentLevelEntry(row, "Science");
}

Json IsOpened(const Json& row)
{
    return row["level"].ToInt() > 0;
}

Json HighestLevel(const Json& row)
{
    // Levels are taken to run from 0 without gaps, so six entries mean levels 0 to 5 and a max of
    // 5. An empty list gives -1.
    return static_cast<int64_t>(row["levels"].Count()) - 1;
}

Json IsAtHighestLevel(const Json& row)
{
    return row["level"] == row["max"];
}

Json LevelConforms(const Json& row)
{
    // levelInfo is null when no entry matched the level. Testing for an object first makes such a
    // row not conform.
    return row["levelInfo"].IsObject() && Availability::Conforms(row["levelInfo"]).ToBool();
}

Json LevelSatisfies(const Json& row)
{
    // Costs are looked at only once the conditions hold, so satisfy implies conform. It also means
    // that CanPay doesn't run on a null levelInfo.
    return row["conform"].ToBool() && Availability::CanPay(row["levelInfo"]).ToBool();
}

Json LevelError(const Json& row)
{
    return Availability::FirstError(row["levelInfo"]);
}

Json LevelProgress(const Json& row)
{
    return NumberPair(row["level"], row["max"]);
}

Json CanLevelUp(const Json& row)
{
    // The entry of the current level holds the conditions and costs of leaving it, so satisfy
    // alone isn't enough: at the highest level there is nothing to go to.
    return !row["isMax"].ToBool() && row["satisfy"].ToBool();
}

Json LevelStatus(const Json& row)
{
    // The tests go from the strongest state down, since a row can pass several. At level 3 of 3
    // the answer is 3 even if satisfy is true; below that, 2 means ready to level up, 1 that only
    // the costs are lacking, and 0 that the conditions fail.
    if (row["isMax"].ToBool())
        return 3;
    if (row["satisfy"].ToBool())
        return 2;
    return row["conform"].ToBool() ? 1 : 0;
}

Json OpeningState(const Json& row)
{
    // A row at level 1 or above is open and gives 2, whatever its conditions. At level 0, 1 means
    // that the conditions hold, though the costs may not be covered.
    if (row["open"].ToBool())
        return 2;
    return row["conform"].ToBool() ? 1 : 0;
}

// clang-format off
std::vector<Field> ScienceFields(std::string_view relation)
{
    // The relation names the player's data that the level is read from, by the id of the row.
    // Nothing else differs between the two science schemas but their names.
    return {
        Int("id", "id"),
        String("key", "key"),
        String("name", "名称key"),
        String("desc", "描述key"),
        String("icon", "图标"),
        List("levels", "等级", ScienceLevelInfo::fields),
        Int("level", "当前等级").Relation(relation, "id"),
        Struct("levelInfo", "当前等级信息", ScienceLevelInfo::fields).Custom(CurrentScienceLevel),
        Boolean("open", "开启").Custom(IsOpened),
        Int("max", "Max").Custom(HighestLevel),
        Boolean("isMax", "是否Max").Custom(IsAtHighestLevel),
        Boolean("conform", "符合条件").Custom(LevelConforms),
        Boolean("satisfy", "满足条件").Custom(LevelSatisfies),
        Boolean("error", "错误").Custom(LevelError),
        String("data", "数据").Custom(LevelProgress),
        Boolean("update", "升级").Custom(CanLevelUp),
        Int("state", "开启状态").Custom(OpeningState),
        Int("status", "条件状态").Custom(LevelStatus),
    };
}
// clang-format on

}

// clang-format off
const Schema& PowerLevelInfo::fields()
{
    static const Schema schema("PowerLevelInfo", "天赋等级信息", {
        Int("level", "等级"),
        String("name", "名称"),
        String("desc", "描述"),
        List("require", "升级条件", CompareDataRelationReachInfo::fields),
        List("consume", "升级消耗", DataRelationReachInfo::fields),
        List("effect_text", "升级效果", ShowAttrTextInfo::fields),
        None("effect", "效果"),
    });
    return schema;
}

const Schema& ScienceLevelInfo::fields()
{
    static const Schema schema("ScienceLevelInfo", "科技树等级信息", {
        Int("level", "等级"),
        String("name", "标题"),
        String("desc", "描述"),
        List("require", "升级条件", CompareDataRelationReachInfo::fields),
        List("consume", "升级消耗", DataRelationReachInfo::fields),
        List("effect_text", "升级效果", ShowAttrTextInfo::fields),
        None("target_effect", "目标效果"),
    });
    return schema;
}

const Schema& PowerInfo::fields()
{
    // The same chain as in ScienceFields, written out with the level entries of talents. The
    // result of LevelStatus is called type here, not status, and there is no state field.
    static const Schema schema("PowerInfo", "天赋信息", {
        Int("id", "id"),
        String("key", "key"),
        String("name", "标题"),
        String("desc", "描述"),
        String("icon", "图标"),
        Int("unitId", "部队id"),
        List("levels", "等级", PowerLevelInfo::fields),
        Int("level", "当前等级").Relation("power", "id"),
        Struct("levelInfo", "当前信息", PowerLevelInfo::fields).Custom(CurrentPowerLevel),
        Boolean("open", "开启").Custom(IsOpened),
        Int("max", "Max").Custom(HighestLevel),
        Boolean("isMax", "是否Max").Custom(IsAtHighestLevel),
        Boolean("conform", "符合条件").Custom(LevelConforms),
        Boolean("satisfy", "满足条件").Custom(LevelSatisfies),
        Boolean("error", "错误").Custom(LevelError),
        String("data", "数据").Custom(LevelProgress),
        String("update", "升级").Custom(CanLevelUp),
        Int("type", "数据类型").Custom(LevelStatus),
    });
    return schema;
}

const Schema& ScienceInfo::fields()
{
    static const Schema schema("ScienceInfo", "科技树信息", ScienceFields("science"), {});
    return schema;
}

const Schema& LegionScienceInfo::fields()
{
    static const Schema schema("LegionScienceInfo", "军团科技树信息", ScienceFields("legion_science"), {});
    return schema;
}
// clang-format on

}
