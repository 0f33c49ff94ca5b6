/*
 * Reads the rows that describe kinds of objects, and the nested row with their shape and motion,
 * and gives both back as text or arrays. An ObjectInfo builds its BaseInfo from the base column
 * and calls the matching BaseInfo method whenever it is written out itself. Columns are found by
 * name, but the arrays are positional, so their order is a contract with whoever reads them.
 */
#include "framework/attributes/definitions/ObjectInfo.h"

#include "engine/base/text/Format.h"
#include "framework/core/tables/RowReader.h"

namespace Qel {

BaseInfo::BaseInfo(const Value& cells)
{
    RowReader row(cells);
    height = row.Float32("height");
    scale = row.Float32("scale");
    collider = row.Code<ObjectCollider>("collider");
    radius = row.Float32("radius");
    sizeX = row.Float32("sizeX");
    sizeY = row.Float32("sizeY");
    sizeZ = row.Float32("sizeZ");
    centerX = row.Float32("centerX");
    centerY = row.Float32("centerY");
    centerZ = row.Float32("centerZ");
    trigger = row.Boolean("trigger");
    rigidbody = row.Boolean("rigidbody");
    gravity = row.Boolean("gravity");
    kinematic = row.Boolean("kinematic");
    speed = row.Float32("speed");
    rotate = row.Float32("rotate");
}

std::string BaseInfo::ToString() const
{
    return Format("BaseInfo: collider->{0} radius->{1} height->{2} sizeX->{3} sizeY->{4} sizeZ->{5} "
                  "centerX->{6} centerY->{7} centerZ->{8} trigger->{9} rigidbody->{10} gravity->{11} "
                  "kinematic->{12} speed->{13} rotate->{14}",
                  collider, radius, height, sizeX, sizeY, sizeZ, centerX, centerY, centerZ, trigger,
                  rigidbody, gravity, kinematic, speed, rotate);
}

Value BaseInfo::ToObject() const
{
    // The order is not that of the constructor: collider and radius come first and height is slot
    // 2. The collider goes out as a plain byte, the number behind the enum.
    return ValueArray{static_cast<uint8_t>(collider),
                      radius,
                      height,
                      sizeX,
                      sizeY,
                      sizeZ,
                      centerX,
                      centerY,
                      centerZ,
                      trigger,
                      rigidbody,
                      gravity,
                      kinematic,
                      speed,
                      rotate};
}

ObjectInfo::ObjectInfo(const Value& cells)
{
    RowReader row(cells);
    refInfo.id = row.Integer("id");
    refInfo.name = row.Text("name");
    category = row.Integer("category");
    identity = row.Integer("identity");
    skin = row.Text("skin");
    baseInfo = row.Record<BaseInfo>("base");
    liveTime = row.Integer("liveTime");
    // These three are kept as the raw cells; nothing here checks or unpacks them.
    attr = row.Array("attr");
    extend = row.Array("extend");
    ai = row.Array("ai");
    // Unlike the event list of a buff or a skill, this one may be missing, and the field then
    // stays empty.
    attrEvent = row.Optional<AttrEventList>("attrEvent");
}

std::string ObjectInfo::ToString() const
{
    // The life time and the events are left out of the text; only the array has them.
    return Format("ObjectInfo:{0} name->{1} baseInfo->{2} category->{3} identity->{4} skin->{5} attr->{6} "
                  "extend->{7} ai->{8}",
                  refInfo.id, refInfo.name, baseInfo.ToString(), category, identity, skin, attr, extend, ai);
}

Value ObjectInfo::ToObject() const
{
    // The last slot is there even without events and then holds nil, so the array has eleven slots
    // either way.
    return ValueArray{refInfo.id,
                      refInfo.name,
                      category,
                      identity,
                      skin,
                      baseInfo.ToObject(),
                      liveTime,
                      attr,
                      extend,
                      ai,
                      attrEvent ? attrEvent->ToObject() : Value()};
}

}
