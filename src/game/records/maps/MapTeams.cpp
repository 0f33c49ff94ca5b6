/*
 * Describes the records of teams that enter a map: recruiting teams, their units, the members'
 * data and the state of the team. Most fields are plain values, but a recruiting team also gets
 * the row of its map, found through its mode and map id, and a unit gets its definition through
 * "unitId".
 */
#include "game/records/maps/MapTeams.h"

#include "game/records/common/Hooks.h"
#include "game/records/definitions/StaticTables.h"
#include "game/records/definitions/UnitRows.h"
#include "game/records/schema/FieldKinds.h"

namespace project::core::Corvane {

namespace {

// Only PVE and PVP maps are recruited for.
Json RecruitingMapRow(const Json& team)
{
    // Mode 3 with mapId 12 asks the table of mode 3 for row "12", as the key is passed as text.
    // Mode 5 gives an empty object, so "mapInfo" is an object there too.
    const int32_t mode = team["mode"].ToInt();
    return mode == 3 || mode == 4 ? StaticTables::MapRow(mode, team["mapId"].ToText()) : Json::Object();
}

}

// clang-format off
const Schema& TeamRecruit::fields()
{
    static const Schema schema("TTeamScene", "招募队伍信息", {
        Int("id", "显示Id"),
        String("token", "组队token"),
        Int("mode", "地图模式"),
        Int("mapId", "地图id"),
        Int("people", "当前人数"),
        Struct("mapInfo", "地图信息").Custom(RecruitingMapRow),
    });
    return schema;
}

const Schema& PlayerUnitMap::fields()
{
    // "info" is looked up by "unitId", the kind of unit, and not by "id", which is the text id of
    // this one.
    static const Schema schema("PlayerUnitMap", "组队部队", {
        String("id", "Id"),
        Int("unitId", "UnitId"),
        String("name", "名称"),
        String("desc", "描述"),
        Int("health", "当前血量"),
        Int("allHealth", "血量"),
        Int("index", "上场序号"),
        Int("level", "等级"),
        Struct("info", "信息", UnitInfo::fields).Referer(UnitData.type, "unitId"),
    });
    return schema;
}

const Schema& UserTeamData::fields()
{
    static const Schema schema("UserTeamData", "组队信息", {
        List("units", "部队列表", PlayerUnitMap::fields),
        Int("identity", "identity").Fix(SideNumber),
    });
    return schema;
}

const Schema& TeamData::fields()
{
    static const Schema schema("TeamData", "组队信息", {
        Int("mode", "地图模式"),
        Int("mapId", "地图id"),
        Boolean("recruit", "招募状态"),
        Boolean("match", "匹配状态"),
        Boolean("ok", "Ok").Ignore(),
        Boolean("solo", "Solo").Ignore(),
    });
    return schema;
}
// clang-format on

}
