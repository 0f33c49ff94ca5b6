/*
 * Checks that LogService adds up amounts by type and category, writes a line for fights and tells
 * its listeners, and that NoticeService speaks to one receiver at a time. Both are single shared
 * objects, so OnDestroy has to clear them, the more so as their handlers refer to local strings.
 */
#include "framework/core/messages/LogService.h"

#include "engine/base/Log.h"
#include "framework/core/messages/NoticeService.h"
#include "tests/support/TestFighter.h"

#include <gmock/gmock.h>

using namespace Qel;

TEST(LogService, AddsUpAndTellsAmounts)
{
    LogService::single()->OnInit();
    std::string heard;
    LogService::single()->OnChange(3, [&](EventCategory category, float amount) {
        heard += Format("{0}:{1} ", category.value, amount);
    });
    LogService::single()->OnChange(3, EventCategory(2),
                                   [&](float amount) { heard += Format("{0} ", amount); });

    const TestFighter fighter;
    // Has to exist before the amounts are recorded, since the lines are counted from it.
    const Log::Capture log;
    LogService::single()->Record(fighter, fighter, 3, EventCategory(2), 5);
    LogService::single()->Event(fighter, 3, EventCategory(4), 1.5f);
    LogService::single()->SaveLog(3, EventCategory(0), 2);
    EXPECT_EQ(log.Count("fighter -> fighter: 3 2 5"), 1u);
    EXPECT_EQ(log.Count("fighter: 3 4 1.5"), 1u);
    // The listener for the whole type is told before the one for category 2.
    EXPECT_EQ(heard, "2:5 5 4:1.5 0:2 ");

    // The sum over the categories: 5 + 1.5 + 2.
    EXPECT_EQ(LogService::single()->LoadLog(3), 8.5f);
    EXPECT_EQ(LogService::single()->LoadLog(3, EventCategory(2)), 5);
    // Asking by category 0 gives 0 although 2 was saved there; the entry can be read by its text
    // key, type and category joined by a dash.
    EXPECT_EQ(LogService::single()->LoadLog(3, EventCategory(0)), 0);
    EXPECT_EQ(LogService::single()->LoadLog("3-0"), 2);
    LogService::single()->OnDestroy();
    EXPECT_EQ(LogService::single()->LoadLog(3), 0);
}

TEST(NoticeService, TellsTheLastReceiver)
{
    std::string heard;
    const auto receiver = [&](std::string name) {
        return [&heard, name](const std::string& type, const std::string& category, int32_t value) {
            heard += Format("{0} {1} {2} {3};", name, type, category, value);
        };
    };
    NoticeService::single()->Notice("a", "b", 0);
    NoticeService::single()->Receive(receiver("first"));
    // Replaces the first receiver instead of joining it. Notices without a receiver, before and
    // after, are dropped.
    NoticeService::single()->Receive(receiver("second"));
    NoticeService::single()->Notice("a", "b", 1);
    NoticeService::single()->OnDestroy();
    NoticeService::single()->Notice("a", "b", 2);
    EXPECT_EQ(heard, "second a b 1;");
}
