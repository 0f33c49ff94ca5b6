/*
 * Drives the widgets for skins, models, sounds, wandering figures, published textures and
 * countdowns, and checks what arrives in the tree or in the component behind them. A case opens a
 * page from JSON, changes its state with Bind or Set, lets frames pass with Run and then looks at
 * the objects. Skins, models and sounds follow a new value at once, while a published texture and
 * a countdown are given frames first. SystemInput and the class registry are reached through
 * static calls and not through the page, so a case that fills them has to think of what it leaves
 * there.
 */
#include "engine/tree/Classes.h"
#include "engine/view/art/RenderTexture.h"
#include "engine/view/audio/AudioSource.h"
#include "engine/view/ui/graphics/Image.h"
#include "engine/view/ui/graphics/RawImage.h"
#include "engine/world/navigation/NavAgent.h"
#include "framework/core/messages/SystemInput.h"
#include "framework/ui/time/DateHelper.h"
#include "tests/framework/ui/RunningWidgets.h"
#include "tests/support/TestAssets.h"

#include <set>

namespace Qel { namespace {

using MediaTest = RunningWidgets;

TEST_F(MediaTest, SkinsAreSwappedThroughThePoolAndAMissingOneIsLoggedOnce)
{
    const TestAssets assets(
        {{"skins/axe", AssetKind::Template, "{}"}, {"skins/bow", AssetKind::Template, "{}"}});
    const Log::Capture log;
    const SceneObject* root = Open(R"([{"components": [{"SkinHelper": {"dataKey": "skin"}}]},
        {"id": "stage", "components": [{"ShowModel": {}}, {"ModelHelper": {"dataKey": "model", "showModel": "#stage"}}]}])",
                                   R"({"skin": "axe", "model": "bow"})");
    // Kept to prove reuse: when the skin is asked for again, the very same object has to come back
    // and not a fresh copy.
    const SceneObject* axe = root->Child(0)->Child(0);
    // Bound twice on purpose. Two unknown names are asked for four times in all, yet the log may
    // hold only 2 misses, one for each name.
    Bind(R"({"skin": "none", "model": "nothing"})");
    Bind(R"({"skin": "none", "model": "nothing"})");
    EXPECT_EQ(root->Child(0)->ChildCount(), 0u);
    EXPECT_FALSE(root->Child(1)->Child(0)->IsActive());
    EXPECT_EQ(log.Count("GetObj miss"), 2u);
    Bind(R"({"skin": "axe", "model": "bow"})");
    EXPECT_EQ(root->Child(0)->Child(0), axe);
    EXPECT_TRUE(root->Child(1)->Child(0)->IsActive());
}

