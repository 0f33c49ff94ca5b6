/*
 * Turns the words of the command line into a ProgramOptions by way of one table of flags. Read
 * looks each word up in the table and writes through the member pointer it finds there; Help
 * prints the same table, so the two cannot name different flags. A new option needs a field in the
 * struct and a row in the table. Read stops at the first word it cannot use and returns an error
 * text for the user.
 */
#include "ProgramOptions.h"

#include "engine/base/text/Format.h"
#include "engine/base/text/Text.h"

#include <algorithm>
#include <variant>
#include <vector>

namespace {

struct Flag
{
    std::string_view name;
    std::string_view value; // what follows it; empty for a switch
    std::string_view help;
    // The kind of member decides how Read goes on: a bool is switched on and takes no further
    // word, while a string or a number takes the next one.
    std::variant<bool ProgramOptions::*, std::string ProgramOptions::*,
                 std::optional<int64_t> ProgramOptions::*>
        member;
};

constexpr Flag flags[] = {
    {"--headless", "", "draw off screen, on a machine without any display", &ProgramOptions::headless},
    {"--log", "", "print the log, as --headless does, instead of writing game.log in the data folder",
     &ProgramOptions::log},
    {"--frames", "N", "end after N frames", &ProgramOptions::frames},
    {"--screenshot", "FILE", "write the last frame as PNG", &ProgramOptions::screenshot},
    {"--input", "FILE",
     "play these events in place of the player's: \"30 KeyDown Escape\" in frame 30; see InputEvent.h",
     &ProgramOptions::input},
    {"--seed", "N", "repeat a run exactly: fixed random numbers, 1/60 s from frame to frame",
     &ProgramOptions::seed},
    {"--data", "FOLDER", "keep what is stored there", &ProgramOptions::data},
    {"--scene", "NAME", "begin with this scene; Gallery shows the parts that pages are made of",
     &ProgramOptions::scene},
    {"--help", "", "show this list", &ProgramOptions::help},
    {"-h", "", "the same", &ProgramOptions::help},
};

}

// Each argument is looked up as a flag from the first on, so the program's own name must be left
// out. If a flag with a value is repeated, the last one counts.
Result<ProgramOptions> ProgramOptions::Read(std::span<const char* const> arguments)
{
    ProgramOptions options;
    for (size_t i = 0; i < arguments.size(); i++)
    {
        const std::string_view name = arguments[i];
        const auto flag = std::ranges::find(flags, name, &Flag::name);
        if (flag == std::end(flags))
        {
            std::vector<std::string_view> known;
            for (const Flag& one : flags)
                known.push_back(one.name);
            const std::string_view nearest = Text::Nearest(name, known);
            return Error{Format("There is no flag {0}{1}", name,
                                nearest.empty() ? "" : Format(": is it {0}?", nearest))};
        }
        if (const auto* on = std::get_if<bool ProgramOptions::*>(&flag->member))
        {
            options.*(*on) = true;
            continue;
        }
        // Moves on to the value, and fails if the flag was the last word. The next word is taken
        // as it is, even if it looks like a flag.
        if (++i == arguments.size())
            return Error{Format("{0} needs {1}", name, flag->value)};
        if (const auto* text = std::get_if<std::string ProgramOptions::*>(&flag->member))
        {
            options.*(*text) = arguments[i];
            continue;
        }
        const auto number = Text::ParseInt(arguments[i]);
        // Accepts 0 to INT32_MAX, so "--frames -1" is refused.
        if (!number || *number < 0 || *number > INT32_MAX)
            return Error{Format("{0} needs a whole number, not \"{1}\"", name, arguments[i])};
        // Only the number is left here, as the other two kinds have continued above.
        options.*std::get<std::optional<int64_t> ProgramOptions::*>(flag->member) = *number;
    }
    return options;
}

std::string ProgramOptions::Help()
{
    std::string text;
    for (const Flag& flag : flags)
    {
        std::string start = "  " + std::string(flag.name) + " " + std::string(flag.value);
        // Pads to 22 columns so that the help texts line up; a longer start still gets one space
        // after it.
        start.resize(std::max<size_t>(start.size() + 1, 22), ' ');
        text += start + std::string(flag.help) + "\n";
    }
    return text;
}
