/*
 * Builds the schemas for the points of the strategy map and for the targets of orders. "dataType"
 * steers nearly everything: it selects the schema of a point's "dataInfo", its text and type key,
 * and in a target the type of the id. The decoded "dataInfo" in turn feeds the type key and text
 * of buildings. A new kind therefore needs a code in NodeKind and a look at each function that
 * tests it.
 */
#include "game/records/maps/MapNodes.h"

#include "game/records/common/Hooks.h"
#include "game/records/definitions/BuildRows.h"
#include "game/records/definitions/StaticTables.h"
#include "game/records/schema/FieldKinds.h"

namespace project::core::Corvane {

namespace {

// The codes of "dataType".
enum NodeKind : int32_t
{
    // These numbers are compared with "dataType" as it stands in the records, so they must keep
    // their values; the gaps between them are codes that get the default treatment below.
    BuildKind = 5,
    AreaKind = 8,
    LegionKind = 9,
    RegionKind = 11,
    PutKind = 12
};

SchemaOf NodeSchema(const Json& node)
{
    switch (node["dataType"].ToInt())
    {
    case BuildKind:
        return BuildNode::fields;
    case AreaKind:
        return AreaNode::fields;
    case LegionKind:
        return LegionNode::fields;
    case RegionKind:
        return RegionNode::fields;
    case PutKind:
        return PutNode::fields;
    default:
        // An unknown kind gets the empty schema, so the point itself can still be described while
        // its "dataInfo" has no fields.
        return Schema::Empty;
    }
}

Json NodePosition(const Json& node)
{
    // MapNode uses this for both "position" and "id": a point is identified by where it is, and x
    // 3 with y 4 gives the same pair in both fields.
    return NumberPair(node["x"], node["y"]);
}

Json NodeTypeKey(const Json& node)
{
    const int32_t kind = node["dataType"].ToInt();
    // Only buildings take their key from the data, so "dataInfo" has to be decoded before this is
    // asked. Put and legion points have fixed keys; areas, regions and unknown kinds get an empty
    // one.
    if (kind == BuildKind)
        return node["dataInfo"]["mapProp"]["key"];
    if (kind == PutKind)
        return "put";
    return kind == LegionKind ? "legion" : "";
}

Json NodeText(const Json& node)
{
    const int32_t kind = node["dataType"].ToInt();
    // Left empty for other kinds, so the tests on the key below can match buildings alone. The key
    // is worked out by a direct call instead of being read from "typeKey", which comes later than
    // "text" in MapNode.
    const std::string build = kind == BuildKind ? NodeTypeKey(node).ToText() : "";
    // Regions and buildings with the key "point" share one text. A building of kind 5 with the key
    // "delivery" goes on to the next test; one whose key matches none of them ends with an empty
    // text, as do areas.
    if (kind == RegionKind || build == "point")
        return "据点";
    if (build == "delivery")
        return "传送门";
    if (build == "convey")
        return "传送站";
    if (kind == LegionKind)
        return "基地";
    return kind == PutKind ? "临时" : "";
}

Json BuildEndTime(const Json& build)
{
    // The end of a building is the "time" of its current state, two levels down; put and area
    // nodes have an "endTime" in their own record.
    return build["mapProp"]["doSustain"]["time"];
}

Json BuildKey(const Json& build)
{
    // Lifts the nested key to the top level of the node, where the "buildInfo" field of BuildNode
    // can refer to it by the name "buildKey".
    return build["mapProp"]["key"];
}

FieldType TargetIdType(const Json& target)
{
    // The id of a target takes its form from the kind: coordinates for buildings, regions and put
    // points, a number for legions, text for areas. An unknown kind has no type. A kind added to
    // NodeKind needs a case here too if orders can aim at it.
    switch (target["dataType"].ToInt())
    {
    case BuildKind:
    case RegionKind:
    case PutKind:
        return FieldType::Vector2;
    case LegionKind:
        return FieldType::Int;
    case AreaKind:
        return FieldType::String;
    default:
        return FieldType::None;
    }
}

}

// clang-format off
const Schema& SustainSingle::fields()
{
    static const Schema schema("SustainInfo", "持久化状态", {
        Byte("type", "类型"),
        List("params", "参数").Ignore(),
        Timestamp("start", "开始"),
        Timestamp("time", "时间"),
    });
    return schema;
}

const Schema& MapProp::fields()
{
    static const Schema schema("MapProp", "地图属性", {
        Int("identity", "势力"),
        String("mapNoId", "地图id"),
        Vector2("position", "坐标"),
        Int("type", "地图类型"),
        String("key", "类型key"),
        Struct("doSustain", "当前状态", SustainSingle::fields),
    });
    return schema;
}

const Schema& IdProp::fields()
{
    // "id" is a number here, but in NodeProp it is a Vector2; check which of the two a node holds
    // before reading it.
    static const Schema schema("IdProp", "节点属性", {
        Int("id", "id"),
        String("open", "开放账号"),
    });
    return schema;
}

const Schema& NodeProp::fields()
{
    static const Schema schema("NodeProp", "节点属性", {
        Vector2("id", "坐标"),
        String("name", "名称"),
        Int("user", "所属账号"),
        Int("legion", "所属军团"),
    });
    return schema;
}

const Schema& PutNode::fields()
{
    static const Schema schema("MapNodePut", "地图部署点", {
        Struct("mapProp", "地图属性", MapProp::fields),
        Int("range", "范围"),
        Timestamp("endTime", "结束时间"),
    });
    return schema;
}

const Schema& BuildNode::fields()
{
    // "buildKey" stands ahead of "buildInfo", which names it as the key of its reference; renaming
    // one means changing the other.
    static const Schema schema("MapNodeBuild", "建筑节点", {
        Struct("nodeProp", "节点属性", NodeProp::fields).Ignore(),
        Struct("mapProp", "地图属性", MapProp::fields),
        Timestamp("endTime", "结束时间").Custom(BuildEndTime),
        String("buildKey", "建筑key").Custom(BuildKey),
        Struct("buildInfo", "建筑信息", BuildInfo::fields).Referer(MapBuildData.type, "buildKey"),
    });
    return schema;
}

const Schema& AreaNode::fields()
{
    static const Schema schema("MapNodeArea", "区域节点", {
        Struct("idProp", "节点属性", IdProp::fields).Ignore(),
        Struct("mapProp", "地图属性", MapProp::fields),
        Timestamp("startTime", "开始时间"),
        Timestamp("endTime", "结束时间"),
        Int("logic", "逻辑模式"),
        Int("intervalTime", "间隔时间"),
    });
    return schema;
}

const Schema& RegionNode::fields()
{
    // Some keys start with a capital and others do not. They are the names under which the values
    // are looked up, so keep the case as it is.
    static const Schema schema("MapNodeRegion", "Region节点", {
        Struct("mapProp", "地图属性", MapProp::fields),
        Timestamp("DispatchTime", "调度时间"),
        Vector2("DispatchTarget", "调度目标"),
        Vector2("ManualTarget", "手动目标"),
        Timestamp("RefreshDefend", "刷新时间"),
        Vector2("buildPosition", "坐标"),
        Int("battle", "战役状态"),
        Int("battleStartIdentity", "开启战役方"),
    });
    return schema;
}

const Schema& LegionNode::fields()
{
    static const Schema schema("MapNodeLegion", "军团节点", {
        Struct("idProp", "id属性", IdProp::fields),
        Struct("mapProp", "地图属性", MapProp::fields),
    });
    return schema;
}

const Schema& UnitNode::fields()
{
    // NodeSchema does not select this form for any "dataType"; it is reached only by naming
    // UnitNode itself.
    static const Schema schema("UnitNode", "单位节点", {
        Struct("idProp", "节点属性", IdProp::fields).Ignore(),
        Struct("mapProp", "地图属性", MapProp::fields),
    });
    return schema;
}

const Schema& MapNode::fields()
{
    // "dataType" and "dataInfo" come before the derived fields because NodeText and NodeTypeKey
    // read both.
    static const Schema schema("MapNode", "地图点", {
        Int("x", "x"),
        Int("y", "y"),
        Byte("dataType", "类型"),
        Struct("dataInfo", "信息").FieldsBy(NodeSchema),
        String("position", "坐标").Custom(NodePosition),
        String("text", "文本").Custom(NodeText),
        String("typeKey", "类型字符").Custom(NodeTypeKey),
        String("id", "ID").Custom(NodePosition),
        Boolean("show", "显示").Ignore(),
    });
    return schema;
}

const Schema& MapItem::fields()
{
    // Here "dataInfo" stays a text and "id" is a field of its own; MapNode gives "dataInfo" a
    // schema and makes the id from x and y.
    static const Schema schema("MapItem", "", {
        String("id", "id"),
        Byte("dataType", "类型"),
        String("dataInfo", "信息"),
    });
    return schema;
}

const Schema& TargetData::fields()
{
    // None is only the declared type of "id"; TargetIdType supplies the real one from the
    // "dataType" of the same record.
    static const Schema schema("TargetData", "节点目标", {
        Int("dataType", "类型"),
        None("id", "id").TypeBy(TargetIdType),
    });
    return schema;
}
// clang-format on

}
