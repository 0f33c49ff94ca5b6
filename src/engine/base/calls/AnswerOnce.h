#pragma once

#include "engine/base/Log.h"

#include <atomic>
#include <functional>
#include <memory>
#include <tuple>
#include <utility>

// A callback that reaches its receiver exactly once, whoever holds copies of it and on whatever thread: the
// first answer wins, and when the last copy goes unanswered the receiver gets the default.
template <class... Args>
class AnswerOnce
{
public:
    explicit AnswerOnce(std::function<void(Args...)> receiver, Args... defaults)
        : state(std::make_shared<State>(std::move(receiver), std::move(defaults)...))
    {
    }

    // Whether this was the first answer.
    bool operator()(Args... answer) const { return state->Answer(std::move(answer)...); }

    // After this time the receiver gets the default.
    void Limit(double seconds) const;

private:
    struct State
    {
        explicit State(std::function<void(Args...)> receiver, Args... defaults)
            : receiver(std::move(receiver)), defaults(std::move(defaults)...)
        {
        }
        ~State() { AnswerDefault(); }

        bool Answer(Args... answer)
        {
            if (isAnswered.exchange(true))
                return false;
            // Moved out, so that what the receiver holds goes with the answer.
            RunGuarded("answer", std::exchange(receiver, nullptr), std::move(answer)...);
            return true;
        }
        void AnswerDefault()
        {
            std::apply([this](const Args&... answer) { Answer(answer...); }, defaults);
        }

        std::atomic<bool> isAnswered = false;
        std::function<void(Args...)> receiver;
        std::tuple<Args...> defaults;
    };

    std::shared_ptr<State> state;
};

// Who calls back after some seconds; the tasks of the layer fill it in at the start.
namespace TimeLimits {

using Timer = void (*)(double seconds, std::function<void()> expired);
void SetTimer(Timer timer);
void Start(double seconds, std::function<void()> expired);

}

template <class... Args>
void AnswerOnce<Args...>::Limit(double seconds) const
{
    TimeLimits::Start(seconds, [weak = std::weak_ptr(state)] {
        if (const auto waiting = weak.lock())
            waiting->AnswerDefault();
    });
}
