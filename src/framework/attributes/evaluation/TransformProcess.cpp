/*
 * Goes through the rules of a skill being prepared until one leaves variable 1 positive. PreLogic
 * clears variable 0 before each rule it lets run, so Process sees only what that rule put there.
 */
#include "framework/attributes/evaluation/TransformProcess.h"

#include "framework/attributes/evaluation/AttrEnv.h"

namespace Qel::Services {

bool TransformProcess::PreEnv(const AttrEventInfo&, std::span<int32_t> vars, AttrEnv& attrEnv) const
{
    const auto* skill = std::get_if<std::shared_ptr<const Skill>>(&attrEnv.result);
    return !attrEnv.second && vars.size() >= 2 && skill && *skill;
}

bool TransformProcess::PreLogic(const AttrEventInfo&, const AttrLogic&, std::span<int32_t> vars,
                                AttrEnv&) const
{
    if (vars[1] > 0)
        return false;
    vars[0] = 0;
    return true;
}

bool TransformProcess::Process(const AttrEventInfo&, const AttrLogic&, std::span<int32_t> vars,
                               AttrEnv&) const
{
    // A negative variable 1 outlives the rule only if variable 0 was set too.
    if (vars[1] <= 0 && vars[0] == 0)
        vars[1] = 0;
    return false;
}

}
