/*
 * Keeps the default world and the systems that run over it, listed by group. Register remembers
 * one factory for each type, from which CreateWorld makes the systems; if a world exists already,
 * the system is made at once. Add sorts the group after each new system, so that Run can simply go
 * through the list, playing back the world's waiting commands before or after it depending on the
 * group.
 */
#include "engine/tree/entities/EntitySystems.h"

#include "engine/base/Log.h"

#include <algorithm>

namespace {

struct Registered
{
    std::type_index type;
    EntityGroup group;
    EntitySystems::Factory create;
};

struct Running
{
    std::type_index type;
    std::unique_ptr<EntitySystem> system;
};

struct Group
{
    std::vector<Running> systems; // in running order
    bool isOn = true;
};

struct SystemsState
{
    std::vector<Registered> registered;
    std::unique_ptr<EntityWorld> world;
    uint32_t worldNumber = 0;
    std::array<Group, 4> groups;
};

SystemsState& GetSystemsState()
{
    static SystemsState state;
    return state;
}

bool Names(const std::vector<std::type_index>& types, const Running& running)
{
    return std::ranges::find(types, running.type) != types.end();
}

// In the order of creation, unless a system asks for another place.
void Sort(std::vector<Running>& systems)
{
    std::ranges::stable_partition(systems, [](const Running& running) { return !running.system->IsLast(); });
    std::vector<Running> sorted;
    // Depth first: whatever must run before a system is placed ahead of it. With A, B, C in the
    // list and A asking to run after C, placing A places C first, which gives C, A, B.
    const auto place = [&](Running& running, const auto& again) -> void {
        if (!running.system)
            return;
        // Taking the pointer out marks the system as visited, so a circle ends: if A and B each
        // ask to run after the other, A is taken out, B is placed, then A.
        Running next = {running.type, std::move(running.system)};
        for (Running& other : systems)
            if (other.system && (Names(next.system->After(), other) || Names(other.system->Before(), next)))
                again(other, again);
        sorted.push_back(std::move(next));
    };
    for (Running& running : systems)
        place(running, place);
    systems = std::move(sorted);
}

}

EntityWorld* EntitySystems::World()
{
    return GetSystemsState().world.get();
}

uint32_t EntitySystems::WorldNumber()
{
    return GetSystemsState().worldNumber;
}

void EntitySystems::CreateWorld()
{
    // The systems of an earlier world must be gone by now, through EndWorld: Add would find them
    // and make no new ones.
    GetSystemsState().worldNumber++;
    GetSystemsState().world = std::make_unique<EntityWorld>();
    for (const Registered& entry : GetSystemsState().registered)
        Add(entry.type, entry.group, entry.create);
}

void EntitySystems::EndWorld()
{
    // The systems go before the world, so their destructors still find it. This also switches each
    // group on again.
    for (Group& group : GetSystemsState().groups)
        group = {};
    GetSystemsState().world.reset();
}

void EntitySystems::Register(std::type_index type, EntityGroup group, Factory create)
{
    auto& registered = GetSystemsState().registered;
    // The first registration of a type counts; a repeated one leaves its group and factory as they
    // are.
    if (std::ranges::find(registered, type, &Registered::type) == registered.end())
        registered.push_back({type, group, create});
    if (World())
        Add(type, group, create);
}

EntitySystem& EntitySystems::Add(std::type_index type, EntityGroup group, Factory create)
{
    if (EntitySystem* there = Find(type))
        return *there;
    auto& systems = GetSystemsState().groups[size_t(group)].systems;
    // Sorting moves the owning pointers, not the systems, so this reference stays good.
    EntitySystem& added = *systems.emplace_back(type, create()).system;
    Sort(systems);
    return added;
}

EntitySystem* EntitySystems::Find(std::type_index type)
{
    for (const Group& group : GetSystemsState().groups)
        for (const Running& running : group.systems)
            if (running.type == type)
                return running.system.get();
    return nullptr;
}

void EntitySystems::SwitchGroup(EntityGroup group, bool on)
{
    GetSystemsState().groups[size_t(group)].isOn = on;
}

void EntitySystems::Run(EntityGroup which)
{
    EntityWorld* world = World();
    if (!world)
        return;
    if (which == EntityGroup::Initialisation)
        world->PlayBack(EntityWorld::Moment::NextInitialisation);
    if (which == EntityGroup::Simulation)
        world->PlayBack(EntityWorld::Moment::NextSimulation);
    Group& group = GetSystemsState().groups[size_t(which)];
    // A group that is switched off skips its systems only; the commands are played back all the
    // same. The loop goes by index because a system may add another in OnUpdate, and Sort then
    // replaces the list.
    if (group.isOn)
        for (size_t i = 0; i < group.systems.size(); i++)
            if (EntitySystem& system = *group.systems[i].system; system.isOn)
                RunGuarded("entity system", [&] { system.OnUpdate(*world); });
    if (which == EntityGroup::Simulation)
        world->PlayBack(EntityWorld::Moment::EndOfSimulation);
}
