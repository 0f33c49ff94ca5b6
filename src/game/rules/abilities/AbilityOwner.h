#pragma once

#include "game/rules/abilities/AbilityEffect.h"

namespace Qel::MapData {
class DefineData;
class PropDefineData;
}

namespace Qel::Framework::Services {

class AbilityOwner;

// One input of a source, such as a card's id.
struct AbilityItem
{
    int32_t Key = 0;
    int32_t Value = 0;
};

// What an owner gives to the objects of one data type.
struct AbilityKeyDefine
{
    // Null when it has nothing under this very key.
    const AbilityEffect* FromKey(const std::string& key) const;

    int32_t DataType = 0;
    AbilityGroup Effects;
};

// The game's side of the aggregation: which sources an object has, and what each grants.
class AbilityData
{
public:
    virtual ~AbilityData() = default;

    // The owner of an object that another inherits from, generated at least once; or null.
    virtual AbilityOwner* GetAbilityInstance(const MapData::DefineData& data) = 0;
    // Data type and key are those of the object that has the source.
    virtual AbilityTargets GetSourceEffect(int32_t dataType, const std::string& key, int32_t source,
                                           std::span<const AbilityItem> define) = 0;
    virtual std::shared_ptr<AbilityEffect> BaseEffect() = 0;
    // Records the object's sources in its owner.
    virtual void FillOwner(MapData::PropDefineData& instance, AbilityOwner& owner) = 0;
    // A last change to the object's own effect.
    virtual void ProcessEffect(MapData::PropDefineData& /*instance*/, AbilityEffect& /*effect*/) {}
};

// Adds up the abilities of one object: those that it has itself, and those that it gives to the objects that
// inherit from it. One thread at a time.
class AbilityOwner
{
public:
    // The next Generate works the effect out again.
    void Change() { needChange = true; }
    // Sources for the next generation, which uses them up.
    void ChangeSource(int32_t source, std::vector<AbilityItem> define);
    void ChangeSourceMap(int32_t source, const OrderedMap<int32_t, int32_t>& define);
    void ChangeSourceEffect(int32_t dataType, AbilityGroup group);

    // The object's own effect; null before the first Change.
    std::shared_ptr<const AbilityEffect> Generate(MapData::PropDefineData& instance,
                                                  AbilityData& abilityData);

    bool HasTable() const { return selfEffect != nullptr; }
    // What it gives to a data type, or null.
    const AbilityKeyDefine* Target(int32_t dataType) const;
    // The part of the own effect that was inherited, or null.
    const AbilityEffect* InheritEffect() const { return inheritEffect.get(); }

private:
    void GenerateOwn(int32_t dataType, const std::string& key, AbilityData& abilityData);
    void GenerateInherited(MapData::PropDefineData& instance, const std::string& key,
                           AbilityData& abilityData);

    bool needChange = false;
    std::vector<std::pair<int32_t, std::vector<AbilityItem>>> sources;
    std::vector<AbilityKeyDefine> sourceEffects;
    std::vector<AbilityKeyDefine> targets;
    std::shared_ptr<AbilityEffect> selfEffect;
    std::shared_ptr<AbilityEffect> inheritEffect;
};

namespace AbilityService {

// Stands for all keys of a data type.
inline constexpr char DefaultKey[] = "";

inline AbilityOwner GenerateOwner()
{
    return {};
}
// Fixes each effect.
AbilityKeyDefine GenerateDefine(int32_t dataType, AbilityGroup group);

}

}
