#pragma once

#include "framework/client/logic/map/EventMessage.h"
#include "game/rules/props/IdProps.h"
#include "game/rules/props/SyncProp.h"
#include "game/rules/things/MapDataOutput.h"
#include "game/rules/things/StrategyObject.h"

namespace Qel::MapData::Strategy {

// An object that the scene shows: a unit, build, item, area or node.
class DataRender : public StrategyObject
{
public:
    const std::string& GetName() const { return Owners().Name; }
    int32_t GetAccountId() const final { return Owners().Account; }
    int32_t GetLegionId() const { return Owners().Legion; }
    virtual void MovePosition(Vec2i position) { MapProp.Position = PositionInt::FromVector(position); }
    void SetMessage(const Corvane::Logic::EventMessage& message) final { Message = message; }

    // Towards the local player; all are false without an Input. Units and builds compare identities for
    // equality, the other kinds by a shared bit.
    bool IsPlayer() const { return Input && GetAccountId() == Input->GetAccountId(); }
    bool IsLegion() const { return Input && GetLegionId() == Input->GetLegionId(); }
    bool IsPartner() const;
    bool IsEnemy() const;
    // Towards another object, always by a shared bit.
    bool IsPartner(const IdentityData& data) const { return SharesSide(data.GetGroup(), data.GetIdentity()); }
    bool IsEnemy(const IdentityData& data) const { return Opposes(data.GetGroup(), data.GetIdentity()); }

    Strategy::SyncProp SyncProp;

    // The server's milliseconds of the last block or move data that was applied.
    int64_t Time = 0;
    // Its owners, as far as they are known.
    std::shared_ptr<Strategy::Account> Account;
    std::shared_ptr<Strategy::Legion> Legion;
    // Must outlive the object's last identity test.
    MapDataInput* Input = nullptr;
    // The feed shows it now.
    bool InUse = false;
    // The feed has given it to the scene.
    bool InScene = false;
    // The view levels on which it is shown.
    uint16_t Range = 0;
    // The last event that stays on it.
    std::optional<Corvane::Logic::EventMessage> Message;

protected:
    virtual const OwnerProp& Owners() const = 0;
    UpdateProp* FindProp(std::string_view propType) override;
    // What units and builds inherit from.
    std::vector<PropDefineData*> OwningAccount() const;

private:
    bool HasOneSide() const;
    bool SharesSide(int32_t group, int32_t identity) const;
    bool Opposes(int32_t group, int32_t identity) const;
};

}
