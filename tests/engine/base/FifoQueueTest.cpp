/*
 * Checks that a queue filled by four threads loses nothing and keeps each thread's numbers in
 * order, whatever the order between threads.
 */
#include "engine/base/FifoQueue.h"

#include <gtest/gtest.h>
#include <memory>
#include <thread>
#include <vector>

TEST(FifoQueue, KeepsTheOrderOfEachProducer)
{
    FifoQueue<std::pair<int, std::unique_ptr<int>>> queue;
    {
        // The threads join at the end of this block, so all 800 items are queued before the first
        // Pop.
        std::vector<std::jthread> producers;
        for (int producer = 0; producer < 4; ++producer)
            producers.emplace_back([&queue, producer] {
                for (int i = 0; i < 200; ++i)
                    queue.Push({producer, std::make_unique<int>(i)});
            });
    }
    std::vector<int> next(4);
    for (int i = 0; i < 300; ++i)
    {
        const auto item = queue.Pop();
        EXPECT_EQ(*item->second, next[item->first]++);
    }
    for (const auto& [producer, number] : queue.PopAll())
        EXPECT_EQ(*number, next[producer]++);
    EXPECT_EQ(next, std::vector<int>(4, 200));
    EXPECT_FALSE(queue.Pop());
}
