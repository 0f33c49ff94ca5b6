/*
 * Checks that the function behind an AnswerOnce is called once: with the first answer, or with the
 * default when it is dropped unanswered or its time limit runs out.
 */
#include "engine/base/calls/AnswerOnce.h"

#include <gtest/gtest.h>
#include <thread>
#include <vector>

namespace {

// Expired limits are kept here and called by hand, so that no test has to wait.
std::vector<std::function<void()>> timers;

}

TEST(AnswerOnce, TheFirstAnswerWinsOnAnyThread)
{
    std::atomic<int> answers = 0;
    std::atomic<int> wins = 0;
    {
        const AnswerOnce<int> answer([&](int) { ++answers; }, -1);
        std::vector<std::jthread> threads;
        for (int i = 0; i < 4; ++i)
            threads.emplace_back([answer, &wins, i] { wins += answer(i); });
    }
    EXPECT_EQ(answers, 1);
    EXPECT_EQ(wins, 1);
}

TEST(AnswerOnce, UnansweredGivesTheDefault)
{
    std::vector<std::string> heard;
    const auto hear = [&](std::string text) { heard.push_back(std::move(text)); };
    {
        const AnswerOnce<std::string> forgotten(hear, "forgotten");
    }
    TimeLimits::SetTimer([](double, std::function<void()> expired) { timers.push_back(std::move(expired)); });
    const AnswerOnce<std::string> slow(hear, "too late");
    slow.Limit(5);
    {
        const AnswerOnce<std::string> quick(hear, "unused");
        quick.Limit(5);
        quick("quick");
    }
    // This also runs the limit of quick, which is answered and gone by now and must add nothing.
    for (const auto& expired : timers)
        expired();
    TimeLimits::SetTimer(nullptr);
    EXPECT_FALSE(slow("after the limit"));
    EXPECT_EQ(heard, (std::vector<std::string>{"forgotten", "quick", "too late"}));
}
