/*
 * Remembers which writes failed and what the player has yet to read. Run performs a write and
 * hands the outcome to Note, which keeps a failure with a way to repeat it or clears it on
 * success. TryAgain repeats the kept ones, and they come back through Note. One mutex guards both
 * collections; it is released before a write is repeated or a change is posted to the main thread.
 */
#include "framework/core/stores/Saving.h"

#include "engine/base/Log.h"
#include "engine/run/MainThread.h"

#include <deque>
#include <map>
#include <mutex>

namespace Qel::Saving {

namespace {

struct Failure
{
    std::function<void()> again;
    std::string reason;
};

struct State
{
    std::mutex mutex;
    std::map<std::string, Failure> failures;
    std::deque<Notice> notices;
};

State& GetState()
{
    static auto& state = *new State;
    return state;
}

void TellChange()
{
    MainThread::Post([] { Changed().Raise(); });
}

}

void Run(const std::string& name, Write write)
{
    const Result<void> written = write();
    // The repeat calls Run again, so a write that fails once more is stored anew with its own next
    // attempt.
    Note(name, written, [name, write = std::move(write)] { Run(name, write); });
}

void Note(const std::string& name, const Result<void>& written, std::function<void()> again)
{
    const std::string reason = written ? "" : written.ErrorText();
    State& state = GetState();
    {
        std::lock_guard lock(state.mutex);
        const auto known = state.failures.find(name);
        // A copy, since the entry is erased or overwritten just below.
        const std::string before = known == state.failures.end() ? "" : known->second.reason;
        if (written)
            state.failures.erase(name);
        else
            state.failures[name] = {std::move(again), reason};
        // The same reason twice in a row is neither logged nor told again, and a success with no
        // earlier failure ends here too.
        if (reason == before)
            return;
    }
    if (!written)
        Log::Error("Not saved: {0}", reason);
    TellChange();
}

void TryAgain()
{
    State& state = GetState();
    std::unique_lock lock(state.mutex);
    // Works on a copy without the lock: each repeat may reach Note, which takes the same mutex and
    // changes the map.
    const auto failures = state.failures;
    lock.unlock();
    for (const auto& [name, failure] : failures)
        failure.again();
}

std::string Problem()
{
    State& state = GetState();
    std::lock_guard lock(state.mutex);
    // The first by name, not the oldest failure.
    return state.failures.empty() ? "" : state.failures.begin()->second.reason;
}

void Tell(Notice notice)
{
    // Logged first, because the notice is moved away below.
    Log::Error("{0}: {1}", notice.text, notice.file);
    State& state = GetState();
    {
        std::lock_guard lock(state.mutex);
        state.notices.push_back(std::move(notice));
    }
    TellChange();
}

std::optional<Notice> Unread()
{
    State& state = GetState();
    std::lock_guard lock(state.mutex);
    // Only looks at the front; the notice stays until HaveRead removes it.
    return state.notices.empty() ? std::nullopt : std::optional(state.notices.front());
}

void HaveRead()
{
    State& state = GetState();
    std::lock_guard lock(state.mutex);
    if (!state.notices.empty())
        state.notices.pop_front();
}

Signal<>& Changed()
{
    static auto& changed = *new Signal<>;
    return changed;
}

}
