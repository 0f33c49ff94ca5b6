/*
 * Compares the easing functions with a table of known values and then checks ends, values outside
 * 0 to 1, and the functions that are not in the table. The functions share one signature, so a
 * single loop can run the table through function pointers. Punch, spring, clerp and
 * easeInOutElastic are tried on their own, as single calls.
 */
#include "engine/view/motion/Ease.h"

#include <gtest/gtest.h>

namespace {

using Curve = float (*)(float start, float end, float value);

// Two points tell curves of one family apart: easeInQuad gives 0.25² = 0.0625 and 0.75² = 0.5625.
// Values may lie outside 0 to 1, since the back and elastic curves overshoot.
struct Case
{
    const char* name;
    Curve curve;
    float quarter; // of the way from 0 to 1, at a quarter and three quarters of the time
    float threeQuarters;
};

// Worked out from the published equations with a desk calculator's precision.
constexpr Case cases[] = {
    {"linear", Ease::linear, 0.25f, 0.75f},
    {"easeInQuad", Ease::easeInQuad, 0.0625f, 0.5625f},
    {"easeOutQuad", Ease::easeOutQuad, 0.4375f, 0.9375f},
    {"easeInOutQuad", Ease::easeInOutQuad, 0.125f, 0.875f},
    {"easeInCubic", Ease::easeInCubic, 0.015625f, 0.421875f},
    {"easeOutCubic", Ease::easeOutCubic, 0.578125f, 0.984375f},
    {"easeInOutCubic", Ease::easeInOutCubic, 0.0625f, 0.9375f},
    {"easeInQuart", Ease::easeInQuart, 0.00390625f, 0.31640625f},
    {"easeOutQuart", Ease::easeOutQuart, 0.68359375f, 0.99609375f},
    {"easeInOutQuart", Ease::easeInOutQuart, 0.03125f, 0.96875f},
    {"easeInQuint", Ease::easeInQuint, 0.0009765625f, 0.2373046875f},
    {"easeOutQuint", Ease::easeOutQuint, 0.7626953125f, 0.9990234375f},
    {"easeInOutQuint", Ease::easeInOutQuint, 0.015625f, 0.984375f},
    {"easeInSine", Ease::easeInSine, 0.0761205f, 0.6173166f},
    {"easeOutSine", Ease::easeOutSine, 0.3826834f, 0.9238795f},
    {"easeInOutSine", Ease::easeInOutSine, 0.1464466f, 0.8535534f},
    {"easeInExpo", Ease::easeInExpo, 0.0055243f, 0.1767767f},
    {"easeOutExpo", Ease::easeOutExpo, 0.8232233f, 0.9944757f},
    {"easeInOutExpo", Ease::easeInOutExpo, 0.015625f, 0.984375f},
    {"easeInCirc", Ease::easeInCirc, 0.0317542f, 0.3385622f},
    {"easeOutCirc", Ease::easeOutCirc, 0.6614378f, 0.9682458f},
    {"easeInOutCirc", Ease::easeInOutCirc, 0.0669873f, 0.9330127f},
    {"easeInBounce", Ease::easeInBounce, 0.0273438f, 0.5273438f},
    {"easeOutBounce", Ease::easeOutBounce, 0.4726563f, 0.9726563f},
    {"easeInOutBounce", Ease::easeInOutBounce, 0.1171875f, 0.8828125f},
    {"easeInBack", Ease::easeInBack, -0.0641366f, 0.1825903f},
    {"easeOutBack", Ease::easeOutBack, 0.8174097f, 1.0641366f},
    {"easeInOutBack", Ease::easeInOutBack, -0.0996818f, 1.0996818f},
    {"easeInElastic", Ease::easeInElastic, -0.0055243f, 0.0883883f},
    {"easeOutElastic", Ease::easeOutElastic, 0.9116117f, 1.0055243f},
};

TEST(Ease, FollowsThePublishedCurves)
{
    // The last check runs downwards from 10 to 6, so linear must give 9 at a quarter. Its
    // tolerance is wider because floats near 10 are spaced about 1e-6 apart.
    for (const Case& one : cases)
    {
        SCOPED_TRACE(one.name);
        EXPECT_NEAR(one.curve(0, 1, 0.25f), one.quarter, 2e-6f);
        EXPECT_NEAR(one.curve(0, 1, 0.75f), one.threeQuarters, 2e-6f);
        // Any range is the same curve, moved and stretched.
        EXPECT_NEAR(one.curve(10, 6, 0.25f), 10 - 4 * one.quarter, 1e-5f);
    }
}

TEST(Ease, EndsWhereItShould)
{
    EXPECT_EQ(Ease::easeOutElastic(2, 7, 0), 2);
    EXPECT_EQ(Ease::easeInOutElastic(2, 7, 1), 7);
    // This curve does not quite arrive: it ends 2 to the power of -10 short of its goal.
    EXPECT_NEAR(Ease::easeOutExpo(0, 1, 1), 1 - 0.0009765625f, 1e-7f);
    // Spring and linear hold the time within 0 to 1, while easeInQuad goes on beyond it and gives
    // 2² = 4.
    EXPECT_EQ(Ease::spring(0, 1, 3), 1);
    EXPECT_EQ(Ease::linear(0, 1, -3), 0);
    EXPECT_EQ(Ease::easeInQuad(0, 1, 2), 4);
    // A punch swings around 0 and is back there at the end, whatever its strength.
    EXPECT_EQ(Ease::punch(5, 1), 0);
    // Angles take the short way: 350 to 10 is 20 degrees across the full circle, so the middle is
    // 360, neither 180 nor wrapped to 0.
    EXPECT_NEAR(Ease::clerp(350, 10, 0.5f), 360, 1e-4f);
}

}
