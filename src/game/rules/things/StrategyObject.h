#pragma once

#include "game/mapdata/fields/UpdateResult.h"
#include "game/rules/props/MapProp.h"
#include "game/rules/things/IdentityData.h"

namespace Qel::MapData::Strategy {

class AbilityProp;

// The base of all objects of a strategy map. They are held by shared_ptr and never copied; one thread at a
// time may use them.
//
// An object is its property groups, which are always there, and a few fields of its own. A constructor from a
// record throws DataError for a broken one. So read a record into a new object first, and then CopyFrom it
// into the live one.
class StrategyObject : public DataInfo, public IdentityData
{
public:
    StrategyObject() = default;
    StrategyObject(const StrategyObject&) = delete;
    StrategyObject& operator=(const StrategyObject&) = delete;

    // [kind, id]
    Value Object() const override { return ValueArray{GetDataType().Value(), GetId()}; }
    DataType GetDataType() const final;

    Value GetField(std::string_view key) const override;
    bool UpdateField(std::string_view key, const Value& value, Value& old) override;
    void CheckField(std::string_view key, const Value& value) const override;
    void UpdateExtend(std::string_view, const Corvane::Logic::UpdateExtendTotal&, UpdateResult&) override {}
    UpdateProp* Receive(std::string_view propType) override;
    std::vector<PropDefineData*> Inherits() override { return {}; }
    UpdateResult& GetResult() final { return changeSet; }
    void SetMessage(const Corvane::Logic::EventMessage&) override {}

    int32_t GetIdentity() const final { return MapProp.Identity; }
    int32_t GetGroup() const final { return MapProp.Group; }
    int32_t GetAccountId() const override { return 0; }
    // (0, 0) when it has none.
    Vec2i GetPosition() const { return MapProp.Position.value_or(PositionInt()).ToVector2Int(); }
    // Null for the kinds without that group.
    Strategy::AbilityProp* FindAbility();

    Strategy::MapProp MapProp;

protected:
    // The fields that the object stores itself.
    virtual PropFields OwnFields() const { return {}; }
    // Its group of that name, or null.
    virtual UpdateProp* FindProp(std::string_view /*propType*/) { return nullptr; }
    // Keeps the record for CopyFrom, and returns its slots.
    std::span<const Value> KeepRecord(const Value& record, size_t slots);
    const Value& LastRecord() const { return lastRecord; }
    // Inside a group only that counts; else the identities must be equal.
    bool IsOnSide(int32_t group, int32_t identity) const
    {
        return GetGroup() >= 1 ? GetGroup() == group : GetIdentity() == identity;
    }

private:
    UpdateProp* GroupOf(std::string_view key);

    Value lastRecord;
    UpdateResult changeSet;
};

}
