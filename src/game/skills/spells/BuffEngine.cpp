/*
 * Takes its effects at ignition, when the skill's relation decides between one on the target and
 * one for each member.
 */
#include "game/skills/spells/BuffEngine.h"

namespace Qel {

void BuffEngine::OnIgnition()
{
    if (skill->targetRelation == TargetRelation::Self)
        return DressMembers();
    if (!RequireTarget())
        return;
    TakeEffect(GetTarget()->GetSceneObject());
    MoveEffects(GetTarget()->GetPosition());
    TurnToTarget();
}

void BuffEngine::DressMembers()
{
    // A member scaled by 2 gives 0.5, which its own scale brings back to 1. A zero axis gives 1
    // instead of a division by zero.
    const auto inverse = [](float scale) { return scale != 0 ? 1 / scale : 1; };
    for (int32_t i = 0; i < GetNumber(); i++)
    {
        const Skin* skin = Caster()->GetObject(i);
        SceneObject* member = skin ? skin->GetSceneObject() : nullptr;
        SceneObject* effect = TakeEffect(member).Get();
        if (!effect || !member)
            continue;
        // The effect keeps its own size on a scaled member.
        const Vec3f scale = member->LocalScale();
        effect->SetLocalScale({inverse(scale.x), inverse(scale.y), inverse(scale.z)});
    }
}

}
