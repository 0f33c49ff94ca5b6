/*
 * Loads the game's own rule tables from the source folder and checks them against each other,
 * which a check of single rows cannot do. Skills and buffs must point to groups and battle
 * attributes that exist, and group conditions to known attributes. A second test damages the
 * packed form of the tables and expects the loaders to read the result or refuse it with a
 * DataError.
 */
#include "engine/base/files/Files.h"
#include "framework/attributes/AttrManager.h"
#include "tests/support/Fuzz.h"
#include "tests/support/Rows.h"

#include <gtest/gtest.h>

using namespace Qel;

namespace {

Value Table(const std::string& name)
{
    const Result<std::string> text = Files::Read(SOURCE_FOLDER "/content/tables/" + name + ".json");
    // A file that cannot be read gives a default Value instead of a failure, so the tests have to
    // notice an empty table themselves.
    return text ? Rows(*text) : Value();
}

}

// The packer has checked each row; here is what the authored tables must hold together.
TEST(RuleTables, NameOnlyWhatIsThere)
{
    AttrManager manager;
    manager.SetAttrs(Table("attr"));
    manager.SetAttrGroups(Table("attrGroup"));
    manager.SetGroups(Table("group"));
    manager.SetSkills(Table("skill"));
    manager.SetBuffs(Table("buff"));
    // Without these lower bounds the loops below would pass on empty tables without checking
    // anything.
    EXPECT_GE(manager.SkillMap().size(), 6u);
    EXPECT_GE(manager.BuffMap().size(), 1u);

    const auto checkEvents = [&](const std::string& owner, const AttrEventList& events) {
        for (const AttrEvent& event : events.attrEvents)
            for (const AttrAddition& addition : event.list)
                EXPECT_GE(manager.GroupIndex(addition.groupIndex), 0) << owner;
    };
    const auto checkEffects = [&](const std::string& owner, const AttrEffectList& effects) {
        // An effect has to name a battle attribute; one that exists only in the full table is not
        // enough.
        for (const AttrEffect& effect : effects.attrEffects)
            EXPECT_GE(manager.BattleIndex(effect.index), 0) << owner;
    };
    for (const auto& [id, skill] : manager.SkillMap())
    {
        checkEvents(skill->effect, skill->attrEvent);
        checkEffects(skill->effect, skill->casterAttr);
        checkEffects(skill->effect, skill->targetAttr);
    }
    for (const auto& [id, buff] : manager.BuffMap())
    {
        checkEvents(buff->effect, buff->attrEvent);
        checkEffects(buff->effect, buff->attrEffect);
        // 0 stands for no group, so it needs no entry.
        EXPECT_TRUE(buff->define == 0 || manager.GetGroup(buff->define)) << buff->effect;
    }
    // Goes through the whole group table, so a group that no skill or buff mentions is checked as
    // well.
    for (int32_t i = 0; i < manager.GroupLength(); i++)
        for (const AttrLogic& logic : manager.GetAttrGroup(i)->logicList)
            for (const AttrCondition& condition : logic.conditionList.value_or(AttrConditionList()))
                if (condition.target < AttrConditionTarget::Var)
                    EXPECT_GE(manager.AttrIndex(condition.index), 0) << "group " << manager.GroupId(i);
}

TEST(RuleTables, DamagedTablesAreRefusedOrRead)
{
    // One manager takes the damaged tables in turn, so a load also has to cope with whatever the
    // earlier ones left behind.
    AttrManager manager;
    const struct
    {
        const char* name;
        void (AttrManager::*load)(const Value&);
    } tables[] = {{"attr", &AttrManager::SetAttrs},
                  {"attrGroup", &AttrManager::SetAttrGroups},
                  {"skill", &AttrManager::SetSkills},
                  {"buff", &AttrManager::SetBuffs}};
    int refused = 0;
    for (const auto& [name, load] : tables)
        Fuzz(MessagePack::Write(Table(name)), 1000, [&](const std::string& bytes) {
            const Result<Value> rows = MessagePack::Read(bytes);
            try
            {
                // Bytes that no longer decode are dropped here and not counted as refused.
                if (rows)
                    (manager.*load)(*rows);
            }
            catch (const DataError&)
            {
                refused++;
            }
        });
    // Shows that some damage got through decoding and was caught by the loaders, not just by
    // MessagePack.
    EXPECT_GT(refused, 0);
}
