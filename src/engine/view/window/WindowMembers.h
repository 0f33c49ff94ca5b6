#pragma once

#include "engine/view/window/Screen.h"
#include "engine/view/window/Window.h"

#include <SDL.h>

#include <array>
#include <optional>
#include <vector>

// Window.cpp opens the window and shows frames, WindowEvents.cpp reads its events: they alone know SDL's
// video.
struct Window::Members
{
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    std::unique_ptr<::Painter> painter;
    bool isClosed = false;
    bool isEndWanted = false;
    bool visible = false;
    bool entersText = false;
    bool hidesText = false;
    // Of the picture, as the screen last knew it.
    Vec2i size;
    // What the window manager draws round the window: top, left, bottom and right. It tells so some frames
    // after the window has opened.
    std::optional<std::array<int, 4>> border;
    bool full = false;
    // Finger k of the program is the device's fingers[k - 1]; 0 marks a free place.
    std::vector<SDL_FingerID> fingers;
    // Times of this frame and the last.
    double begun = 0;
    double lastShown = 0;

    ~Members()
    {
        painter.reset();
        if (context)
            SDL_GL_DeleteContext(context);
        if (window)
            SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }

    Vec3f PixelOf(float x, float y, Vec2i of) const
    {
        const Vec2i picture = Screen::Size();
        return {x * float(picture.x) / float(of.x), float(picture.y) - y * float(picture.y) / float(of.y), 0};
    }
    Vec3f PixelOf(int x, int y) const
    {
        Vec2i points;
        SDL_GetWindowSize(window, &points.x, &points.y);
        return PixelOf(float(x), float(y), points);
    }
    int FingerOf(SDL_FingerID id, bool isNew);

    Result<void> Open(const std::string& title, Vec2i wanted);
    void TellScreen();
    void KeepPace(int framesPerSecond);

    void Read(const SDL_Event& event);
    void ReadFinger(const SDL_TouchFingerEvent& event);
    void ReadWindow(const SDL_WindowEvent& event);
    void FollowScreen();
    bool HasNewBorder();
    void KeepOnDisplay();
    void FollowTextEntry();
};
