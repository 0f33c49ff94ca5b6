/*
 * Launches one shot at each call of Cast and flies them side by side. OnInitEffect makes the
 * items, and OnUpdate advances those in flight. Finish applies a shot that arrived or missed,
 * releases it and stops the cast once it is complete.
 */
#include "game/skills/volleys/VolleyEngine.h"

namespace Qel {

void VolleyEngine::OnInit()
{
    sign = true;
    multiple = true;
    finished = nextShot = 0;
    nextMember = 0;
}

void VolleyEngine::OnInitEffect()
{
    // A count of 0 or less leaves no items, and Cast then stops at once.
    items.resize(size_t(std::max(ShotCount(), 0)));
}

int32_t VolleyEngine::NextMember()
{
    // Checked at each call, as the number may have shrunk. With 3 members it gives 0, 1, 2, 0.
    if (nextMember >= GetNumber())
        nextMember = 0;
    return nextMember++;
}

void VolleyEngine::Cast()
{
    if (items.empty())
        return Stop();
    if (nextShot == items.size())
        return;
    const size_t index = nextShot++;
    if (nextShot == items.size())
        Over();
    if (!CanFire())
    {
        // A shot that can't be fired still counts as finished, or the cast would wait for it.
        Finish(index, false);
        return;
    }
    items[index].shot.Take(GetEffect(nullptr));
    Launch(items[index]);
}

void VolleyEngine::OnUpdate()
{
    for (size_t index = 0; index < items.size(); index++)
    {
        Item& item = items[index];
        if (!item.shot.IsFlying())
            continue;
        item.shot.Advance();
        if (!item.shot.IsPast())
        {
            Fly(item);
            continue;
        }
        ShowImpact(item);
        // False means this cast is over and its items may be gone, so the loop must not go on.
        if (!Finish(index, true))
            return;
    }
}

void VolleyEngine::Apply(int32_t /*index*/, bool /*hit*/)
{
    HitTargets();
}

bool VolleyEngine::Finish(size_t index, bool hit)
{
    // Applying it may end this cast, and even begin the next one on this engine.
    const PoolUse cast(&Object());
    Apply(int32_t(index), hit);
    if (!cast.IsCurrent())
        return false;
    // This also ends the shot's flight, so OnUpdate won't finish it twice.
    items[index].shot.Release();
    finished++;
    if (!IsComplete(int32_t(index)))
        return true;
    Stop();
    return false;
}

void VolleyEngine::OnDestroyEffect()
{
    for (Item& item : items)
        item.shot.Release();
    items.clear();
}

}
