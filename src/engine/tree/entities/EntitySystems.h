#pragma once

#include "engine/tree/entities/EntityWorld.h"

#include <memory>
#include <typeindex>
#include <vector>

// In the order of the frame.
enum class EntityGroup
{
    Initialisation,
    Simulation,
    LateSimulation,
    Presentation
};

// Work on the records of a world, once a frame in its group. T names its group:
// `static constexpr EntityGroup group`.
class EntitySystem
{
public:
    virtual ~EntitySystem() = default;
    virtual void OnUpdate(EntityWorld& world) = 0;
    // The systems of its group that run before it.
    virtual std::vector<std::type_index> After() const { return {}; }
    // The systems of its group that run after it.
    virtual std::vector<std::type_index> Before() const { return {}; }
    // Whether it runs after all others of its group, also those that are added later.
    virtual bool IsLast() const { return false; }

    bool isOn = true;
};

// The default world and the systems that run over it.
namespace EntitySystems {

// None at shut-down: ask before use.
EntityWorld* World();
// Counts the worlds made so far.
uint32_t WorldNumber();
void CreateWorld();
void EndWorld();

using Factory = std::unique_ptr<EntitySystem> (*)();
void Register(std::type_index type, EntityGroup group, Factory create);
EntitySystem& Add(std::type_index type, EntityGroup group, Factory create);
EntitySystem* Find(std::type_index type);

// One that is created with the default world, or at once if that exists already.
template <class T>
void Register()
{
    Register(typeid(T), T::group, [] { return std::unique_ptr<EntitySystem>(std::make_unique<T>()); });
}
// Created now, unless it is there already.
template <class T>
T& Add()
{
    return static_cast<T&>(
        Add(typeid(T), T::group, [] { return std::unique_ptr<EntitySystem>(std::make_unique<T>()); }));
}
template <class T>
T* Find()
{
    return static_cast<T*>(Find(typeid(T)));
}

void SwitchGroup(EntityGroup group, bool on);
// For the frame loop: plays back the commands that are due and runs the systems.
void Run(EntityGroup group);

}
