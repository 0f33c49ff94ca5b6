/*
 * Checks whom a signal reaches when its handlers change during a raise or on other threads, how
 * long a subscription lasts, and which result is returned. A raise goes through the handlers that
 * were there when it began, but passes over those removed or muted before their turn.
 */
#include "engine/base/calls/Signal.h"

#include <gtest/gtest.h>
#include <thread>

TEST(Signal, RaisesOnASnapshot)
{
    Signal<char> signal;
    std::string heard;
    Connection late;
    Connection third;
    Connection muted;
    const Connection first = signal.Add([&](char c) {
        heard += c;
        late = signal.Add([&](char) { heard += "late "; });
        third.Disconnect();
        // In the first raise `heard` is "1", so the handler is muted. In the second it is ": 2",
        // three long, which lets it be heard again.
        muted.Mute(heard.size() == 1);
    });
    const Connection second = signal.Add([](char) { throw std::runtime_error("must not stop the others"); });
    third = signal.Add([&](char) { heard += "removed "; });
    muted = signal.Add([&](char) { heard += "muted "; });
    const Connection last = signal.Add([&](char) { heard += "last "; });

    signal.Raise('1');
    EXPECT_EQ(heard, "1last ");
    heard = ": ";
    signal.Raise('2');
    // The handler added in the first raise was replaced, and so removed, in the second.
    EXPECT_EQ(heard, ": 2muted last ");
}

TEST(Signal, SubscriptionsEndWithTheirConnection)
{
    Signal<> signal;
    int calls = 0;
    const auto count = [&] { ++calls; };
    {
        const Connection once = signal.Add(count);
        const Connection again = signal.Add(count);
        signal.Add(count).KeepForever();
        signal.Raise();
        EXPECT_EQ(calls, 3);
    }
    // The two connections ended with the block, so just the subscription kept forever adds to the
    // 3.
    signal.Raise();
    EXPECT_EQ(calls, 4);
}

TEST(Signal, TheLastResultCounts)
{
    ResultSignal<int, int> signal;
    // Without a handler the result is a default int.
    EXPECT_EQ(signal.Raise(5), 0);
    const Connection first = signal.Add([](int x) { return x + 1; });
    const Connection second = signal.Add([](int x) { return x + 2; });
    // The handlers give 6 and then 7, and the later one is returned.
    EXPECT_EQ(signal.Raise(5), 7);
}

TEST(Signal, ThreadsMaySubscribeWhileItIsRaised)
{
    Signal<> signal;
    std::atomic<int> calls = 0;
    {
        std::vector<std::jthread> subscribers;
        for (int i = 0; i < 3; ++i)
            subscribers.emplace_back([&] {
                for (int round = 0; round < 200; ++round)
                {
                    Connection connection = signal.Add([&] { ++calls; });
                    connection.Mute(round % 2 == 0);
                    signal.Raise();
                }
            });
        for (int i = 0; i < 200; ++i)
            signal.Raise();
    }
    // Each of the 3 threads is unmuted in its 100 odd rounds and then raises the signal itself,
    // which gives 300. Raises by other threads may add to that.
    EXPECT_GE(calls, 300);
    // Each connection ended with its round, so no handler is left.
    EXPECT_TRUE(signal.IsEmpty());
}
