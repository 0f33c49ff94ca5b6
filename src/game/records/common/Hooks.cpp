/*
 * Small stateless conversions and lookups that schema hooks share, built on the record stores and
 * the battle rules.
 */
#include "game/records/common/Hooks.h"

#include "game/records/schema/RecordStores.h"
#include "game/rules/battle/Global.h"

namespace project::core::Corvane {

Json OwnUser()
{
    return RecordStores::GetRelationData(RelationData::INFO);
}

bool IsSameId(const Json& a, const Json& b)
{
    const std::string id = a.ToText();
    // Without the test for empty, two missing ids would count as the same.
    return !id.empty() && id == b.ToText();
}

Json NumberPair(const Json& first, const Json& second)
{
    return std::to_string(first.ToInt()) + ',' + std::to_string(second.ToInt());
}

Json SideNumber(const Json& identity)
{
    return static_cast<int32_t>(::Global::GetIdentity(identity.ToInt()));
}

Json SideName(const Json& identity)
{
    return ::Global::GetIdentityString(identity.ToInt());
}

bool IsOwnSide(const Json& identity)
{
    // Compares the whole number, not single bits, so an identity with additional bits set does not
    // match.
    return identity.ToInt() == ::Global::player().identity;
}

}
