#pragma once

#include "framework/attributes/ObjectAttr.h"
#include "game/rules/abilities/AbilityEffect.h"

namespace Qel::MapData::Strategy {

// The directs, buffs and attribute values that one source grants: an effect cell of the design tables, or the
// sum of several. Its attributes are those of the BattleManager, so "attr" must be loaded first.
class StrategyEffect final : public Framework::Services::AbilityEffect
{
public:
    StrategyEffect();
    // From nil or a list of ["direct", id, 0], ["buff", id, 0] and ["attr", id, value].
    explicit StrategyEffect(const Value& cell);

    void Merge(const StrategyEffect& other);
    // Drops repeated ids, and of directs that exclude each other all but the strongest.
    void Compute();
    std::shared_ptr<StrategyEffect> Copy() const { return std::make_shared<StrategyEffect>(*this); }

    // "direct" or "buff".
    std::vector<int32_t> GetIds(std::string_view define) const override;
    // "attr".
    std::span<const int32_t> GetSlice(std::string_view define) const override;
    std::shared_ptr<AbilityEffect> MergeTo(std::shared_ptr<AbilityEffect> effect) const override;

    std::vector<int32_t> DirectIds;
    std::vector<int32_t> BuffIds;
    ObjectAttr Attrs;
};

// Effects for other objects: by their data type, then by the id of their row, where 0 means all rows.
struct TargetEffect
{
    TargetEffect() = default;
    // From nil or a list of [[data type, [row ids]], effect cell].
    explicit TargetEffect(const Value& cell);

    OrderedMap<int32_t, OrderedMap<int32_t, std::shared_ptr<const StrategyEffect>>> Targets;
};

}
