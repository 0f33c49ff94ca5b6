/*
 * Takes scene objects and their components through their lives, from placing to deletion. Refresh
 * carries activity down the tree and enables or disables components; a newly enabled one waits for
 * StartNew, which hands it to the lists that Update, LateUpdate and DrawGui run. Ending has two
 * stages: End runs the last callbacks and takes the object out of its siblings, and FreeMemory
 * deletes it later, once the lists have let go of it. Callbacks may change the tree while it is
 * being walked, so flags are set before a callback and checked again after it.
 */
#include "engine/tree/ObjectTree.h"

#include "engine/run/Routines.h"
#include "engine/run/TaskState.h"
#include "engine/run/TimedCalls.h"

#include <algorithm>

namespace {

// Calls it with each item of a list that the call itself may change: whenever the item's place has moved, the
// walk starts over. The call does nothing for what it has done already.
template <class List, class Call>
void WalkChanging(const List& list, Call call)
{
    for (size_t i = 0; i < list.size();)
    {
        auto& item = *list[i];
        call(item);
        // With A, B, C, if the call on B removes A, place 1 now holds C. The walk restarts at B,
        // which has nothing left to do, and then reaches C.
        i = i < list.size() && &*list[i] == &item ? i + 1 : 0;
    }
}

}

ObjectTree& ObjectTree::Get()
{
    // Never deleted, so static destructors can still reach it.
    static ObjectTree& tree = *new ObjectTree;
    return tree;
}

// Works in rounds, so that what an OnStart makes is started in the same call. Whatever is left
// after 16 rounds waits for the next call.
void ObjectTree::StartNew()
{
    // Starting one often makes others, which shall be started before they are drawn. One that makes its own
    // like must not hold up the frame.
    for (int round = 0; round < 16 && !notStarted.empty(); round++)
        for (Component* component : std::exchange(notStarted, {}))
        {
            // One that was turned off is queued again when it is next enabled. One turned off and
            // on before its start stands here twice, and the second entry finds it started.
            if (!component->enabled || component->started)
                continue;
            component->started = true;
            Join(*component);
            CallGuarded("OnStart", *component, [](Component& self) { self.OnStart(); });
        }
}

void ObjectTree::Update()
{
    updates.Run("OnUpdate", [](Component& component) { component.OnUpdate(); });
}

void ObjectTree::LateUpdate()
{
    lateUpdates.Run("OnLateUpdate", [](Component& component) { component.OnLateUpdate(); });
}

void ObjectTree::DrawGui()
{
    guis.Run("OnImmediateGui", [](Component& component) { component.OnImmediateGui(); });
}

void ObjectTree::EndFrame()
{
    // Ending one object may send others after it, so this repeats until the list stays empty.
    while (!leaving.empty())
        for (SceneObject* object : std::exchange(leaving, {}))
            End(*object);
    FreeMemory();
}

void ObjectTree::EndScene()
{
    WalkChanging(roots, [this](SceneObject& root) {
        if (!root.kept)
            End(root);
    });
    EndFrame();
    ForgetFailures();
}

void ObjectTree::EndAll()
{
    WalkChanging(roots, [this](SceneObject& root) { End(root); });
    EndFrame();
}

void ObjectTree::Tell(const std::function<void(Component&)>& notice)
{
    // A notice may change the tree, so the receivers are collected first. One disabled meanwhile
    // is still told; a destroyed one is skipped.
    std::vector<Ref<Component>> all;
    const auto collect = [&all](const SceneObject& object, const auto& again) -> void {
        for (const auto& component : object.components)
            if (component->enabled)
                all.push_back(component.get());
        for (const SceneObject* child : object.children)
            again(*child, again);
    };
    for (const SceneObject* root : roots)
        collect(*root, collect);
    for (const Ref<Component>& component : all)
        if (component)
            CallGuarded("notice", *component, notice);
}

// The caller owns the object until Place; End leaves it alone until then.
std::unique_ptr<SceneObject> ObjectTree::Make(std::string name)
{
    return std::unique_ptr<SceneObject>(new SceneObject(std::move(name)));
}

SceneObject* ObjectTree::Place(std::unique_ptr<SceneObject> object, SceneObject* parent)
{
    SceneObject& placed = *object.release();
    Move(placed, parent);
    TellMoved(placed, SceneObject::Keep::Local);
    return &placed;
}

void ObjectTree::Move(SceneObject& object, SceneObject* parent)
{
    if (object.ended)
        return;
    // A new object stands in no list yet, so there is nothing to leave.
    if (object.parent || object.placed)
        std::erase(SiblingsOf(object), &object);
    const bool wasKept = object.IsKept();
    object.Unsettle();
    object.parent = parent;
    object.placed = !parent;
    // A kept object that becomes a root carries the flag itself. Below a parent it loses its own
    // flag and goes by what is above it.
    object.kept = wasKept && !parent;
    SiblingsOf(object).push_back(&object);
    object.Unsettle();
    object.PlaceChanged();
    // What is put below something destroyed shares its end.
    if (parent && parent->ended)
        return End(object);
    // CallOrder depends on being kept, so the lists have to sort again.
    if (object.IsKept() != wasKept)
        for (CallList* list : callLists)
            list->MarkMoved();
    Refresh(object);
}

void ObjectTree::TellMoved(SceneObject& object, SceneObject::Keep kept)
{
    const auto tell = [kept](Component& component) {
        component.OnParentChange(kept == SceneObject::Keep::World);
    };
    // A callback may add others, or end the object.
    for (size_t i = 0; i < object.components.size(); i++)
        if (!object.components[i]->ended)
            CallGuarded("OnParentChange", *object.components[i], tell);
}

