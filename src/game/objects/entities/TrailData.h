#pragma once

#include "engine/base/maths/Vectors.h"

// How a projectile flies. CastTrailSystem moves each entity that has one of the trail records, a
// LocalTransform and a NextTranslation. In all of them `time` is the time flown, which the system advances,
// and `nextTime` the step by which it looks ahead.
namespace Qel {

// Where the projectile will be one look-ahead step later.
struct NextTranslation
{
    Vec3f Value = {};
};

// Straight on.
struct CastShootTrailData
{
    float time = 0;
    Vec3f origin = {};
    Vec3f direction = {};
    float speed = 0;
    float nextTime = 0;
    float totalTime = 0; // not used by the system
};

// From point to point. The target may move during the flight.
struct CastTargetTrailData
{
    float time = 0;
    Vec3f origin = {};
    Vec3f target = {};
    float nextTime = 0;
    float totalTime = 0;
};

// Thrown. The flight does not stop by itself.
struct CastThrowTrailData
{
    float time = 0;
    Vec3f origin = {};
    Vec3f direction = {}; // of the horizontal part of the flight
    float speed = 0;
    float angle = 0;   // degrees upwards
    float gravity = 0; // negative downwards
    float nextTime = 0;
};

// Homing. No system moves it.
struct CastTrackTrailData
{
    float speed = 0;
    float rotateSpeed = 0;
    Vec3f targetPoint = {};
};

// A curve with `launch` as its control point. It continues past the target.
struct CastAutoTrailData
{
    float time = 0;
    Vec3f origin = {};
    Vec3f launch = {};
    Vec3f target = {};
    float totalTime = 0;
    float nextTime = 0;
};

}
