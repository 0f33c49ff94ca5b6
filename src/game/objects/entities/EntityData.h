#pragma once

#include "engine/tree/entities/Entity.h"

// The records by which entity systems find and classify game objects without touching scene objects.
namespace Qel {

// The entity of a synchronised control. Only the control writes it.
struct EntityData
{
    uint32_t id = 0;   // hash of the network object; 0 until that registers
    int32_t index = 0; // slot in the control registry
    int32_t category = 0;
    int32_t identity = 0; // the side; a control with a master has the master's
    Entity master = {};
    float radius = 0;

    // There is no neutral side.
    constexpr bool IsPartner(const EntityData& target) const { return identity == target.identity; }
    constexpr bool IsEnemy(const EntityData& target) const { return identity != target.identity; }
};

// Only a living target receives skills from CastSkillSystem.
struct LifeEntityData
{
    bool isLive = false;
};

struct CastEntityData
{
};

// Marks a terrain collider.
struct TerrainData
{
};

// A shield collider. Hits on it count for its master.
struct ShieldData
{
    Entity master = {};
};

// A plain object that has no scene object.
struct UnknowData
{
    float height = 0;
    float radius = 0;
    int32_t type = 0;
};

// What an entity is to a caster. This is a result, not a record of the world.
struct EntityType
{
    bool self = false;
    bool partner = false;
    bool enemy = false;
    bool terrain = false;
    bool shield = false; // the other flags then describe its master
};

}
