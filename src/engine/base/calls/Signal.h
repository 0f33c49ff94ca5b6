#pragma once

#include "engine/base/Log.h"

#include <atomic>
#include <functional>
#include <memory>
#include <mutex>
#include <utility>
#include <vector>

// Ends a subscription in its destructor.
class [[nodiscard]] Connection
{
public:
    // What a signal keeps of one handler.
    struct Link
    {
        std::atomic<bool> connected = true;
        std::atomic<bool> muted = false;
        virtual ~Link() = default;
    };

    Connection() = default;
    explicit Connection(std::shared_ptr<Link> link) : link(std::move(link)) {}
    Connection(Connection&& other) noexcept = default;
    Connection& operator=(Connection&& other) noexcept
    {
        if (this != &other)
        {
            Disconnect();
            link = std::move(other.link);
        }
        return *this;
    }
    ~Connection() { Disconnect(); }

    void Disconnect()
    {
        if (link)
            link->connected = false;
        link.reset();
    }
    // The handler stays for the signal's whole life.
    void KeepForever() { link.reset(); }
    // Takes effect at once, also while the signal is being raised.
    void Mute(bool muted)
    {
        if (link)
            link->muted = muted;
    }

private:
    std::shared_ptr<Link> link;
};

// Handlers of one result type in order of subscription; any thread may add and remove. A raise runs on a
// snapshot: a handler added meanwhile waits for the next raise, a removed one is no longer called.
template <class R, class... Args>
class HandlerList
{
public:
    using Handler = std::function<R(Args...)>;

    Connection Add(Handler handler)
    {
        auto entry = std::make_shared<Entry>();
        entry->handler = std::move(handler);
        std::lock_guard lock(mutex);
        auto next = std::make_shared<Entries>();
        if (entries)
            for (const auto& known : *entries)
                if (known->connected)
                    next->push_back(known);
        next->push_back(entry);
        entries = std::move(next);
        return Connection(std::move(entry));
    }

    bool IsEmpty() const
    {
        const auto snapshot = Snapshot();
        if (snapshot)
            for (const auto& entry : *snapshot)
                if (entry->connected)
                    return false;
        return true;
    }

protected:
    struct Entry : Connection::Link
    {
        Handler handler;
    };
    using Entries = std::vector<std::shared_ptr<Entry>>;

    std::shared_ptr<const Entries> Snapshot() const
    {
        std::lock_guard lock(mutex);
        return entries;
    }

private:
    mutable std::mutex mutex;
    std::shared_ptr<const Entries> entries;
};

// Each handler runs in its own guard: a failing one is logged and the others are still called.
template <class... Args>
class Signal : public HandlerList<void, Args...>
{
public:
    void Raise(Args... arguments) const
    {
        const auto snapshot = this->Snapshot();
        if (!snapshot)
            return;
        for (const auto& entry : *snapshot)
            if (entry->connected && !entry->muted)
                RunGuarded("signal", entry->handler, arguments...);
    }
};

// A signal whose last handler's result counts; without handlers the default.
template <class R, class... Args>
class ResultSignal : public HandlerList<R, Args...>
{
public:
    R Raise(Args... arguments) const
    {
        R result{};
        if (const auto snapshot = this->Snapshot())
            for (const auto& entry : *snapshot)
                if (entry->connected && !entry->muted)
                    RunGuarded("signal", [&] { result = entry->handler(arguments...); });
        return result;
    }
};
