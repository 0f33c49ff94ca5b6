#pragma once

#include "engine/tree/entities/EntityWorld.h"
#include "game/skills/ai/AiSoul.h"

namespace Qel {

// Checks the prerequisites of commands for one unit, against what its leader has seen.
class AiJudge
{
public:
    AiJudge(const EntityWorld& world, Entity unit, Entity leader) : world(world), unit(unit), leader(leader)
    {
    }

    // The candidates that are left, the command's target first. None when it does not hold.
    std::optional<std::vector<Entity>> Judge(const AiCommand& command) const;
    std::optional<std::vector<Entity>> OnCheck(const AiPrerequisiteList& list) const;

    // In whole units; 0 when one of them has no place.
    static int32_t GetDistance(const EntityWorld& world, Entity source, Entity target);

private:
    std::vector<Entity> Candidates(AiPrerequisiteTarget target, std::vector<Entity> previous) const;
    template <class Element>
    std::vector<Entity> Seen() const;
    int32_t ValueOf(const AiPrerequisite& prerequisite, Entity candidate) const;

    const EntityWorld& world;
    Entity unit;
    Entity leader;
};

}
