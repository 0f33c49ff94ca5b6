#pragma once

#include "engine/base/text/Format.h"

#include <exception>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// The engine log. Any thread may write; writing never throws and never waits for a listener.
// A text may hold <color=#...>...</color>: the console overlay draws it, files get it stripped.
namespace Log {

enum class Severity
{
    Info,
    Warning,
    Error,
    Exception,
    Assert
};
std::span<const EnumName> NamesOf(Severity);

struct Line
{
    Severity severity = Severity::Info;
    std::string text;
    std::string stack;
};

void Write(Severity severity, std::string text, std::string stack = {});

// A text alone is written as it stands; with arguments it is a template of Format.
inline void Info(std::string_view text)
{
    Write(Severity::Info, std::string(text));
}
inline void Warning(std::string_view text)
{
    Write(Severity::Warning, std::string(text));
}
inline void Error(std::string_view text)
{
    Write(Severity::Error, std::string(text));
}
// Ordinary work that the log must hold among the errors, word for word.
inline void NotAnError(std::string_view text)
{
    Error(text);
}

template <class First, class... Rest>
void Info(std::string_view pattern, const First& first, const Rest&... rest)
{
    Write(Severity::Info, Format(pattern, first, rest...));
}
template <class First, class... Rest>
void Warning(std::string_view pattern, const First& first, const Rest&... rest)
{
    Write(Severity::Warning, Format(pattern, first, rest...));
}
template <class First, class... Rest>
void Error(std::string_view pattern, const First& first, const Rest&... rest)
{
    Write(Severity::Error, Format(pattern, first, rest...));
}
template <class First, class... Rest>
void NotAnError(std::string_view pattern, const First& first, const Rest&... rest)
{
    Error(pattern, first, rest...);
}

// Logs the current exception, or a given one, with its type and message. Call it inside a catch block.
void CaughtException(std::string_view where);
void Exception(std::exception_ptr error, std::string_view where);

using Sink = std::function<void(const Line&)>;
// A sink is called on the writing thread, one line at a time, and must be quick. What it writes to the log
// itself reaches the console only.
void AddSink(Sink sink);
// Starts a new file, in which each line has its UTC time. The last run's file is kept with ".old" behind its
// name. A file that passes 4 MB drops its older half.
void AddFileSink(const std::string& path);
// Standard error, on at the start.
void SetConsole(bool on);
std::string WithoutColours(std::string_view text);

// Collects the lines that are written while it exists, for tests.
class Capture
{
public:
    Capture();
    ~Capture();
    Capture(const Capture&) = delete;
    Capture& operator=(const Capture&) = delete;

    std::vector<Line> Lines() const;
    // The number of lines that contain the text.
    size_t Count(std::string_view text) const;

private:
    struct State;
    std::unique_ptr<State> state;
};

}

// Wraps each callback that the layer calls: an exception is logged and the caller continues.
// Returns whether the callback ran to its end.
template <class Callback, class... Args>
bool RunGuarded(std::string_view where, Callback&& callback, Args&&... arguments) noexcept
{
    try
    {
        std::forward<Callback>(callback)(std::forward<Args>(arguments)...);
        return true;
    }
    catch (...)
    {
        Log::CaughtException(where);
        return false;
    }
}
