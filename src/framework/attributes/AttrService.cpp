/*
 * Turns the operands of rules into numbers and keeps the index lists that End puts in force. The
 * target of a computation picks the source, and its value then serves as an attribute id, as a
 * slot or as the number itself. A missing object ends the computation with a DataError, while a
 * missing master reads 0.
 */
#include "framework/attributes/AttrService.h"

#include "framework/attributes/evaluation/AttrEnv.h"
#include "framework/attributes/evaluation/RuleSlots.h"

#include <algorithm>
#include <utility>

namespace Qel::Services {

namespace {

int32_t AttrOf(const AttrObject* object, int32_t id)
{
    if (!object)
        throw DataError("a computation asks for an object that the run doesn't have");
    return object->GetAttr()->GetWithId(id);
}

// ToControl lets null through, so the check here is what turns a missing object into an error. A
// control without a master is a normal case.
int32_t AttrOfMaster(AttrObject* object, int32_t id)
{
    const Control* control = ToControl(object);
    if (!control)
        throw DataError("a computation asks for the master of an object that the run doesn't have");
    const Control* master = control->GetMaster();
    return master ? AttrOf(master, id) : 0;
}

}

void AttrService::End()
{
    // Copied and not moved, so process indexes pile up from one End to the next, while the
    // realtime list is taken out and left empty. With 3 added to both lists, the first End puts 3
    // in both; a second End keeps it as process data alone.
    processData = pendingProcessData;
    realtimeIndex = std::exchange(pendingRealtime, {});
    Start();
}

bool AttrService::ContainsProcessData(uint16_t index) const
{
    return std::ranges::find(processData, index) != processData.end();
}

Life* AttrService::GetLife(Control* first, Control* second, AttrTarget o)
{
    switch (o)
    {
    case AttrTarget::First:
        return dynamic_cast<Life*>(first);
    case AttrTarget::Second:
        return dynamic_cast<Life*>(second);
    case AttrTarget::FirstMaster:
        // dynamic_cast takes null, but the call of GetMaster needs an object.
        return first ? dynamic_cast<Life*>(first->GetMaster()) : nullptr;
    case AttrTarget::SecondMaster:
        return second ? dynamic_cast<Life*>(second->GetMaster()) : nullptr;
    default:
        return nullptr;
    }
}

int32_t AttrService::ParseComputeTarget(const AttrCompute& compute, std::span<const int32_t> vars,
                                        std::span<const int32_t> logicParam,
                                        std::span<const int32_t> runtimeParam, AttrEnv& attrEnv) const
{
    switch (static_cast<AttrComputeTarget>(compute.target))
    {
    case AttrComputeTarget::First:
        return AttrOf(attrEnv.first, compute.value);
    case AttrComputeTarget::Second:
        return AttrOf(attrEnv.second, compute.value);
    case AttrComputeTarget::Logic:
        return RuleSlot("parameter of the logic", logicParam, compute.value);
    case AttrComputeTarget::Runtime:
        return RuleSlot("parameter of the event", runtimeParam, compute.value);
    case AttrComputeTarget::Var:
        return RuleSlot("variable", vars, compute.value);
    case AttrComputeTarget::Value:
    case AttrComputeTarget::Attr:
    case AttrComputeTarget::Prop:
    case AttrComputeTarget::Buff:
        return compute.value;
    case AttrComputeTarget::FirstMaster:
        return AttrOfMaster(attrEnv.first, compute.value);
    case AttrComputeTarget::SecondMaster:
        return AttrOfMaster(attrEnv.second, compute.value);
    }
    // Reached by a target outside the enum, such as 11.
    return 0;
}

Control* ToControl(AttrObject* object)
{
    auto* control = dynamic_cast<Control*>(object);
    // The cast gives null both for no object and for the wrong kind; just the second is an error.
    if (object && !control)
        throw DataError("the rules of battle scenes are about controls only");
    return control;
}

}
