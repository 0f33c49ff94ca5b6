#pragma once

#include "engine/tree/entities/EntitySystems.h"
#include "engine/world/EntityHits.h"

// Answers the collider, ray and view requests of CastData.h. It is not in the default world: a scene that
// needs the answers adds it with EntitySystems::Add.
class CastColliderSystem : public EntitySystem
{
public:
    static constexpr EntityGroup group = EntityGroup::Simulation;

    void OnUpdate(EntityWorld& world) override;
    std::vector<std::type_index> After() const override;

private:
    void AnswerColliders(EntityWorld& world, EntityCommands& answers) const;
    void AnswerRays(EntityWorld& world, EntityCommands& answers) const;
    void AnswerViews(EntityWorld& world, EntityCommands& answers) const;

    EntityHits bodies;
};
