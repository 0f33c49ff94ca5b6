/*
 * Grows a box to hold a point; a default Bounds already holds the origin.
 */
#include "engine/base/maths/Transforms.h"

#include <algorithm>

void Bounds::Include(Vec3f point)
{
    min = {std::min(min.x, point.x), std::min(min.y, point.y), std::min(min.z, point.z)};
    max = {std::max(max.x, point.x), std::max(max.y, point.y), std::max(max.z, point.z)};
}
