/*
 * Builds object trees from JSON text in two passes. The first makes the objects, empty or as
 * copies of their templates, applies what their records say and goes down to the children; ids are
 * noted in byId, and components that were matched or added are queued with their JSON. The second
 * reads the queued fields, where Resolve turns "#id" into an object or component of this file and
 * other text into an asset. A component that can't be made is logged and skipped, while unusable
 * text gives an Error.
 */
#include "engine/base/Log.h"
#include "engine/base/json/JsonPlaces.h"
#include "engine/base/text/Text.h"
#include "engine/tree/CallGuarded.h"
#include "engine/tree/Classes.h"
#include "engine/tree/ObjectTree.h"
#include "engine/tree/assets/Bundles.h"
#include "engine/tree/templates/ObjectCopy.h"
#include "engine/tree/templates/ObjectFile.h"
#include "engine/tree/templates/ObjectRecord.h"

#include <unordered_map>

namespace {

// The named objects below the root of a template's copy.
using Parts = std::unordered_map<std::string, SceneObject*>;

// Goes depth first, each child before its own children. emplace keeps the first entry, so of two
// parts with one name the earlier in this order is found.
void AddParts(const SceneObject& object, Parts& parts)
{
    for (size_t i = 0; i < object.ChildCount(); i++)
    {
        SceneObject* child = object.Child(i);
        // An empty name never becomes a key, so a child whose name reads as empty text is added
        // and changes no part.
        if (!child->Name().empty())
            parts.emplace(child->Name(), child);
        AddParts(*child, parts);
    }
}

// Serves one text: byId and components fill up and are not emptied. Both hold plain pointers into
// trees that are owned elsewhere; handing a tree on by unique_ptr leaves its address as it is.
class ObjectReader : public FieldContext
{
public:
    explicit ObjectReader(std::string_view fileName) : fileName(fileName) {}

    Result<std::vector<std::unique_ptr<SceneObject>>> Read(std::string_view text)
    {
        const auto file = Json::Parse(text, &places);
        if (!file)
            return Error{file.ErrorText()};
        if (!file->IsObject() && !file->IsArray())
            return Error{"holds neither an object nor a list of objects"};
        std::vector<std::unique_ptr<SceneObject>> roots;
        if (file->IsObject())
            roots.push_back(ReadObject(*file));
        else
            for (size_t i = 0; i < file->Count(); i++)
                roots.push_back(ReadObject(file->At(i)));
        // After all are there: a field may refer to any of them.
        for (const PendingFields& pending : components)
            ReadFields(pending);
        // A loop of its own, so that OnFieldsSet of one component finds the fields of the others
        // read already.
        for (const PendingFields& pending : components)
            CallGuarded("OnFieldsSet", *pending.component, [](Component& made) { made.OnFieldsSet(); });
        return roots;
    }

    void Report(const std::string& text) override { Log::Error("{0}: {1}", fileName, text); }
    int LineOf(const Json& holder, size_t index) override { return places.LineOf(holder, index); }

    Referable* Resolve(const Json& reference, const ReferenceKind& wanted) override
    {
        const std::string name = reference.ToText();
        if (!name.starts_with('#'))
            return ResolveAsset(name, wanted);
        // In "#head:2" the colon is at 5, so substr(1, 4) gives "head" and the rest gives index 2.
        // Without a colon the length is npos - 1, which substr cuts to what is there. An index
        // that is negative, past the end or unreadable leaves no target and is reported.
        const size_t colon = name.find(':');
        const auto found = byId.find(name.substr(1, colon - 1));
        Referable* target = found == byId.end() ? nullptr : found->second;
        if (target && colon != std::string::npos)
        {
            const auto& all = found->second->Components();
            const auto index = Text::ParseInt(std::string_view(name).substr(colon + 1));
            target = index && *index >= 0 && size_t(*index) < all.size() ? all[*index].get() : nullptr;
        }
        else if (target && !wanted.includes(*target))
        {
            for (const auto& component : found->second->Components())
                if (wanted.includes(*component))
                    return component.get();
        }
        if (!target)
            ReportHere("refers to \"" + name + "\", which is not in this file");
        return target;
    }

private:
    struct PendingFields
    {
        Component* component;
        Json holder; // of the class name and its fields
    };

    ObjectRecord ReadRecord(const Json& json)
    {
        ObjectRecord record;
        ObjectRecord::Fields().Read(&record, json, *this);
        return record;
    }

    // Starts its own set of parts, so names below an object with a template are looked up in that
    // copy and not in the one around it.
    std::unique_ptr<SceneObject> ReadObject(const Json& json)
    {
        const ObjectRecord record = ReadRecord(json);
        auto object = record.source ? CopyOf(record.source->Root()) : ObjectTree::Make("");
        Parts parts;
        AddParts(*object, parts);
        Change(*object, record, json, parts);
        return object;
    }

