#pragma once

#include "engine/base/maths/Vectors.h"

namespace Qel {

// What is left of a movement one frame later, when it is to fade over so many seconds.
Vec2f Damped(Vec2f movement, float pre, float seconds);

// A dragged movement that goes on for a while after the release: the faster, the longer.
class Glide
{
public:
    // Remembers this frame's movement.
    void Push(Vec2f movement, float speed = 1);
    bool IsOver() const;
    // The movement of one more frame.
    Vec2f Step(float pre);

private:
    Vec2f deltaPos;
    float waitTime = 1;
    double moveTime = 0;
};

}
