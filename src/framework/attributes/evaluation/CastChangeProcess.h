#pragma once

#include "framework/attributes/evaluation/ActionProcess.h"

namespace Qel::Services {

// Changes living objects. A rule leaves the amount in variable 0 and what it is about in variable 1; its
// parameters are the target, the type of the change and a special id.
//
// Events of type 0 apply the change. All others ask the target whether it takes it, and a refusal passes over
// the rules that are left.
class CastChangeProcess final : public ActionProcess
{
public:
    bool PreEnv(const AttrEventInfo& info, std::span<int32_t> vars, AttrEnv& attrEnv) const override;
    bool PreLogic(const AttrEventInfo& info, const AttrLogic& logic, std::span<int32_t> vars,
                  AttrEnv& attrEnv) const override;
    bool Process(const AttrEventInfo& info, const AttrLogic& logic, std::span<int32_t> vars,
                 AttrEnv& attrEnv) const override;
};

}
