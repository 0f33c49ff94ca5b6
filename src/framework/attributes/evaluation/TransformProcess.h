#pragma once

#include "framework/attributes/evaluation/ActionProcess.h"

namespace Qel::Services {

// Runs while a skill without a target is prepared. The first rule that sets variable 1 is the last to run.
class TransformProcess final : public ActionProcess
{
public:
    bool PreEnv(const AttrEventInfo& info, std::span<int32_t> vars, AttrEnv& attrEnv) const override;
    bool PreLogic(const AttrEventInfo& info, const AttrLogic& logic, std::span<int32_t> vars,
                  AttrEnv& attrEnv) const override;
    bool Process(const AttrEventInfo& info, const AttrLogic& logic, std::span<int32_t> vars,
                 AttrEnv& attrEnv) const override;
};

}
