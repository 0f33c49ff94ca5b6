#pragma once

#include "engine/base/Result.h"
#include "engine/view/input/Input.h"

#include <string>
#include <vector>

// One thing that a device reported.
struct InputEvent
{
    enum class Kind
    {
        TouchDown,
        TouchMove,
        TouchUp,
        TouchCancel,
        MouseMove,
        ButtonDown,
        ButtonUp,
        Scroll,
        KeyDown,
        KeyRepeat,
        KeyUp,
        Text,
        Acceleration,
        ReleaseAll
    };

    Kind kind = Kind::MouseMove;
    // The touch, button or key.
    int32_t code = 0;
    Vec3f place;
    std::string text;
};
std::span<const EnumName> NamesOf(InputEvent::Kind);

// A run's input as text, one event a line with its frame: "12 TouchDown 0 640 360", "30 KeyDown Escape",
// "31 Text abc". Lines that begin with "#" are notes.
struct InputRecord
{
    struct Entry
    {
        int64_t frame = 0;
        InputEvent event;
    };
    std::vector<Entry> entries;

    static Result<InputRecord> Read(std::string_view text, std::string_view source);
    std::string Write() const;
};

namespace Input {

// Takes the place of the device: its events come in their frames, those of the device are dropped.
void Play(InputRecord record);
// Keeps what is fed from now on; Recorded hands it out.
void StartRecording();
InputRecord Recorded();

}
