/*
 * Turns a rule's result into a cast: PreEnv checks the run, PreLogic leaves the rule's evaluation
 * to TransformProcess, and Process resolves skill, target and caster's CastPart in turn.
 */
#include "game/objects/parts/TriggerProcess.h"

#include "engine/tree/SceneObject.h"
#include "framework/attributes/AttrService.h"
#include "framework/attributes/evaluation/AttrEnv.h"
#include "framework/attributes/evaluation/RuleSlots.h"
#include "framework/attributes/evaluation/TransformProcess.h"
#include "game/objects/parts/CastPart.h"
#include "game/objects/services/EngineService.h"

namespace Qel::Services {

bool TriggerProcess::PreEnv(const AttrEventInfo&, std::span<int32_t> vars, AttrEnv& attrEnv) const
{
    // Process reads variable 0 without a check of its own and relies on this size test.
    return attrEnv.first && attrEnv.second && vars.size() >= 2;
}

bool TriggerProcess::PreLogic(const AttrEventInfo& info, const AttrLogic& logic, std::span<int32_t> vars,
                              AttrEnv& attrEnv) const
{
    return TransformProcess().PreLogic(info, logic, vars, attrEnv);
}

bool TriggerProcess::Process(const AttrEventInfo&, const AttrLogic& logic, std::span<int32_t> vars,
                             AttrEnv& attrEnv) const
{
    // An id of zero or less counts as no skill and is not looked up.
    const auto skill = vars[0] > 0 ? EngineService::single()->GetSkill(vars[0]) : nullptr;
    if (!skill)
        return false;
    Control* first = ToControl(attrEnv.first);
    const auto selector = AttrTarget(RuleSlot("parameter of the logic", std::span(logic.param), 0));
    Life* target = AttrService::GetLife(first, ToControl(attrEnv.second), selector);
    const SceneObject* object = target ? first->GetSceneObject() : nullptr;
    CastPart* part = object ? object->Find<CastPart>() : nullptr;
    // A target that is the caster itself takes the overload without a target. With no target or no
    // CastPart, nothing is cast.
    if (part && target == dynamic_cast<Life*>(first))
        part->Cast(skill);
    else if (part)
        part->Cast(skill, target);
    return false;
}

}
