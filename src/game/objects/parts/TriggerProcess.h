#pragma once

#include "framework/attributes/evaluation/ActionProcess.h"

namespace Qel::Services {

// Makes the first object of a run cast a skill. A rule leaves the skill's id in variable 0, and its first
// parameter names the target. The first rule that sets variable 1 is the last to run.
class TriggerProcess final : public ActionProcess
{
public:
    bool PreEnv(const AttrEventInfo& info, std::span<int32_t> vars, AttrEnv& attrEnv) const override;
    bool PreLogic(const AttrEventInfo& info, const AttrLogic& logic, std::span<int32_t> vars,
                  AttrEnv& attrEnv) const override;
    bool Process(const AttrEventInfo& info, const AttrLogic& logic, std::span<int32_t> vars,
                 AttrEnv& attrEnv) const override;
};

}
