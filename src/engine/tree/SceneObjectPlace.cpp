#include "engine/tree/SceneObject.h"

void SceneObject::SetLocalPosition(Vec3f value)
{
    localPosition = value;
    PlaceChanged();
}

void SceneObject::SetLocalRotation(Quat value)
{
    localRotation = value;
    PlaceChanged();
}

void SceneObject::SetLocalScale(Vec3f value)
{
    localScale = value;
    PlaceChanged();
}

Vec3f SceneObject::Position() const
{
    const Mat4& world = LocalToWorld();
    return {world.m[12], world.m[13], world.m[14]};
}

Quat SceneObject::Rotation() const
{
    return parent ? parent->Rotation() * localRotation : localRotation;
}

Vec3f SceneObject::Scale() const
{
    if (!parent)
        return localScale;
    const Vec3f outer = parent->Scale();
    return {outer.x * localScale.x, outer.y * localScale.y, outer.z * localScale.z};
}

void SceneObject::SetPosition(Vec3f value)
{
    SetLocalPosition(parent ? TransformPoint(Inverse(parent->LocalToWorld()), value) : value);
}

void SceneObject::SetRotation(Quat value)
{
    SetLocalRotation(parent ? Inverse(parent->Rotation()) * value : value);
}

void SceneObject::SetPlace(Vec3f position, Quat rotation)
{
    SetPosition(position);
    SetRotation(rotation);
}

const Mat4& SceneObject::LocalToWorld() const
{
    if (!placeIsKnown)
    {
        localToWorld = Placement(localPosition, localRotation, localScale);
        if (parent)
            localToWorld = parent->LocalToWorld() * localToWorld;
        placeIsKnown = true;
    }
    return localToWorld;
}

uint32_t SceneObject::PlaceVersion() const
{
    // Only a known place tells its next change.
    LocalToWorld();
    return placeVersion;
}

void SceneObject::PlaceChanged()
{
    if (!placeIsKnown)
        return;
    placeIsKnown = false;
    placeVersion++;
    for (SceneObject* child : children)
        child->PlaceChanged();
}
