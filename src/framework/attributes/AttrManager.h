#pragma once

#include "framework/attributes/definitions/AttrGroup.h"
#include "framework/attributes/definitions/AttrInfo.h"
#include "framework/attributes/definitions/Buff.h"
#include "framework/attributes/definitions/Group.h"
#include "framework/attributes/definitions/Skill.h"
#include "framework/attributes/evaluation/ActionProcess.h"

#include <map>
#include <memory>
#include <unordered_map>

namespace Qel {

// The design tables that rules need: attributes, rule groups, named groups, skills and buffs. Load them, then
// read them from any thread.
//
// Attributes have an id and a key for content and a place in the table for code. Those of the battle and
// those that are synchronised as data have a shorter numbering each.
class AttrManager
{
public:
    AttrManager() = default;
    virtual ~AttrManager() = default;
    AttrManager(const AttrManager&) = delete;
    AttrManager& operator=(const AttrManager&) = delete;

    // These put a whole table in force. A mistake in it throws DataError, and the earlier table stays.
    void SetAttrs(const Value& rows);
    void SetAttrGroups(const Value& rows);
    void SetGroups(const Value& rows);
    void SetSkills(const Value& rows);
    void SetSkills(std::vector<std::shared_ptr<const Skill>> skills);
    void SetBuffs(const Value& rows);

    // -1 for an unknown one.
    int32_t AttrIndex(int32_t id) const;
    int32_t AttrIndex(std::string_view key) const;
    int32_t AttrId(int32_t index) const { return attrs.list.at(static_cast<size_t>(index)).refInfo.id; }
    int32_t AttrLength() const { return static_cast<int32_t>(attrs.list.size()); }
    // None past the table.
    const AttrInfo* GetAttr(int32_t index) const;

    // 0 also for what is no data attribute; DataFromIndex has -1 for that.
    uint8_t DataIndex(int32_t id) const { return ToDataIndex(AttrIndex(id)); }
    uint8_t DataIndex(std::string_view key) const { return ToDataIndex(AttrIndex(key)); }
    int32_t DataFromIndex(int32_t attrIndex) const { return attrs.data.Find(attrIndex); }
    int32_t DataLength() const { return static_cast<int32_t>(attrs.data.indexes.size()); }
    const std::vector<std::string>& DataKeys() const { return attrs.data.keys; }
    // The place in the table of each data attribute.
    const std::vector<int32_t>& DataIndexs() const { return attrs.data.indexes; }

    // -1 for what is no battle attribute.
    int32_t BattleIndex(int32_t id) const { return BattleFromIndex(AttrIndex(id)); }
    int32_t BattleIndex(std::string_view key) const { return BattleFromIndex(AttrIndex(key)); }
    int32_t BattleFromIndex(int32_t attrIndex) const { return attrs.battle.Find(attrIndex); }
    int32_t AttrIdFromBattle(int32_t index) const;
    int32_t BattleLength() const { return static_cast<int32_t>(attrs.battle.indexes.size()); }
    const std::vector<std::string>& BattleKeys() const { return attrs.battle.keys; }
    const std::vector<int32_t>& BattleIndexs() const { return attrs.battle.indexes; }

    // None past the table.
    const AttrGroup* GetAttrGroup(int32_t index) const;
    // The first one with that id, or -1.
    int32_t GroupIndex(int32_t id) const;
    int32_t GroupId(int32_t index) const { return groups.list.at(static_cast<size_t>(index)).refInfo.id; }
    int32_t GroupLength() const { return static_cast<int32_t>(groups.list.size()); }

    // None for an unknown id.
    std::shared_ptr<const Group> GetGroup(int32_t id) const { return Find(namedGroups, id); }
    std::shared_ptr<const Skill> GetSkill(int32_t id) const { return Find(skills, id); }
    std::shared_ptr<const Buff> GetBuff(int32_t id) const { return Find(buffs, id); }

    template <class Record>
    using RecordMap = std::map<int32_t, std::shared_ptr<const Record>>;
    const RecordMap<Skill>& SkillMap() const { return skills; }
    const RecordMap<Buff>& BuffMap() const { return buffs; }

    // A group's type is the place of its process in the order of registration. What is registered counts
    // from the next Start on, in place of all earlier processes.
    void RegisterActions(std::unique_ptr<const ActionProcess> process);
    void Start();
    int32_t ActionLength() const { return static_cast<int32_t>(actions.size()); }
    const ActionProcess& GetAction(int32_t index) const { return *actions.at(static_cast<size_t>(index)); }

private:
    // A part of the attributes with a numbering of its own.
    struct Subset
    {
        void Add(int32_t attrIndex, const std::string& key);
        int32_t Find(int32_t attrIndex) const;

        std::vector<int32_t> indexes;
        std::vector<std::string> keys;
        // By the place in the table; -1 for the others.
        std::vector<int16_t> numbers;
    };
    struct Attrs
    {
        std::vector<AttrInfo> list;
        std::unordered_map<int32_t, int32_t> byId;
        std::map<std::string, int32_t, std::less<>> byKey;
        Subset data;
        Subset battle;
    };
    struct AttrGroups
    {
        std::vector<AttrGroup> list;
        std::unordered_map<int32_t, int32_t> byId;
    };
    using Actions = std::vector<std::unique_ptr<const ActionProcess>>;

    uint8_t ToDataIndex(int32_t attrIndex) const;
    template <class Record>
    static std::shared_ptr<const Record> Find(const RecordMap<Record>& records, int32_t id)
    {
        const auto found = records.find(id);
        return found == records.end() ? nullptr : found->second;
    }

    Attrs attrs;
    AttrGroups groups;
    RecordMap<Group> namedGroups;
    RecordMap<Skill> skills;
    RecordMap<Buff> buffs;
    Actions pendingActions;
    Actions actions;
};

}
