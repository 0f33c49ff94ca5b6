/*
 * Composes the directs, buffs and attributes of units, buildings and accounts from their ability
 * sources. FillOwner tells an object's AbilityOwner which sources it has, GetSourceEffect turns
 * one source into effects keyed by data type and row key, and Compose writes the generated sum
 * into the object's AbilityProp. The UpdateEffect overloads for units and buildings then derive
 * limits from the fresh attributes and pass the changed fields to the core, so Compose has to run
 * first.
 */
#include "game/rules/abilities/AbilityCenter.h"

#include "engine/base/maths/Rounding.h"
#include "game/rules/tables/DefineManager.h"
#include "game/rules/things/Account.h"
#include "game/rules/things/Build.h"
#include "game/rules/things/Unit.h"

namespace Qel::MapData::Strategy {

using Framework::Services::AbilityItem;
using Framework::Services::AbilityOwner;
using Framework::Services::AbilityTargets;

namespace {

// The answers hold copies: the owner merges into them, and the rows must not change.
AbilityTargets OnlyFor(int32_t dataType, const std::string& key, const StrategyEffect& effect)
{
    AbilityTargets targets;
    targets[dataType][key] = effect.Copy();
    return targets;
}

// Adds a row's effects for other objects to the answer, translating numeric row ids into the
// string keys that the groups use. An id below 1 goes under DefaultKey.
void MergeTargetEffect(const TargetEffect& effects, AbilityTargets& into)
{
    for (const auto& [type, byId] : effects.Targets)
    {
        Framework::Services::AbilityGroup& group = into[type];
        for (const auto& [id, effect] : byId)
        {
            const KeyedRow* row = DefineManager::single().FindTarget(DataType(type), id);
            // An id that names no row of this data type is skipped, so one stale id does not stop
            // the rest of the list.
            if (id >= 1 && !row)
                continue;
            auto& sum = group[id < 1 ? Framework::Services::AbilityService::DefaultKey : row->Key];
            // A new key starts with a null sum, for which MergeTo makes a fresh effect. The shared
            // effect of the design row is therefore only read.
            sum = effect->MergeTo(sum);
        }
    }
}

template <class Row>
AbilityTargets LevelEffects(const DesignTable<Row>& table, int32_t dataType, const std::string& key,
                            int32_t level)
{
    const Row* row = key.empty() ? nullptr : table.Find(key);
    return row ? OnlyFor(dataType, key, LevelRow(row->Levels, level).Effect) : AbilityTargets();
}

template <class Row>
AbilityTargets CollectedEffects(const DesignTable<Row>& table, int32_t dataType, const std::string& key,
                                std::span<const AbilityItem> items)
{
    // The empty effect gives the object's own key an entry even when no item has a row.
    AbilityTargets targets = OnlyFor(dataType, key, {});
    for (const AbilityItem& item : items)
        if (const Row* row = table.Find(item.Key))
            MergeTargetEffect(row->TargetEffect, targets);
    return targets;
}

// The character's own effect goes to the asking key, and one of three target effects is merged on
// top by base level: 0 and 1 take SmallEffect, 3 takes BigEffect, and 2 or anything above 3 takes
// MiddleEffect.
AbilityTargets CharacterEffects(int32_t dataType, const std::string& key, AbilityItem item)
{
    const Character& character = DefineManager::single().GetCharacter(item.Key);
    AbilityTargets targets = OnlyFor(dataType, key, character.Effect);
    const int32_t baseLevel = item.Value;
    MergeTargetEffect(baseLevel <= 1   ? character.SmallEffect
                      : baseLevel == 3 ? character.BigEffect
                                       : character.MiddleEffect,
                      targets);
    return targets;
}

// The pairs must match what GetSourceEffect reads. Cards and tricks are looked up by key alone, so
// their value is 0; the level source is read by value alone, so its key is 0; the character source
// uses both.
void FillAccountSources(const Account& account, AbilityOwner& owner)
{
    std::vector<AbilityItem> cards, tricks;
    for (const int32_t id : account.cardList)
        cards.push_back({id, 0});
    for (const CharacterTrick& trick : DefineManager::single().GetCharacter(account.characterId).Tricks)
        if (trick.Level <= account.characterLevel)
            tricks.push_back({trick.TrickId, 0});

    owner.ChangeSource(AbilityCenter::LevelAbilitySource, {{0, account.AbilityProp.Level}});
    owner.ChangeSource(AbilityCenter::CardAbilitySource, std::move(cards));
    owner.ChangeSource(AbilityCenter::CharacterAbilitySource, {{account.characterId, account.baseLevel}});
    owner.ChangeSource(AbilityCenter::TrickAbilitySource, std::move(tricks));
}

// Copies maximum health and view out of the composed attributes and names the two fields that the
// update has to carry. Current health is not touched here.
UpdateResult TakeComposedLimits(BattleObject& object)
{
    AbilityProp& ability = object.AbilityProp;
    object.BattleProp.AllHealth = ability.Attr.AllHealth();
    ability.View = WrapByte(ability.Attr.View());
    UpdateResult changes;
    for (const std::string_view key : {DefineType::AttrAbility, DefineType::View})
        changes.AddField(key, ability.GetField(key));
    return changes;
}

}

void AbilityCenter::UpdateEffect(std::shared_ptr<Unit> unit)
{
    Compose(*unit);
    TakeSpeed(*unit);
    core.UpdateUnit(unit, TakeComposedLimits(*unit));
}

void AbilityCenter::UpdateEffect(std::shared_ptr<Build> build)
{
    Compose(*build);
    core.UpdateBuild(build, TakeComposedLimits(*build));
}

// Applies two percentages in turn, each rounded towards zero. With Speed 15, SpeedChange 10 and
// Pace 10, the first step gives 16 and the second 17, while a single combined step would give 18.
// The 64-bit operands keep the products from overflowing before the result is wrapped to 32 bits.
void AbilityCenter::TakeSpeed(Unit& unit)
{
    const ShowAttr& attr = unit.AbilityProp.Attr;
    const int64_t speed = attr.Speed() * (int64_t{attr.SpeedChange()} + 100) / 100;
    unit.MoveProp.Speed = WrapInt32(speed * (int64_t{attr.Pace()} + 100) / 100);
}

// An account has no battle limits to derive, so nothing is sent to the core from here.
void AbilityCenter::UpdateEffect(const std::shared_ptr<Account>& account)
{
    Compose(*account);
}

void AbilityCenter::Compose(StrategyObject& object)
{
    AbilityProp& ability = *object.FindAbility();
    ability.AbilityOwner.Change();
    // The local pointer must outlive the copying below, because GetSlice returns a view into the
    // effect and not a copy.
    const auto effect = ability.AbilityOwner.Generate(object, *this);
    ability.DirectIds = effect->GetIds("direct");
    ability.BuffAbility = effect->GetIds("buff");
    ability.AttrAbility.CopyFrom(effect->GetSlice("attr"));
    // With the buffs that run.
    ability.BuffAbilityExtend->Update();
}

// Returns null for an unknown object or for a data type other than these three. The pointer leads
// into the object itself, so it is valid only while that object lives.
AbilityOwner* AbilityCenter::GetAbilityInstance(const DefineData& data)
{
    std::shared_ptr<StrategyObject> object;
    if (data.GetDataType() == DefineType::Unit)
        object = core.FindUnit(data.GetId());
    else if (data.GetDataType() == DefineType::Build)
        object = core.FindBuild(data.GetId());
    else if (data.GetDataType() == DefineType::Account)
        object = core.FindAccount(data.GetId().ToInt32());
    if (!object)
        return nullptr;
    AbilityOwner& owner = object->FindAbility()->AbilityOwner;
    // An account is composed on first demand, when its owner has no table yet.
    if (data.GetDataType() == DefineType::Account && !owner.HasTable())
        Compose(*object);
    return &owner;
}

AbilityTargets AbilityCenter::GetSourceEffect(int32_t dataType, const std::string& key, int32_t source,
                                              std::span<const AbilityItem> define)
{
    const DefineManager& tables = DefineManager::single();
    // Sources with a single item read this one; an empty list acts as a default item.
    const AbilityItem first = define.empty() ? AbilityItem() : define.front();
    switch (source)
    {
    case LevelAbilitySource:
        if (dataType == DefineType::UnitByte)
            return LevelEffects(tables.Units(), dataType, key, first.Value);
        if (dataType == DefineType::BuildByte)
            return LevelEffects(tables.Builds(), dataType, key, first.Value);
        return {};
    // These sources grant nothing, but still answer with an empty effect under the asking key.
    case ScienceAbilitySource:
    case PowerAbilitySource:
    case InitAccountAbilitySource:
        return OnlyFor(dataType, key, {});
    case CardAbilitySource:
        return CollectedEffects(tables.Cards(), dataType, key, define);
    case TrickAbilitySource:
        return CollectedEffects(tables.Tricks(), dataType, key, define);
    case CharacterAbilitySource:
        return CharacterEffects(dataType, key, first);
    case TransmitAbilitySource:
        if (const Direct* direct = tables.FindDirect(first.Key); direct && direct->TransmitEffect)
            return OnlyFor(dataType, key, *direct->TransmitEffect);
        return {};
    default:
        return {};
    }
}

// The sum must start as a StrategyEffect, since MergeTo casts to that type and would throw on
// another.
std::shared_ptr<Framework::Services::AbilityEffect> AbilityCenter::BaseEffect()
{
    return std::make_shared<StrategyEffect>();
}

void AbilityCenter::FillOwner(PropDefineData& instance, AbilityOwner& owner)
{
    if (const auto* account = dynamic_cast<const Account*>(&instance))
        return FillAccountSources(*account, owner);
    if (instance.GetDataType() != DefineType::Unit && instance.GetDataType() != DefineType::Build)
        return;
    const auto& object = dynamic_cast<const BattleObject&>(instance);
    // The first transmit parameter is the id of a direct, which GetSourceEffect later looks up for
    // its TransmitEffect.
    if (const auto& transmit = object.MapProp.Transmit)
        owner.ChangeSource(TransmitAbilitySource, {{transmit->Params.At(0).ToInt32(), 0}});
    owner.ChangeSource(LevelAbilitySource, {{0, object.AbilityProp.Level}});
}

}
