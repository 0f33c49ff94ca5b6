/*
 * Checks that a pooled object goes back when its last holder lets go, with holders on several
 * threads and with one that outlives the pool.
 */
#include "engine/base/Pool.h"

#include <gtest/gtest.h>
#include <thread>

TEST(Pool, ObjectsComeBackWithTheirLastHold)
{
    Pool<int> pool;
    auto first = pool.Take();
    *first = 7;
    const int* const object = first.Get();
    {
        const auto shared = first.Share();
        first.Return();
        EXPECT_FALSE(first);
        EXPECT_NE(pool.Take().Get(), object);
    }
    // Two objects are free by now, and the one that came back last is handed out first.
    EXPECT_EQ(pool.Take().Get(), object);

    const Log::Capture capture;
    // Put back twice, the object would be given to two holders at once, which the takes below rule
    // out.
    first.Return();
    EXPECT_EQ(capture.Count("twice"), 1u);
    const auto one = pool.Take();
    const auto other = pool.Take();
    EXPECT_NE(one.Get(), other.Get());
}

TEST(Pool, ServesManyThreadsAndMayEndFirst)
{
    auto pool = std::make_unique<Pool<int>>();
    {
        std::vector<std::jthread> users;
        for (int i = 0; i < 4; ++i)
            users.emplace_back([&] {
                for (int round = 0; round < 200; ++round)
                {
                    const auto held = pool->Take();
                    const auto shared = held.Share();
                    ++*held;
                }
            });
    }
    const auto late = pool->Take();
    pool.reset();
    // Objects keep their value in the pool, so one that was used before reads above 0.
    EXPECT_GT(*late, 0);
}
