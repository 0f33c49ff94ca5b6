/*
 * Turns object trees into the JSON list that ObjectReader reads. WriteObject first writes the
 * objects, with an empty holder for each component, and notes both; WriteFields then fills the
 * holders, and Refer gives an id to an object that a field points at. This relies on copies of a
 * Json sharing their content, since holders and ids are set after the lists around them are built.
 */
#include "engine/tree/Classes.h"
#include "engine/tree/assets/Asset.h"
#include "engine/tree/templates/ObjectFile.h"
#include "engine/tree/templates/ObjectRecord.h"

#include <unordered_map>

namespace {

class ObjectWriter : public FieldContext
{
public:
    Json Write(std::span<SceneObject* const> roots)
    {
        Json list = Json::Array();
        for (SceneObject* root : roots)
            list.Append(WriteObject(*root));
        // After all are there: a field may refer to any of them.
        for (const auto& [component, holder] : components)
            WriteFields(*component, holder);
        return list;
    }

    // An asset goes by its name, an object by "#" and its id, and a component also by its index in
    // its object's list, as in "#1:2". Any other target, and an object outside the written trees,
    // becomes null.
    Json Refer(Referable* target) override
    {
        if (auto asset = dynamic_cast<Asset*>(target))
            return Json(asset->Name());
        if (auto object = dynamic_cast<SceneObject*>(target))
            return ReferTo(*object, "");
        auto component = dynamic_cast<Component*>(target);
        if (!component)
            return nullptr;
        const auto& all = component->Object().Components();
        size_t index = 0;
        while (all[index].get() != component)
            index++;
        return ReferTo(component->Object(), ":" + std::to_string(index));
    }

private:
    Json WriteObject(const SceneObject& object)
    {
        // The source stays empty, so a template's copy is written out in full and not as a
        // difference.
        ObjectRecord record = {.name = object.Name(),
                               .id = {},
                               .active = object.IsActive(),
                               .layer = object.Layer(),
                               .position = object.LocalPosition(),
                               .rotation = ToEuler(object.LocalRotation()),
                               .scale = object.LocalScale(),
                               .components = {},
                               .children = {}};
        // Set only when there are components, so that an object without any keeps the default and
        // the field is left out.
        if (!object.Components().empty())
            record.components = Json::Array();
        for (const auto& component : object.Components())
        {
            const Json holder = record.components.Append(Json::Object());
            components.emplace_back(component.get(), holder);
        }
        if (object.ChildCount() > 0)
            record.children = Json::Array();
        for (size_t i = 0; i < object.ChildCount(); i++)
            record.children.Append(WriteObject(*object.Child(i)));

        const ObjectRecord empty;
        const FieldTable& fields = ObjectRecord::Fields();
        const Json written = WithoutDefaults(fields.Write(&record, *this), fields.Write(&empty, *this));
        nodes.emplace(&object, written);
        return written;
    }

    void WriteFields(const Component& component, const Json& holder)
    {
        const ComponentType& type = component.Type();
        const FieldTable* fields = type.fields;
        // A new component of the same class supplies the defaults to compare with.
        const auto fresh = type.create();
        holder.Set(Classes::NameOf(type),
                   fields ? WithoutDefaults(fields->Write(fields->RecordIn(component), *this),
                                            fields->Write(fields->RecordIn(*fresh), *this))
                          : Json::Object());
    }

    // The object gets an id when the first reference to it is written. None for an object outside.
    Json ReferTo(const SceneObject& object, const std::string& component)
    {
        const auto node = nodes.find(&object);
        if (node == nodes.end())
            return nullptr;
        // Ids count up from "1" in the order of first references, and an object keeps its id for
        // later ones.
        if (!node->second.Has("id"))
            node->second.Set("id", std::to_string(++lastId));
        return Json("#" + node->second["id"].ToText() + component);
    }

    std::unordered_map<const SceneObject*, Json> nodes;
    std::vector<std::pair<const Component*, Json>> components;
    int lastId = 0;
};

}

Json ObjectFile::Write(std::span<SceneObject* const> roots)
{
    return ObjectWriter().Write(roots);
}
