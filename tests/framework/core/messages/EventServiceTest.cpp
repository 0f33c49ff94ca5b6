/*
 * Checks who is told of an event, in what order, and what handlers may do while being told.
 * Handlers are kept in lists, one for all categories of an event and one for each single category,
 * and the handlers append to one string, so its text shows both the calls and their order. The
 * service is a single shared object, started and ended around each test.
 */
#include "framework/core/messages/EventService.h"

#include "engine/base/text/Format.h"

#include <gmock/gmock.h>

using namespace Qel;

namespace {

class EventServiceTest : public testing::Test
{
protected:
    EventServiceTest() { EventService::single()->OnInit(); }
    // The handlers point into this fixture, so they must be gone before it is. One test has
    // already ended the service by then, so a second OnDestroy has to be harmless.
    ~EventServiceTest() override { EventService::single()->OnDestroy(); }

    static EventService& Bus() { return *EventService::single(); }
    auto Note(std::string text)
    {
        // The text is copied because the parameter is gone when the handler runs.
        return [this, text](int32_t value) { heard += Format("{0}{1} ", text, value); };
    }
    auto NoteAll(std::string text)
    {
        return [this, text](EventCategory category, int32_t value) {
            heard += Format("{0}{1}:{2} ", text, category.value, value);
        };
    }

    std::string heard;
};

}

TEST_F(EventServiceTest, TellsAllCategoriesThenTheOne)
{
    Bus().On(12, EventCategory(3), Note("one"));
    Bus().On(12, EventCategory(0), Note("never"));
    Bus().On(12, NoteAll("all"));
    Bus().On(12, [&](EventCategory category) { heard += Format("none{0} ", category.value); });
    Bus().On(12, [&](EventCategory, const std::string& text) { heard += text + " "; });
    Bus().Emit(12, EventCategory(3), 5);
    Bus().Emit(12, 5);
    Bus().Emit(12);
    Bus().Emit(12, EventCategory(0));
    Bus().Emit(12, "text");
    // Values are not converted: no handler takes a float, so nothing is heard.
    Bus().Emit(12, 5.0f);
    Bus().Emit(13, 5);
    EXPECT_EQ(heard, "all3:5 one5 all0:5 all0:0 none0 text ");
}

TEST_F(EventServiceTest, OnceIsGoneAfterAnyEventOfItsList)
{
    Bus().Once(12, NoteAll("once"));
    Bus().On(12, NoteAll("on"));
    Bus().Emit(12, 1);
    Bus().Emit(12, 2);
    Bus().Once(12, NoteAll("uncalled"));
    // No handler takes a bool, yet this event still uses up the Once handler.
    Bus().Emit(12, true);
    Bus().Emit(12, 3);
    EXPECT_EQ(heard, "once0:1 on0:1 on0:2 on0:3 ");
}

TEST_F(EventServiceTest, OffNeedsTheSameList)
{
    const std::string key = Bus().On(12, EventCategory(3), Note("a"));
    EXPECT_THAT(key, testing::MatchesRegex("[0-9a-zA-Z]{8}"));
    // The key belongs to the list of category 3, so looking in the list for all categories finds
    // nothing and the handler stays.
    Bus().Off(12, key);
    Bus().Off(12, EventCategory(3), "other");
    Bus().Emit(12, EventCategory(3), 1);
    Bus().Off(12, EventCategory(3), key);
    Bus().Emit(12, EventCategory(3), 2);
    EXPECT_EQ(heard, "a1 ");
}

TEST_F(EventServiceTest, HandlersMayChangeTheListAndEndTheSpace)
{
    std::string last;
    // The variable is captured by reference since the key is known only after the next
    // registration. While value 1 is told, "off" is removed before its turn and "new" is not yet
    // told. The inner event reaches "new" alone, not this handler again.
    Bus().Once(12, [&](EventCategory, int32_t value) {
        Bus().Off(12, last);
        Bus().On(12, NoteAll("new"));
        Bus().Emit(12, value + 1);
    });
    last = Bus().On(12, NoteAll("off"));
    Bus().Emit(12, 1);
    EXPECT_EQ(heard, "new0:2 ");

    // Ending the service midway does not cut the round short: "after" still hears 1, but 2 finds
    // nobody.
    Bus().On(13, [&](EventCategory, int32_t) { Bus().OnDestroy(); });
    Bus().On(13, NoteAll("after"));
    Bus().Emit(13, 1);
    Bus().Emit(13, 2);
    EXPECT_EQ(heard, "new0:2 after0:1 ");
}

TEST_F(EventServiceTest, AFailureReachesTheCaller)
{
    bool fails = true;
    Bus().Once(12, [&](EventCategory, int32_t) {
        if (fails)
            throw std::runtime_error("broken");
        heard += "once ";
    });
    Bus().On(12, NoteAll("later"));
    // The failure stops the round before "later" is told. The Once handler is not used up by it
    // and runs again for value 2.
    EXPECT_THROW(Bus().Emit(12, 1), std::runtime_error);
    fails = false;
    Bus().Emit(12, 2);
    EXPECT_EQ(heard, "once later0:2 ");
}
