/*
 * Reads effect cells into lists of directs and buffs plus attribute values, and sums such effects.
 * MergeTo is the path by which sources are added up: it appends with Merge, then removes the
 * surplus with Compute, so a sum is already reduced after each step.
 */
#include "game/rules/abilities/StrategyEffect.h"

#include "framework/core/tables/RowReader.h"
#include "game/rules/battle/BattleManager.h"
#include "game/rules/tables/DefineManager.h"

#include <algorithm>

namespace Qel::MapData::Strategy {

namespace {

struct EffectEntry
{
    explicit EffectEntry(const Value& cells)
    {
        RowReader row(cells);
        type = row.AnyText("type");
        id = row.Integer("id");
        value = row.Integer("value");
    }

    std::string type;
    int32_t id = 0;
    int32_t value = 0;
};

// Keeps the first occurrence of each id and the order of the rest: 5, 3, 5 becomes 5, 3.
std::vector<int32_t> WithoutRepeats(const std::vector<int32_t>& ids)
{
    std::vector<int32_t> distinct;
    for (const int32_t id : ids)
        if (std::ranges::find(distinct, id) == distinct.end())
            distinct.push_back(id);
    return distinct;
}

}

StrategyEffect::StrategyEffect() : Attrs(std::span<const int32_t>(), BattleManager::Shared())
{
}

// Entries of a type other than these three are ignored. The value counts for attributes only.
StrategyEffect::StrategyEffect(const Value& cell) : StrategyEffect()
{
    for (const EffectEntry& entry : RowReader::Items<EffectEntry>(cell))
        if (entry.type == "direct")
            DirectIds.push_back(entry.id);
        else if (entry.type == "buff")
            BuffIds.push_back(entry.id);
        else if (entry.type == "attr")
            Attrs.SetId(entry.id, entry.value);
}

// The id lists may hold repeats afterwards, until Compute runs.
void StrategyEffect::Merge(const StrategyEffect& other)
{
    DirectIds.insert(DirectIds.end(), other.DirectIds.begin(), other.DirectIds.end());
    BuffIds.insert(BuffIds.end(), other.BuffIds.begin(), other.BuffIds.end());
    Attrs.Merge(other.Attrs);
}

void StrategyEffect::Compute()
{
    DirectIds = DefineManager::single().DistinctDirect(WithoutRepeats(DirectIds));
    BuffIds = WithoutRepeats(BuffIds);
}

std::vector<int32_t> StrategyEffect::GetIds(std::string_view define) const
{
    if (define == "direct")
        return DirectIds;
    return define == "buff" ? BuffIds : std::vector<int32_t>();
}

std::span<const int32_t> StrategyEffect::GetSlice(std::string_view define) const
{
    return define == "attr" ? Attrs.Data() : std::span<const int32_t>();
}

// Changes the given effect in place and returns it, so a caller must pass a sum of its own and
// never a table row. Null starts a new sum.
std::shared_ptr<Framework::Services::AbilityEffect>
StrategyEffect::MergeTo(std::shared_ptr<AbilityEffect> effect) const
{
    if (!effect)
        effect = std::make_shared<StrategyEffect>();
    auto& target = dynamic_cast<StrategyEffect&>(*effect);
    target.Merge(*this);
    target.Compute();
    return effect;
}

// One cell may name several rows, which then share a single constant effect: [[2, [7, 9]], cell]
// makes entries 7 and 9 under type 2. A later entry for type 2 and row 7 throws, since neither
// effect could be preferred.
TargetEffect::TargetEffect(const Value& cell)
{
    for (const Value& entry : cell.Items())
    {
        const Value& target = entry.At(0);
        const int32_t type = target.At(0).ToInt32();
        const Value* listed = target.Find(1);
        std::vector<int32_t> ids = RowReader::Items<int32_t>(listed ? *listed : Value());
        // A missing or empty id list becomes the single id 0.
        if (ids.empty())
            ids.push_back(0);
        const auto effect = std::make_shared<const StrategyEffect>(entry.At(1));
        for (const int32_t id : ids)
            if (!Targets[type].try_emplace(id, effect).second)
                throw DataError(Format("the target {0} of data type {1} is named twice", id, type));
    }
}

}
