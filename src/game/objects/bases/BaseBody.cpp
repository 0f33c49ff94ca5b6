/*
 * Keeps a body in two places, as a scene object and as an entity with its own transform, and looks
 * after its skin. PlaceEntity copies the place of the scene object to the entity; from then on the
 * setters change only the entity, and UpdatePosition only the scene object. InitBase for the
 * body's own entity therefore comes after PlaceEntity, which creates that entity. The skin and its
 * cached component change together, so GetObject does not return the component of a skin that was
 * given back.
 */
#include "game/objects/bases/BaseBody.h"

#include "engine/tree/entities/EntityTransforms.h"
#include "engine/world/EntityCollider.h"
#include "engine/world/Rigidbody.h"
#include "framework/attributes/definitions/ObjectInfo.h"
#include "framework/shell/pool/ObjectService.h"

#include <limits>

namespace Qel {

namespace {

// Null without a world or without a transform on the entity, which is what makes the getters fall
// back to the scene object.
LocalTransform* BodyTransform(Entity entity)
{
    EntityWorld* world = EntitySystems::World();
    return world ? world->Find<LocalTransform>(entity) : nullptr;
}

EntityCollider ColliderOf(const BaseInfo& info)
{
    const Vec3f centre = {info.centerX, info.centerY, info.centerZ};
    switch (info.collider)
    {
    case ObjectCollider::Box:
        return EntityCollider::Box(centre, {info.sizeX, info.sizeY, info.sizeZ});
    case ObjectCollider::Sphere:
        return EntityCollider::Sphere(centre, info.radius);
    case ObjectCollider::Capsule:
        return EntityCollider::Capsule(info.height, info.radius);
    default:
        return {};
    }
}

}

const FieldTable& BaseBody::Fields()
{
    static const FieldTable table =
        FieldTable::Of<BaseBody>("BaseBody")
            .Add("auto", &BaseBody::isAuto, "Whether the computer drives it")
            .Add("skin", &BaseBody::skin, "A skin of its own, if it takes none from the pool")
            .Add("debug", &BaseBody::debug, "Whether it logs what it does");
    return table;
}

void BaseBody::OnFieldsSet()
{
    // A skin set by content is cached here, and MakeSkin then leaves it in place.
    skinComponent = skin ? skin->Find<Skin>() : nullptr;
}

Vec3f BaseBody::GetPosition() const
{
    const LocalTransform* transform = BodyTransform(entity);
    return transform ? transform->position : Object().Position();
}

Quat BaseBody::GetRotation() const
{
    const LocalTransform* transform = BodyTransform(entity);
    return transform ? transform->rotation : Object().Rotation();
}

void BaseBody::SetPosition(Vec3f position)
{
    if (LocalTransform* transform = BodyTransform(entity))
        transform->position = position;
}

void BaseBody::SetRotation(Quat rotation)
{
    if (LocalTransform* transform = BodyTransform(entity))
        transform->rotation = rotation;
}

void BaseBody::UpdatePosition(Vec3f position)
{
    Object().SetPosition(position);
}

void BaseBody::InitBase(const BaseInfo& info, Entity target)
{
    // The collider goes to the target entity, but the rigid body below always goes to this scene
    // object, whichever target is passed.
    if (info.collider != ObjectCollider::Empty)
        ObjectService::EntityManager().Set(target, ColliderOf(info));
    if (!info.rigidbody)
        return;
    Rigidbody& body = *Object().FindOrAdd<Rigidbody>();
    body.isKinematic = info.kinematic;
    body.useGravity = info.gravity;
    body.drag = std::numeric_limits<float>::infinity();
    body.freezeRotation = true;
}

void BaseBody::PlaceEntity()
{
    // A second call keeps the entity and overwrites its transform.
    if (!entity)
        entity = OwnedEntity::Create();
    ObjectService::EntityManager().Set(entity, LocalTransform{Object().Position(), 1, Object().Rotation()});
}

void BaseBody::MakeSkin(std::string_view skinName)
{
    if (skin)
        return;
    skin = ObjectService::single()->MakeSkin(skinName, &Object());
    skinComponent = skin ? skin->Find<Skin>() : nullptr;
}

void BaseBody::ReturnSkin()
{
    skinComponent = nullptr;
    // The exchange empties the field before the object is handed over, so a later MakeSkin can
    // fetch a new skin.
    ObjectService::single()->DestroyObj(std::exchange(skin, nullptr).Get());
}

}
