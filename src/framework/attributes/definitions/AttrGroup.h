#pragma once

#include "framework/attributes/evaluation/AttrCompute.h"
#include "framework/attributes/evaluation/AttrCondition.h"
#include "framework/core/tables/RefInfo.h"

#include <optional>

namespace Qel {

// One rule: when all conditions pass, the computations run and the group's process acts on the variables.
struct AttrLogic
{
    explicit AttrLogic(const Value& cells);

    std::string ToString() const;
    Value ToObject() const;

    // For the process and the computations.
    std::vector<int32_t> param;
    std::optional<AttrConditionList> conditionList; // an absent one passes
    AttrComputeList computeList;
};

using AttrLogicList = std::vector<AttrLogic>;

// A set of rules that share variables.
struct AttrGroup
{
    explicit AttrGroup(const Value& cells);

    std::string ToString() const;
    Value ToObject() const;

    RefInfo refInfo;
    // The place of the process that runs it, in the order in which processes are registered.
    uint8_t type = 0;
    uint8_t varLength = 0;
    AttrLogicList logicList;
};

}
