/*
 * Plays short scripts of single-digit keys against both caches and compares what they report as
 * removed, in order. Removed also keeps the last value added under each key, to check every hit.
 */
#include "framework/core/stores/LFUCache.h"
#include "framework/core/stores/LRUCache.h"

#include "engine/base/text/Format.h"

#include <gtest/gtest.h>

using namespace Qel::Cache;

namespace {

// "+1" adds the key 1, "1" gets it, "?1" asks whether it is there. Answers what was removed.
template <class C>
std::string Removed(int32_t capacity, std::string_view steps)
{
    std::string removed;
    C cache(capacity, [&](int key, const std::string& value) { removed += Format("{0}{1}", key, value); });
    std::map<int, std::string> added;
    int count = 0;
    for (size_t i = 0; i < steps.size(); i++)
    {
        std::string value = "old";
        if (steps[i] == '+')
        {
            const int key = steps[++i] - '0';
            // Values are letters in the order of adding, so "2b" means that key 2 left with the
            // second value.
            cache.Add(key, added[key] = std::string(1, char('a' + count++)));
        }
        else if (steps[i] == '?')
            cache.Contains(steps[++i] - '0');
        else
        {
            const bool isHit = cache.Get(steps[i] - '0', value);
            // A miss must overwrite "old" with an empty value.
            EXPECT_EQ(value, isHit ? added[steps[i] - '0'] : "");
        }
    }
    return removed;
}

using LFU = LFUCache<int, std::string>;
using LRU = LRUCache<int, std::string>;

}

TEST(Cache, DropsTheLeastUsed)
{
    EXPECT_EQ(Removed<LFU>(2, "+1+21+3"), "2b");
    EXPECT_EQ(Removed<LFU>(2, "+1+2+3"), "1a");
    EXPECT_EQ(Removed<LFU>(2, "+1+212+3"), "1a"); // 1 reached two uses first
    EXPECT_EQ(Removed<LFU>(2, "+1+2?1+3"), "1a");
    EXPECT_EQ(Removed<LFU>(2, "+1+2+1+3"), "2b"); // a new value is a use, and removes nothing
    // Before 4 comes, the keys 1, 2 and 3 have 4, 3 and 2 uses, so 3 goes. Then 4, with its single
    // use, makes room for 5.
    EXPECT_EQ(Removed<LFU>(3, "+1+2+3111223+4+5"), "3c4d");
    // With no capacity nothing is kept, and nothing is reported as removed.
    EXPECT_EQ(Removed<LFU>(0, "+1+21"), "");
    EXPECT_EQ(Removed<LFU>(1, "+11+2+3"), "1a2b");
    EXPECT_THROW(LFU(-1), std::logic_error);
}

TEST(Cache, DropsTheOneUsedLongestAgo)
{
    EXPECT_EQ(Removed<LRU>(2, "+1+21+3"), "2b");
    EXPECT_EQ(Removed<LRU>(2, "+1+2?1+3"), "1a");
    EXPECT_EQ(Removed<LRU>(2, "+1+2+1+3"), "2b");
    EXPECT_EQ(Removed<LRU>(0, "+1+21"), "");
    EXPECT_EQ(Removed<LRU>(1, "+1+2+3"), "1a2b");
    EXPECT_THROW(LRU(-1, {}), std::logic_error);
}