TEST_F(MediaTest, ASoundSourcePlaysWhileItsValueSaysSo)
{
    Classes::AddComponent<AudioSource>();
    // The sources hold a plain pointer to this clip, so it is declared outside the loop and
    // outlives each tree that uses it.
    AudioClip tone({44100, 1, std::vector<int16_t>(44100)});
    const struct
    {
        std::string settings;
        bool atFirst;
        bool whenTrue;
    } cases[] = {{"", false, true}, {R"(, "auto": true)", true, true}, {R"(, "invert": true)", false, false}};
    for (const auto& [settings, atFirst, whenTrue] : cases)
    {
        SceneObject* root = Open(R"([{"id": "s", "components": [{"AudioSource": {"loop": true}},
            {"SoundSourceHelper": {"dataKey": "on", "source": "#s")" +
                                 settings + "}}]}]");
        AudioSource* source = root->Child(0)->Find<AudioSource>();
        // Has to be there before the first frame, or a source with "auto" would have nothing to
        // play when it starts.
        source->clip = &tone;
        Run(1);
        EXPECT_EQ(source->IsPlaying(), atFirst) << settings;
        for (const bool value : {true, false})
        {
            Set("on", value);
            // With "invert", whenTrue is false: the value true gives true == false, so silence,
            // and the value false gives false == false, so sound.
            EXPECT_EQ(source->IsPlaying(), value == whenTrue) << settings;
        }
        root->DestroyNow();
    }
}

TEST_F(MediaTest, AWandererPicksWholePointsOfItsRectangle)
{
    const SceneObject* walker =
        Open(R"([{"components": [{"RandomMoveHelper": {"randomSeed": 3}}]}])")->Child(0);
    std::set<std::pair<float, float>> goals;
    // A goal must exist before the loop reads it, because value() throws on an empty optional.
    Run(2);
    for (int i = 0; i < 2000; i++)
    {
        Run(1);
        const Vec3f goal = walker->Find<NavAgent>()->Destination().value();
        goals.emplace(goal.x, goal.z);
    }
    // Five by five points are possible. More than 5 different ones rule out a walker that keeps to
    // a single row or column.
    EXPECT_GT(goals.size(), 5u);
    EXPECT_THAT(goals,
                testing::Each(testing::Pair(testing::AnyOf(0, 1, 2, 3, 4), testing::AnyOf(0, 1, 2, 3, 4))));
}

// With no settings but a data key, and then data of every kind.
TEST_F(MediaTest, NoWidgetFailsOnDataThatItCannotUse)
{
    Open("[]");
    for (const std::string_view name : Classes::ComponentNames())
    {
        const ComponentType& type = *Classes::FindComponent(name);
        // A type that cannot be created, or that has no "dataKey" field, offers nothing to bind
        // and is left out.
        if (!type.create || !type.fields || !type.fields->Find("dataKey"))
            continue;
        SceneObject* root = Open(R"([{"components": [{"Rect": {}}, {"Label": {}}, {")" + std::string(name) +
                                 R"(": {"dataKey": "v"}}]}])");
        for (const char* value :
             {"null", "true", "0", "-1e30", "\"text\"", "[]", "[null, 1, {}]", "{}", R"({"time": 9})"})
        {
            Bind(std::string(R"({"v": )") + value + "}");
            Run(1);
            const Vec3f place = root->Child(0)->Position();
            // The sum stands for all three coordinates: a NaN or an infinity in one of them spoils
            // it, and two opposite infinities add up to NaN.
            EXPECT_TRUE(std::isfinite(place.x + place.y + place.z)) << name << " " << value;
        }
        root->DestroyNow();
    }
}

TEST_F(MediaTest, APublishedPictureIsShownAndReplaced)
{
    const RawImage* image = Open(R"([{"id": "i", "components": [{"RawImage": {}},
        {"TextureHelper": {"key": "map", "image": "#i"}}]}])")
                                ->Child(0)
                                ->Find<RawImage>();
    RenderTexture first(4, 4), second(4, 4);
    for (Texture* picture : {&first, &second})
    {
        SystemInput::Get().Add("map", picture);
        Run(2);
        EXPECT_EQ(image->GetPicture(), picture);
    }
    // The registry would otherwise keep pointers to two local textures that die with this case.
    SystemInput::Get() = {};
}

TEST_F(MediaTest, TheLastSecondsSwitchTheTickAndReachTheListedNodes)
{
    const SceneObject* root = Open(R"([{"id": "date", "components": [{"Label": {}}, {"DateHelper": {
            "dataKey": "since", "dateAction": "Timer"}}]},
        {"id": "alarm", "components": [{"ShowHelper": {"dataType": "Bool"}}]},
        {"components": [{"TimeOutHelper": {"dataKey": "late", "date": "#date", "list": ["#alarm"]}}]}])",
                                   R"({"since": 5})");
    for (const bool late : {true, false})
    {
        // The date itself stays at 5 throughout, so the change of the tick and of the alarm comes
        // from this flag alone.
        Set("late", late);
        Run(16);
        EXPECT_EQ(root->Child(0)->Find<DateHelper>()->soundType, late ? SoundType::TimeOut : SoundType::None);
        EXPECT_EQ(root->Child(1)->IsActive(), late);
    }
}

}}
