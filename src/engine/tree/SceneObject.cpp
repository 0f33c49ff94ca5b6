#include "engine/tree/SceneObject.h"

#include "engine/tree/ObjectTree.h"

#include <algorithm>
#include <stdexcept>

SceneObject::~SceneObject()
{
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

void SceneObject::SetParent(SceneObject* newParent, Keep keep)
{
    for (const SceneObject* above = newParent; above; above = above->parent)
        if (above == this)
            throw std::logic_error("an object can't be put below itself");

    if (keep == Keep::Local)
    {
        ObjectTree::Get().Move(*this, newParent);
        return ObjectTree::Get().TellMoved(*this, keep);
    }

    const Vec3f position = Position();
    const Quat rotation = Rotation();
    const Vec3f scale = Scale();
    const Vec3f outer = newParent ? newParent->Scale() : Vec3f{1, 1, 1};
    const auto within = [](float whole, float part) { return part == 0 ? 0 : whole / part; };
    ObjectTree::Get().Move(*this, newParent);
    localScale = {within(scale.x, outer.x), within(scale.y, outer.y), within(scale.z, outer.z)};
    SetPlace(position, rotation);
    ObjectTree::Get().TellMoved(*this, keep);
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
