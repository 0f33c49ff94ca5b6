/*
 * Turns tables of keys into a first state and into reference data. AddPage and AddPanel register
 * members from the same kind of table that InitState reads, a panel's with its own key as prefix,
 * and AddEvents registers event keys.
 */
#include "screens/PageKeys.h"

#include "engine/base/text/Format.h"
#include "framework/core/messages/RefData.h"
#include "framework/core/messages/UIKey.h"
#include "game/records/schema/Define.h"

namespace PageKeys {

namespace RefData = Qel::RefData;
namespace UIKey = Qel::UIKey;

// A key with fields goes through Define, which also gets the record's schema. The function is
// called only here, so building a table does not need the schema yet.
static void AddKey(std::string_view type, std::string_view path, std::string_view label, const StateKey& key)
{
    if (key.fields)
        project::core::Define::AddRef(type, path, label, key.fields());
    else
        RefData::AddRef(type, path, label);
}

Json InitState(const StateKeys& keys)
{
    const Json state = Json::Object();
    // A member without a first value is left out of the state. The clone keeps states made from
    // one table apart.
    for (const StateKey& key : keys)
        if (!key.first.IsMissing())
            state.Set(key.key, key.first.Clone());
    return state;
}

void AddPage(std::string_view name, std::string_view label, const StateKeys& keys)
{
    RefData::AddRef(UIKey::DATA_KEY, name, label);
    for (const StateKey& key : keys)
        AddKey(name, key.key, key.label, key);
}

void AddPanel(std::string_view key, std::string_view label, const StateKeys& keys)
{
    RefData::AddRef(UIKey::REFRESH_KEY, key, label);
    RefData::AddRef(UIKey::DATA_KEY, key, label);
    RefData::AddRef(key, key, label);
    // The member count of a panel bag becomes bag.count, and the labels are joined in the same
    // way.
    for (const StateKey& member : keys)
        AddKey(key, Format("{0}.{1}", key, member.key), Format("{0}.{1}", label, member.label), member);
}

void AddEvents(std::string_view group, std::initializer_list<EventKey> events)
{
    for (const auto& [key, label] : events)
        if (group.empty())
            RefData::AddRef(UIKey::EVENT_KEY, key, label);
        else
            RefData::AddRef(UIKey::EVENT_KEY, key, group, label);
}

}
