/*
 * Opens two packs in memory and looks through both, the one opened first having priority. The
 * fixture builds them anew for each test and closes them after it, since open packs are shared by
 * the whole process. Settings are read from JSON over the defaults of their struct.
 */
#include "engine/base/files/Resources.h"

#include "engine/base/Log.h"

#include <gtest/gtest.h>

namespace {

struct SampleSettings
{
    int32_t music = 50;
    std::string title = "none";

    static const FieldTable& Fields()
    {
        static const FieldTable table = FieldTable::Of<SampleSettings>("SampleSettings")
                                            .Add("music", &SampleSettings::music, "Volume")
                                            .Add("title", &SampleSettings::title, "Title");
        return table;
    }
};

class ResourcesTest : public testing::Test
{
protected:
    ResourcesTest()
    {
        // Opened first, so its elements/node hides the one of the second pack.
        Add({{"samplesettings", AssetKind::Settings, R"({"title": "Six", "musik": 1})"},
             {"broken", AssetKind::Settings, "{"},
             {"elements/unit/unit", AssetKind::Template, "1"},
             {"elements/node", AssetKind::Template, "1"},
             {"elements", AssetKind::Text, "1"}});
        // The name elementsother starts with elements but isn't under it.
        Add({{"elements/build/build", AssetKind::Template, "2"},
             {"elements/node", AssetKind::Template, "2"},
             {"elementsother", AssetKind::Template, "2"}});
    }
    ~ResourcesTest() override { Resources::CloseAll(); }

    static void Add(std::vector<PackEntry> entries)
    {
        Resources::Open(*Pack::FromBytes(Pack::Write(std::move(entries)), "memory"));
    }
};

}

TEST_F(ResourcesTest, FindsInTheFirstPackWithoutMindingCase)
{
    EXPECT_EQ(Resources::Find("Elements/Node", AssetKind::Template), "1");
    EXPECT_EQ(Resources::Find("elements/Build/build", AssetKind::Template), "2");
    EXPECT_EQ(Resources::Find("elements/node", AssetKind::Text), std::nullopt);
    // From both packs, sorted, the doubled node once, and without the entry elements of another
    // kind.
    EXPECT_EQ(Resources::Under("Elements", AssetKind::Template),
              (std::vector<std::string>{"elements/build/build", "elements/node", "elements/unit/unit"}));
    EXPECT_EQ(Resources::Under("", AssetKind::Text), std::vector<std::string>{"elements"});

    const Log::Capture log;
    // A path that leads upwards finds nothing and leaves one line in the log.
    EXPECT_EQ(Resources::Find("../elements/node", AssetKind::Template), std::nullopt);
    EXPECT_EQ(log.Lines().size(), 1u);
}

TEST_F(ResourcesTest, SettingsKeepWhatIsNotAuthored)
{
    const Log::Capture log;
    const auto settings = Resources::Settings<SampleSettings>("SampleSettings");
    ASSERT_TRUE(settings);
    EXPECT_EQ(settings->title, "Six");
    // The JSON has musik, which is no field, so music keeps its default.
    EXPECT_EQ(settings->music, 50);
    EXPECT_EQ(log.Count("SampleSettings: line 1: SampleSettings.musik"), 1u);

    // A missing entry gives nothing; one that can't be parsed gives the defaults and a line in the
    // log.
    EXPECT_FALSE(Resources::Settings<SampleSettings>("OtherSettings"));
    EXPECT_EQ(Resources::Settings<SampleSettings>("Broken")->title, "none");
    EXPECT_EQ(log.Count("Broken"), 1u);
}
