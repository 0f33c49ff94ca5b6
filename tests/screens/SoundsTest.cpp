/*
 * Loads the packed clip of each sound type but the first and checks its length, its peak and its
 * two ends, in a program without a display that registers only the view's classes.
 */
#include "engine/view/ViewContent.h"
#include "engine/view/audio/AudioClip.h"
#include "framework/core/settings/SoundTools.h"
#include "framework/shell/Program.h"

#include <gmock/gmock.h>

using namespace Qel;

TEST(Sounds, EachIsThereShortAndClean)
{
    const auto program = *Program::Open({.registerClasses = ViewContent::Register,
                                         .display = Program::Display::None,
                                         .packaged = BUILD_FOLDER "/packaged"});
    for (const EnumName& type : NamesOf(SoundType()).subspan(1))
    {
        SCOPED_TRACE(type.name);
        const AudioClip* clip = Assets::Load<AudioClip>(SoundTools::Get(SoundType(type.value)));
        ASSERT_TRUE(clip);
        EXPECT_LE(clip->Seconds(), 1.2f);
        const std::vector<int16_t>& samples = clip->GetSound()->samples;
        const auto [lowest, highest] = std::ranges::minmax(samples);
        // As an int, -32768 turns into 32768, so a sample at either limit fails the upper bound.
        EXPECT_THAT(std::max<int>(-lowest, highest),
                    testing::AllOf(testing::Gt(4000), testing::Lt(INT16_MAX)));
        EXPECT_LT(std::abs(samples.front()) + std::abs(samples.back()), 100) << "it would click";
    }
}
