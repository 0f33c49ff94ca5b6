#pragma once

#include <cstdint>

// All time in the program comes from here, so that a run can be stepped and repeated.
namespace Clock {

// Seconds since the start, scaled, constant within a frame.
double GameTime();
// Scaled, never negative, 0 in the first frame. Capped at 1/3 s on the device clock only.
float FrameTime();
// The frame's unscaled length: for what ignores the time scale.
float RealFrameTime();
int64_t FrameNumber();

float TimeScale();
void SetTimeScale(float scale);

// Unscaled, since the start; any thread.
double RealTime();
int64_t RealMilliseconds();

// UTC since 1970; any thread.
int64_t UnixSeconds();
int64_t UnixMilliseconds();

// Seconds that local time is ahead of UTC, which changes with summer time.
int32_t LocalOffset(int64_t unixSeconds = UnixSeconds());
int32_t SecondsSinceMidnight();

// Computes the times of the next frame; the frame loop calls it once a frame.
void BeginFrame();

// A run with a stepped clock repeats exactly: every frame lasts one step, no clock advances within it,
// and the wall clock starts at a given time. A step of 0 goes back to the device clock. Either way the clocks
// start again from zero.
constexpr int64_t steppedStart = 1767268800000; // 2026-01-01 12:00 UTC; the rules read time 0 as "permanent"
void SetStep(double secondsPerFrame, int64_t startUnixMilliseconds = steppedStart);

}

// Milliseconds since it was made or restarted; any thread.
class Stopwatch
{
public:
    Stopwatch();
    void Restart();
    int64_t Milliseconds() const;

private:
    int64_t start;
};
