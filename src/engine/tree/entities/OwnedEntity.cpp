/*
 * Remembers the world's number beside the entity, since a later world can hand out an equal index
 * and version; Reset destroys nothing unless the number still fits.
 */
#include "engine/tree/entities/OwnedEntity.h"

#include "engine/tree/entities/EntitySystems.h"

OwnedEntity::OwnedEntity(Entity entity) : entity(entity), world(EntitySystems::WorldNumber())
{
}

OwnedEntity OwnedEntity::Create()
{
    EntityWorld* current = EntitySystems::World();
    return current ? OwnedEntity(current->Create()) : OwnedEntity();
}

void OwnedEntity::Reset()
{
    if (*this)
    {
        EntityWorld& current = *EntitySystems::World();
        // Destroy throws while a query runs, so the request is queued instead.
        if (current.IsWalking())
            current.At(EntityWorld::Moment::NextInitialisation).Destroy(0, entity);
        else
            current.Destroy(entity);
    }
    entity = {};
}

OwnedEntity::operator bool() const
{
    const EntityWorld* current = EntitySystems::World();
    return current && world == EntitySystems::WorldNumber() && current->Exists(entity);
}
