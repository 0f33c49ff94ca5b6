/*
 * Ties the JSON names of an object's fields to the members of ObjectRecord, for reading and
 * writing alike, and strips a written record of what equals its defaults.
 */
#include "engine/tree/templates/ObjectRecord.h"

const FieldTable& ObjectRecord::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ObjectRecord>("object")
            .Add("name", &ObjectRecord::name, "Name of the object; pools and look-ups compare it")
            .Add("id", &ObjectRecord::id, "What references in the same file call it, without the \"#\"")
            .Add("template", &ObjectRecord::source, "It begins as a copy of this one")
            .Add("new", &ObjectRecord::isNew, "It is added, though the template has a part of a similar name")
            .Add("active", &ObjectRecord::active, "Whether it begins active")
            .Add("layer", &ObjectRecord::layer, "Layer number; the interface is 5")
            .Add("position", &ObjectRecord::position, "Place within the parent: x, y, z")
            .Add("rotation", &ObjectRecord::rotation, "Degrees about x, y and z within the parent")
            .Add("scale", &ObjectRecord::scale, "Size within the parent: x, y, z")
            .Add("components", &ObjectRecord::components, "List of { \"ClassName\": { fields } }")
            .Add("children", &ObjectRecord::children, "List of objects below this one");
    return table;
}

// Entries are paired by position, so both must be written by the same table. Values are compared
// as text: a layer of 0 against 0 is dropped, a scale of [2, 2, 2] against [1, 1, 1] stays.
Json WithoutDefaults(const Json& written, const Json& defaults)
{
    Json kept = Json::Object();
    for (size_t i = 0; i < written.Count(); i++)
        if (const Json value = written.At(i); value.Write() != defaults.At(i).Write())
            kept.Set(written.NameAt(i), value);
    return kept;
}
