#pragma once

#include "engine/base/maths/Transforms.h"
#include "engine/view/motion/AnimationCurve.h"

#include <string>

// Calls a method by name at a point of a clip.
struct MotionEvent
{
    static const FieldTable& Fields();

    float time = 0; // seconds
    std::string method;
    std::string argument;
};

// How far something is from its place of rest.
struct MotionOffset
{
    Vec3f move = {};
    Vec3f turn = {}; // degrees
    Vec3f stretch = {1, 1, 1};
};

// A simple motion of a whole object with timed events: a hop, a swing, a fall.
struct MotionClip
{
    static const FieldTable& Fields();

    std::string name;
    float length = 1; // seconds
    bool loop = true;
    // A second, or 0 for a smooth motion. All clips with as many change in the same frames, and where nothing
    // else moves, the frames between need no drawing.
    float poses = 0;
    // What the curve's value 1 stands for.
    Vec3f move = {};
    Vec3f turn = {};
    Vec3f stretch = {1, 1, 1};
    AnimationCurve curve = {};
    std::vector<MotionEvent> events = {};

    MotionOffset At(float time) const;
};
