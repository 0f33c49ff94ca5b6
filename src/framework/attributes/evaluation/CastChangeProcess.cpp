/*
 * Turns the two variables that a rule computed into a change on a living object. PreEnv puts one
 * fresh Change into the environment, and Process fills it in and hands it to the target. The
 * verdict travels in attrEnv.result: once Process has stored a refusal there, PreLogic turns down
 * the rules that follow.
 */
#include "framework/attributes/evaluation/CastChangeProcess.h"

#include "engine/base/maths/Rounding.h"
#include "framework/attributes/AttrService.h"
#include "framework/attributes/evaluation/AttrEnv.h"
#include "framework/attributes/evaluation/RuleSlots.h"

namespace Qel::Services {

bool CastChangeProcess::PreEnv(const AttrEventInfo&, std::span<int32_t> vars, AttrEnv& attrEnv) const
{
    if (vars.size() < 2 || attrEnv.result != AttrEnv::Result(true))
        return false;
    attrEnv.co = Change::Make();
    return true;
}

bool CastChangeProcess::PreLogic(const AttrEventInfo&, const AttrLogic&, std::span<int32_t>,
                                 AttrEnv& attrEnv) const
{
    return attrEnv.result != AttrEnv::Result(false);
}

bool CastChangeProcess::Process(const AttrEventInfo& info, const AttrLogic& logic, std::span<int32_t> vars,
                                AttrEnv& attrEnv) const
{
    if (vars[0] == 0 || vars[1] < 0)
        return false;
    const auto param = [&](int32_t i) {
        return RuleSlot("parameter of the logic", std::span(logic.param), i);
    };
    Change& change = *attrEnv.co;
    // Added before the checks below, so a rule without a target or type still leaves its special
    // id in the shared change for a later rule to deliver.
    if (param(2) > 0)
        change.specialList.push_back(param(2));
    if (param(1) == 0 || param(0) == 0)
        return false;

    Control* first = ToControl(attrEnv.first);
    Life* target = AttrService::GetLife(first, ToControl(attrEnv.second), AttrTarget(param(0)));
    if (!target)
        return false;
    // Power is a surplus on the base: with power 1, an amount of 10 becomes 20.
    const float amount = (attrEnv.power + 1) * static_cast<float>(vars[0]);
    change.Bind(ChangeType(param(1)), TruncToInt32(amount), vars[1]);
    if (info.type < 1)
        target->OnChange(first, change);
    else if (auto* cast = dynamic_cast<Cast*>(target))
        attrEnv.result = cast->OnCheckChange(change);
    return false;
}

}
