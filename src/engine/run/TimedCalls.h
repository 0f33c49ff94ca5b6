#pragma once

#include "engine/base/Lifetime.h"

#include <functional>
#include <string_view>

// Calls that come later, on scaled time, in the frame's timed pass. Several may be pending under one name of
// an owner; they end with it. A delay of 0 runs in the next pass, never inside the calling function.
namespace TimedCalls {

// Of nobody: it survives the end of the scene.
void After(double seconds, std::function<void()> call);

void Once(const Lifetime& owner, std::string_view name, double seconds, std::function<void()> call);
// Due times grow by the period, so that they don't drift; beats lost in a long frame are dropped.
void Repeat(const Lifetime& owner, std::string_view name, double firstSeconds, double period,
            std::function<void()> call);
void Cancel(const Lifetime& owner, std::string_view name);
void CancelAll(const Lifetime& owner);
bool IsPending(const Lifetime& owner, std::string_view name);

// For the frame loop.
void Run();
void EndAll();

}
