/*
 * Walks an object to one random point after another, by a state machine that takes at most one
 * step per update. None lasts until the agent has been warped to the object's position, Next draws
 * points until the agent accepts one, and Move lasts until the object is less than 2 units from
 * it. Custom matches no branch, so updates then leave the object alone.
 */
#include "framework/ui/movers/RandomMoveHelper.h"

#include "engine/view/motion/Animator.h"
#include "engine/world/navigation/NavAgent.h"

namespace Qel {

const FieldTable& RandomMoveHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<RandomMoveHelper>("RandomMoveHelper")
            .Add("x", &RandomMoveHelper::x, "Size of the rectangle along x")
            .Add("y", &RandomMoveHelper::y, "Size of the rectangle along z")
            .Add("randomSeed", &RandomMoveHelper::randomSeed, "Decides the way")
            .Add("run", &RandomMoveHelper::run, "The animator's parameter that is true while it walks");
    return table;
}

void RandomMoveHelper::OnUpdate()
{
    constexpr float closeEnough = 2;
    if (status == RandomMoveStatus::None && agent.FindOrAdd(*this).Warp(Object().Position()))
        status = RandomMoveStatus::Next;
    else if (status == RandomMoveStatus::Next)
    {
        destination = {float(random.Next(0, x)), 0, float(random.Next(0, y))};
        if (agent.FindOrAdd(*this).SetDestination(destination))
            SetRunning(true);
    }
    else if (status == RandomMoveStatus::Move && Distance(Object().Position(), destination) < closeEnough)
        SetRunning(false);
}

// Status changes even without an Animator, so the walk goes on with nothing to animate it.
void RandomMoveHelper::SetRunning(bool running)
{
    status = running ? RandomMoveStatus::Move : RandomMoveStatus::Next;
    if (Animator* found = animator.Find(*this))
        found->SetBool(run, running);
}

}
