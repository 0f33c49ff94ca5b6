/*
 * SDL events and a signal are fed to the one test window, and its state is read after each Update.
 * Events are only queued when pushed, so nothing changes until Update takes them in.
 */
#include "tests/engine/view/TestWindow.h"

#include "engine/view/input/Input.h"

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

    // A handler must be in place by now, or the signal would end the test program. std::raise
    // returns only after the handler has run, so the next Update can see it.
    std::raise(SIGTERM);
    window.Update();
    // The earlier wish to close lasted for one Update only.
    EXPECT_TRUE(!window.IsClosed() && window.IsEndWanted());
}

TEST(Window, ShortcutsWorkUnderEveryLayout)
{
    Window& window = TestWindow();
    struct Case
    {
        SDL_Keycode letter;
        SDL_Scancode place;
        char key;
    };
    // A letter outside ASCII is replaced by the one at its place on a US keyboard, while an ASCII
    // letter counts as typed: on Dvorak the V key gives '.', not 'v'.
    for (const auto& [letter, place, key] : {Case{U'м', SDL_SCANCODE_V, 'v'}, // Russian
                                             Case{U'ψ', SDL_SCANCODE_C, 'c'}, // Greek
                                             Case{'a', SDL_SCANCODE_Q, 'a'},  // French
                                             Case{'.', SDL_SCANCODE_V, '.'}}) // Dvorak
    {
        SDL_Event event = {};
        event.type = SDL_KEYDOWN;
        event.key.keysym.sym = letter;
        event.key.keysym.scancode = place;
        event.key.keysym.mod = KMOD_LCTRL;
        SDL_PushEvent(&event);
        SDL_Event text = {};
        text.type = SDL_TEXTINPUT;
        text.text.text[0] = '!';
        SDL_PushEvent(&text);
        window.Update();
        EXPECT_TRUE(Input::IsKeyDown(Key(key))) << key;
        // Latin shortcuts give no text: this one comes from an input method.
        EXPECT_EQ(Input::TypedText(), letter < 128 ? "!" : "") << key;
        // No key is ever released here, so without this the keys would stay down into the next
        // round.
        Input::Reset();
    }
}
