#pragma once

#include "engine/base/maths/Transforms.h"

// How a camera turns the world into a picture: plain numbers, no scene needed.
struct Lens
{
    Vec3f position = {};
    Quat rotation = {};
    // Vertical, in degrees; an orthographic lens shows twice its size from bottom to top instead.
    float fieldOfView = 60;
    bool orthographic = false;
    float orthographicSize = 5;
    float nearest = 0.1f;
    float farthest = 200;
    Vec2i pixels = {1, 1};

    Mat4 WorldToView() const;
    Mat4 ViewToClip() const;
    // Pixels from the bottom left, and the depth in front of the camera. Behind it the depth is negative and
    // x and y are mirrored.
    Vec3f WorldToScreen(Vec3f point) const;
    // From the nearest plane through the pixel; the direction has length 1.
    Ray ScreenToRay(Vec2f pixel) const;
    // The height in the picture at which the horizon lies, 0 at the bottom and 1 at the top; may be outside.
    // Where all fades away at some distance, that is where the ground of height 0 ends.
    float Horizon(float fadeEnd = 0) const;
};
