#pragma once

#include "game/rules/things/DataRender.h"

namespace Qel::MapData::Strategy {

// What an area that a direct has placed does.
struct AreaSetting
{
    int32_t AreaId = 0;
    int32_t LogicMode = 0;
    int32_t DirectId = 0;
    int32_t SkillId = 0;
    int32_t BuffId = 0;
};

// A zone that lasts for some time.
class Area final : public DataRender
{
public:
    // The bit of LogicMode for an area that acts on what enters it.
    static constexpr int32_t actsOnEntry = 1;

    Area() = default;
    explicit Area(const std::string& id) { IdProp.Id = id; }
    explicit Area(const Value& record) { Read(record); }
    static void DefineField(FieldsDefine& fd);

    // Reads the other's last record.
    void CopyFrom(const Area& other) { Read(other.LastRecord()); }

    Value GetId() const override { return IdProp.Id; }
    const FieldsDefine& GetFieldDefine() const override { return DefineType::AreaField(); }

    Strategy::IdProp IdProp;
    // Local time: milliseconds when the server made the area, seconds in the offline match.
    int64_t StartTime = 0;
    int64_t EndTime = 0;
    int32_t LogicMode = 0;
    int64_t IntervalTime = 0;
    // Offline only: the last interval in which it acted, and what it does.
    int32_t Number = 0;
    AreaSetting Setting;

private:
    void Read(const Value& record);
    const OwnerProp& Owners() const override { return IdProp; }
    PropFields OwnFields() const override;
    UpdateProp* FindProp(std::string_view propType) override;
};

}
