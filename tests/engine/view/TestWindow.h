#pragma once

#include "engine/view/window/Window.h"

#include <stdexcept>

constexpr Vec2i testSize = {64, 48};

// One off-screen window for all tests.
inline Window& TestWindow()
{
    static const auto window = Window::Open("test", testSize, Window::Kind::OffScreen);
    if (!window)
        throw std::runtime_error(window.ErrorText());
    return **window;
}
inline Painter& TestPainter()
{
    return TestWindow().Painter();
}

// One unit is one pixel, (0, 0) is the middle of the picture and z 0 lies 10 in front of the camera.
inline Lens PixelLens()
{
    return {.position = {0, 0, -10}, .orthographic = true, .orthographicSize = 24, .pixels = testSize};
}
