#pragma once

#include "framework/attributes/definitions/AttrEvent.h"
#include "framework/core/interfaces/ObjectKinds.h"
#include "framework/core/tables/RefInfo.h"

namespace Qel {

// The shape and the motion of an object.
struct BaseInfo
{
    BaseInfo() = default;
    explicit BaseInfo(const Value& cells);

    std::string ToString() const;
    // Without the scale.
    Value ToObject() const;

    float height = 0;
    float scale = 0;
    ObjectCollider collider = ObjectCollider::Empty;
    float radius = 0;
    float sizeX = 0;
    float sizeY = 0;
    float sizeZ = 0;
    float centerX = 0;
    float centerY = 0;
    float centerZ = 0;
    bool trigger = false;
    bool rigidbody = false;
    bool gravity = false;
    bool kinematic = false;
    float speed = 0;
    float rotate = 0;
};

// One kind of object.
struct ObjectInfo
{
    ObjectInfo() = default;
    explicit ObjectInfo(const Value& cells);

    std::string ToString() const;
    Value ToObject() const;

    RefInfo refInfo;
    int32_t category = 0;
    // The side it is on.
    int32_t identity = 0;
    // The name of the model's template.
    std::string skin;
    BaseInfo baseInfo;
    int32_t liveTime = 0;
    std::optional<AttrEventList> attrEvent;
    // As their readers want them, or nil. The attributes are pairs of id and value.
    Value ai;
    Value attr;
    Value extend;
};

}
