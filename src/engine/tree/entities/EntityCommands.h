#pragma once

#include "engine/tree/entities/Entity.h"

#include <functional>
#include <vector>

class EntityWorld;

// Changes to a world that are asked for now and done later, in the order of their sort keys, those of one key
// as they were asked for. What concerns an entity that is gone by then is left out.
class EntityCommands
{
public:
    template <class T>
    void Set(int32_t sortKey, Entity entity, T record = {});
    template <class T>
    void Remove(int32_t sortKey, Entity entity);
    void Destroy(int32_t sortKey, Entity entity);
    // For a change that depends on what the entity has by then.
    void Run(int32_t sortKey, Entity entity, std::function<void(EntityWorld& world, Entity entity)> change);

    void PlayBack(EntityWorld& world);

private:
    struct Command
    {
        int32_t sortKey;
        Entity entity;
        std::function<void(EntityWorld& world, Entity entity)> run;
    };
    std::vector<Command> commands;
};

template <class T>
void EntityCommands::Set(int32_t sortKey, Entity entity, T record)
{
    commands.push_back({sortKey, entity, [record = std::move(record)](auto& world, Entity target) {
                            world.template Set<T>(target, record);
                        }});
}

template <class T>
void EntityCommands::Remove(int32_t sortKey, Entity entity)
{
    commands.push_back(
        {sortKey, entity, [](auto& world, Entity target) { world.template Remove<T>(target); }});
}
