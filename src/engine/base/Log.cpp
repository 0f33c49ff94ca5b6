/*
 * Turns log calls from whatever thread into lines on standard error and in the sinks. Write builds
 * a Line and Deliver hands it on, holding the one mutex of the shared Output for the whole round.
 * That mutex also guards the sink list, the console switch and the lines that a Capture collects,
 * so a sink must not call AddSink, SetConsole or a Capture: its own thread holds the lock already.
 */
#include "engine/base/Log.h"

#include "engine/base/Clock.h"
#include "engine/base/text/DatePattern.h"
#include "engine/base/text/Text.h"
#include "engine/base/text/TypeName.h"

#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <cxxabi.h>
#include <fcntl.h>
#include <filesystem>
#include <mutex>
#include <typeinfo>
#include <unistd.h>

namespace {

struct Output
{
    std::mutex mutex;
    std::vector<std::shared_ptr<Log::Sink>> sinks;
    bool hasConsole = true;
};

// Never destroyed: the last lines are written while the process ends.
Output& GetOutput()
{
    static Output& output = *new Output;
    return output;
}

std::string PlainLine(const Log::Line& line)
{
    std::string text;
    if (line.severity != Log::Severity::Info)
        text.append(NameOf(line.severity)).append(": ");
    text.append(Log::WithoutColours(line.text)).append("\n");
    if (!line.stack.empty())
        text.append(line.stack).append("\n");
    // Others have a say in it, and terminals obey control characters.
    std::u32string points = Text::Points(text);
    // This runs after the parts are joined, so the stack is filtered too. Newline and tab stay;
    // escape (0x1b), carriage return and the range 0x7f to 0x9f go.
    std::erase_if(points, [](char32_t point) {
        return point < ' ' ? point != '\n' && point != '\t' : point >= 0x7f && point < 0xa0;
    });
    return Text::FromPoints(points);
}

// One call a line, unbuffered: nothing is lost when the process ends at once.
void WriteTo(int file, std::string_view bytes)
{
    while (!bytes.empty())
    {
        const ssize_t count = write(file, bytes.data(), bytes.size());
        // A write may take only part of the bytes, so the rest goes round again. An interrupted
        // call is repeated; other errors drop the rest silently.
        if (count > 0)
            bytes.remove_prefix(static_cast<size_t>(count));
        else if (errno != EINTR)
            return;
    }
}

// The newest lines are kept: they say why a run went wrong.
void KeepSmall(int file)
{
    constexpr off_t most = 4 << 20;
    const off_t size = lseek(file, 0, SEEK_END);
    if (size <= most)
        return;
    // The newest 2 MiB are read before the file is emptied, so a failed read leaves it whole. The
    // first, probably partial line is cut; without a newline, npos + 1 wraps to 0 and the whole
    // block stays.
    std::string newer(most / 2, '\0');
    if (pread(file, newer.data(), newer.size(), size - most / 2) == most / 2 && ftruncate(file, 0) == 0)
        WriteTo(file, std::string_view(newer).substr(newer.find('\n') + 1));
}

void Deliver(const Log::Line& line)
{
    Output& output = GetOutput();
    std::lock_guard lock(output.mutex);
    if (output.hasConsole)
        WriteTo(STDERR_FILENO, PlainLine(line));
    for (const auto& sink : output.sinks)
    {
        // Caught for each sink, so that one failure doesn't keep the line from the sinks after it.
        try
        {
            (*sink)(line);
        }
        catch (...)
        {
            WriteTo(STDERR_FILENO, "A log sink failed\n");
        }
    }
}

std::shared_ptr<Log::Sink> Attach(Log::Sink sink)
{
    // A std::function can't be compared with another, so this shared pointer is what Capture later
    // finds its sink by.
    auto attached = std::make_shared<Log::Sink>(std::move(sink));
    Output& output = GetOutput();
    std::lock_guard lock(output.mutex);
    output.sinks.push_back(attached);
    return attached;
}

std::string CurrentExceptionType()
{
    // Null when no exception is being handled, so call this inside a catch block. It gives the
    // thrown type even where the catch names a base class.
    const std::type_info* type = abi::__cxa_current_exception_type();
    return type ? TypeName(*type) : "unknown exception";
}

}

