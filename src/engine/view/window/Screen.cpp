/*
 * Holds the shared state of the picture and its display for the program. Most setters just store a
 * value, which Window reads later: FollowScreen applies size and full screen on the next Update,
 * and Present the frame rate. A new picture size is also announced at once through Resized.
 */
#include "engine/view/window/Screen.h"

namespace Screen {
namespace {

struct State
{
    Vec2i size = {1280, 720};
    Vec2i native = {1280, 720};
    int nativeFrameRate = 60;
    Vec2i room = {INT32_MAX, INT32_MAX};
    bool full = false;
    bool ownResolution = false;
    int quality = 2;
    int frameRate = 0;
    Vec2f renderScale = {1, 1};
    Timings timings;
    Signal<Vec2i> resized;
};

State& Get()
{
    static State state;
    return state;
}

}

Vec2i Size()
{
    return Get().size;
}

Vec2i NativeSize()
{
    return Get().native;
}

int NativeFrameRate()
{
    return Get().nativeFrameRate;
}

Vec2i Room()
{
    return Get().room;
}

bool IsFullScreen()
{
    return Get().full;
}

void SetFullScreen(bool full)
{
    if (full == Get().full)
        return;
    Get().full = full;
    // A change of mode drops the resolution of its own, so SetResolution sets the flag after this
    // call.
    Get().ownResolution = false;
}

bool HasOwnResolution()
{
    return Get().ownResolution;
}

void SetResolution(Vec2i size, bool full, int frameRate)
{
    SetFullScreen(full);
    Get().ownResolution = full;
    if (frameRate > 0)
        SetTargetFrameRate(frameRate);
    // Comes last, so that listeners of Resized already find the new mode and frame rate.
    SetSize(size);
}

int QualityLevel()
{
    return Get().quality;
}

void SetQualityLevel(int level)
{
    Get().quality = level;
}

int TargetFrameRate()
{
    return Get().frameRate;
}

void SetTargetFrameRate(int framesPerSecond)
{
    Get().frameRate = framesPerSecond;
}

Vec2f RenderScale()
{
    return Get().renderScale;
}

void SetRenderScale(Vec2f scale)
{
    // Keeps each part from 0.1 to 1: 0 becomes 0.1 and 1.5 becomes 1. Not a number fails the first
    // comparison and gives 0.1, too.
    const auto within = [](float part) { return part > 0.1f ? part < 1 ? part : 1 : 0.1f; };
    Get().renderScale = {within(scale.x), within(scale.y)};
}

Orientation GetOrientation()
{
    // A square picture counts as landscape.
    return Size().x < Size().y ? Orientation::Portrait : Orientation::LandscapeLeft;
}

Timings FrameTimings()
{
    return Get().timings;
}

Signal<Vec2i>& Resized()
{
    return Get().resized;
}

void SetSize(Vec2i size)
{
    if (size.x < 1 || size.y < 1 || size == Get().size)
        return;
    // Stored before the signal, so that listeners calling Size() get the new value.
    Get().size = size;
    Get().resized.Raise(size);
}

void SetNative(Vec2i size, int frameRate)
{
    Get().native = size;
    Get().nativeFrameRate = frameRate;
}

void SetRoom(Vec2i size)
{
    Get().room = size;
}

void SetFrameTimings(Timings timings)
{
    Get().timings = timings;
}

}
