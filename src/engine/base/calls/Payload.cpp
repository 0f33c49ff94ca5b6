/*
 * Reads a payload's kind off the variant's index, asking the content only for JSON.
 */
#include "engine/base/calls/Payload.h"

Payload::Kind Payload::GetKind() const
{
    // Stands in the order of the variant's alternatives; a change there must be made here too.
    constexpr Kind kinds[] = {Kind::None,  Kind::Object, Kind::Text,       Kind::Bool,
                              Kind::Float, Kind::Int,    Kind::JsonObject, Kind::SceneObject};
    const auto* json = std::get_if<Json>(&content);
    return json && json->IsArray() ? Kind::JsonArray : kinds[content.index()];
}
