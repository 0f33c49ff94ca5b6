#pragma once

#include "engine/base/Ref.h"
#include "engine/base/maths/Vectors.h"
#include "engine/view/art/Texture.h"
#include "engine/view/window/Screen.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>

namespace Qel {

// What kind of screen area a press began on.
enum class RUITypte : int32_t
{
    None = 0,
    Click = 1,
    Drag = 2,
    All = 3
};

// What the camera, the widgets and the screen settings know of screen and input, each writing its part and
// reading the others'. Lengths are screen pixels, times seconds. Main thread.
struct SystemInput
{
    static SystemInput& Get();

    // Once a frame, before the interface hears of its clicks and drags.
    void ReadPointer();

    // Publishes a picture under a key, in place of an earlier one.
    void Add(std::string_view key, Texture* texture);
    // The half extent reaches from the centre to each side.
    void SetArea(Vec3f newCenter, Vec3f halfExtent);
    // Strictly inside: the border is out.
    bool CheckInArea(Vec3f position) const;
    bool CheckInScreen(Vec2f point) const;

    // The camera and the part of the world that it shows.
    int32_t level = 0; // of the terrain's detail
    float y = 0;       // height of the camera
    float process = 0; // of its zoom
    float view = 60;   // field of view in degrees
    Vec3f size;
    Vec3f center;
    Vec2f minArea; // x and z
    Vec2f maxArea;

    // The screen and the part of it that is free for the interface.
    float scale = 1; // pixels in a canvas unit
    Vec2f screenMax;
    Vec2f screenMin;
    Vec2f screenCenter;
    Vec2f screenSize;
    Vec2f canvasCenter; // in canvas units
    Vec2f canvasSize;
    Vec2f resolution; // of the display
    bool full = false;
    Screen::Orientation screenOrientation = Screen::Orientation::Portrait;

    // Gestures.
    float moveDistance = 0.5f;
    float clickTime = 0.3f; // the longest click
    float loopTime = 0.5f;  // a long press
    float waitTime = 0.2f;  // for the second half of a double click

    // The left, the right and the screen stick: held, horizontal, vertical.
    bool lo = false;
    float lh = 0;
    float lv = 0;
    bool ro = false;
    float rh = 0;
    float rv = 0;
    bool so = false;
    float sh = 0;
    float sv = 0;

    // The screen itself, in this frame: zoom; whether it is moved, and how far; the push at its edges.
    float si = 0;
    float sz = 0;
    bool sm = false;
    float sx = 0;
    float sy = 0;
    bool sb = false;
    float bx = 0;
    float by = 0;

    Vec2f cp;               // the last place of pointer or finger
    bool cancelled = false; // its press ends in this frame, but not by the player: it orders nothing
    RUITypte rUI = RUITypte::None;

    std::unordered_map<std::string, Ref<Texture>> image;
};

}
