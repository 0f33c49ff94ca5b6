/*
 * Runs the attribute groups that an event names. AdditionHandle finds each group, and GroupHandle
 * takes it through its action: PreEnv once, then for each rule PreLogic, the conditions, the
 * computations and Process. The variables live for one group, while the AttrEnv carries objects,
 * result and random numbers from group to group. Since all draws come from that one seeded
 * generator, changing the order of the steps can change the outcome.
 */
#include "framework/attributes/evaluation/AttrTools.h"

#include "framework/attributes/AttrManager.h"
#include "framework/attributes/evaluation/AttrEnv.h"
#include "framework/attributes/evaluation/RuleSlots.h"
#include "framework/core/geometry/EngineTools.h"

#include <algorithm>
#include <array>

namespace Qel {

void AttrTools::AdditionHandle(const AttrEventInfo& info, const AttrEvent* attrEvent, AttrEnv& attrEnv) const
{
    if (!attrEvent)
        return;
    for (const AttrAddition& addition : attrEvent->list)
        if (const AttrGroup* group = manager.GetAttrGroup(manager.GroupIndex(addition.groupIndex)))
            GroupHandle(info, *group, addition.param, attrEnv);
}

void AttrTools::GroupHandle(const AttrEventInfo& info, const AttrGroup& group, std::span<const int32_t> param,
                            AttrEnv& attrEnv) const
{
    // A group whose type has no action ends here, before the AttrEnv is touched.
    if (group.type >= manager.ActionLength())
        return;
    const ActionProcess& process = manager.GetAction(group.type);
    // Saves an allocation per group. Only the slots in use are set to 0, and varLength must not
    // exceed the 255 that are here.
    std::array<int32_t, UINT8_MAX> space;
    const std::span vars(space.data(), group.varLength);
    std::ranges::fill(vars, 0);

    // Declared outside the try so that the error can name the rule; it is still 0 if PreEnv fails.
    size_t i = 0;
    try
    {
        // A refusal leaves the pending change as it is.
        if (!process.PreEnv(info, vars, attrEnv))
            return;
        while (i < group.logicList.size())
        {
            const AttrLogic& logic = group.logicList[i];
            bool again = false;
            // A repeated rule passes both checks again, with the variables its last pass left
            // behind. If Process says true twice and then false, the rule runs three times; a
            // refusal ends the repetition as well.
            if (process.PreLogic(info, logic, vars, attrEnv) &&
                (!logic.conditionList || Judge(*logic.conditionList, vars, attrEnv)))
            {
                Compute(logic.computeList, vars, logic.param, param, attrEnv);
                again = process.Process(info, logic, vars, attrEnv);
            }
            if (!again)
                i++;
        }
    }
    catch (const DataError& error)
    {
        throw DataError(Format("attribute group {0}, logic {1}: {2}", group.refInfo.id, i, error.what()));
    }
    attrEnv.co = {};
}

bool AttrTools::Judge(const AttrConditionList& conditionList, std::span<const int32_t> vars,
                      AttrEnv& attrEnv) const
{
    // Stops at the first failure, so the conditions after it are not read and draw nothing. An
    // empty list passes.
    return std::ranges::all_of(
        conditionList, [&](const AttrCondition& condition) { return Judge(condition, vars, attrEnv); });
}

bool AttrTools::Judge(const AttrCondition& condition, std::span<const int32_t> vars, AttrEnv& attrEnv) const
{
    switch (condition.target)
    {
    case AttrConditionTarget::First:
        return condition.Compute(vars, Read(attrEnv.first, condition.index, attrEnv));
    case AttrConditionTarget::Second:
        return condition.Compute(vars, Read(attrEnv.second, condition.index, attrEnv));
    case AttrConditionTarget::Var:
        return condition.Compute(vars, RuleSlot("variable", vars, condition.index));
    case AttrConditionTarget::VarPercent:
    {
        const auto chance = static_cast<float>(RuleSlot("variable", vars, condition.index));
        // The outcome of the chance is compared as a number, 1 for yes and 0 for no: EQUAL with 1
        // passes when it comes true.
        return condition.Compute(vars, EngineTools::IsOk(attrEnv.random, chance));
    }
    }
    return false;
}

int32_t AttrTools::Read(const AttrObject* object, uint8_t id, AttrEnv& attrEnv) const
{
    // A missing object stops the group with an error; it doesn't merely fail the condition.
    if (!object)
        throw DataError("a condition asks for an object that the run doesn't have");
    const int32_t index = manager.AttrIndex(id);
    const AttrInfo* attr = manager.GetAttr(index);
    if (!attr)
        throw DataError(Format("there is no attribute with the id {0}", id));
    return attr->Compute(object->GetAttr()->GetWithIndex(index), attrEnv.random);
}

void AttrTools::Compute(const AttrComputeList& computeList, std::span<int32_t> vars,
                        std::span<const int32_t> logicParam, std::span<const int32_t> runtimeParam,
                        AttrEnv& attrEnv) const
{
    // Works in list order, and each step sees the results before it. A variable at 10 that gets
    // Add 5 and then Multiply 2 ends at 30.
    for (const AttrCompute& compute : computeList)
    {
        int32_t& var = RuleSlot("variable", vars, compute.index);
        const int32_t operand = inf.ParseComputeTarget(compute, vars, logicParam, runtimeParam, attrEnv);
        var = compute.Compute(var, operand, attrEnv.random);
    }
}

}
