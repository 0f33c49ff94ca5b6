/*
 * Shares the target's members out among the shots at ignition, then refreshes each shot's aim at
 * launch, during flight and at impact.
 */
#include "game/skills/volleys/AutoEngine.h"

void AutoEngine::OnIgnition()
{
    if (!RequireTarget())
        return;
    TurnToTarget();
    // At least 1, since it divides below. With 3 members, shots 0 to 4 get members 0, 1, 2, 0, 1.
    const int32_t members = std::max(GetTarget()->GetNumber(), 1);
    for (size_t i = 0; i < items.size(); i++)
    {
        items[i].mark = GetHit(int32_t(i) % members);
        items[i].target = PointOnTarget(items[i].mark.Get());
    }
}

void AutoEngine::Track(Item& item) const
{
    // A member that fell may come back from the pool in another squad.
    if (item.mark && !item.mark->IsActiveInHierarchy())
        item.mark = nullptr;
    item.target = PointOnTarget(item.mark.Get(), item.target);
}

void AutoEngine::Launch(Item& item)
{
    Track(item);
    const Qel::Pose origin = Origin();
    item.shot.Launch(origin, Qel::Flight::Curved(origin, skill->distance, item.target, skill->speed));
}

void AutoEngine::Fly(Item& item)
{
    item.shot.Follow();
    Track(item);
    item.shot.Retarget(item.target);
}

void AutoEngine::ShowImpact(Item& item)
{
    // OnUpdate skips Fly in the frame of arrival, so the aim is refreshed here.
    Track(item);
    VolleyEngine::ShowImpact(item);
}
