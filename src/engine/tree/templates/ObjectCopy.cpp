/*
 * Copies a scene object with its components and children, and places the copy in the tree for
 * Instantiate. Copier works in passes: it builds all objects and components, noting each source
 * beside its copy, then copies the fields, then calls OnFieldsSet. While fields are copied,
 * Counterpart turns a reference into the source tree into one to the matching copy.
 */
#include "engine/tree/templates/ObjectCopy.h"

#include "engine/tree/CallGuarded.h"
#include "engine/tree/ObjectTree.h"

#include <unordered_map>

namespace {

class Copier : public FieldContext
{
public:
    std::unique_ptr<SceneObject> Copy(const SceneObject& source)
    {
        auto copy = CopyObjects(source);
        // After all are there: a field may refer to any of them.
        for (const auto& [from, to] : components)
            if (const FieldTable* fields = from->Type().fields)
                fields->Copy(fields->RecordIn(*to), fields->RecordIn(*from), *this);
        // A pass of its own, so that OnFieldsSet finds the fields of the other copied components
        // filled in as well.
        for (const auto& [from, to] : components)
            CallGuarded("OnFieldsSet", *to, [](Component& made) { made.OnFieldsSet(); });
        return copy;
    }

    // A target outside the copied tree is not in the map and comes back unchanged, and so does
    // null.
    Referable* Counterpart(Referable* target) override
    {
        // Most trees refer to nothing inside: the map is made for the first that does.
        if (counterparts.empty())
        {
            counterparts.insert(objects.begin(), objects.end());
            counterparts.insert(components.begin(), components.end());
        }
        const auto found = counterparts.find(target);
        return found == counterparts.end() ? target : found->second;
    }

private:
    std::unique_ptr<SceneObject> CopyObjects(const SceneObject& source)
    {
        auto copy = ObjectTree::Make(source.Name());
        copy->SetLayer(source.Layer());
        copy->SetActive(source.IsActive());
        copy->SetLocalPosition(source.LocalPosition());
        copy->SetLocalRotation(source.LocalRotation());
        copy->SetLocalScale(source.LocalScale());
        // Noted before the children are copied, so both lists run from parent to child, and the
        // passes over the components do too.
        objects.emplace_back(&source, copy.get());
        for (const auto& component : source.Components())
            components.emplace_back(component.get(), copy->Add(component->Type()));
        for (size_t i = 0; i < source.ChildCount(); i++)
            ObjectTree::Get().Place(CopyObjects(*source.Child(i)), copy.get());
        return copy;
    }

    std::vector<std::pair<const SceneObject*, SceneObject*>> objects;
    std::vector<std::pair<const Component*, Component*>> components;
    std::unordered_map<const Referable*, Referable*> counterparts;
};

}

std::unique_ptr<SceneObject> CopyOf(const SceneObject& source)
{
    // A new Copier for each copy: its lists would otherwise still hold the pairs of an earlier
    // one, and Copy would go over those again.
    return Copier().Copy(source);
}

SceneObject* Instantiate(const SceneObject& source, SceneObject* parent, std::string_view name)
{
    auto copy = CopyOf(source);
    if (!name.empty())
        copy->SetName(std::string(name));
    return ObjectTree::Get().Place(std::move(copy), parent);
}

SceneObject* Instantiate(const SceneObject& source, Vec3f position, Quat rotation, SceneObject* parent)
{
    auto made = CopyOf(source);
    // Placed before anything runs in it.
    made->SetActive(false);
    SceneObject* copy = ObjectTree::Get().Place(std::move(made), parent);
    copy->SetPlace(position, rotation);
    // Takes the source's own setting, so the copy of an inactive object stays inactive.
    copy->SetActive(source.IsActive());
    return copy;
}
