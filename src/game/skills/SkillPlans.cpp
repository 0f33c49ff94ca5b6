/*
 * Keeps one table that ties each engine's component type to its name and its plan numbers, and
 * registers those numbers with EngineService. Battle and other spaces number their plans
 * differently, so each has its own column, and a space registers just one of them.
 */
#include "game/skills/SkillPlans.h"

#include "game/objects/services/EngineService.h"
#include "game/skills/shots/AttackEngine.h"
#include "game/skills/shots/RayShootEngine.h"
#include "game/skills/shots/RayThrowEngine.h"
#include "game/skills/shots/ShootEngine.h"
#include "game/skills/shots/ThrowEngine.h"
#include "game/skills/shots/WreckEngine.h"
#include "game/skills/spells/AreaEngine.h"
#include "game/skills/spells/BasicEngine.h"
#include "game/skills/spells/BuffEngine.h"
#include "game/skills/spells/ComplexEngine.h"
#include "game/skills/spells/DefaultEngine.h"
#include "game/skills/spells/GroupEngine.h"
#include "game/skills/spells/LaserEngine.h"
#include "game/skills/volleys/AutoEngine.h"
#include "game/skills/volleys/FallEngine.h"
#include "game/skills/volleys/MultipleAutoEngine.h"
#include "game/skills/volleys/MultipleEngine.h"
#include "game/skills/volleys/MultipleShootEngine.h"
#include "game/skills/volleys/MultipleSpitEngine.h"
#include "game/skills/volleys/MultipleThrowEngine.h"

namespace Qel::SkillPlans {

namespace {

// The column is a member pointer, so one loop serves both spaces.
void RegisterColumn(std::optional<int32_t> Engine::* column)
{
    for (const Engine& engine : Engines())
        if (const std::optional<int32_t> plan = engine.*column)
            EngineService::single()->RegisterSkillPlan(*plan, engine.type);
}

}

std::span<const Engine> Engines()
{
    // The columns are name, type, battle plan and other plan. Plan 1 thus means ThrowEngine in
    // battle but ShootEngine elsewhere. Rows from AttackEngine on have no plan and are reached by
    // type or name alone. The names are also those that SkillsContent registers, so renaming one
    // changes what content must use. Being static, the array keeps the returned span valid.
    static const Engine engines[] = {
        {"ShootEngine", ComponentType::Of<ShootEngine>(), 0, 1},
        {"ThrowEngine", ComponentType::Of<ThrowEngine>(), 1, 2},
        {"LaserEngine", ComponentType::Of<LaserEngine>(), 2},
        {"AutoEngine", ComponentType::Of<AutoEngine>(), 3},
        {"MultipleEngine", ComponentType::Of<MultipleEngine>(), 4},
        {"BuffEngine", ComponentType::Of<BuffEngine>(), 5},
        {"AreaEngine", ComponentType::Of<AreaEngine>(), 7},
        {"MultipleShootEngine", ComponentType::Of<MultipleShootEngine>(), 8},
        {"MultipleThrowEngine", ComponentType::Of<MultipleThrowEngine>(), 9},
        {"FallEngine", ComponentType::Of<FallEngine>(), 10},
        {"GroupEngine", ComponentType::Of<GroupEngine>(), 11},
        {"MultipleAutoEngine", ComponentType::Of<MultipleAutoEngine>(), 12},
        {"MultipleSpitEngine", ComponentType::Of<MultipleSpitEngine>(), 13},
        {"DefaultEngine", ComponentType::Of<DefaultEngine>(), 99},
        {"AttackEngine", ComponentType::Of<AttackEngine>()},
        {"WreckEngine", ComponentType::Of<WreckEngine>()},
        {"RayShootEngine", ComponentType::Of<RayShootEngine>()},
        {"RayThrowEngine", ComponentType::Of<RayThrowEngine>()},
        {"BasicEngine", ComponentType::Of<BasicEngine>()},
        {"ComplexEngine", ComponentType::Of<ComplexEngine>()},
    };
    return engines;
}

void RegisterForBattle()
{
    RegisterColumn(&Engine::battlePlan);
}

void RegisterForOther()
{
    // Fills in just plans 1 and 2, for ShootEngine and ThrowEngine.
    RegisterColumn(&Engine::otherPlan);
}

}
