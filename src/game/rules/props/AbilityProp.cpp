/*
 * Keeps an object's abilities in step with the server: Parse fills the group from a whole record,
 * UpdateField replaces one field, and UpdateExtend applies changes to the buff list or the
 * cool-downs. CheckField and CheckExtend try a change without storing it. Simple fields go through
 * the table in Fields, while attributes, cool-downs and buffs are handled by hand. Innate buffs
 * are made here from BuffAbility and added again whenever the buff list is reset.
 */
#include "game/rules/props/AbilityProp.h"

#include "engine/base/text/Format.h"
#include "framework/client/logic/map/ChessData.h"
#include "game/mapdata/fields/FieldsDefine.h"
#include "game/rules/battle/BattleManager.h"
#include "game/rules/props/PropFields.h"

namespace Qel::MapData::Strategy {

namespace {

// Only the order of the items counts: the first becomes the cool-down at position 0. Their numbers
// are not looked at.
std::vector<int64_t> CoolDownsOf(const std::vector<Corvane::Logic::ExtendItem>& items)
{
    std::vector<int64_t> times;
    for (const Corvane::Logic::ExtendItem& item : items)
        times.push_back(item.Value.ToInt64());
    return times;
}

}

AbilityProp::AbilityProp(const DefineData& owner)
    : AttrAbility(BattleManager::Shared()), AttrAbilityExtend(AttrAbility), self(owner)
{
    // The buff list points back to this group, which is one reason why the group cannot be copied.
    BuffAbilityExtend->owner = this;
}

AbilityProp::~AbilityProp()
{
    // Snapshots share the list and may outlive this group, so the pointer back must not be left
    // dangling.
    BuffAbilityExtend->owner = nullptr;
}

void AbilityProp::DefineField(FieldsDefine& fd)
{
    namespace K = DefineType;
    const FieldNames extends = {K::BuffAbilityExtend, K::DirectCoolExtend};
    // AttrAbility is bound for notices but not for chess data; the other names are bound for both.
    fd.BindNotice({K::Level, K::DirectIds, K::View, K::AttrAbility, K::BuffAbility})
        .BindNoticeExtend(extends)
        .BindChess({K::Level, K::DirectIds, K::View, K::BuffAbility})
        .BindChessExtend(extends);
}

PropFields AbilityProp::Fields() const
{
    using PropTable::Always, PropTable::Field;
    // AttrAbility and DirectCool are missing here because GetField answers for them before it asks
    // the base class.
    static constexpr PropField fields[] = {
        Field<&AbilityProp::Level>(DefineType::Level),
        Field<&AbilityProp::DirectIds, Always>(DefineType::DirectIds),
        Field<&AbilityProp::View>(DefineType::View),
        Field<&AbilityProp::BuffAbility, Always>(DefineType::BuffAbility),
    };
    return fields;
}

void AbilityProp::Parse(const Value& record)
{
    using Corvane::Logic::ExtendItem;
    // A nil record is read as seven nil slots, so the same steps that fill the group also empty
    // it.
    const Value form = record.IsNil() ? Value::Array(7) : record;
    const auto slots = Wire::Slots(form, 7);
    Level = slots[0].ToInt32();
    PropTable::Convert(slots[2], DirectIds);
    DirectCool = CoolDownsOf(Wire::Records<ExtendItem>(slots[3]));
    View = slots[4].ToByte();
    AttrAbility = slots[5].Size() == 0 ? ObjectAttr(BattleManager::Shared())
                                       : ObjectAttr(slots[5], BattleManager::Shared());
    PropTable::Convert(slots[6], BuffAbility);
    // The order matters: BuffAbility has just been read, the list is then reset to the buffs of
    // the record, and the innate ones made from BuffAbility are added last.
    BuffAbilityExtend->Reset(Wire::Records<ExtendItem>(slots[1]));
    AddInnateBuffs();
}

Value AbilityProp::GetField(std::string_view key) const
{
    // Hands out a copy, so a later change to the group does not reach whoever holds the value.
    if (key == DefineType::AttrAbility)
        return Value::Object(std::make_shared<const ObjectAttr>(AttrAbility));
    return key == DefineType::DirectCool ? Wire::Values(DirectCool) : Prop::GetField(key);
}

bool AbilityProp::UpdateField(std::string_view key, const Value& value, Value& old)
{
    if (key == DefineType::AttrAbility)
    {
        // Built before anything is stored: if the value is refused, both the attributes and the
        // old value stay untouched. This branch reports a change even when the new attributes
        // equal the old.
        ObjectAttr fresh(value, BattleManager::Shared());
        old = GetField(key);
        AttrAbility = std::move(fresh);
        return true;
    }
    // The base class stores the new ids first, since AddInnateBuffs reads them from BuffAbility.
    const bool changed = Prop::UpdateField(key, value, old);
    if (key == DefineType::BuffAbility)
        AddInnateBuffs();
    return changed;
}

void AbilityProp::CheckField(std::string_view key, const Value& value) const
{
    // The object is built only for the errors its constructor may throw, and then dropped.
    if (key == DefineType::AttrAbility)
        ObjectAttr(value, BattleManager::Shared());
    else
        Prop::CheckField(key, value);
}

void AbilityProp::CheckExtend(std::string_view extend, const Corvane::Logic::UpdateExtendTotal& total) const
{
    // Runs the calculation that UpdateExtend would store and drops the result, so both refuse the
    // same positions.
    if (extend == DefineType::DirectCoolExtend)
        CoolDownsAfter(total);
    if (extend != DefineType::BuffAbilityExtend)
        return;
    if (total.Reset)
        for (const Corvane::Logic::ExtendItem& item : *total.Reset)
            BattleBuff::ParseBuff(item.Value, item.No);
    for (const Corvane::Logic::UpdateExtend& change : total.List)
        if (change.Key == DefineType::DeleteExtend || change.Key == DefineType::InsertExtend)
            BattleBuff::ParseBuff(change.Value, change.No);
}

void AbilityProp::UpdateExtend(std::string_view extend, const Corvane::Logic::UpdateExtendTotal& total,
                               UpdateResult&)
{
    if (extend == DefineType::BuffAbilityExtend)
        UpdateBuffs(total);
    else if (extend == DefineType::DirectCoolExtend)
        DirectCool = CoolDownsAfter(total);
}

void AbilityProp::AddInnateBuffs()
{
    BuffAbilityExtend->Add(BattleBuff::MakeBuff(BuffAbility, self));
}

void AbilityProp::UpdateBuffs(const Corvane::Logic::UpdateExtendTotal& total)
{
    // A reset replaces the base that the single changes then work on, so it comes first. It brings
    // only the listed buffs, hence the innate ones are added again.
    if (total.Reset)
    {
        BuffAbilityExtend->Reset(*total.Reset);
        AddInnateBuffs();
    }
    for (const Corvane::Logic::UpdateExtend& change : total.List)
        if (change.Key == DefineType::DeleteExtend)
            BuffAbilityExtend->Remove(change);
        else if (change.Key == DefineType::InsertExtend)
            BuffAbilityExtend->Append(change);
        else if (change.Key == DefineType::BatchDeleteExtend)
            BuffAbilityExtend->BatchRemove(change);
        else
            BuffAbilityExtend->Update();
}

std::vector<int64_t> AbilityProp::CoolDownsAfter(const Corvane::Logic::UpdateExtendTotal& total) const
{
    // Works on a copy, so an error halfway through the changes leaves DirectCool as it was.
    std::vector<int64_t> times = total.Reset ? CoolDownsOf(*total.Reset) : DirectCool;
    for (const Corvane::Logic::UpdateExtend& change : total.List)
    {
        // The key of a change is a position here. With three cool-downs, 0 to 2 pass and 3 throws;
        // a negative key would turn into a huge number and throw too. Changes can replace a time
        // but not lengthen the list, which only a reset does.
        if (static_cast<size_t>(change.Key) >= times.size())
            throw DataError(Format("there is no cool-down {0}, only {1} of them", change.Key, times.size()));
        times[static_cast<size_t>(change.Key)] = change.Value.ToInt64();
    }
    return times;
}

}
