/*
 * Starts the commands that units have chosen, then advances those already running, with at most
 * one batch of each per update.
 */
#include "game/skills/ai/AiExecSystem.h"

#include "engine/base/Log.h"
#include "game/skills/ObjectOfEntity.h"
#include "game/skills/ai/Ai.h"
#include "game/skills/ai/AiData.h"

void AiExecSystem::OnUpdate(EntityWorld& world)
{
    RunGuarded("AI command", [&] { Execute(world); });
    Refresh(world);
}

void AiExecSystem::Execute(const EntityWorld& world)
{
    // Copies, since the commands add and remove records.
    std::vector<std::pair<Entity, Qel::AiLastCommandData>> due;
    world.Query<Qel::AiBrainStateData, Qel::AiLastCommandData, Qel::EntityData>()
        .Without<Qel::AiLockStateData>()
        .Each([&](Entity unit, Qel::AiBrainStateData brain, const Qel::AiLastCommandData& last,
                  const Qel::EntityData&) {
            // Units beyond the batch are left in WaitRun, so a later update can pick them up.
            if (brain.state == Qel::AiBrainState::WaitRun && due.size() < batch)
                due.emplace_back(unit, last);
        });
    // An earlier command may have removed a unit or target, so both are looked up only now; a lost
    // target is passed as null.
    for (const auto& [unit, last] : due)
        if (auto* ai = Qel::ObjectOfEntity<Qel::Ai>(world, unit); ai && ai->IsExist())
            ai->ExecuteCommand(last.commandIndex, Qel::ObjectOfEntity<Qel::Life>(world, last.entity));
}

void AiExecSystem::Refresh(const EntityWorld& world)
{
    const std::vector<Entity> running =
        world.Query<Qel::AiRunStateData, Qel::AiLastCommandData, Qel::EntityData>().Entities();
    if (running.empty())
        return;
    // Moves on to the next slice. With a batch of 10 and 25 running, part goes 0, 10, 20 and back
    // to 0, and the slice at 20 holds five units. The reset also covers a list that has shrunk.
    part += batch;
    if (part >= running.size())
        part = 0;
    for (size_t i = part; i < std::min(running.size(), size_t(part) + batch); i++)
        if (auto* ai = Qel::ObjectOfEntity<Qel::Ai>(world, running[i]))
            ai->RefreshCommand();
}
