/*
 * Reads and writes the records of one entity directly in the shared EntityWorld. The object keeps
 * no copy of them, so after Replace the same calls work on the other entity.
 */
#include "game/objects/bases/BaseObject.h"

#include "engine/tree/entities/EntityTransforms.h"
#include "framework/shell/pool/ObjectService.h"
#include "game/objects/entities/EntityData.h"

namespace Qel {

std::string BaseObject::GetName() const
{
    throw std::logic_error("GetName is not implemented for a plain object");
}

int32_t BaseObject::GetBaseType() const
{
    return ObjectService::EntityManager().Get<UnknowData>(entity).type;
}

float BaseObject::GetRadius() const
{
    return ObjectService::EntityManager().Get<UnknowData>(entity).radius;
}

float BaseObject::GetHeight() const
{
    return ObjectService::EntityManager().Get<UnknowData>(entity).height;
}

Vec3f BaseObject::GetPosition() const
{
    return ObjectService::EntityManager().Get<LocalTransform>(entity).position;
}

Quat BaseObject::GetRotation() const
{
    return ObjectService::EntityManager().Get<LocalTransform>(entity).rotation;
}

void BaseObject::SetPosition(Vec3f position)
{
    // Written into the record itself and not through EntityCommands, so a GetPosition right after
    // it returns the new value.
    ObjectService::EntityManager().Get<LocalTransform>(entity).position = position;
}

void BaseObject::SetRotation(Quat rotation)
{
    ObjectService::EntityManager().Get<LocalTransform>(entity).rotation = rotation;
}

}
