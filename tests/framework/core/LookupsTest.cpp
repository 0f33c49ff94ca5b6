/*
 * Puts small settings in place of the real ones and asks each lookup for a key that is there and,
 * for most, one that is not. A miss gives an empty text, an empty list or zero, never an error.
 * The tips also keep their place in the stored data, which is why a folder and CacheTools are set
 * up first.
 */
#include "framework/core/settings/BuffTools.h"
#include "framework/core/settings/FormationTools.h"
#include "framework/core/settings/ReplaceTools.h"
#include "framework/core/settings/ScreenTools.h"
#include "framework/core/settings/SoundTools.h"
#include "framework/core/settings/TipTools.h"

#include "engine/base/Log.h"
#include "engine/base/files/Files.h"
#include "framework/core/stores/CacheTools.h"
#include "tests/support/TestAssets.h"
#include "tests/support/TestFolder.h"

#include <gmock/gmock.h>

using namespace Qel;

// Each lookup reads its settings once, at its first use: one test has them all.
TEST(Lookups, FindWhatTheSettingsHold)
{
    const TestFolder folder;
    Folders::SetData(folder.Path());
    CacheTools::LoadData();
    const TestAssets assets({
        {"buffsettings", AssetKind::Settings, R"({"buffItems": [{"key": "Fire", "type": "burning"}]})"},
        {"formationsettings", AssetKind::Settings,
         R"({"formationItems": [{"key": "3", "values": [[1, 0], [0, 1], [-1, 0]]}]})"},
        {"replacesettings", AssetKind::Settings, R"({"replaceItems": [{"key": "item|12", "value": "x"}]})"},
        {"screensettings", AssetKind::Settings, R"({"SizeItems": [{"name": "1280x720", "value": 4}]})"},
        {"soundsettings", AssetKind::Settings, R"({"SoundItems": [{"key": "Click", "value": "tap"}]})"},
        {"tipsettings", AssetKind::Settings, R"({"tipItems": ["a", "b", "c"]})"},
    });

    EXPECT_EQ(BuffTools::Get("Fire"), "burning");
    EXPECT_EQ(BuffTools::Get("Ice"), "");
    // The places stored for 3 are multiplied by 2, so [0, 1] becomes [0, 2] and [-1, 0] becomes
    // [-2, 0].
    const std::vector<Vec2f> offsets = FormationTools::Get(3, 2);
    ASSERT_EQ(offsets.size(), 3u);
    EXPECT_EQ(offsets[1].y, 2);
    EXPECT_EQ(offsets[2].x, -2);
    EXPECT_THAT(FormationTools::Get(7, 1), testing::IsEmpty());
    // The two parts are joined with a bar to form the key "item|12".
    EXPECT_EQ(ReplaceTools::GetSprite("item", "12"), "x");
    EXPECT_EQ(ScreenTools::GetName(ScreenTools::Type::Size, 0), "1280x720");
    EXPECT_EQ(ScreenTools::GetValue(ScreenTools::Type::Size, 0), 4);
    EXPECT_EQ(ScreenTools::GetName(ScreenTools::Type::Size, 1), "");
    EXPECT_EQ(ScreenTools::GetCount(ScreenTools::Type::Full), 0);
    // A number outside the enum counts as an empty list.
    EXPECT_EQ(ScreenTools::GetCount(ScreenTools::Type(5)), 0);
    EXPECT_EQ(SoundTools::Get(SoundType::Click), "tap");
    EXPECT_EQ(SoundTools::Get(SoundType::Back), "");

    EXPECT_EQ(TipTools::Get(), "a");
    EXPECT_EQ(TipTools::Next(), "b");
    EXPECT_EQ(TipTools::Next(), "c");
    // The place is read back from the stored data. Had it been lost and begun again at 0, Next
    // would give "b" here.
    CacheTools::LoadData();
    EXPECT_EQ(TipTools::Next(), "a");
    TipTools::SetIndex(7); // from a longer list
    EXPECT_EQ(TipTools::Get(), "a");
    // The index 7 was not reset by Get, or this would be "b"; Next goes from beyond the end to the
    // first tip.
    EXPECT_EQ(TipTools::Next(), "a");
}

TEST(Lookups, MissingSettingsAreToldAndEmpty)
{
    const TestAssets assets({});
    const Log::Capture capture;
    // Loads directly, because a lookup that has already read its settings would not look for them
    // again.
    EXPECT_TRUE(FormationTools::LoadSettings().formationItems.empty());
    EXPECT_EQ(capture.Count("FormationSettings is not exist (Resources)"), 1u);
}
