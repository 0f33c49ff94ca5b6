#pragma once

#include "game/rules/things/BattleObject.h"

namespace Qel::MapData::Strategy {

// The Type of a unit's status. The server may send others.
enum class UnitStatus : int32_t
{
    None = 0
};

class Unit final : public BattleObject
{
public:
    Unit() = default;
    explicit Unit(const Value& record) { Read(record); }
    static void DefineField(FieldsDefine& fd);

    // Reads the other's last record. One without a status or a build leaves the present ones.
    void CopyFrom(const Unit& other) { Read(other.LastRecord()); }

    Value GetId() const override { return IdProp.Id; }
    const FieldsDefine& GetFieldDefine() const override { return DefineType::UnitField(); }
    std::vector<PropDefineData*> Inherits() override { return OwningAccount(); }
    bool IsControl() const { return IsPlayer(); }
    bool IsRobot() const { return false; }

    Strategy::IdProp IdProp;
    Strategy::MoveProp MoveProp;
    // The build that it belongs to.
    std::optional<PositionInt> Build;
    std::shared_ptr<const Sustain> Status;

private:
    void Read(const Value& record);
    const OwnerProp& Owners() const override { return IdProp; }
    PropFields OwnFields() const override;
    UpdateProp* FindProp(std::string_view propType) override;
};

}
