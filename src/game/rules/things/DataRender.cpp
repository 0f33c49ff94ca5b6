/*
 * Decides whether an object is with or against the local player. A group of 1 or more on the
 * object settles it alone; otherwise units and builds compare whole identities, and the other
 * kinds look for a shared bit.
 */
#include "game/rules/things/DataRender.h"

#include "game/rules/things/Account.h"

namespace Qel::MapData::Strategy {

bool DataRender::IsPartner() const
{
    if (!Input)
        return false;
    const int32_t group = Input->GetGroup(), identity = Input->GetIdentity();
    // With identity 3 against the player's 1 and no group, a unit is no partner, but an area is,
    // since 3 & 1 is 1.
    return HasOneSide() ? IsOnSide(group, identity) : SharesSide(group, identity);
}

bool DataRender::IsEnemy() const
{
    if (!Input)
        return false;
    const int32_t group = Input->GetGroup(), identity = Input->GetIdentity();
    return HasOneSide() ? !IsOnSide(group, identity) : Opposes(group, identity);
}

UpdateProp* DataRender::FindProp(std::string_view propType)
{
    return propType == DefineType::SyncPropType ? &SyncProp : nullptr;
}

std::vector<PropDefineData*> DataRender::OwningAccount() const
{
    // The pointer is borrowed and lasts only as long as something still holds the account.
    return Account ? std::vector<PropDefineData*>{Account.get()} : std::vector<PropDefineData*>();
}

bool DataRender::HasOneSide() const
{
    return GetDataType() == DefineType::Unit || GetDataType() == DefineType::Build;
}

bool DataRender::SharesSide(int32_t group, int32_t identity) const
{
    return GetGroup() >= 1 ? GetGroup() == group : (GetIdentity() & identity) > 0;
}

bool DataRender::Opposes(int32_t group, int32_t identity) const
{
    return GetGroup() >= 1 ? GetGroup() != group : (GetIdentity() & identity) == 0;
}

}
