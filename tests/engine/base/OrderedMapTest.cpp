/*
 * Checks that a map is walked in the order in which its keys were added.
 */
#include "engine/base/OrderedMap.h"

#include "engine/base/values/Value.h"

#include <gtest/gtest.h>

TEST(OrderedMap, KeepsTheOrderOfAddingAlsoInACopy)
{
    OrderedMap<Value, std::string, std::hash<Value>, EquivalentValues> map = {{9, "a"}, {"x", "b"}, {2, "c"}};
    map.erase("x");
    // Erased and added again, x moves to the end, while 9.0f keeps the place of 9: the order 9, 2,
    // x reads "ecd".
    map["x"] = "d";
    map.insert_or_assign(9.0f, "e"); // the same key in another kind
    const auto copy = map;
    map.clear();

    std::string walked;
    for (const auto& [key, value] : copy)
        walked += value;
    EXPECT_EQ(walked, "ecd");
    EXPECT_EQ(copy.at(uint8_t(2)), "c");
}
