#pragma once

#include <functional>
#include <stop_token>
#include <thread>

// A thread of its own for one long-running piece of work, which looks at its Stop now and then. The
// destructor asks it to stop and waits for it, unless it is called by the thread itself.
class BackgroundThread
{
public:
    class Stop
    {
    public:
        bool IsAsked() const { return token.stop_requested(); }
        // Ends at once when the thread is to stop; false then.
        bool Sleep(int milliseconds) const;

    private:
        friend class BackgroundThread;
        explicit Stop(std::stop_token token) : token(std::move(token)) {}

        std::stop_token token;
    };

    // A failure is logged and ends the thread.
    explicit BackgroundThread(std::function<void(const Stop&)> work);
    ~BackgroundThread();

private:
    std::jthread thread;
};
