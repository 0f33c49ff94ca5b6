/*
 * Marks the target's members by their scene objects and lets each effect wait out the cast time
 * without a trail.
 */
#include "game/skills/volleys/MultipleSpitEngine.h"

const SceneObject* MultipleSpitEngine::MarkOn(int32_t member) const
{
    const Qel::Skin* skin = GetTarget()->GetObject(member);
    return skin ? skin->GetSceneObject() : nullptr;
}

void MultipleSpitEngine::OnIgnition()
{
    TurnToTarget();
    AimAtMembers();
}

void MultipleSpitEngine::Launch(Item& item)
{
    item.shot.Launch(PoseOf(GetOrigin(NextMember())), {skill->castTime});
}
