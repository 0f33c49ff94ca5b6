#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string_view>

struct ComponentType;

// Which engine carries out the skills of a plan number.
namespace Qel::SkillPlans {

struct Engine
{
    std::string_view name;
    const ComponentType& type;
    std::optional<int32_t> battlePlan = {};
    std::optional<int32_t> otherPlan = {};
};
// All engines, also those that no space has a plan for.
std::span<const Engine> Engines();

// For a game space, after it has registered EngineService.
void RegisterForBattle();
void RegisterForOther();

}
