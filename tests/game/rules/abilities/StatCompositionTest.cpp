/*
 * Checks how the effects of levels, characters, tricks and cards are summed for an object and
 * passed down from its account. The first tests use the real tables through SmallMatch and compare
 * final attributes. The others drive AbilityOwner directly, with ListedSources deciding which
 * source grants which buff, so the ids in a result tell where it came from. An owner works out its
 * effect anew after Change and otherwise returns the one it holds.
 */
#include "tests/game/rules/abilities/SmallMatch.h"

using namespace Qel::MapData::Strategy;
using namespace Qel::Framework::Services;
using testing::ElementsAre;

namespace {

using StatComposition = SmallMatch;

// Flattens the attributes and direct ids of the rows into one list, so that comparing it before
// and after reveals a sum written back into a shared row.
std::vector<int32_t> AllEffectValues()
{
    std::vector<int32_t> values;
    const auto add = [&](const StrategyEffect& effect) {
        values.insert(values.end(), effect.Attrs.Data().begin(), effect.Attrs.Data().end());
        values.insert(values.end(), effect.DirectIds.begin(), effect.DirectIds.end());
    };
    const auto addAll = [&](const TargetEffect& effects) {
        for (const auto& group : effects.Targets)
            for (const auto& target : group.second)
                add(*target.second);
    };
    const DefineManager& tables = DefineManager::single();
    add(tables.GetBuild("base").Levels[1].Effect);
    add(tables.GetUnit("spear").Levels[1].Effect);
    add(tables.GetCharacter(0).Effect);
    addAll(tables.GetCharacter(0).SmallEffect);
    for (const Card& card : tables.GetCardList())
        addAll(card.TargetEffect);
    for (const Trick& trick : tables.GetTrickList())
        addAll(trick.TargetEffect);
    return values;
}

// Source n grants buff n to the target that is listed for it.
struct ListedSources : AbilityData
{
    AbilityOwner* GetAbilityInstance(const Qel::MapData::DefineData&) override { return parent; }
    AbilityTargets GetSourceEffect(int32_t, const std::string&, int32_t source,
                                   std::span<const AbilityItem>) override
    {
        AbilityTargets targets;
        const auto& [type, key] = sources[static_cast<size_t>(source)];
        // The buff id equals the source's index, which makes each source recognisable in the
        // result.
        targets[type][key] = StrategyEffect(Value(ValueArray{Value(ValueArray{"buff", source, 0})})).Copy();
        return targets;
    }
    std::shared_ptr<AbilityEffect> BaseEffect() override { return std::make_shared<StrategyEffect>(); }
    void FillOwner(Qel::MapData::PropDefineData&, AbilityOwner& owner) override
    {
        // Counts how often an owner gathers its sources; a cached result leaves the count alone.
        fills++;
        for (size_t i = 0; i < sources.size(); i++)
            owner.ChangeSource(static_cast<int32_t>(i), {});
    }

    std::vector<std::pair<int32_t, std::string>> sources;
    AbilityOwner* parent = nullptr;
    int fills = 0;
};

}

TEST_F(StatComposition, AddsLevelCharacterTricksAndCardsWithoutTouchingTheRows)
{
    const std::vector<int32_t> rowsBefore = AllEffectValues();
    const auto account = FindAccount(1);
    account->characterId = 0;
    account->characterLevel = 4;
    account->baseLevel = 1;
    // There is no card 77; card 1 gives a direct, once.
    account->cardList = {16, 16, 13, 77, 1, 1};
    const auto keep = AddBuild(1, "base", 10);
    const auto squad = AddUnit(1, "spear", 10);
    // The first round checks what adding the objects produced, the others what 100 more refreshes
    // leave. Adding onto an earlier sum would move the numbers by the second round. The missing
    // card 77 is skipped, and card 1, held twice, lists its direct once.
    for (int refresh = 0; refresh <= 100; refresh++)
    {
        ASSERT_EQ(keep->BattleProp.AllHealth, 95);
        ASSERT_EQ(keep->AbilityProp.Attr.Defense(), 178);
        ASSERT_EQ(squad->AbilityProp.Attr.Attack(), 104);
        ASSERT_EQ(squad->MoveProp.Speed, 792);
        ASSERT_THAT(account->AbilityProp.DirectIds, ElementsAre(31, 21));
        center.UpdateEffect(account);
        center.UpdateEffect(keep);
        center.UpdateEffect(squad);
    }
    EXPECT_EQ(AllEffectValues(), rowsBefore);
}

