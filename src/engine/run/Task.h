#pragma once

#include "engine/base/Lifetime.h"
#include "engine/run/TaskState.h"

#include <concepts>
#include <type_traits>
#include <utility>

template <class T>
class TaskPromise;

// Work that finishes later: a coroutine of the main thread, or something any thread completes (TaskSource).
// It runs at once up to its first unfinished co_await and goes on in the main thread's pass of posted work. A
// failure reaches the awaiter as its exception; who awaits nothing calls Detach, so that it is logged.
//
// A coroutine belongs to the first of its arguments, its object included, that is a Lifetime or has a public
// member `life`. When that ends while it waits, it never goes on and is destroyed at the end of the frame.
// What a lambda captures is gone by then: hand it over as arguments.
template <class T = void>
class [[nodiscard]] Task
{
public:
    using promise_type = TaskPromise<T>;

    explicit Task(std::shared_ptr<TaskResult<T>> state) : state(std::move(state)) {}

    bool IsDone() const { return state->IsDone(); }
    // None unless it is done and failed.
    std::exception_ptr Failure() const { return state->Failure(); }
    // Only when it is done: the value, or its failure thrown.
    T Result() const
    {
        if (!IsDone())
            throw std::logic_error("the task is not done");
        if (const auto failure = state->Failure())
            std::rethrow_exception(failure);
        if constexpr (std::is_copy_constructible_v<T>)
            return *state->value;
        else if constexpr (!std::is_void_v<T>)
            return std::move(*state->value);
    }
    void Detach() const { state->LogFailure(); }

    struct Awaiter;
    Awaiter operator co_await() const { return {*this}; }
    // To await its end alone: the outcome is left to others.
    struct EndAwaiter;
    EndAwaiter Ended() const { return {{*this}}; }

private:
    std::shared_ptr<TaskResult<T>> state;
};

template <class T>
struct Task<T>::Awaiter
{
    Task task;

    bool await_ready() const { return task.IsDone(); }
    template <class Promise>
    bool await_suspend(std::coroutine_handle<Promise> self) const
    {
        return self.promise().state->WaitFor(*task.state, self);
    }
    T await_resume() const { return task.Result(); }
};

template <class T>
struct Task<T>::EndAwaiter : Awaiter
{
    void await_resume() const {}
};

template <class T>
class TaskPromiseBase
{
public:
    template <class... Args>
    explicit TaskPromiseBase(const Args&... arguments)
    {
        (FindOwner(arguments), ...);
    }

    Task<T> get_return_object() const { return Task<T>(state); }
    std::suspend_never initial_suspend() const noexcept { return {}; }
    std::suspend_never final_suspend() const noexcept
    {
        state->Publish();
        return {};
    }
    void unhandled_exception() const
    {
        state->Claim();
        state->SetFailure(std::current_exception());
    }

    std::shared_ptr<TaskResult<T>> state = std::make_shared<TaskResult<T>>();

private:
    template <class Argument>
    void FindOwner(const Argument& argument)
    {
        if constexpr (std::same_as<Argument, Lifetime>)
            SetOwner(argument);
        else if constexpr (requires {
                               { argument.life } -> std::convertible_to<const Lifetime&>;
                           })
            SetOwner(argument.life);
    }
    void SetOwner(const Lifetime& life)
    {
        if (state->owner == Handle())
            state->owner = life.GetHandle();
    }
};

template <class T>
class TaskPromise : public TaskPromiseBase<T>
{
public:
    using TaskPromiseBase<T>::TaskPromiseBase;

    template <std::convertible_to<T> U>
    void return_value(U&& result) const
    {
        this->state->Claim();
        this->state->value.emplace(std::forward<U>(result));
    }
};

template <>
class TaskPromise<void> : public TaskPromiseBase<void>
{
public:
    using TaskPromiseBase<void>::TaskPromiseBase;

    void return_void() const { state->Claim(); }
};

// A task that a callback, a device or another thread completes: the first answer wins. Copies complete the
// same task; when the last one goes without an answer, the task fails.
template <class T = void>
class TaskSource
{
public:
    Task<T> GetTask() const { return Task<T>(hold->state); }

    template <class... Value>
    void Finish(Value&&... value) const
    {
        if (!hold->state->Claim())
            return;
        if constexpr (!std::is_void_v<T>)
            hold->state->value.emplace(std::forward<Value>(value)...);
        hold->state->Publish();
    }
    void Fail(std::exception_ptr error) const
    {
        if (!hold->state->Claim())
            return;
        hold->state->SetFailure(std::move(error));
        hold->state->Publish();
    }

private:
    struct Hold
    {
        std::shared_ptr<TaskResult<T>> state = std::make_shared<TaskResult<T>>();

        ~Hold()
        {
            if (!state->Claim())
                return;
            state->SetFailure(std::make_exception_ptr(std::runtime_error("the task was never answered")));
            state->Publish();
        }
    };
    std::shared_ptr<Hold> hold = std::make_shared<Hold>();
};
