#pragma once

#include "engine/view/input/InputEvent.h"

#include <map>
#include <optional>

namespace Input {

// A key or button within one frame.
struct Switch
{
    bool down = false;
    bool held = false;
    bool up = false;
    int presses = 0; // repeats included
};

// What Input.cpp answers from and InputFeed.cpp fills.
struct State
{
    std::vector<InputEvent> waiting;
    std::vector<Touch> touches;
    std::map<int32_t, Switch> keys;
    std::map<int32_t, Switch> buttons;
    Vec2f mouse;
    Vec2f scroll;
    Vec3f acceleration;
    std::string typed;
    std::optional<RectI> textEntry;

    std::optional<InputRecord> playing;
    size_t played = 0;
    bool recording = false;
    InputRecord recorded;
};
State& GetState();

}
