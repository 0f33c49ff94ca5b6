#pragma once

#include "engine/tree/CallList.h"
#include "engine/tree/SceneObject.h"

#include <array>
#include <functional>
#include <memory>
#include <vector>

// All living scene objects: who is active, whose turn it is in a frame, and what leaves at its end.
class ObjectTree
{
public:
    static ObjectTree& Get();

    const std::vector<SceneObject*>& Roots() const { return roots; }

    // The steps of a frame. Components come in the order of their first activation, those of kept objects
    // first; one that is made during a step joins from the next on.
    void StartNew();
    void Update();
    void LateUpdate();
    void DrawGui();
    // What was destroyed leaves.
    void EndFrame();

    // Destroys all but the kept objects.
    void EndScene();
    // Before the process ends.
    void EndAll();

    // A notice to the whole process: to every active component.
    void Tell(const std::function<void(Component&)>& notice);

    // An object that belongs to no scene yet: it and what is put below it stay inactive until it is placed.
    static std::unique_ptr<SceneObject> Make(std::string name);
    SceneObject* Place(std::unique_ptr<SceneObject> object, SceneObject* parent);

private:
    friend class SceneObject;

    // Brings the effective activity of an object and all below it up to date.
    void Refresh(SceneObject& object);
    void Enable(Component& component);
    void Disable(Component& component);
    void Join(Component& component);

    std::vector<SceneObject*>& SiblingsOf(const SceneObject& object);
    void Move(SceneObject& object, SceneObject* parent);
    void TellMoved(SceneObject& object, SceneObject::Keep kept);
    void Keep(SceneObject& object);

    Component* Add(SceneObject& object, const ComponentType& type);
    void Remove(SceneObject& object, Component& component);

    void End(SceneObject& object);
    void EndBelow(SceneObject& object);
    void End(Component& component);
    void FreeMemory();

    std::vector<SceneObject*> roots; // owned
    CallList updates = CallList(&ComponentType::updates);
    CallList lateUpdates = CallList(&ComponentType::updatesLate);
    CallList guis = CallList(&ComponentType::drawsGui);
    const std::array<CallList*, 3> callLists = {&updates, &lateUpdates, &guis};
    std::vector<Component*> notStarted;
    uint64_t lastOrder = 0;

    std::vector<SceneObject*> leaving;
    // Freed at the end of the frame, so that nothing that runs or is walked over is pulled away.
    std::vector<std::unique_ptr<SceneObject>> endedObjects;
    std::vector<std::unique_ptr<Component>> endedComponents;
};
