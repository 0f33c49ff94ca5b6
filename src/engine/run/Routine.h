#pragma once

#include "engine/base/calls/Payload.h"

#include <coroutine>
#include <exception>
#include <functional>
#include <utility>

template <class T>
class Task;
class Wait;

// Work in steps, one a frame: a coroutine that says with `co_yield` what it waits for. Routines::Start runs
// it; who steps it by hand gets one yielded thing a step. Not restartable.
class [[nodiscard]] Routine
{
public:
    // Lasts until the next step; a failure of what was waited for is thrown there.
    struct Pause : std::suspend_always
    {
        const Wait& wait;
        void await_resume() const;
    };
    struct promise_type
    {
        const Wait* yielded = nullptr;
        std::exception_ptr failure;

        Routine get_return_object()
        {
            return Routine(std::coroutine_handle<promise_type>::from_promise(*this));
        }
        std::suspend_always initial_suspend() const noexcept { return {}; }
        std::suspend_always final_suspend() const noexcept { return {}; }
        // The yielded temporary lives in the coroutine until the next step.
        Pause yield_value(const Wait& wait)
        {
            yielded = &wait;
            return {{}, wait};
        }
        void return_void() const {}
        void unhandled_exception() { failure = std::current_exception(); }
    };

    Routine() = default;
    Routine(Routine&& other) noexcept : handle(std::exchange(other.handle, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept
    {
        std::swap(handle, other.handle);
        return *this;
    }
    ~Routine();

    // To the next yield; false when it has ended. A failure is thrown once and ends it.
    bool Step();
    const Wait& Current() const { return *handle.promise().yielded; }

private:
    explicit Routine(std::coroutine_handle<promise_type> handle) : handle(handle) {}

    std::coroutine_handle<promise_type> handle;
};

// What a routine waits for. A payload that it hands out takes one frame.
class Wait
{
public:
    static Wait Frame() { return Wait(Payload()); }
    static Wait Seconds(double scaled);
    static Wait RealSeconds(double seconds);
    // Asked once a frame.
    static Wait Until(std::function<bool()> condition);

    Wait(Payload item) : item(std::move(item)) {}
    // Its first step runs at once, and its end continues the parent in the same step.
    Wait(Routine nested) : nested(std::move(nested)), isRoutine(true) {}
    template <class T>
    Wait(Task<T> task)
        : condition([task] { return task.IsDone(); }), failure([task] { return task.Failure(); })
    {
    }

    const Payload& Item() const { return item; }

private:
    friend class Routine;
    friend class RoutineRun;

    Payload item;
    std::function<bool()> condition;
    std::function<std::exception_ptr()> failure; // of an awaited task
    mutable Routine nested;
    bool isRoutine = false;
};
