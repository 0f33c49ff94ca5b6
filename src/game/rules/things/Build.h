#pragma once

#include "game/rules/things/BattleObject.h"

namespace Qel::MapData::Strategy {

// The Type of a build's status.
enum class BuildStatus : int32_t
{
    None = 0,
    Recovery = 1,
    Build = 2,
    Remove = 3,
    Ready = 4
};

class Build final : public FixedObject
{
public:
    explicit Build(Vec2i cell) : FixedObject(cell) {}
    explicit Build(const Value& record) { Read(record); }
    static void DefineField(FieldsDefine& fd);

    // Reads the other's last record. One without a status leaves the present one.
    void CopyFrom(const Build& other) { Read(other.LastRecord()); }

    const FieldsDefine& GetFieldDefine() const override { return DefineType::BuildField(); }
    std::vector<PropDefineData*> Inherits() override { return OwningAccount(); }
    std::vector<std::string>* ListId(std::string_view relation) override;

    bool IsReady() const { return Has(BuildStatus::Ready); }
    bool IsBuilding() const { return IsRunning(BuildStatus::Build); }
    bool IsRecovery() const { return IsRunning(BuildStatus::Recovery); }
    bool IsRemoving() const { return IsRunning(BuildStatus::Remove); }
    // When that status ends, in local milliseconds; 0 when the build has another.
    int64_t BuildTime() const { return EndOf(BuildStatus::Build); }
    int64_t RecoveryTime() const { return EndOf(BuildStatus::Recovery); }
    int64_t RemoveTime() const { return EndOf(BuildStatus::Remove); }

    std::shared_ptr<const Sustain> Status;
    // The ids of the units that belong to it.
    std::vector<std::string> Units;
    std::vector<std::string> AiUnits;
    // In the offline match, the builds that are one road away.
    std::vector<std::weak_ptr<Build>> Builds;

private:
    void Read(const Value& record);
    PropFields OwnFields() const override;
    bool Has(BuildStatus status) const { return Status && Status->Type == static_cast<int32_t>(status); }
    int64_t EndOf(BuildStatus status) const { return Has(status) ? Status->Time : 0; }
    bool IsRunning(BuildStatus status) const;
};

}