TEST_F(StatComposition, TheGiftFollowsTheKeepAndACardReachesOnlyItsKind)
{
    const auto account = FindAccount(1);
    account->characterId = 0;
    account->cardList = {18};
    const auto tower = AddBuild(1, "tower", 1), fort = AddBuild(1, "fort", 1);
    EXPECT_EQ(tower->AbilityProp.Attr.Attack(), 6);
    EXPECT_EQ(tower->AbilityProp.View, 3);
    EXPECT_EQ(fort->AbilityProp.Attr.Attack(), 0);
    for (const auto& [baseLevel, full] : {std::pair(0, 45), {2, 50}, {3, 55}, {4, 50}})
    {
        account->baseLevel = baseLevel;
        // The account goes first because its base level decides what the fort receives. The value
        // falls back from 55 to 50 at level 4, so an old gift must be replaced, not kept.
        center.UpdateEffect(account);
        center.UpdateEffect(fort);
        EXPECT_EQ(fort->BattleProp.AllHealth, full) << baseLevel;
    }
}

TEST_F(StatComposition, AnOwnerKeepsWhatIsForItselfAndCachesIt)
{
    Build build(Vec2i{});
    build.MapProp.Key = "fort";
    ListedSources data;
    // Type 5 fits a building: sources 0 and 1 apply to this fort, while the one for tower does
    // not. Both sources of type 2 are merged and held for that target.
    data.sources = {{5, ""}, {5, "fort"}, {5, "tower"}, {2, ""}, {2, ""}};
    AbilityOwner owner;
    // Before the first Change there is nothing to work out, so the result is null.
    EXPECT_EQ(owner.Generate(build, data), nullptr);
    owner.Change();
    const auto effect = owner.Generate(build, data);
    EXPECT_THAT(effect->GetIds("buff"), ElementsAre(0, 1));
    EXPECT_THAT(owner.Target(2)->FromKey("")->GetIds("buff"), ElementsAre(3, 4));
    EXPECT_EQ(owner.Target(3), nullptr);
    EXPECT_EQ(owner.InheritEffect(), nullptr);
    EXPECT_EQ(owner.Generate(build, data), effect);
    EXPECT_EQ(data.fills, 1);
}

TEST_F(StatComposition, AnHeirLosesTheEffectOfASourceThatWasTakenAway)
{
    Build heir(Vec2i{});
    heir.MapProp.Key = "fort";
    heir.Account = std::make_shared<Account>();
    AbilityOwner parent, own;
    ListedSources parentData, heirData;
    heirData.parent = &parent;
    const auto inherited = [&](decltype(parentData.sources) sources) {
        parentData.sources = std::move(sources);
        // The parent must be marked and generated before the heir, which reads the parent's
        // result. The heir needs its own Change too, or it would return its cached effect.
        parent.Change();
        parent.Generate(*heir.Account, parentData);
        own.Change();
        return own.Generate(heir, heirData)->GetIds("buff");
    };
    // The heir lists no sources itself, so both buffs come from the parent, the one for its key
    // ahead of the general one. Type 6 does not fit a building, so the second call leaves nothing.
    EXPECT_THAT(inherited({{5, ""}, {5, "fort"}, {6, ""}}), ElementsAre(1, 0));
    EXPECT_THAT(inherited({{6, ""}}), ElementsAre());
}
