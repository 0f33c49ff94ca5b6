/*
 * Keeps the local position, rotation and scale as the truth and derives world values from them by
 * climbing the parents. The world matrix is cached: LocalToWorld fills it from the root down, and
 * the local setters drop it for the whole subtree through PlaceChanged. World setters first turn
 * their value into the parent's space and then use the local setters, so the cache and the settled
 * flags are kept up in one place.
 */
#include "engine/tree/ObjectTree.h"

#include <stdexcept>

namespace {

// What has no size holds everything at one point.
Vec3f Divided(Vec3f whole, Vec3f scale)
{
    const auto part = [](float length, float by) { return by == 0 ? 0 : length / by; };
    return {part(whole.x, scale.x), part(whole.y, scale.y), part(whole.z, scale.z)};
}

}

void SceneObject::SetParent(SceneObject* newParent, Keep keep)
{
    for (const SceneObject* above = newParent; above; above = above->parent)
        if (above == this)
            throw std::logic_error("an object can't be put below itself");

    // The world values are read before Move, while the old parent still determines them.
    const bool staysInWorld = keep == Keep::World;
    const Vec3f position = staysInWorld ? Position() : Vec3f();
    const Quat rotation = staysInWorld ? Rotation() : Quat();
    const Vec3f scale = staysInWorld ? Scale() : Vec3f();
    ObjectTree::Get().Move(*this, newParent);
    if (staysInWorld)
    {
        // A world scale of 6 below a parent of scale 2 becomes a local 3. The field is written
        // directly because SetPlace drops the cached matrix right after.
        localScale = newParent ? Divided(scale, newParent->Scale()) : scale;
        SetPlace(position, rotation);
    }
    ObjectTree::Get().TellMoved(*this, keep);
}

void SceneObject::SetLocalPosition(Vec3f value)
{
    localPosition = value;
    Unsettle();
    PlaceChanged();
}

void SceneObject::SetLocalRotation(Quat value)
{
    localRotation = value;
    Unsettle();
    PlaceChanged();
}

void SceneObject::SetLocalScale(Vec3f value)
{
    localScale = value;
    Unsettle();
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
    SetLocalPosition(parent ? parent->FromWorld(value) : value);
}

// Step by step down the tree, which is far cheaper than turning a matrix round.
Vec3f SceneObject::FromWorld(Vec3f point) const
{
    // The outermost ancestor is undone first. With a root at x 10 and scale 2, unrotated, world x
    // 16 becomes (16 - 10) / 2 = 3.
    const Vec3f outer = parent ? parent->FromWorld(point) : point;
    return Divided(Inverse(localRotation) * (outer - localPosition), localScale);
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
        // Asking the parent makes every ancestor's matrix known too, which PlaceChanged relies on.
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

void SceneObject::Unsettle()
{
    settled = false;
    // Above one that is not settled, nobody counts on it.
    for (SceneObject* above = parent; above && above->settled; above = above->parent)
        above->settled = false;
}

void SceneObject::PlaceChanged()
{
    // An unknown place means that all below are unknown as well, so the walk can stop here.
    // Several changes between two reads therefore raise the version just once.
    if (!placeIsKnown)
        return;
    placeIsKnown = false;
    placeVersion++;
    for (SceneObject* child : children)
        child->PlaceChanged();
}
