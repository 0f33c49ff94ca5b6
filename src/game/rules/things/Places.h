/*
 * Declares three kinds of place that are built from a record, which the base keeps so that
 * CopyFrom can read it again into a live object. A fortress carries lists, which callers change
 * through the pointers from ListId and ListNode. A region and a put carry single fields, served by
 * name through their own tables.
 */
#pragma once

#include "game/rules/things/StrategyObject.h"

// The kinds that map managers deal with. They are named by their position, and CopyFrom reads the other's
// last record.
namespace Qel::MapData::Strategy {

class Fortress final : public StrategyObject
{
public:
    explicit Fortress(const Value& record) { Read(record); }
    void CopyFrom(const Fortress& other) { Read(other.LastRecord()); }

    // This is (0, 0) for a fortress without a position.
    Value GetId() const override { return GetPosition(); }
    const FieldsDefine& GetFieldDefine() const override { return DefineType::FortressField(); }
    std::vector<std::string>* ListId(std::string_view relation) override;
    std::vector<MapNode>* ListNode(std::string_view relation) override;

    // ListId gives out the address of this member, so that pointer must not outlive the fortress.
    std::vector<std::string> Units;
    std::vector<std::string> AiUnits;
    std::vector<MapNode> Builds;
    std::vector<MapNode> AiBuilds;

private:
    void Read(const Value& record);
};

class Region final : public StrategyObject
{
public:
    // There is no default constructor, so a region starts from a complete record.
    explicit Region(const Value& record) { Read(record); }
    static void DefineField(FieldsDefine& fd);
    void CopyFrom(const Region& other) { Read(other.LastRecord()); }

    Value GetId() const override { return GetPosition(); }
    const FieldsDefine& GetFieldDefine() const override { return DefineType::RegionField(); }

    // The two times are the server's.
    int64_t DispatchTime = 0;
    // Empty is no target, which is not the same as a target at cell (0, 0).
    std::optional<PositionInt> DispatchTarget;
    std::optional<PositionInt> ManualTarget;
    int64_t RefreshDefend = 0;
    // Only the position of the build, so it keeps no object alive.
    std::optional<PositionInt> Build;
    int32_t Battle = 0;
    int32_t BattleStartIdentity = 0;

private:
    void Read(const Value& record);
    PropFields OwnFields() const override;
};

// Something placed on the map for a while.
class Put final : public StrategyObject
{
public:
    explicit Put(const Value& record) { Read(record); }
    static void DefineField(FieldsDefine& fd);
    void CopyFrom(const Put& other) { Read(other.LastRecord()); }

    Value GetId() const override { return GetPosition(); }
    const FieldsDefine& GetFieldDefine() const override { return DefineType::PutField(); }

    int32_t Range = 0;
    // Local milliseconds.
    int64_t EndTime = 0;

private:
    void Read(const Value& record);
    PropFields OwnFields() const override;
};

}
