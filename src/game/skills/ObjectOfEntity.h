#pragma once

#include "engine/tree/entities/EntityWorld.h"
#include "framework/shell/pool/ObjectService.h"
#include "game/objects/entities/EntityData.h"

namespace Qel {

// The synchronised object behind an entity. None if there is no such object, or if it is no T.
template <class T>
T* ObjectOfEntity(const EntityWorld& world, Entity entity)
{
    const EntityData* data = world.Find<EntityData>(entity);
    return data ? ObjectService::GetObject<T>(data->id) : nullptr;
}

}
