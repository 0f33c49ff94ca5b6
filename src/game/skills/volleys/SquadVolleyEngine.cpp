/*
 * Fixes the number of shots in OnInit and shares the target's members out among them.
 */
#include "game/skills/volleys/SquadVolleyEngine.h"

namespace Qel {

void SquadVolleyEngine::OnInit()
{
    VolleyEngine::OnInit();
    members = GetNumber();
}

bool SquadVolleyEngine::RequireMembers()
{
    if (GetTarget() && GetTarget()->GetNumber() > 0)
        return true;
    Cancel();
    return false;
}

bool SquadVolleyEngine::AimAtMembers()
{
    if (!RequireMembers())
        return false;
    // Above 0 after RequireMembers, as the modulo needs. With 2 members, shots 0, 1, 2 aim at 0,
    // 1, 0.
    const int32_t count = GetTarget()->GetNumber();
    for (size_t i = 0; i < items.size(); i++)
        items[i].target = PointOnTarget(MarkOn(int32_t(i) % count));
    return true;
}

}
