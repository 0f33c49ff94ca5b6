/*
 * Queues changes to an EntityWorld as closures, each with its target entity, and applies them
 * later in one sorted pass.
 */
#include "engine/tree/entities/EntityCommands.h"

#include "engine/base/Log.h"
#include "engine/tree/entities/EntityWorld.h"

#include <algorithm>

void EntityCommands::Destroy(int32_t sortKey, Entity entity)
{
    commands.push_back({sortKey, entity, [](EntityWorld& world, Entity target) { world.Destroy(target); }});
}

void EntityCommands::Run(int32_t sortKey, Entity entity, std::function<void(EntityWorld&, Entity)> change)
{
    commands.push_back({sortKey, entity, std::move(change)});
}

void EntityCommands::PlayBack(EntityWorld& world)
{
    // Taken out first: a command that queues another one here adds it for the next playback, not
    // to the list being walked.
    auto ready = std::exchange(commands, {});
    std::ranges::stable_sort(ready, {}, &Command::sortKey);
    for (const Command& command : ready)
        if (world.Exists(command.entity))
            RunGuarded("entity command", command.run, world, command.entity);
}
