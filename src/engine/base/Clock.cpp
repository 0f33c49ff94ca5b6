/*
 * Turns the device's clocks, or a fixed step, into the times the program reads. BeginFrame
 * advances the main thread's frame, and GameTime, FrameTime and the like only hand out what it
 * stored. RealTime and the Unix times work from atomics instead, and follow stepped or device time
 * depending on whether step is above 0. SetStep chooses between the two and clears the frame, so
 * that the next BeginFrame opens a new run.
 */
#include "engine/base/Clock.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cmath>
#include <ctime>

namespace {

constexpr double longestFrame = 1.0 / 3;

double DeviceTime()
{
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

int64_t Milliseconds(clockid_t clock)
{
    timespec time{};
    clock_gettime(clock, &time);
    return time.tv_sec * int64_t(1000) + time.tv_nsec / 1000000;
}

// The system's clock may be set back at any time, which would stop whatever waits for a time. This one then
// goes on from where it was.
int64_t WallTime()
{
    // The greatest difference between wall time and time since boot seen so far; it only rises.
    // When the wall clock is set back an hour, the smaller difference is ignored and the answer
    // goes on counting with the boot clock.
    static std::atomic<int64_t> bootTime = INT64_MIN;
    // In this order, a pause between the two makes it no later.
    const int64_t now = Milliseconds(CLOCK_REALTIME), sinceBoot = Milliseconds(CLOCK_BOOTTIME);
    int64_t latest = bootTime;
    // A failed exchange loads the other thread's value into latest, so the loop ends once that is
    // at least as great as ours.
    while (now - sinceBoot > latest && !bootTime.compare_exchange_weak(latest, now - sinceBoot))
    {
    }
    return sinceBoot + bootTime;
}

// Read by any thread.
std::atomic<double> step = 0;
std::atomic<double> steppedTime = 0;
std::atomic<int64_t> steppedWallStart = 0;
std::atomic<double> deviceStart = DeviceTime();

// The main thread's own.
struct Frame
{
    int64_t number = 0;
    double start = 0;
    double gameTime = 0;
    double length = 0;
    double scaledLength = 0;
    float scale = 1;
};
Frame frame;

}

namespace Clock {

double GameTime()
{
    return frame.gameTime;
}

float FrameTime()
{
    return static_cast<float>(frame.scaledLength);
}

float RealFrameTime()
{
    return static_cast<float>(frame.length);
}

int64_t FrameNumber()
{
    return frame.number;
}

float TimeScale()
{
    return frame.scale;
}

void SetTimeScale(float scale)
{
    // NaN fails the comparison too and becomes 0, so game time never runs backward.
    frame.scale = scale > 0 ? scale : 0;
}

double RealTime()
{
    return step > 0 ? steppedTime.load() : DeviceTime() - deviceStart;
}

int64_t RealMilliseconds()
{
    // Rounded, since a sum of steps may fall just short of its millisecond.
    return std::llround(RealTime() * 1000);
}

int64_t UnixSeconds()
{
    return UnixMilliseconds() / 1000;
}

int64_t UnixMilliseconds()
{
    if (step > 0)
        return steppedWallStart + RealMilliseconds();
    return WallTime();
}

int32_t LocalOffset(int64_t unixSeconds)
{
    const std::time_t moment = unixSeconds;
    std::tm local{};
    return localtime_r(&moment, &local) ? static_cast<int32_t>(local.tm_gmtoff) : 0;
}

int32_t SecondsSinceMidnight()
{
    constexpr int64_t day = 24 * 60 * 60;
    // The second remainder lifts a negative one: -3600 becomes 82800, which is 23:00.
    return static_cast<int32_t>(((UnixSeconds() + LocalOffset()) % day + day) % day);
}

void BeginFrame()
{
    // A product and not a running sum, so rounding errors don't pile up: with a step of 0.5 the
    // frames start at 0, 0.5 and 1.
    if (step > 0)
        steppedTime = step * static_cast<double>(frame.number);
    const double now = RealTime();
    if (frame.number > 0)
        frame.length = step > 0 ? step.load() : std::clamp(now - frame.start, 0.0, longestFrame);
    frame.start = now;
    frame.scaledLength = frame.length * frame.scale;
    frame.gameTime += frame.scaledLength;
    ++frame.number;
}

void SetStep(double secondsPerFrame, int64_t startUnixMilliseconds)
{
    // This also puts the time scale back to 1.
    frame = {};
    steppedTime = 0;
    steppedWallStart = startUnixMilliseconds;
    deviceStart = DeviceTime();
    step = secondsPerFrame;
}

}

Stopwatch::Stopwatch()
{
    Restart();
}

void Stopwatch::Restart()
{
    start = Clock::RealMilliseconds();
}

int64_t Stopwatch::Milliseconds() const
{
    return Clock::RealMilliseconds() - start;
}
