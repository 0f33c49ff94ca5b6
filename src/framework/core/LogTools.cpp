/*
 * Wraps log lines in colour tags and keeps one on/off switch per level. LoadSettings copies the
 * settings into the switches; until then just Level::Log counts as on. The Write functions don't
 * look at the switches, so a caller has to ask IsOn first, as Action does.
 */
#include "framework/core/LogTools.h"

#include "engine/base/text/Text.h"
#include "framework/core/SettingsAsset.h"

#include <array>
#include <atomic>

namespace Qel::LogTools {

namespace {

// Indexed by Level, so the order has to follow that enum, and its length sets the number of
// switches.
constexpr std::array<std::string_view, 7> colours = {"green",  "white", "teal",  "olive",
                                                     "orange", "red",   "purple"};

std::array<std::atomic<bool>, colours.size()> switches;

void Switch(Level level, bool on)
{
    switches[size_t(level)] = on;
}

}

LogSettings LoadSettings()
{
    const LogSettings settings = LoadSettingsAsset<LogSettings>();
    Switch(Level::Process, settings.process);
    Switch(Level::Data, settings.data);
    Switch(Level::Info, settings.info);
    Switch(Level::Action, settings.action);
    Switch(Level::Warn, settings.warn);
    Switch(Level::Error, settings.error);
    return settings;
}

bool IsOn(Level level)
{
    return level == Level::Log || switches[size_t(level)];
}

void Write(Level level, std::string_view text)
{
    ::Log::Info(Format(colours[size_t(level)], text));
}

// The colour goes round the pattern first, and its placeholders are filled in afterwards by
// FormatList.
void Write(Level level, std::string_view pattern, std::initializer_list<FormatArgument> arguments)
{
    ::Log::Info(FormatList(Format(colours[size_t(level)], pattern), arguments));
}

void Action(std::string_view event, std::string_view pattern, std::initializer_list<FormatArgument> arguments)
{
    if (IsOn(Level::Action))
        Write(Level::Action, ::Format("{0}: {1}", event, pattern), arguments);
}

std::string DataLine(std::string_view module, std::string_view key, std::string_view text)
{
    // Module net, key id and text 7 give [ NET ] id: 7.
    return ::Format("[ {0} ] {1}: {2}", Text::Upper(module), key, text);
}

std::string Format(std::string_view colour, std::string_view text)
{
    return ::Format("<color={0}>{1}</color>", colour, text);
}

std::string Format(std::string_view colour, std::string_view event, std::string_view text)
{
    return Format(colour, ::Format("{0}: {1}", event, text));
}

std::string Format(std::string_view colour, std::string_view module, std::string_view key,
                   std::string_view text)
{
    return Format(colour, DataLine(module, key, text));
}

}
