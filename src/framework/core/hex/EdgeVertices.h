#pragma once

#include "engine/base/maths/Vectors.h"

namespace Qel {

// The points that divide one edge of a cell, from its first corner to its second.
struct EdgeVertices
{
    // The outer step is the way to v2, and from v4 to the end.
    EdgeVertices(Vec3f corner1, Vec3f corner2, float outerStep = 0.25f)
        : v1(corner1), v2(Lerp(corner1, corner2, outerStep)), v3(Lerp(corner1, corner2, 0.5f)),
          v4(Lerp(corner1, corner2, 1 - outerStep)), v5(corner2)
    {
    }

    Vec3f v1, v2, v3, v4, v5;
};

}
