/*
 * A place and a facing, where the unrotated forward is +Z.
 */
#pragma once

#include "engine/base/maths/Quat.h"

namespace Qel {

struct Pose
{
    Vec3f position = {};
    Quat rotation = {};

    Vec3f Forward() const { return rotation * Vec3f{0, 0, 1}; }
};

}
