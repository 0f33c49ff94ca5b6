/*
 * Keeps Json documents by key in one map for the whole process, made at the first use and never
 * destroyed. The reading form with a maker fills a missing key through SetData and then reads it
 * back like the plain form.
 */
#include "framework/core/stores/LocalTools.h"

#include <map>
#include <string>

namespace Qel::LocalTools {

static std::map<std::string, Json, std::less<>>& Nodes()
{
    static auto& nodes = *new std::map<std::string, Json, std::less<>>;
    return nodes;
}

Json GetData(std::string_view key)
{
    const auto found = Nodes().find(key);
    return found == Nodes().end() ? Json() : found->second;
}

Json GetData(std::string_view key, const std::function<Json()>& get)
{
    // Tests for the key and not for its value, so an empty result is not made again. No iterator
    // is held while get runs, so get may itself store documents.
    if (!Nodes().contains(key))
        SetData(key, get());
    return GetData(key);
}

void SetData(std::string_view key, const Json& node)
{
    Nodes().insert_or_assign(std::string(key), node);
}

}
