#pragma once

#include <cstdint>
#include <span>

namespace Qel {

class AttrEnv;
struct AttrLogic;

// What happened, as far as the caller tells.
struct AttrEventInfo
{
    int32_t type = 0;
    int32_t category = 0;
    int32_t value = 0;

    static const AttrEventInfo DefaultEffect;
};
inline constexpr AttrEventInfo AttrEventInfo::DefaultEffect;

// Gives the outcome of rules a meaning in the game. All threads share it, so a run keeps its state in the
// variables and in the AttrEnv.
class ActionProcess
{
public:
    virtual ~ActionProcess() = default;

    // Whether the group may run. The variables are 0 before.
    virtual bool PreEnv(const AttrEventInfo& info, std::span<int32_t> vars, AttrEnv& attrEnv) const = 0;
    // Whether this rule may run.
    virtual bool PreLogic(const AttrEventInfo& info, const AttrLogic& logic, std::span<int32_t> vars,
                          AttrEnv& attrEnv) const = 0;
    // Acts on what the rule computed. True runs the same rule once more.
    virtual bool Process(const AttrEventInfo& info, const AttrLogic& logic, std::span<int32_t> vars,
                         AttrEnv& attrEnv) const = 0;
};

}
