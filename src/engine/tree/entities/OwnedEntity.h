#pragma once

#include "engine/tree/entities/Entity.h"

#include <cstdint>
#include <utility>

// An entity of the default world that is destroyed with its holder, which is mostly a component.
class OwnedEntity
{
public:
    OwnedEntity() = default;
    // Takes over one that exists.
    explicit OwnedEntity(Entity entity);
    // Empty when there is no world.
    static OwnedEntity Create();

    OwnedEntity(OwnedEntity&& other) noexcept : entity(std::exchange(other.entity, {})), world(other.world) {}
    OwnedEntity& operator=(OwnedEntity other) noexcept
    {
        std::swap(entity, other.entity);
        std::swap(world, other.world);
        return *this;
    }
    ~OwnedEntity() { Reset(); }

    // Destroys the entity: at once, or before the next frame's systems if a query is running.
    void Reset();

    // Gives the entity up without destroying it.
    Entity Release() { return std::exchange(entity, {}); }

    Entity Get() const { return entity; }
    operator Entity() const { return entity; }
    // Whether the entity still exists.
    explicit operator bool() const;

private:
    Entity entity;
    uint32_t world = 0; // a later world reuses the indexes
};
