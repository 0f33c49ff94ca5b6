#include "tests/engine/view/TestWindow.h"

#include <SDL2/SDL.h>

#include <csignal>
#include <gtest/gtest.h>

TEST(Window, APlayerClosesItAndASignalEndsTheProgram)
{
    Window& window = TestWindow();
    SDL_Event event = {};
    event.type = SDL_WINDOWEVENT;
    event.window.event = SDL_WINDOWEVENT_CLOSE;
    SDL_PushEvent(&event);
    window.Update();
    EXPECT_TRUE(window.IsClosed() && !window.IsEndWanted());

    std::raise(SIGTERM);
    window.Update();
    EXPECT_TRUE(!window.IsClosed() && window.IsEndWanted());
}