void ObjectTree::Keep(SceneObject& object)
{
    // The flag belongs to roots, so a child first leaves its parent.
    if (object.parent)
        object.SetParent(nullptr, SceneObject::Keep::World);
    object.kept = true;
    for (CallList* list : callLists)
        list->MarkMoved();
}

// Answers `roots` also for an object that is not placed yet, so callers check that first.
std::vector<SceneObject*>& ObjectTree::SiblingsOf(const SceneObject& object)
{
    return object.parent ? object.parent->children : roots;
}

void ObjectTree::Refresh(SceneObject& object)
{
    // An object still being made has no parent and is not placed. It counts as inactive, and its
    // components get no OnCreate yet.
    const bool above = object.parent ? object.parent->activeInHierarchy : object.placed;
    const bool wanted = object.active && !object.ended && above;
    if (object.activeInHierarchy == wanted)
        return;
    // Set before the walks, because Enable and the children's Refresh read it.
    object.activeInHierarchy = wanted;
    object.Unsettle();
    // A callback may turn the object back: then everything was done inside it.
    WalkChanging(object.components, [&](Component& component) {
        if (object.activeInHierarchy == wanted)
            wanted ? Enable(component) : Disable(component);
    });
    WalkChanging(object.children, [this](SceneObject& child) { Refresh(child); });
}

void ObjectTree::Enable(Component& component)
{
    if (!component.created)
    {
        // Set before the call, so that OnCreate can't run again if it turns the object off and on.
        component.created = true;
        component.order = ++lastOrder;
        CallGuarded("OnCreate", component, [](Component& self) { self.OnCreate(); });
    }
    // OnCreate may have ended the component, turned the object off, or enabled the component by a
    // nested call.
    if (component.enabled || component.ended || !component.object->activeInHierarchy)
        return;
    component.enabled = true;
    // One that has started rejoins the lists at once; a new one must get its OnStart first.
    if (component.started)
        Join(component);
    else
        notStarted.push_back(&component);
    CallGuarded("OnEnable", component, [](Component& self) { self.OnEnable(); });
}

void ObjectTree::Join(Component& component)
{
    for (CallList* list : callLists)
        list->Add(component);
}

void ObjectTree::Disable(Component& component)
{
    if (!component.enabled)
        return;
    component.enabled = false;
    // Only marked, as a list may be in the middle of a run. The run skips inactive components, and
    // the next Settle removes them.
    for (CallList* list : callLists)
        list->MarkLeavers();
    CallGuarded("OnDisable", component, [](Component& self) { self.OnDisable(); });
}

Component* ObjectTree::Add(SceneObject& object, const ComponentType& type)
{
    if (!type.create)
        throw std::logic_error("a component can't be made of " + std::string(type.name));
    Component* component = object.components.emplace_back(type.create()).get();
    component->object = &object;
    component->type = &type;
    object.Unsettle();
    if (object.activeInHierarchy)
        Enable(*component);
    // The object may have ended before this call or inside OnCreate or OnEnable; the new component
    // then shares its end.
    if (object.ended)
        End(*component);
    return component;
}

void ObjectTree::Remove(SceneObject& object, Component& component)
{
    End(component);
    object.Unsettle();
    // Searched for only after End, whose callbacks may have shifted the list or removed the
    // component already.
    const auto found = std::ranges::find(object.components, &component, &std::unique_ptr<Component>::get);
    if (found == object.components.end())
        return;
    // Its memory stays until FreeMemory, since the call lists and `notStarted` may still hold its
    // address.
    endedComponents.push_back(std::move(*found));
    object.components.erase(found);
}

void ObjectTree::End(SceneObject& object)
{
    // A template's root, or one that is still being made, belongs to who made it.
    const bool isOurs = object.parent || object.placed;
    if (object.ended || !isOurs)
        return;
    // Set before Refresh, which then finds the object unwanted and runs OnDisable through the
    // active part below it, ahead of the first OnDestroy.
    object.ended = true;
    Refresh(object);
    EndBelow(object);
    std::erase(SiblingsOf(object), &object);
    endedObjects.emplace_back(&object);
}

void ObjectTree::EndBelow(SceneObject& object)
{
    object.ended = true;
    WalkChanging(object.components, [this](Component& component) { End(component); });
    WalkChanging(object.children, [this](SceneObject& child) { EndBelow(child); });
    object.Retire();
}

void ObjectTree::End(Component& component)
{
    if (component.ended)
        return;
    // Marked first, so that OnDisable and OnDestroy can neither enable the component nor end it a
    // second time.
    component.ended = true;
    Disable(component);
    if (component.created)
        CallGuarded("OnDestroy", component, [](Component& self) { self.OnDestroy(); });
    // After OnDestroy, which may have asked for a timed call itself.
    TimedCalls::CancelAll(component.life);
    component.life.End();
    component.Retire();
}

void ObjectTree::FreeMemory()
{
    // Coroutines first: what they hold may point into their owners.
    TaskState::EndOrphans();
    Routines::EndOrphans();
    if (endedObjects.empty() && endedComponents.empty())
        return;
    // Settling drops ended components from the lists, so that none holds an address that is about
    // to be deleted.
    for (CallList* list : callLists)
        list->Settle();
    std::erase_if(notStarted, [](const Component* component) { return component->ended; });
    // Swapped out before clearing, so that a destructor that ends something else adds to a fresh
    // list.
    std::exchange(endedComponents, {}).clear();
    std::exchange(endedObjects, {}).clear();
}
