/*
 * Forwards activity, sibling order, destruction and component changes to the one ObjectTree, which
 * as a friend works directly on this object's private fields. Looking up a component, climbing to
 * the root for IsKept and ending pending work are done here, without the tree.
 */
#include "engine/tree/SceneObject.h"

#include "engine/tree/ObjectTree.h"

#include <algorithm>

SceneObject::~SceneObject()
{
    // Each child deletes its own children in turn, so a whole subtree goes with its top. A child
    // that must live on has to be out of this list first.
    for (SceneObject* child : children)
        delete child;
}

SceneObject* SceneObject::New(std::string name, SceneObject* parent)
{
    return ObjectTree::Get().Place(ObjectTree::Make(std::move(name)), parent);
}

void SceneObject::SetActive(bool value)
{
    active = value;
    ObjectTree::Get().Refresh(*this);
}

size_t SceneObject::SiblingIndex() const
{
    const auto& siblings = ObjectTree::Get().SiblingsOf(*this);
    return std::find(siblings.begin(), siblings.end(), this) - siblings.begin();
}

void SceneObject::SetSiblingIndex(size_t index)
{
    auto& siblings = ObjectTree::Get().SiblingsOf(*this);
    const auto found = std::find(siblings.begin(), siblings.end(), this);
    if (found == siblings.end())
        return;
    siblings.erase(found);
    // The index counts without the object itself: in A, B, C, moving A to 1 leaves B, C and gives
    // B, A, C. Index 9 is cut to 2, the end.
    siblings.insert(siblings.begin() + std::min(index, siblings.size()), this);
    ObjectTree::Get().TellMoved(*this, Keep::Local);
}

void SceneObject::Destroy()
{
    if (!ended)
        ObjectTree::Get().leaving.push_back(this);
}

void SceneObject::DestroyNow()
{
    ObjectTree::Get().End(*this);
}

void SceneObject::KeepAcrossScenes()
{
    ObjectTree::Get().Keep(*this);
}

bool SceneObject::IsKept() const
{
    // Just the root's flag counts; a child's own is not read.
    return parent ? parent->IsKept() : kept;
}

Component* SceneObject::Add(const ComponentType& type)
{
    return ObjectTree::Get().Add(*this, type);
}

void SceneObject::Remove(Component* component)
{
    ObjectTree::Get().Remove(*this, *component);
}

Component* SceneObject::Find(const ComponentType& type) const
{
    for (const auto& component : components)
        if (type.includes(*component))
            return component.get();
    return nullptr;
}

void SceneObject::EndPendingWork()
{
    useNumber++;
    // By index: what the ended work held may add components when it is destroyed.
    for (size_t i = 0; i < components.size(); i++)
        components[i]->EndPendingWork();
}
