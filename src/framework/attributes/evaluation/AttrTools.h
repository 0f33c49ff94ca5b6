#pragma once

#include "framework/attributes/definitions/AttrEvent.h"
#include "framework/attributes/definitions/AttrGroup.h"
#include "framework/attributes/evaluation/ActionProcess.h"

namespace Qel {

class AttrManager;
class AttrObject;

// Knows where the operands of computations come from. Any thread.
class AttrComputeInterface
{
public:
    virtual ~AttrComputeInterface() = default;

    virtual int32_t ParseComputeTarget(const AttrCompute& compute, std::span<const int32_t> vars,
                                       std::span<const int32_t> logicParam,
                                       std::span<const int32_t> runtimeParam, AttrEnv& attrEnv) const = 0;
};

// Runs the rules of the design tables. Several threads may, each with an AttrEnv of its own; a run allocates
// nothing. A rule that names what is not there ends the run with DataError.
class AttrTools
{
public:
    // Both must outlive it.
    AttrTools(const AttrManager& manager, const AttrComputeInterface& inf) : manager(manager), inf(inf) {}

    // Runs each group that the event names. Groups that are not in the table are passed over, as is no event.
    void AdditionHandle(const AttrEventInfo& info, const AttrEvent* attrEvent, AttrEnv& attrEnv) const;
    void GroupHandle(const AttrEventInfo& info, const AttrGroup& group, std::span<const int32_t> param,
                     AttrEnv& attrEnv) const;
    // Whether all conditions pass. Those after the first that fails draw no numbers.
    bool Judge(const AttrConditionList& conditionList, std::span<const int32_t> vars, AttrEnv& attrEnv) const;
    void Compute(const AttrComputeList& computeList, std::span<int32_t> vars,
                 std::span<const int32_t> logicParam, std::span<const int32_t> runtimeParam,
                 AttrEnv& attrEnv) const;

private:
    bool Judge(const AttrCondition& condition, std::span<const int32_t> vars, AttrEnv& attrEnv) const;
    // The value of an attribute as a condition reads it.
    int32_t Read(const AttrObject* object, uint8_t id, AttrEnv& attrEnv) const;

    const AttrManager& manager;
    const AttrComputeInterface& inf;
};

}
