/*
 * Walks a schema and registers a key and a label for its fields with RefData, joining nested names
 * with dots.
 */
#include "game/records/schema/Define.h"

#include "engine/base/text/Format.h"
#include "framework/core/messages/RefData.h"

namespace project::core::Define {

static std::string Dotted(std::string_view prefix, std::string_view name)
{
    return prefix.empty() ? std::string(name) : Format("{0}.{1}", prefix, name);
}

static void AddFieldRefs(std::string_view type, std::string_view key, std::string_view label,
                         const Schema& schema)
{
    for (const Field& field : schema.Fields())
    {
        const std::string fieldKey = Dotted(key, field.key);
        const std::string fieldLabel = Dotted(label, field.label);
        Qel::RefData::AddRef(type, fieldKey, fieldLabel);
        // Lists and maps register just their own key. Struct schemas are followed down, so they
        // must not contain themselves.
        if (field.type == FieldType::Struct && field.fields)
            AddFieldRefs(type, fieldKey, fieldLabel, field.fields());
    }
}

void AddRef(std::string_view type, std::string_view key, std::string_view label, const Schema& fields)
{
    if (!key.empty())
        Qel::RefData::AddRef(type, key, label);
    AddFieldRefs(type, key, label, fields);
}

void AddRef(std::string_view key, std::string_view label, const Schema& fields)
{
    Qel::RefData::AddRef("dataKey", key, label);
    // The key is the group here, so field keys start without a prefix: level, not hero.level.
    AddFieldRefs(key, {}, {}, fields);
}

void AddRef(const Schema& fields)
{
    AddRef(fields.UI_KEY, fields.UI_LABEL, fields);
}

}
