/*
 * Checks the order of a named list in RefData as entries are added and replaced.
 */
#include "framework/core/messages/RefData.h"

#include <gmock/gmock.h>

using namespace Qel;

TEST(RefData, KeepsEntriesInOrder)
{
    RefData::AddRef("event", "1", "open");
    RefData::AddRef("event", "2", "close", "door");
    RefData::AddRef("event", "1", "open");
    RefData::SetRef("event", "1", "open", "3", "lock");
    // Nothing matches the old entry, so the new one is appended. The replacement before it changed
    // just the first of two equal entries.
    RefData::SetRef("event", "9-none", "4-new");
    EXPECT_THAT(RefData::GetRefList("event"),
                testing::ElementsAre("3-lock", "2-close door", "1-open", "4-new"));
    EXPECT_THAT(RefData::GetRefList("other"), testing::IsEmpty());
}
