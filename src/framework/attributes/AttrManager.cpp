/*
 * Turns rows of design data into tables that are looked up by id, key or place. Each setter builds
 * its new table aside and moves it in only when all rows have passed, which is why an error leaves
 * the old one in force. Attributes that are data or battle ones also get a short numbering through
 * Subset. Action processes gather in a waiting list until Start. Nothing here locks, so loading
 * must be over before other threads read.
 */
#include "framework/attributes/AttrManager.h"

#include "framework/core/LogTools.h"
#include "framework/core/tables/RowReader.h"

#include <utility>

namespace Qel {

namespace {

template <class Record>
void LogLoaded(std::string_view tag, const Record& record)
{
    // The texts of records are long: they are made only for a log that takes them.
    if (LogTools::IsOn(LogTools::Level::Data))
        LogTools::Data("Load", tag, "{0}", record.ToString());
}

// Rows count from 0 in the message.
[[noreturn]] void RefuseRow(std::string_view table, size_t row, std::string_view problem)
{
    throw DataError(Format("{0} row {1}: {2}", table, row, problem));
}

// A Group holds its id directly, the other records in refInfo. For a Group this overload wins over
// the template.
int32_t IdOf(const Group& group)
{
    return group.Id;
}

template <class Record>
int32_t IdOf(const Record& record)
{
    return record.refInfo.id;
}

// Takes the records over and refuses a second one with the same id. No record may be null, as its
// id is read here.
template <class Record>
AttrManager::RecordMap<Record> ById(std::string_view table,
                                    std::vector<std::shared_ptr<const Record>> records)
{
    AttrManager::RecordMap<Record> map;
    for (size_t i = 0; i < records.size(); i++)
    {
        const int32_t id = IdOf(*records[i]);
        if (!map.emplace(id, std::move(records[i])).second)
            RefuseRow(table, i, Format("the id {0} is taken", id));
    }
    return map;
}

template <class Record>
std::vector<std::shared_ptr<const Record>> Read(std::string_view table, const Value& rows)
{
    std::vector<std::shared_ptr<const Record>> records;
    // Each record gets shared ownership, so whoever holds one keeps it after its table is
    // replaced.
    for (Record& record : RowReader::Items<Record>(rows, std::string(table) + " row"))
        records.push_back(std::make_shared<const Record>(std::move(record)));
    return records;
}

}

void AttrManager::Subset::Add(int32_t attrIndex, const std::string& key)
{
    // Places must be added in rising order, because this resize would cut off numbers if a smaller
    // one followed. Adding 2 and then 5 gives -1, -1, 0, -1, -1, 1.
    numbers.resize(static_cast<size_t>(attrIndex) + 1, -1);
    numbers.back() = static_cast<int16_t>(indexes.size());
    indexes.push_back(attrIndex);
    keys.push_back(key);
}

int32_t AttrManager::Subset::Find(int32_t attrIndex) const
{
    const auto place = static_cast<size_t>(attrIndex);
    // The numbers end at the last member, so a place beyond them is no member either.
    return attrIndex >= 0 && place < numbers.size() ? numbers[place] : -1;
}

void AttrManager::SetAttrs(const Value& rows)
{
    // Their numbers travel as one byte.
    constexpr size_t mostInSubset = 256;

    Attrs loaded;
    loaded.list = RowReader::Items<AttrInfo>(rows, "attr row");
    for (size_t i = 0; i < loaded.list.size(); i++)
    {
        const AttrInfo& attr = loaded.list[i];
        // These are references into the list, so an empty key is filled in the stored record
        // itself: id 7 gets the key "7". Such a key can also clash with one that another row
        // spells out.
        auto& [id, key, name] = loaded.list[i].refInfo;
        if (key.empty())
            key = std::to_string(id);
        const auto index = static_cast<int32_t>(i);
        if (!loaded.byId.emplace(id, index).second)
            RefuseRow("attr", i, Format("the id {0} is taken", id));
        if (!loaded.byKey.emplace(key, index).second)
            RefuseRow("attr", i, Format("the key {0} is taken", key));
        if (attr.isData)
            loaded.data.Add(index, key);
        if (attr.isBattle)
            loaded.battle.Add(index, key);
        // Checked after adding: the 256th member has the number 255 and still fits a byte, the
        // 257th is refused.
        if (loaded.data.indexes.size() > mostInSubset || loaded.battle.indexes.size() > mostInSubset)
            RefuseRow("attr", i, "there are more than 256 data or battle attributes");
        LogTools::Data("Load", "Attr", "id->{0} key->{1}", id, key);
    }
    attrs = std::move(loaded);
}

void AttrManager::SetAttrGroups(const Value& rows)
{
    AttrGroups loaded;
    loaded.list = RowReader::Items<AttrGroup>(rows, "attrGroup row");
    int32_t index = 0;
    for (const AttrGroup& group : loaded.list)
    {
        // A repeated id keeps its first place, but the later group stays in the list and can be
        // reached by its place. The index rises either way, so it keeps in step with the list.
        loaded.byId.emplace(group.refInfo.id, index++);
        LogLoaded("AttrGroup", group);
    }
    groups = std::move(loaded);
}

void AttrManager::SetGroups(const Value& rows)
{
    namedGroups = ById("group", Read<Group>("group", rows));
}

void AttrManager::SetSkills(const Value& rows)
{
    SetSkills(Read<Skill>("skill", rows));
}

void AttrManager::SetSkills(std::vector<std::shared_ptr<const Skill>> given)
{
    // If an id is taken, this throws before the assignment, and the old skills stay.
    skills = ById("skill", std::move(given));
    for (const auto& [id, skill] : skills)
        LogLoaded("Skill", *skill);
}

void AttrManager::SetBuffs(const Value& rows)
{
    buffs = ById("buff", Read<Buff>("buff", rows));
    for (const auto& [id, buff] : buffs)
        LogLoaded("Buff", *buff);
}

int32_t AttrManager::AttrIndex(int32_t id) const
{
    const auto found = attrs.byId.find(id);
    return found == attrs.byId.end() ? -1 : found->second;
}

int32_t AttrManager::AttrIndex(std::string_view key) const
{
    const auto found = attrs.byKey.find(key);
    return found == attrs.byKey.end() ? -1 : found->second;
}

const AttrInfo* AttrManager::GetAttr(int32_t index) const
{
    return index >= 0 && index < AttrLength() ? &attrs.list[static_cast<size_t>(index)] : nullptr;
}

uint8_t AttrManager::ToDataIndex(int32_t attrIndex) const
{
    // Turns the -1 for no data attribute into 0. The cast loses nothing, since SetAttrs allows no
    // number above 255.
    return static_cast<uint8_t>(std::max(DataFromIndex(attrIndex), 0));
}

int32_t AttrManager::AttrIdFromBattle(int32_t index) const
{
    // An index outside the numbering throws std::out_of_range here; a negative one becomes a huge
    // number in the cast and throws too.
    return AttrId(attrs.battle.indexes.at(static_cast<size_t>(index)));
}

const AttrGroup* AttrManager::GetAttrGroup(int32_t index) const
{
    return index >= 0 && index < GroupLength() ? &groups.list[static_cast<size_t>(index)] : nullptr;
}

int32_t AttrManager::GroupIndex(int32_t id) const
{
    const auto found = groups.byId.find(id);
    return found == groups.byId.end() ? -1 : found->second;
}

void AttrManager::RegisterActions(std::unique_ptr<const ActionProcess> process)
{
    pendingActions.push_back(std::move(process));
}

void AttrManager::Start()
{
    // The waiting list is left empty, so numbering starts again at 0 for what is registered next.
    // The old processes are destroyed, and references from GetAction end with them. A second Start
    // with nothing registered in between leaves no actions.
    actions = std::exchange(pendingActions, {});
}

}
