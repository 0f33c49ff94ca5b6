/*
 * Gives tests a running battle on a campaign map, with ways to let time pass and to count what is
 * active in the scene. The fixture opens the program through its base, renders the map and runs
 * three frames before the test's own code begins. While the test runs, the log is captured instead
 * of printed, and at the end it is searched for exceptions. ExpectNothingLeft is meant for the end
 * of a battle, when whatever has been shown must be gone again.
 */
#pragma once

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/tree/ObjectTree.h"
#include "engine/view/renderers/SpriteRenderer.h"
#include "engine/view/ui/graphics/Label.h"
#include "framework/ui/NodeHelper.h"
#include "game/battlefield/elements/BattleShow.h"
#include "game/battlefield/ground/AreaShow.h"
#include "game/battlefield/ground/RoadShow.h"
#include "game/battlefield/markers/ShowRange.h"
#include "game/battlefield/panels/BuildPanel.h"
#include "game/battlefield/panels/UnitPanel.h"
#include "game/battlefield/skins/UnitSkin.h"
#include "game/objects/bases/BaseEngine.h"
#include "game/skills/effects/EffectComponent.h"
#include "tests/game/battlefield/LandTest.h"
#include "tests/support/MadeUpBattle.h"

// A made-up battle on a campaign map. A test fails if anything throws inside a frame.
class ElementsTest : public LandTest
{
protected:
    using MadeUpBattle = Qel::MapData::Strategy::MadeUpBattle;
    using Build = Qel::MapData::Strategy::Build;
    using Unit = Qel::MapData::Strategy::Unit;
    using BuildElement = Velkarn::Elements::BuildElement;
    using UnitElement = Velkarn::Elements::UnitElement;

    // Map 0 is none yet.
    explicit ElementsTest(int map = 1, Display display = Display::None) : LandTest(display)
    {
        Log::SetConsole(false);
        if (map > 0)
            battle.Render(map);
        Run(3);
    }
    // Runs before the members go, so log and battle are still whole here. Exceptions logged while
    // they are taken down are not looked at.
    ~ElementsTest() override
    {
        Log::SetConsole(true);
        for (const Log::Line& line : log.Lines())
            EXPECT_NE(line.severity, Log::Severity::Exception) << line.text;
    }

    // Counts 60 frames to the second and cuts off what is left, so 0.5 gives 30 frames.
    void Play(float seconds) { Run(int(seconds * 60)); }
    // Returns whether it came true within that game time.
    bool PlayUntil(const std::function<bool()>& isDone, float seconds = 20)
    {
        // The condition is asked before each frame, so one that holds already costs no time. The
        // default of 20 seconds allows 1200 frames.
        for (int frame = 0; frame < seconds * 60 && !isDone(); frame++)
            Run(1);
        return isDone();
    }

    // The active ones in the whole scene.
    template <class T>
    static std::vector<T*> Active()
    {
        std::vector<T*> found;
        for (const SceneObject* root : ObjectTree::Get().Roots())
            for (T* component : root->FindBelow<T>())
                if (component->Object().IsActiveInHierarchy())
                    found.push_back(component);
        return found;
    }
    static size_t RouteLines()
    {
        // A leg can stay active with its line switched off, so the line is asked as well.
        return std::ranges::count_if(Active<RoadShow>(),
                                     [](RoadShow* leg) { return leg->line->Object().IsActive(); });
    }

    // Objects that are merely switched off pass, as only active ones are counted. Borders may stay
    // as long as they have no loops, and the cells up to 30 steps from the origin must hold no
    // unit, data or build; cells the scene does not know are skipped.
    void ExpectNothingLeft()
    {
        EXPECT_EQ(Active<Qel::BaseElement>().size(), 0u);
        EXPECT_EQ(Active<SkinComponent>().size(), 0u);
        EXPECT_EQ(Active<UnitSkinItem>().size(), 0u);
        EXPECT_EQ(Active<Qel::OverlayItem>().size(), 0u);
        EXPECT_EQ(Active<Qel::EffectComponent>().size(), 0u);
        EXPECT_EQ(Active<Qel::BaseEngine>().size(), 0u);
        EXPECT_EQ(Active<BattleShow>().size(), 0u);
        EXPECT_EQ(Active<ShowRange>().size(), 0u);
        EXPECT_EQ(RouteLines(), 0u);
        for (const AreaShow* border : Active<AreaShow>())
            EXPECT_TRUE(border->Loops().empty());
        for (const Vec2i cell : Qel::HexCube::DistanceRange({}, 30))
            if (const Qel::GridInfo* info = scene.Get(cell))
                EXPECT_TRUE(info->unitElements.empty() && info->dataElements.empty() && !info->buildElement)
                    << info->ToString();
    }

    // The log comes before the battle so that it also hears the battle being made, and scene
    // refers into battle, so it has to stay below it.
    Log::Capture log;
    MadeUpBattle battle;
    Qel::BigGameService& scene = *battle.scene;
};
