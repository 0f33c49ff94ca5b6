/*
 * Times one attribute event run through the rule engine against the same arithmetic written by
 * hand. Rules fills an AttrManager from small tables, and AttrTools evaluates the event with
 * Operands supplying the numbers and Strike applying the damage. Plain repeats the conditions and
 * the formula on two local structs. The starting values in Plain and in the tables have to stay
 * equal, or the two figures no longer describe the same strike.
 */
#include "bench/Allocations.h"
#include "framework/attributes/AttrManager.h"
#include "framework/attributes/ObjectAttr.h"
#include "framework/attributes/evaluation/AttrEnv.h"
#include "framework/attributes/evaluation/AttrTools.h"
#include "tests/support/Rows.h"

#include <algorithm>
#include <benchmark/benchmark.h>

// One strike between two objects as rules of the design tables: two conditions, then the damage from attack,
// defence, shield and chance. Beside it the same strike written in C++. Neither allocates.
namespace {

using namespace Qel;

struct Body : AttrObject
{
    explicit Body(const std::shared_ptr<const AttrManager>& manager) : attr(Value(), manager) {}
    ObjectAttrInf* GetAttr() const override { return &attr; }

    // Mutable because GetAttr is const but hands out a pointer through which Strike changes the
    // health.
    mutable ObjectBattleAttr attr;
};

class Strike : public ActionProcess
{
    bool PreEnv(const AttrEventInfo&, std::span<int32_t>, AttrEnv&) const override { return true; }
    bool PreLogic(const AttrEventInfo&, const AttrLogic&, std::span<int32_t>, AttrEnv&) const override
    {
        return true;
    }
    bool Process(const AttrEventInfo&, const AttrLogic&, std::span<int32_t> vars, AttrEnv& env) const override
    {
        ObjectAttrInf& target = *env.second->GetAttr();
        // Attribute 1 is the health in the table that Rules sets, and vars[0] is the damage that
        // the rule has computed.
        target.SetWithId(1, target.GetWithId(1) - vars[0]);
        return false;
    }
};

// Operands: an attribute of the first or the second object, or the number itself.
class Operands : public AttrComputeInterface
{
    int32_t ParseComputeTarget(const AttrCompute& compute, std::span<const int32_t>, std::span<const int32_t>,
                               std::span<const int32_t>, AttrEnv& env) const override
    {
        // Target 0 with value 3 reads the attack of the first object; target 5 with value 10 is
        // simply 10.
        const AttrObject* object = compute.target == 0   ? env.first
                                   : compute.target == 1 ? env.second
                                                         : nullptr;
        return object ? object->GetAttr()->GetWithId(compute.value) : compute.value;
    }
};

void Rules(benchmark::State& state)
{
    const auto manager = std::make_shared<AttrManager>();
    manager->SetAttrs(Rows(R"([[1, 2, "health", true, true, 1000000000], [3, 2, "attack", true, true, 20],
                               [4, 2, "defense", true, true, 5], [20, 2, "shield", true, true, 50]])"));
    manager->SetAttrGroups(Rows(R"([[1, 0, 2, [[null, [[0, 3, 1, 0], [1, 1, 1, 0]],
        [[0, 9, 0, 3], [0, 1, 1, 4], [0, 5, 1, 20], [0, 12, 5, 10], [0, 8, 5, 1]]]]]])"));
    // The action and both tables are in place before Start, and the bodies are made after it.
    manager->RegisterActions(std::make_unique<Strike>());
    manager->Start();
    const AttrEvent event(Rows("[[1, null]]"));
    const Operands operands;
    const AttrTools tools(*manager, operands);
    Body first(manager);
    Body second(manager);

    // Begins after the setup, so that only the strikes are counted.
    AllocationCount count(state);
    int32_t time = 0;
    for (auto _ : state)
    {
        AttrEnv env(time++, &first, &second);
        tools.AdditionHandle(AttrEventInfo::DefaultEffect, &event, env);
        benchmark::ClobberMemory();
    }
}

void Plain(benchmark::State& state)
{
    struct Object
    {
        // Enough for more than 140 million strikes of 7, so the health condition keeps holding.
        int32_t health = 1000000000;
        int32_t attack = 20;
        int32_t defense = 5;
        int32_t shield = 50;
    } first, second;
    // Once the addresses have escaped, ClobberMemory makes the compiler store and reload the
    // fields in each iteration instead of folding the strikes together.
    benchmark::DoNotOptimize(&first);
    benchmark::DoNotOptimize(&second);

    AllocationCount count(state);
    int32_t time = 0;
    for (auto _ : state)
    {
        SeededRandom random(time++);
        if (first.attack > 0 && second.health > 0)
        {
            // Whole numbers throughout: 15 * 50 / 100 is 7. A random 0 then gives 7 * 90 / 100 =
            // 6, and a random 19 gives 7 * 109 / 100 = 7. The damage never falls below 1.
            const int32_t damage = (first.attack - second.defense) * (100 - second.shield) / 100;
            second.health -= std::max(damage * (random.Next(20) + 90) / 100, 1);
        }
        benchmark::ClobberMemory();
    }
}

BENCHMARK(Rules)->Name("Strike/rules");
BENCHMARK(Plain)->Name("Strike/plain");

}
