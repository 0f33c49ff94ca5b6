#pragma once

#include "engine/base/Ref.h"
#include "engine/base/maths/Transforms.h"
#include "engine/tree/ComponentType.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

// A named object of a scene with a transform, children and components. Main thread only; keep it in a Ref,
// use the raw pointer within one call.
class SceneObject final : public Referable
{
public:
    enum class Keep
    {
        Local, // the local values stay, the object may jump
        World  // the object stays where it is
    };

    ~SceneObject() override;

    // Creates an active object, at the root of the open scene unless a parent is given.
    static SceneObject* New(std::string name, SceneObject* parent = nullptr);

    const std::string& Name() const { return name; }
    void SetName(std::string value) { name = std::move(value); }
    // The interface is layer 5.
    int Layer() const { return layer; }
    void SetLayer(int value) { layer = value; }

    bool IsActive() const { return active; }
    bool IsActiveInHierarchy() const { return activeInHierarchy; }
    void SetActive(bool value);

    SceneObject* Parent() const { return parent; }
    // Becomes the last child, which draws on top; none puts it at the root of the scene.
    void SetParent(SceneObject* newParent, Keep keep = Keep::Local);
    size_t ChildCount() const { return children.size(); }
    SceneObject* Child(size_t index) const { return children[index]; }
    size_t SiblingIndex() const;
    // An index past the end makes it the last child.
    void SetSiblingIndex(size_t index);

    Vec3f LocalPosition() const { return localPosition; }
    Quat LocalRotation() const { return localRotation; }
    Vec3f LocalScale() const { return localScale; }
    void SetLocalPosition(Vec3f value);
    void SetLocalRotation(Quat value);
    void SetLocalScale(Vec3f value);

    Vec3f Position() const;
    Quat Rotation() const;
    Vec3f Scale() const;
    void SetPosition(Vec3f value);
    void SetRotation(Quat value);
    void SetPlace(Vec3f position, Quat rotation);
    const Mat4& LocalToWorld() const;
    // Grows whenever the world transform changes, so that caches can check it.
    uint32_t PlaceVersion() const;

    // Whether nothing at or below it moved, came or went since Settle: for what sums up a whole subtree, from
    // the leaves up. A component whose own change alters such a sum calls Unsettle.
    bool IsSettled() const { return settled; }
    void Settle() { settled = true; }
    void Unsettle();

    // Runs the callbacks at the end of the frame; until then every Ref to it still works.
    void Destroy();
    // Runs the callbacks and empties every Ref at once. The memory is still freed at the end of the frame.
    void DestroyNow();
    // Before it goes back to a pool: ends its tweens and the pending work of its components, not its
    // children's.
    void EndPendingWork();
    // Counts the calls of EndPendingWork.
    uint32_t UseNumber() const { return useNumber; }
    // Moves it to the root, with its descendants, and lets it survive changes of scene.
    void KeepAcrossScenes();
    bool IsKept() const;

    template <class T>
    T* Add()
    {
        return static_cast<T*>(Add(ComponentType::Of<T>()));
    }
    Component* Add(const ComponentType& type);
    // Runs its callbacks and empties every Ref to it at once.
    void Remove(Component* component);

    // By exact class, base class or interface; the first in component order, or null.
    template <class T>
    T* Find() const
    {
        for (const auto& component : components)
            if (T* found = dynamic_cast<T*>(component.get()))
                return found;
        return nullptr;
    }
    Component* Find(const ComponentType& type) const;
    template <class T>
    T* FindOrAdd()
    {
        T* found = Find<T>();
        return found ? found : Add<T>();
    }
    template <class T>
    std::vector<T*> FindAll() const
    {
        std::vector<T*> all;
        for (const auto& component : components)
            if (T* found = dynamic_cast<T*>(component.get()))
                all.push_back(found);
        return all;
    }
    // Of the first direct child that has one.
    template <class T>
    T* FindInChildren() const
    {
        for (SceneObject* child : children)
            if (T* found = child->Find<T>())
                return found;
        return nullptr;
    }
    // All on this object and its active descendants.
    template <class T>
    std::vector<T*> FindBelow() const
    {
        std::vector<T*> all = FindAll<T>();
        for (SceneObject* child : children)
            if (child->IsActive())
                for (T* found : child->FindBelow<T>())
                    all.push_back(found);
        return all;
    }
    const std::vector<std::unique_ptr<Component>>& Components() const { return components; }

private:
    friend class ObjectTree;

    explicit SceneObject(std::string name) : name(std::move(name)) {}
    void PlaceChanged();
    Vec3f FromWorld(Vec3f point) const;

    std::string name;
    int layer = 0;
    uint32_t useNumber = 0;
    bool active = true;
    bool activeInHierarchy = false;
    bool placed = false; // a root that belongs to the scene; others are templates or still being made
    bool kept = false;   // a root that outlives its scene
    bool ended = false;
    bool settled = false;

    SceneObject* parent = nullptr;
    std::vector<SceneObject*> children; // owned
    std::vector<std::unique_ptr<Component>> components;

    Vec3f localPosition;
    Quat localRotation;
    Vec3f localScale = {1, 1, 1};
    // Cached. While it is valid, so are those of all ancestors.
    mutable Mat4 localToWorld;
    mutable bool placeIsKnown = false;
    uint32_t placeVersion = 0;
};
