#pragma once

#include "game/rules/props/AbilityProp.h"
#include "game/rules/props/IdProps.h"
#include "game/rules/things/MapDataOutput.h"
#include "game/rules/things/StrategyObject.h"

namespace Qel::MapData::Strategy {

// Something that owns map objects. The server sends it as a full record, or as a short one that is enough to
// show its name.
class OwningObject : public StrategyObject
{
public:
    Value GetId() const final { return OpenProp.Id; }

    Strategy::OpenProp OpenProp;
    Strategy::AbilityProp AbilityProp{*this};
    // None until a record has been read.
    std::optional<std::string> Name;

protected:
    UpdateProp* FindProp(std::string_view propType) final;
    void ReadGroups(std::span<const Value> slots, const Value& ability);
};

// A player on the map.
class Account final : public OwningObject
{
public:
    Account() = default;
    explicit Account(const Value& record) { Read(record); }
    static std::shared_ptr<Account> AccountSimple(const Value& shortRecord);
    static void DefineField(FieldsDefine& fd);

    // Read the other's last record, which must be of that form.
    void CopyFrom(const Account& other) { Read(other.LastRecord()); }
    void CopyFromSimple(const Account& other) { ReadSimple(other.LastRecord()); }

    const FieldsDefine& GetFieldDefine() const override { return DefineType::AccountField(); }
    int32_t GetAccountId() const override { return OpenProp.Id; }
    std::string GetKey() const { return std::to_string(OpenProp.Id); }
    std::vector<std::string>* ListId(std::string_view relation) override;
    std::vector<MapNode>* ListNode(std::string_view relation) override;

    // Towards the local player; all are false without an Input.
    bool IsPlayer() const { return Input && OpenProp.Id == Input->GetAccountId(); }
    bool IsPartner() const { return Input && IsOnSide(Input->GetGroup(), Input->GetIdentity()); }
    bool IsEnemy() const { return Input && !IsPartner(); }

    std::vector<std::string> Units;
    std::vector<MapNode> Builds;
    std::vector<MapNode> Nodes;
    std::vector<MapNode> Items;
    int32_t LegionId = 0;
    // Of the offline match.
    int32_t characterId = 0;
    int32_t characterLevel = 0;
    int32_t baseLevel = 0;
    std::vector<int32_t> cardList;
    // Who waits for its short record.
    std::vector<std::function<void(const std::shared_ptr<Account>&)>> CallQueue;
    // Must outlive the account's last identity test.
    MapDataInput* Input = nullptr;

private:
    void Read(const Value& record);
    void ReadSimple(const Value& record);
    PropFields OwnFields() const override;
};

// An alliance of players.
class Legion final : public OwningObject
{
public:
    Legion() = default;
    explicit Legion(const Value& record) { Read(record); }
    static std::shared_ptr<Legion> LegionSimple(const Value& shortRecord);

    // Read the other's last record, which must be of that form.
    void CopyFrom(const Legion& other) { Read(other.LastRecord()); }
    void CopyFromSimple(const Legion& other) { ReadSimple(other.LastRecord()); }

    const FieldsDefine& GetFieldDefine() const override { return DefineType::LegionField(); }
    std::vector<MapNode>* ListNode(std::string_view relation) override;

    std::vector<MapNode> Regions;
    bool IsOffice = false;
    // Who waits for its short record.
    std::vector<std::function<void(const std::shared_ptr<Legion>&)>> CallQueue;

private:
    void Read(const Value& record);
    void ReadSimple(const Value& record);
};

}
