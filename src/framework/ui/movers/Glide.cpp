/*
 * Keeps a pushed movement going, shrinking it at each step.
 */
#include "framework/ui/movers/Glide.h"

#include "engine/base/Clock.h"

#include <cmath>

namespace Qel {

Vec2f Damped(Vec2f movement, float pre, float seconds)
{
    // With 60 and 0.5, a movement of 30 loses a thirtieth and becomes 29; a product of 1 or less
    // gives zero.
    return pre * seconds > 1 ? movement - movement / pre / seconds : Vec2f();
}

void Glide::Push(Vec2f movement, float speed)
{
    deltaPos = movement;
    waitTime = speed > 0 ? (std::abs(movement.x) + std::abs(movement.y)) * 0.25f / speed : 0;
    moveTime = Clock::GameTime();
}

bool Glide::IsOver() const
{
    return Clock::GameTime() > moveTime + double(waitTime);
}

Vec2f Glide::Step(float pre)
{
    return deltaPos = Damped(deltaPos, pre, waitTime);
}

}
