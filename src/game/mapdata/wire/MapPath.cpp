/*
 * Writes the parts of a map template in the form in which they travel. Most become arrays whose
 * slot order is fixed here, with nested lists written by calling Object on each element;
 * DefineNodeData and MapDefine become JSON objects with named keys instead. A cell that may be
 * absent goes through PositionInt::Object.
 */
#include "game/mapdata/wire/MapPath.h"

#include "engine/base/json/Json.h"
#include "framework/client/logic/streams/SerializeInt.h"

namespace Qel::MapData {

using Corvane::Logic::SerializeInt::Vector2Byte;

Value ShowDataNode::Object() const
{
    return ValueArray{Id, DataType, Name, PositionInt::Object(Position)};
}

Json DefineNodeData::Object() const
{
    const std::string position = Corvane::Logic::SerializeInt::Vector2String(Position.ToVector2Int());
    return Json::Object({{"dataType", DataType}, {"key", Key}, {"position", position}});
}

Value InlineDataNode::Object() const
{
    // The slots do not follow the order of the fields: Id and Identity come before DataType.
    return ValueArray{Id, Identity, DataType, PositionInt::Object(Position), Value::Map(Params)};
}

Value DataNode::Object() const
{
    return ValueArray{PositionInt::Object(Position), Type};
}

Value DataDefineNode::Object() const
{
    return ValueArray{Vector2Byte(Position), Key, Identity};
}

Value RangeDefineNode::Object() const
{
    return ValueArray{Vector2Byte(Position), Vector2Byte(Range)};
}

Value MapPath::Object() const
{
    // DataNodes becomes an array with one form for each node, while Boundary is encoded by a
    // single call.
    return ValueArray{Vector2Byte(Size), Vector2Byte(Center),        Vector2Byte(Block),
                      Wire::Byte(Mode),  DataNode::Array(DataNodes), Vector2Byte(Boundary)};
}

Value MapInit::Object() const
{
    // Extend is packed to bytes of its own inside the record. Without one the slot holds empty
    // bytes, so the form keeps its three slots.
    return ValueArray{ShowDataNode::Array(Shows), InlineDataNode::Array(Inlines), Extend.Packed()};
}

Json MapDefine::Object() const
{
    Json nodes = Json::Array();
    for (const DefineNodeData& node : Nodes)
        nodes.Append(node.Object());
    return Json::Object({{"nodes", nodes}});
}

Value MapPosition::Object() const
{
    return ValueArray{Id, Name, Vector2Byte(Position)};
}

}
