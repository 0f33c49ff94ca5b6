#pragma once

#include "game/rules/abilities/AbilityOwner.h"
#include "game/rules/battle/BattleBuff.h"
#include "game/rules/battle/ShowAttr.h"
#include "game/rules/props/Prop.h"

namespace Qel::MapData::Strategy {

// An object's level, directs, attributes and buffs. Its vectors keep the length that the table "attr" had
// when they were made, so load the tables first.
class AbilityProp final : public Prop
{
public:
    // The owner is the object that holds this group.
    explicit AbilityProp(const DefineData& owner);
    ~AbilityProp() override;
    AbilityProp(const AbilityProp&) = delete;
    AbilityProp& operator=(const AbilityProp&) = delete;
    static void DefineField(FieldsDefine& fd);

    // Replaces what a record holds; nil empties the group. The owner must have its id by then.
    void Parse(const Value& record);

    Value GetField(std::string_view key) const override;
    bool UpdateField(std::string_view key, const Value& value, Value& old) override;
    void CheckField(std::string_view key, const Value& value) const override;
    void CheckExtend(std::string_view extend, const Corvane::Logic::UpdateExtendTotal& total) const override;
    void UpdateExtend(std::string_view extend, const Corvane::Logic::UpdateExtendTotal& total,
                      UpdateResult& result) override;

    int32_t Level = 0;
    std::vector<int32_t> DirectIds;
    // The cool-down of the direct at the same position.
    std::vector<int64_t> DirectCool;
    uint8_t View = 0;
    // The attributes without buffs, with them, and the view of those.
    ObjectAttr AttrAbility;
    ObjectAttr AttrAbilityExtend;
    const ShowAttr Attr{AttrAbilityExtend};
    // The ids of the innate buffs, and the list of all buffs, which local snapshots share.
    std::vector<int32_t> BuffAbility;
    const std::shared_ptr<BattleBuff> BuffAbilityExtend = std::make_shared<BattleBuff>();
    Framework::Services::AbilityOwner AbilityOwner;
    // Game time in seconds, for the offline match.
    float LastRecoveryTime = 0;
    float LastAttackTime = 0;

private:
    PropFields Fields() const override;
    void AddInnateBuffs();
    void UpdateBuffs(const Corvane::Logic::UpdateExtendTotal& total);
    std::vector<int64_t> CoolDownsAfter(const Corvane::Logic::UpdateExtendTotal& total) const;

    const DefineData& self;
};

}