    // What the file does not say stays as it is.
    void Change(SceneObject& object, const ObjectRecord& record, const Json& json, const Parts& parts)
    {
        // The record holds defaults for absent fields, so the JSON is asked first: else a
        // template's layer 5 would turn to 0 when the file names no layer.
        if (json.Has("name"))
            object.SetName(record.name);
        if (json.Has("active"))
            object.SetActive(record.active);
        if (json.Has("layer"))
            object.SetLayer(record.layer);
        if (json.Has("position"))
            object.SetLocalPosition(record.position);
        if (json.Has("rotation"))
            object.SetLocalRotation(FromEuler(record.rotation));
        if (json.Has("scale"))
            object.SetLocalScale(record.scale);
        // emplace keeps the first holder of an id, and references go there. Ids from the
        // template's own file are unknown here, since that file had its own reader; a part needs
        // an id in this file to be referred to.
        if (!record.id.empty() && !byId.emplace(record.id, &object).second)
            Report("the id \"" + record.id + "\" stands here twice");
        // Counted before anything is added, so that ReadComponent matches only what was there. Two
        // Colliders listed for an object that had none become two components, instead of the
        // second changing the first.
        const size_t copied = object.Components().size();
        for (size_t i = 0; i < record.components.Count(); i++)
            ReadComponent(object, copied, record.components.At(i));
        for (size_t i = 0; i < record.children.Count(); i++)
        {
            const Json child = record.children.At(i);
            const auto part = child.Has("template") ? parts.end() : parts.find(child["name"].ToText());
            if (part != parts.end())
            {
                // Its own parts come first: two buttons each have a "Text".
                Parts nearest;
                AddParts(*part->second, nearest);
                // insert skips keys that are there, so the part's own names win over those from
                // outside.
                nearest.insert(parts.begin(), parts.end());
                Change(*part->second, ReadRecord(child), child, nearest);
            }
            else
            {
                ReportMisspeltPart(child, parts);
                ObjectTree::Get().Place(ReadObject(child), &object);
            }
        }
    }

    void ReportMisspeltPart(const Json& child, const Parts& parts)
    {
        // With no parts there is nothing to misspell. "new" only silences this report; the child
        // is added either way.
        if (parts.empty() || !child.Has("name") || child.Has("template") || child["new"].ToBool())
            return;
        std::vector<std::string_view> names;
        for (const auto& [name, part] : parts)
            names.push_back(name);
        const std::string name = child["name"].ToText();
        if (const std::string_view nearest = Text::Nearest(name, names); !nearest.empty())
            Report(Format("line {0}: \"{1}\" is no part of the template; the nearest is \"{2}\". To add it, "
                          "write \"new\": true",
                          LineOf(child, 0), name, nearest));
    }

    // The first components of the object came with its template.
    void ReadComponent(SceneObject& object, size_t copied, const Json& holder)
    {
        if (!holder.IsObject() || holder.Count() != 1)
            return Report("each component of \"" + object.Name() +
                          "\" must be { \"ClassName\": { fields } }");
        const std::string& className = holder.NameAt(0);
        const FieldPlace place(*this, "component", className, holder, 0);
        if (const ComponentType* type = Classes::FindComponent(className))
        {
            // Types are compared by address, so only a component of the very same class is
            // changed.
            for (const auto& component : std::span(object.Components()).first(copied))
                if (&component->Type() == type)
                    return components.push_back({component.get(), holder});
            return AddComponent(object, *type, holder);
        }
        const std::string_view nearest = Text::Nearest(className, Classes::ComponentNames());
        ReportHere(nearest.empty() ? "is no class"
                                   : "is no class; the nearest is \"" + std::string(nearest) + "\"");
    }
    void AddComponent(SceneObject& object, const ComponentType& type, const Json& holder)
    {
        // An exception here costs this one component; the rest of the file is still read.
        try
        {
            components.push_back({object.Add(type), holder});
        }
        catch (const std::exception& failure)
        {
            ReportHere(std::string("can't be made: ") + failure.what());
        }
    }

    void ReadFields(const PendingFields& pending)
    {
        // The place made in ReadComponent is gone by now, so it is set up again from the queued
        // holder.
        const FieldPlace place(*this, "component", pending.holder.NameAt(0), pending.holder, 0);
        const Json fields = pending.holder.At(0);
        if (const FieldTable* table = pending.component->Type().fields)
            table->Read(table->RecordIn(*pending.component), fields, *this);
        else if (fields.Count() > 0)
            ReportHere("takes no fields");
    }

    Referable* ResolveAsset(const std::string& name, const ReferenceKind& wanted)
    {
        // Load is tried first, then the bundles. A wanted type without an asset kind skips both
        // and is reported as missing.
        const auto kind = Assets::KindOf(wanted.type);
        Asset* asset = kind ? Assets::Load(name, *kind) : nullptr;
        if (!asset && kind)
            asset = Bundles::FindAsset(name, *kind);
        if (!asset)
            ReportHere("refers to \"" + name + "\", which is not there");
        return asset;
    }

    // A view, not a copy: the caller's text must outlive the reader.
    std::string_view fileName;
    JsonPlaces places;
    std::unordered_map<std::string, SceneObject*> byId;
    std::vector<PendingFields> components;
};

}

Result<std::vector<std::unique_ptr<SceneObject>>> ObjectFile::Read(std::string_view fileName,
                                                                   std::string_view text)
{
    return ObjectReader(fileName).Read(text);
}
