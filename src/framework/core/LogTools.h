#pragma once

#include "engine/base/text/Format.h"
#include "framework/core/LogSettings.h"

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>

// The program's own log levels, each with a colour and a switch. All are written to the engine log as
// information. Any thread.
//
// A text alone is written as it stands; with arguments it is a template of Format. Pass payloads as
// arguments: they are formatted only when the level is on, and without their tokens.
namespace Qel::LogTools {

enum class Level : uint8_t
{
    Process,
    Data,
    Info,
    Action,
    Warn,
    Error,
    Log // always on
};

// Applies the switches of the packaged settings. The start-up calls it once the packaged resources are
// open; until then only Log writes.
LogSettings LoadSettings();
bool IsOn(Level level);

void Write(Level level, std::string_view text);
void Write(Level level, std::string_view pattern, std::initializer_list<FormatArgument> arguments);

template <class... Args>
void WriteIfOn(Level level, std::string_view text, const Args&... arguments)
{
    if (!IsOn(level))
        return;
    if constexpr (sizeof...(Args) == 0)
        Write(level, text);
    else
        Write(level, text, {FormatArgument(arguments)...});
}

template <class... Args>
void Process(std::string_view text, const Args&... arguments)
{
    WriteIfOn(Level::Process, text, arguments...);
}
template <class... Args>
void Info(std::string_view text, const Args&... arguments)
{
    WriteIfOn(Level::Info, text, arguments...);
}
template <class... Args>
void Action(std::string_view text, const Args&... arguments)
{
    WriteIfOn(Level::Action, text, arguments...);
}
template <class... Args>
void Warn(std::string_view text, const Args&... arguments)
{
    WriteIfOn(Level::Warn, text, arguments...);
}
template <class... Args>
void Error(std::string_view text, const Args&... arguments)
{
    WriteIfOn(Level::Error, text, arguments...);
}
// Ordinary work that the log must hold among the errors, word for word.
template <class... Args>
void NotAnError(std::string_view text, const Args&... arguments)
{
    Error(text, arguments...);
}
template <class... Args>
void Log(std::string_view text, const Args&... arguments)
{
    WriteIfOn(Level::Log, text, arguments...);
}

// "event: text", with the arguments in braces.
void Action(std::string_view event, std::string_view pattern,
            std::initializer_list<FormatArgument> arguments);

// The traffic line "[ MODULE ] key: text".
std::string DataLine(std::string_view module, std::string_view key, std::string_view text);
template <class... Args>
void Data(std::string_view module, const FormatArgument& key, std::string_view text, const Args&... arguments)
{
    if (IsOn(Level::Data))
        WriteIfOn(Level::Data, DataLine(module, key.Text(), text), arguments...);
}

// The coloured text alone.
std::string Format(std::string_view colour, std::string_view text);
std::string Format(std::string_view colour, std::string_view event, std::string_view text);
std::string Format(std::string_view colour, std::string_view module, std::string_view key,
                   std::string_view text);

}
