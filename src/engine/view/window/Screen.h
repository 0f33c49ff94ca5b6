#pragma once

#include "engine/base/calls/Signal.h"
#include "engine/base/maths/Vectors.h"

// The picture and the display it is shown on. Main thread.
namespace Screen {

// Of the picture, in pixels.
Vec2i Size();
// The display's own size and frames a second, whatever the picture was reduced to.
Vec2i NativeSize();
int NativeFrameRate();
// The largest window that fits on the display with its title bar; without a display there is no limit.
Vec2i Room();

bool IsFullScreen();
void SetFullScreen(bool full);
void SetResolution(Vec2i size, bool full, int frameRate = 0);
// Whether the picture keeps the size that was set, stretched over the full screen.
bool HasOwnResolution();

// 0 is the fastest; from 2 on edges are smoothed.
int QualityLevel();
void SetQualityLevel(int level);
// Frames a second; 0 or less leaves it to the display.
int TargetFrameRate();
void SetTargetFrameRate(int framesPerSecond);

// The cameras may draw fewer pixels than the picture has; the interface stays sharp.
Vec2f RenderScale();
void SetRenderScale(Vec2f scale);

enum class Orientation
{
    Portrait,
    LandscapeLeft,
    LandscapeRight,
    Other
};
Orientation GetOrientation();

// Of the last frame in milliseconds; 0 when unknown.
struct Timings
{
    float cpu = 0;
    float gpu = 0;
};
Timings FrameTimings();

// After the picture got another size.
Signal<Vec2i>& Resized();

// For the window and for tests.
void SetSize(Vec2i size);
void SetNative(Vec2i size, int frameRate);
void SetRoom(Vec2i size);
void SetFrameTimings(Timings timings);

}
