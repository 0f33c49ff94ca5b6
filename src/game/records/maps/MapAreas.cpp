/*
 * Builds the schemas for the points and areas of a map. Each function keeps its schema in a local
 * static, made on the first call and returned by reference ever after. The area forms look alike
 * but differ in how they name what they contain and in whether they carry a range, number and
 * level, so one cannot be decoded with another's schema.
 */
#include "game/records/maps/MapAreas.h"

#include "game/records/schema/FieldKinds.h"

namespace project::core::Corvane {

// clang-format off
const Schema& KeyPosition::fields()
{
    static const Schema schema("KeyPositionInfo", "全地图地图的点信息", {
        Vector2("position", "坐标"),
        Int("key", "对应id"),
    });
    return schema;
}

const Schema& DefinePosition::fields()
{
    // Same two keys as KeyPosition, but "position" is text here and a Vector2 there.
    static const Schema schema("DefinePositionInfo", "全地图地图的点信息", {
        String("position", "坐标"),
        Int("key", "索引"),
    });
    return schema;
}

const Schema& MapNoInfo::fields()
{
    // KeyPosition::fields is handed over as a function, not called, so the nested schema is named
    // here by its accessor.
    static const Schema schema("MapNoInfo", "全地图地图信息", {
        String("id", "id"),
        List("build_positions", "建筑点", KeyPosition::fields),
    });
    return schema;
}

const Schema& ResourceArea::fields()
{
    // The content is named by a text "key", while MonsterArea and BuildArea use a numeric
    // "template".
    static const Schema schema("ResourceAreaInfo", "资源区域信息", {
        Int("id", "id"),
        String("key", "资源key"),
        String("name", "名称"),
        String("color", "颜色"),
        Int("range", "范围"),
        Int("number", "数量"),
        Int("level", "等级"),
    });
    return schema;
}

const Schema& MonsterArea::fields()
{
    static const Schema schema("MonsterAreaInfo", "怪物区域信息", {
        Int("id", "id"),
        Int("template", "怪物模版"),
        String("name", "名称"),
        String("color", "颜色"),
        Int("range", "范围"),
        Int("number", "数量"),
        Int("level", "等级"),
    });
    return schema;
}

const Schema& BuildArea::fields()
{
    // Has no range, number or level, unlike the resource and monster areas.
    static const Schema schema("BuildAreaInfo", "建筑区域信息", {
        Int("id", "id"),
        Int("template", "建筑模版"),
        String("name", "名称"),
        String("color", "颜色"),
    });
    return schema;
}

const Schema& RoadblockArea::fields()
{
    static const Schema schema("RoadblockAreaInfo", "障碍", {
        Int("id", "id"),
        Int("type", "类型"),
        String("name", "名称"),
        String("color", "颜色"),
    });
    return schema;
}
// clang-format on

}
