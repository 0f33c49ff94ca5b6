#include "framework/attributes/definitions/ObjectInfo.h"

#include "engine/base/text/Format.h"
#include "framework/core/tables/RowReader.h"

namespace Qel {

BaseInfo::BaseInfo(const Value& cells)
{
    RowReader row(cells);
    height = row.Float32("HEIGHT");
    scale = row.Float32("SCALE");
    collider = row.Code<ObjectCollider>("COLLIDER");
    radius = row.Float32("RADIUS");
    sizeX = row.Float32("SIZE_X");
    sizeY = row.Float32("SIZE_Y");
    sizeZ = row.Float32("SIZE_Z");
    centerX = row.Float32("CENTER_X");
    centerY = row.Float32("CENTER_Y");
    centerZ = row.Float32("CENTER_Z");
    trigger = row.Boolean("TRIGGER");
    rigidbody = row.Boolean("RIGIDBODY");
    gravity = row.Boolean("GRAVITY");
    kinematic = row.Boolean("KINEMATIC");
    speed = row.Float32("SPEED");
    rotate = row.Float32("ROTATE");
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
    refInfo.id = row.Integer("ID");
    refInfo.name = row.Text("NAME");
    category = row.Integer("CATEGORY");
    identity = row.Integer("IDENTITY");
    skin = row.Text("SKIN");
    baseInfo = row.Record<BaseInfo>("BASE");
    liveTime = row.Integer("LIVE_TIME");
    attr = row.Array("ATTR");
    extend = row.Array("EXTEND");
    ai = row.Array("AI");
    attrEvent = row.Optional<AttrEventList>("ATTR_EVENT");
}

std::string ObjectInfo::ToString() const
{
    return Format("ObjectInfo:{0} name->{1} baseInfo->{2} category->{3} identity->{4} skin->{5} attr->{6} "
                  "extend->{7} ai->{8}",
                  refInfo.id, refInfo.name, baseInfo.ToString(), category, identity, skin, attr, extend, ai);
}

Value ObjectInfo::ToObject() const
{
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
