#pragma once

#include "engine/view/motion/TweenEase.h"

#include <functional>

class SceneObject;

// A value on its way.
struct Tween
{
    float from = 0;
    float to = 1;
    float time = 1; // seconds; 0 or less gives the end value at once
    float delay = 0;
    TweenEase ease = TweenEase::linear;
    TweenLoop loop = TweenLoop::none;
    bool ignoreTimeScale = false;
    std::function<void()> onStart = {}; // after the delay
    std::function<void(float value)> onStep = {};
    std::function<void()> onEnd = {}; // never for loops
};

// The tweens of scene objects: each may have several, and they end with it or its pending work.
namespace Tweens {

void Start(SceneObject& object, Tween tween);
void Stop(SceneObject& object);
void Pause(SceneObject& object);
void Resume(SceneObject& object);
bool HasAny(const SceneObject& object);

// Once a frame. A tween that is started meanwhile moves from the next frame on.
void Update();

}