namespace Log {

std::span<const EnumName> NamesOf(Severity)
{
    static constexpr EnumName names[] = {
        {0, "Info"}, {1, "Warning"}, {2, "Error"}, {3, "Exception"}, {4, "Assert"}};
    return names;
}

void Write(Severity severity, std::string text, std::string stack)
{
    // A sink that writes to the log would wait for its own lock: its line goes to the console only.
    static thread_local bool isWriting = false;
    // The old value is put back at the end: a nested call restores true, the outermost one false.
    const bool isNested = std::exchange(isWriting, true);
    try
    {
        const Line line{severity, std::move(text), std::move(stack)};
        if (isNested)
            WriteTo(STDERR_FILENO, PlainLine(line));
        else
            Deliver(line);
    }
    catch (...)
    {
        WriteTo(STDERR_FILENO, "A log line was lost\n");
    }
    isWriting = isNested;
}

void CaughtException(std::string_view where)
{
    Exception(std::current_exception(), where);
}

void Exception(std::exception_ptr error, std::string_view where)
{
    if (!error)
        return;
    try
    {
        // Rethrowing makes a stored exception the current one, which CurrentExceptionType depends
        // on.
        std::rethrow_exception(error);
    }
    catch (const std::exception& known)
    {
        Write(Severity::Exception, Format("{0}: {1}: {2}", where, CurrentExceptionType(), known.what()));
    }
    catch (...)
    {
        Write(Severity::Exception, Format("{0}: {1}", where, CurrentExceptionType()));
    }
}

void AddSink(Sink sink)
{
    Attach(std::move(sink));
}

void AddFileSink(const std::string& path)
{
    std::error_code ignored; // The failure shows when it is opened.
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), ignored);
    // Moved away before the open below, whose O_TRUNC would wipe the last run's lines.
    std::filesystem::rename(path, path + ".old", ignored);
    // KeepSmall needs read access for pread, and O_APPEND so that writing starts at 0 again once
    // it has truncated the file.
    const int file = open(path.c_str(), O_RDWR | O_CREAT | O_TRUNC | O_APPEND | O_CLOEXEC, 0644);
    if (file < 0)
    {
        Error("The log file {0} can't be written", path);
        return;
    }
    AddSink([file](const Line& line) {
        WriteTo(file, DatePattern::Write(Clock::UnixSeconds()) + " " + PlainLine(line));
        KeepSmall(file);
    });
}

void SetConsole(bool on)
{
    Output& output = GetOutput();
    std::lock_guard lock(output.mutex);
    output.hasConsole = on;
}

std::string WithoutColours(std::string_view text)
{
    std::string plain;
    while (!text.empty())
    {
        const size_t open = text.find('<');
        plain += text.substr(0, open);
        if (open == text.npos)
            break;
        text.remove_prefix(open);
        // Counted from the '<', which is now at 0. A '<' that opens no complete colour tag is kept
        // and the search goes on behind it: "1 < 2 <color=#f00>b</color>" becomes "1 < 2 b".
        const size_t close = text.find('>');
        if (text.starts_with("</color>") || (text.starts_with("<color=") && close != text.npos))
            text.remove_prefix(close + 1);
        else
        {
            plain += '<';
            text.remove_prefix(1);
        }
    }
    return plain;
}

struct Capture::State
{
    std::vector<Line> lines;
    std::shared_ptr<Sink> sink;
};

Capture::Capture() : state(std::make_unique<State>())
{
    // The sink holds a plain pointer into State, which stays put on the heap until the destructor
    // has removed the sink under the lock.
    state->sink = Attach([lines = &state->lines](const Line& line) { lines->push_back(line); });
}

Capture::~Capture()
{
    Output& output = GetOutput();
    std::lock_guard lock(output.mutex);
    std::erase(output.sinks, state->sink);
}

std::vector<Line> Capture::Lines() const
{
    std::lock_guard lock(GetOutput().mutex);
    return state->lines;
}

size_t Capture::Count(std::string_view text) const
{
    // The sink fills the lines under this same mutex. An empty text is found in each line, so it
    // counts them all.
    std::lock_guard lock(GetOutput().mutex);
    return static_cast<size_t>(std::ranges::count_if(
        state->lines, [&](const Line& line) { return line.text.find(text) != text.npos; }));
}

}
