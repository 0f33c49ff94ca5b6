#pragma once

#include "engine/base/maths/Vectors.h"

namespace Qel {

// Follows the distance between the first two fingers.
class Pinch
{
public:
    // How far they moved apart since the last frame, in hundreds of pixels. Needs two touches.
    float Step();

private:
    float distance = 0;
};

}
