/*
 * Holds a list of texts for each type in one map that lasts as long as the program. The public
 * functions reach it through ListOf, which makes an empty list for a type it does not know, so
 * even reading registers the type.
 */
#include "framework/core/messages/RefData.h"

#include "engine/base/text/Format.h"

#include <algorithm>
#include <map>

namespace Qel::RefData {

namespace {

std::vector<std::string>& ListOf(std::string_view type)
{
    static std::map<std::string, std::vector<std::string>, std::less<>> refMap;
    return refMap[std::string(type)];
}

std::string Entry(std::string_view value, std::string_view label)
{
    return Format("{0}-{1}", value, label);
}

}

void requiredRef(std::string_view type)
{
    // Called only for that effect; a list that is already there stays as it is.
    ListOf(type);
}

void AddRef(std::string_view type, std::string_view value, std::string_view label)
{
    ListOf(type).push_back(Entry(value, label));
}

void AddRef(std::string_view type, std::string_view value, std::string_view label1, std::string_view label2)
{
    AddRef(type, value, Format("{0} {1}", label1, label2));
}

void SetRef(std::string_view type, std::string_view old, std::string_view value)
{
    std::vector<std::string>& list = ListOf(type);
    // Only the first match changes: with "a", "c", "a", setting "a" to "b" leaves "b", "c", "a".
    if (const auto found = std::ranges::find(list, old); found != list.end())
        *found = value;
    else
        list.emplace_back(value);
}

void SetRef(std::string_view type, std::string_view oldValue, std::string_view oldLabel,
            std::string_view value, std::string_view label)
{
    // Old value and old label must both match, as the joined texts are compared.
    SetRef(type, Entry(oldValue, oldLabel), Entry(value, label));
}

std::vector<std::string> GetRefList(std::string_view type)
{
    // The caller gets a copy, which later changes to the list don't reach.
    return ListOf(type);
}

}
