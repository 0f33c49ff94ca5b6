/*
 * Converts script values to and from the engine's plain ones; ToValue goes by way of ToJson, so a
 * table is copied and compiled functions or Members give an empty Json.
 */
#include "engine/host/script/ScriptValue.h"

#include "engine/base/values/ValueJson.h"

ScriptValue ScriptValue::Of(const Value& value)
{
    return JsonOf(value);
}

Json ScriptValue::ToJson() const
{
    if (const auto* object = std::get_if<ScriptObject>(&content))
        return object->ToJson();
    const auto* plain = std::get_if<Json>(&content);
    return plain ? *plain : Json();
}

Value ScriptValue::ToValue() const
{
    return ValueOf(ToJson());
}

ScriptObject ScriptValue::ToObject() const
{
    const auto* object = std::get_if<ScriptObject>(&content);
    return object ? *object : ScriptObject();
}
