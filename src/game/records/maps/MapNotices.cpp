/*
 * Builds the schemas for the map the player is on and for the messages that arrive while it runs.
 * Nearly all of them are plain lists of fields in local statics, made on first use. The exception
 * is MapCreateInfo, which also looks up the map's row in the static tables and attaches it as
 * "info".
 */
#include "game/records/maps/MapNotices.h"

#include "game/records/definitions/StaticTables.h"
#include "game/records/schema/FieldKinds.h"

namespace project::core::Corvane {

namespace {

Json CreatedMapRow(const Json& map)
{
    // The row is found by mode and "id", not by "mapId" or "mapNoId". The tables take the id as
    // text, so mode 2 with id 7 asks for MapRow(2, "7").
    return StaticTables::MapRow(map["mode"].ToInt(), map["id"].ToText());
}

}

// clang-format off
const Schema& BaseMapInfo::fields()
{
    static const Schema schema("BaseMapInfo", "地图信息", {
        String("mapNoId", "地图id"),
        Int("mapId", "地图信息id"),
        Int("mode", "模式"),
    });
    return schema;
}

const Schema& CurrentMapInfo::fields()
{
    // Both parts share the form of BaseMapInfo, so a field added there appears in "full" and "sub"
    // alike.
    static const Schema schema("CurrentMapInfo", "当前地图信息", {
        Struct("full", "地图模式", BaseMapInfo::fields),
        Struct("sub", "id", BaseMapInfo::fields),
    });
    return schema;
}

const Schema& MapCreateInfo::fields()
{
    // "info" is given no fields of its own; its content is whatever row CreatedMapRow returns.
    static const Schema schema("MapCreateInfo", "地图创建信息", {
        Int("mode", "地图模式"),
        Int("id", "id"),
        Int("mapId", "地图id"),
        String("mapNoId", "地图实例id"),
        Int("group", "分配分组"),
        Boolean("isEnd", "是否结束"),
        Timestamp("startTime", "开始时间"),
        Struct("info", "地图信息").Custom(CreatedMapRow),
    });
    return schema;
}

const Schema& MapSelfInfo::fields()
{
    static const Schema schema("MapSelfInfo", "地图个人进度信息", {
        Int("id", "关系组id"),
        Int("value", "最新值"),
    });
    return schema;
}

const Schema& MapProcessInfo::fields()
{
    // Adds "group" to the id and value of MapSelfInfo, so progress here belongs to a group.
    static const Schema schema("MapProcessInfo", "地图进度信息", {
        Int("group", "分组"),
        Int("id", "关系组id"),
        Int("value", "最新值"),
    });
    return schema;
}

const Schema& MapTextInfo::fields()
{
    static const Schema schema("MapTextInfo", "地图文字信息", {
        String("text", "文字"),
        String("type", "类型"),
    });
    return schema;
}

const Schema& MapEventInfo::fields()
{
    static const Schema schema("MapEventInfo", "地图消息信息", {
        String("text", "文字"),
        Vector2("position", "坐标"),
        String("param", "参数"),
    });
    return schema;
}

const Schema& MapTargetInfo::fields()
{
    // Carries the same label as MapEventInfo, so tell the two apart by their keys.
    static const Schema schema("MapTargetInfo", "地图消息信息", {
        String("userId", "用户"),
        Vector2("position", "坐标"),
        Int("type", "类型"),
    });
    return schema;
}

const Schema& MapReadyInfo::fields()
{
    static const Schema schema("MapReadyInfo", "地图准备信息", {
        String("userId", "用户"),
    });
    return schema;
}
// clang-format on

}
