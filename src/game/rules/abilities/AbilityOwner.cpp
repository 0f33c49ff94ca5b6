/*
 * Works out an object's abilities when Generate is called after Change, and otherwise returns the
 * stored effect. AbilityData records the sources in the owner and turns them into effects, which
 * are summed by target type and key. Those that fit the object itself also go into its own effect,
 * and what its parents give it is added last. Effects are fixed once their sum is complete.
 */
#include "game/rules/abilities/AbilityOwner.h"

#include "game/mapdata/fields/DataInfo.h"

#include <algorithm>

namespace Qel::Framework::Services {

const AbilityEffect* AbilityKeyDefine::FromKey(const std::string& key) const
{
    const auto found = Effects.find(key);
    return found == Effects.end() ? nullptr : found->second.get();
}

AbilityKeyDefine AbilityService::GenerateDefine(int32_t dataType, AbilityGroup group)
{
    // The entries must not be null. After this they may still be merged into others, but nothing
    // may be merged into them.
    for (auto& entry : group)
        entry.second->Fix();
    return {dataType, std::move(group)};
}

void AbilityOwner::ChangeSource(int32_t source, std::vector<AbilityItem> define)
{
    sources.emplace_back(source, std::move(define));
}

void AbilityOwner::ChangeSourceMap(int32_t source, const OrderedMap<int32_t, int32_t>& define)
{
    std::vector<AbilityItem> items;
    for (const auto& [key, value] : define)
        items.push_back({key, value});
    ChangeSource(source, std::move(items));
}

void AbilityOwner::ChangeSourceEffect(int32_t dataType, AbilityGroup group)
{
    sourceEffects.push_back(AbilityService::GenerateDefine(dataType, std::move(group)));
}

const AbilityKeyDefine* AbilityOwner::Target(int32_t dataType) const
{
    const auto found = std::ranges::find(targets, dataType, &AbilityKeyDefine::DataType);
    return found == targets.end() ? nullptr : &*found;
}

std::shared_ptr<const AbilityEffect> AbilityOwner::Generate(MapData::PropDefineData& instance,
                                                            AbilityData& abilityData)
{
    // The flag is cleared before the work starts, so a call that comes back to this owner
    // meanwhile gets the stored effect instead of starting over.
    if (!std::exchange(needChange, false))
        return selfEffect;
    const std::string key = instance.GetField("key").ToText();
    try
    {
        abilityData.FillOwner(instance, *this);
    }
    catch (...)
    {
        // Or the next generation would count them twice.
        sources.clear();
        sourceEffects.clear();
        throw;
    }
    GenerateOwn(instance.GetDataType().Value(), key, abilityData);
    GenerateInherited(instance, key, abilityData);
    if (inheritEffect)
    {
        // The inherited part is kept as a sum of its own, so that InheritEffect can still tell it
        // apart after it is merged.
        inheritEffect->Fix();
        selfEffect = inheritEffect->MergeTo(selfEffect);
    }
    abilityData.ProcessEffect(instance, *selfEffect);
    selfEffect->Fix();
    return selfEffect;
}

void AbilityOwner::GenerateOwn(int32_t dataType, const std::string& key, AbilityData& abilityData)
{
    // Taking the lists out leaves them empty for the next generation.
    const auto recorded = std::exchange(sources, {});
    const auto readyMade = std::exchange(sourceEffects, {});
    AbilityTargets table;
    std::shared_ptr<AbilityEffect> self = abilityData.BaseEffect();
    const auto merge = [&](const AbilityKeyDefine& define) {
        AbilityGroup& group = table[define.DataType];
        for (const auto& [targetKey, effect] : define.Effects)
        {
            std::shared_ptr<AbilityEffect>& sum = group[targetKey];
            sum = effect->MergeTo(sum);
            // For an object of type 2 with key "7", effects for type 2 under "7" or DefaultKey
            // also count for itself. One for type 2 under "8", or for type 3, is only passed on.
            if (define.DataType == dataType && (targetKey == key || targetKey == AbilityService::DefaultKey))
                self = effect->MergeTo(self);
        }
    };

    for (const auto& [source, items] : recorded)
        for (auto& [targetType, group] : abilityData.GetSourceEffect(dataType, key, source, items))
            merge(AbilityService::GenerateDefine(targetType, std::move(group)));
    for (const AbilityKeyDefine& define : readyMade)
        merge(define);

    // Target returns pointers into this vector, so those taken earlier end here.
    targets.clear();
    for (auto& [targetType, group] : table)
        targets.push_back(AbilityService::GenerateDefine(targetType, std::move(group)));
    selfEffect = std::move(self);
}

void AbilityOwner::GenerateInherited(MapData::PropDefineData& instance, const std::string& key,
                                     AbilityData& abilityData)
{
    inheritEffect.reset();
    for (const MapData::PropDefineData* parent : instance.Inherits())
    {
        const AbilityOwner* owner = parent ? abilityData.GetAbilityInstance(*parent) : nullptr;
        const AbilityKeyDefine* given = owner ? owner->Target(instance.GetDataType().Value()) : nullptr;
        if (!given)
            continue;
        // What a parent gives to this very key and what it gives to all keys add up; neither
        // replaces the other.
        for (const AbilityEffect* effect : {given->FromKey(key), given->FromKey(AbilityService::DefaultKey)})
            if (effect)
                inheritEffect = effect->MergeTo(inheritEffect);
    }
}

}
