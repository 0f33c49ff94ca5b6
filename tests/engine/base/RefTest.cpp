/*
 * Checks that a Ref reads as none once its target is destroyed or retired, that its misuse throws,
 * and that a Lifetime silences its guarded calls when it ends.
 */
#include "engine/base/Ref.h"

#include "engine/base/Lifetime.h"

#include <gtest/gtest.h>
#include <memory>

namespace {

// Not Referable itself: a Ref<Named> works on a Thing, and must refuse a Named that stands alone.
struct Named
{
    virtual ~Named() = default;
};

struct Thing : Referable, Named
{
    using Referable::Retire;
};

}

TEST(Ref, ReadsAsNoneOnceItsTargetIsGone)
{
    auto thing = std::make_unique<Thing>();
    const Ref<Thing> ref = thing.get();
    const Ref<Named> asInterface = ref;
    EXPECT_EQ(ref.Get(), thing.get());
    EXPECT_EQ(asInterface.Get(), thing.get());

    thing.reset();
    EXPECT_FALSE(ref);
    EXPECT_EQ(asInterface.Get(), nullptr);
}

TEST(Ref, StaysNoneWhenItsSlotIsUsedAgain)
{
    auto old = std::make_unique<Thing>();
    const Ref<Thing> ref = old.get();
    old->Retire();
    // Takes the slot that Retire has just freed. The old Ref has the same slot number and must
    // still not find this object.
    const Thing next;
    EXPECT_EQ(next.GetHandle().slot, ref.GetHandle().slot);
    EXPECT_FALSE(ref);

    // The retired object's memory goes later, which must not end the next owner of the slot.
    old.reset();
    EXPECT_TRUE(next.GetHandle().IsAlive());
}

TEST(Lifetime, GuardedCallsStopWithTheirOwner)
{
    int calls = 0;
    Lifetime life;
    auto guarded = life.Guard([&](int step) -> int { return calls += step; });
    EXPECT_EQ(guarded(2), 2);
    life.End();
    EXPECT_TRUE(life.HasEnded());
    // The function is skipped and a default int comes back, so calls stays at 2.
    EXPECT_EQ(guarded(2), 0);
    EXPECT_EQ(calls, 2);
}

TEST(Ref, ThrowsWhereItWouldCrashOrLoseItsTarget)
{
    auto thing = std::make_unique<Thing>();
    const Ref<Thing> ref = thing.get();
    thing.reset();
    EXPECT_THROW(ref->GetHandle(), std::logic_error);
    EXPECT_THROW(*Ref<Thing>(), std::logic_error);

    Named notReferable;
    EXPECT_THROW(Ref<Named>{&notReferable}, std::logic_error);
}
