/*
 * Describes object definitions to the field tables by name, and turns a filled ControlDetail into
 * the ObjectInfo that the framework works with. A field takes part only if it is listed in Fields
 * and, to reach the game, also copied in ToInfo.
 */
#include "game/objects/bases/ControlDetail.h"

namespace Qel {

const FieldTable& BodyDetail::Fields()
{
    // The member pointers name BaseInfo because the data lives there. The table is built on the
    // first call and shared by later ones.
    static const FieldTable table =
        FieldTable::Of<BodyDetail>("BaseInfo")
            .Add("height", &BaseInfo::height, "The height of the body, and of a capsule")
            .Add("radius", &BaseInfo::radius, "Its radius, and that of a sphere or capsule")
            .Add("collider", &BaseInfo::collider, "The shape that queries hit")
            .Add("sizeX", &BaseInfo::sizeX, "The width of a box")
            .Add("sizeY", &BaseInfo::sizeY, "Its height")
            .Add("sizeZ", &BaseInfo::sizeZ, "Its depth")
            .Add("centerX", &BaseInfo::centerX, "The centre of a box or sphere: right")
            .Add("centerY", &BaseInfo::centerY, "Up")
            .Add("centerZ", &BaseInfo::centerZ, "Forward")
            .Add("rigidbody", &BaseInfo::rigidbody, "Whether the object gets a rigid body")
            .Add("gravity", &BaseInfo::gravity, "Whether that uses gravity")
            .Add("kinematic", &BaseInfo::kinematic, "Whether it is kinematic")
            .Add("speed", &BaseInfo::speed, "Units a second")
            .Add("rotate", &BaseInfo::rotate, "How fast it turns");
    return table;
}

const FieldTable& ControlDetail::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ControlDetail>("ObjectInfo")
            .Add("id", &ControlDetail::id, "The number of the definition")
            .Add("name", &ControlDetail::name, "Its name in the log")
            .Add("category", &ControlDetail::category, "The kind of object")
            .Add("identity", &ControlDetail::identity, "Its side")
            .Add("skin", &ControlDetail::skin, "A template in Skins")
            .Add("baseInfo", &ControlDetail::baseInfo, "Its shape and motion")
            .Add("liveTime", &ControlDetail::liveTime, "Seconds that it lasts; 0 for no limit")
            .Add("attr", &ControlDetail::attr, "Attribute ids and values in turn");
    return table;
}

ObjectInfo ControlDetail::ToInfo() const
{
    // A copy, so later changes to the detail do not reach an info already made. Members not set
    // here keep the defaults of ObjectInfo.
    ObjectInfo info;
    info.refInfo.id = id;
    info.refInfo.name = name;
    info.category = category;
    info.identity = identity;
    info.skin = skin;
    // Only the BaseInfo part is taken, which loses nothing, as BodyDetail has no data of its own.
    info.baseInfo = baseInfo;
    info.liveTime = liveTime;
    // The order is kept, since ids and values alternate: {3, 50, 7, 10} gives attribute 3 the
    // value 50 and attribute 7 the value 10.
    info.attr = ValueArray(attr.begin(), attr.end());
    return info;
}

}
