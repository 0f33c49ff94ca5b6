/*
 * Builds the schemas for strongholds and their battles, and decides what the player may do at one.
 * RegionDetail is the centre: its derived fields first settle which part the player's side has in
 * the battle, then whether the player may join, and from these two whether attack or defence is
 * open. Starting a battle is judged separately. The answers depend on the region's record and on
 * the player's side, legion and post as held by OwnUser(), so they can change while the region
 * stays the same.
 */
#include "game/records/legions/Regions.h"

#include "game/records/common/Hooks.h"
#include "game/records/common/ShowDataInfo.h"
#include "game/records/schema/FieldKinds.h"

namespace game::Corvane {

using namespace project::core;
using namespace project::core::Corvane;

namespace {

Json CountsBySide(const Json& counts)
{
    // Turns the map into a list with one entry per side, in the map's own order. Counts {"1": 5,
    // "2": 3} become two entries with the values 5 and 3, each keyed by SideName of "1" or "2". An
    // empty map gives an empty list.
    const Json list = Json::Array();
    for (size_t i = 0; i < counts.Count(); i++)
        list.Append(Json::Object({{"key", SideName(counts.NameAt(i))}, {"value", counts.At(i)}}));
    return list;
}

Json RegionSideName(const Json& region)
{
    return SideName(region["identity"]);
}

Json BattleSide(const Json& region)
{
    // Defence is tested before attack, so a side that holds the region counts as defender whoever
    // started the battle. With the player on side 2, a region of side 3 and "startIdentity" 2
    // gives "attack"; "startIdentity" 1 gives an empty text, as the player's side has no part in
    // it.
    if (region["battle"].IsNone())
        return "";
    if (IsOwnSide(region["identity"]))
        return "defend";
    return IsOwnSide(region["startIdentity"]) ? "attack" : "";
}

bool HoldsBattlePost()
{
    return OwnUser()["extend"]["managerInfo"]["allowBattle"].ToBool();
}

Json MayJoinBattle(const Json& region)
{
    // The legion has to be an object, since the negated "isOffice" test alone could let through a
    // player without a legion. Joining needs a running battle and a legion that is not official;
    // MayStartBattle asks for the opposite on both points, so the two are never true together.
    const Json legion = OwnUser()["extend"]["legion"];
    return !region["battle"].IsNone() && legion.IsObject() && !legion["isOffice"].ToBool() &&
           HoldsBattlePost();
}

Json MayAttack(const Json& region)
{
    // "allowBattle" and "type" are themselves derived, by MayJoinBattle and BattleSide, and stand
    // ahead of this field in RegionDetail. Since "type" holds one value, attack and defence cannot
    // both be allowed.
    return region["allowBattle"].ToBool() && region["type"].TextView() == "attack";
}

Json MayDefend(const Json& region)
{
    return region["allowBattle"].ToBool() && region["type"].TextView() == "defend";
}

Json MayStartBattle(const Json& region)
{
    // Identity 0 is excluded on its own, because it would otherwise pass as foreign to the
    // player's side. A battle can thus be started only against a region with another, non-zero
    // identity.
    const bool isForeign = region["identity"].ToInt() != 0 && !IsOwnSide(region["identity"]);
    return region["battle"].IsNone() && isForeign && HoldsBattlePost() &&
           OwnUser()["extend"]["legion"]["isOffice"].ToBool();
}

}

// clang-format off
const Schema& StatItem::fields()
{
    static const Schema schema("StatItem", "统计数据", {
        Int("id", "id"),
        String("name", "名称"),
        Int("value", "值"),
    });
    return schema;
}

const Schema& ContributeInfo::fields()
{
    // The amount is under "contribute" here and under "value" in StatItem, which also has a name.
    // The two forms cannot stand in for each other; RegionBattle lists its "contributes" as
    // StatItem.
    static const Schema schema("ContributeInfo", "贡献数据", {
        Int("id", "id"),
        Int("contribute", "值"),
    });
    return schema;
}

const Schema& RegionLegion::fields()
{
    static const Schema schema("RegionLegion", "据点军团信息", {
        Int("id", "id"),
        String("name", "名称"),
        Vector2("position", "驻地"),
    });
    return schema;
}

const Schema& RegionAnalize::fields()
{
    static const Schema schema("RegionAnalize", "据点分析统计", {
        Map("kill", "击杀", Field::Int).Fix(CountsBySide),
        Map("beKill", "死亡", Field::Int).Fix(CountsBySide),
    });
    return schema;
}

const Schema& RegionBattle::fields()
{
    // Start and end are declared as Int, not as Timestamp like the times of the map nodes, so code
    // shared between the two has to allow for that.
    static const Schema schema("RegionBattle", "据点战役信息", {
        Int("contribute", "贡献"),
        List("contributes", "贡献数据", StatItem::fields),
        Int("startTime", "开始时间"),
        Int("endTime", "结束时间"),
        Boolean("isJoin", "是否已经加入"),
        MapList("star_reward", "星级奖励", ShowDataInfo::fields),
        MapList("rank_reward", "排行奖励", ShowDataInfo::fields),
    });
    return schema;
}

const Schema& RegionSetting::fields()
{
    static const Schema schema("RegionSetting", "据点设置信息", {
        Int("target", "派遣目标"),
    });
    return schema;
}

const Schema& RegionDetail::fields()
{
    // Keep the plain fields first and the derived ones in this order: "type" and "allowBattle" are
    // read by the attack and defence fields below them.
    static const Schema schema("RegionDetail", "据点详情", {
        String("name", "名称"),
        Int("level", "等级"),
        Int("kill", "激烈程度"),
        Int("identity", "身份"),
        Struct("legion", "军团数据", RegionLegion::fields),
        Struct("analize", "分析数据", RegionAnalize::fields),
        Struct("battle", "战役数据", RegionBattle::fields),
        Struct("setting", "据点设置", RegionSetting::fields),
        Int("startIdentity", "身份"),
        Int("identityString", "身份字符").Custom(RegionSideName),
        String("type", "战役类型").Custom(BattleSide),
        Boolean("allowBattle", "允许参加战役").Custom(MayJoinBattle),
        Boolean("allowAttackBattle", "允许参加进攻战役").Custom(MayAttack),
        Boolean("allowDefendBattle", "允许参加防守战役").Custom(MayDefend),
        Boolean("allowStartBattle", "允许开启战役").Custom(MayStartBattle),
    });
    return schema;
}

const Schema& LegionRegionInfo::fields()
{
    static const Schema schema("LegionRegionInfo", "军团据点信息", {
        Int("id", "id"),
        Vector2("position", "坐标"),
        Int("identity", "身份"),
        Int("number", "数量"),
    });
    return schema;
}

const Schema& NearRegionInfo::fields()
{
    static const Schema schema("NearRegionInfo", "附近据点信息", {
        Vector2("position", "坐标"),
    });
    return schema;
}

const Schema& RegionBattleInfo::fields()
{
    static const Schema schema("RegionBattleInfo", "据点战斗信息", {
        List("legions", "id", LegionRegionInfo::fields),
        List("nears", "坐标", NearRegionInfo::fields),
    });
    return schema;
}
// clang-format on

}
