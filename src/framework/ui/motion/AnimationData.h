#pragma once

#include "engine/base/maths/Vectors.h"
#include "engine/tree/entities/Entity.h"
#include "framework/core/geometry/EaseType.h"

namespace Qel {

// A tween as an entity record, which AnimationSystem advances. Write a fresh record to start one. The systems
// never remove it.
struct AnimationData
{
    float value = 0;
    float from = 0;
    float to = 1;
    float time = 0;  // seconds of one run
    float delay = 0; // before each run
    LoopType loopType = LoopType::none;
    EaseType easeType = EaseType::linear;
    bool start = false; // the delay is over
    bool end = false;   // set one frame after the last value, and never for loops
    float _time = 0;    // elapsed, the delay included
    bool _invert = false;
    bool stop = false; // paused
};

// Beside an AnimationData, these let its value move the entity's LocalTransform: to start at 0, to end at 1.
struct AnimationTranslationData
{
    Vec3f start;
    Vec3f end;
};

// Euler angles in degrees.
struct AnimationRotationData
{
    Vec3f start;
    Vec3f end;
};

// The scale is uniform, so only x counts.
struct AnimationScaleData
{
    Vec3f start;
    Vec3f end;
};

// The ends of the translation follow these entities. An end whose entity is gone keeps its last value.
struct AnimationEntityData
{
    Entity start;
    Entity end;
};

}
