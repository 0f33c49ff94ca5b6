/*
 * Drives the battlefield camera by hand over real map sizes and reads where it looks, how far it
 * is zoomed and which fog it shows. The camera writes its centre, zoom and height to the shared
 * SystemInput, and the tests read them there as well as from the camera. Moves with a duration
 * advance only by Step, which runs a frame and then the camera. The last two tests hang fog
 * components on the camera's own object and switch them through it.
 */
#include "game/battlefield/camera/FogOfWarModel.h"
#include "game/battlefield/camera/FogOfWarTeamSwitch.h"
#include "tests/game/battlefield/LandTest.h"

using Qel::SystemInput;

namespace {

class FreeCameraTest : public LandTest
{
protected:
    // Whether the site's centre is on the screen with a margin of 3 % on all sides: at 1280 by 720
    // that is x from 38.4 to 1241.6 and y from 21.6 to 698.4. Both parts go into one min and one
    // max.
    bool Shows(Vec2i site) const
    {
        const Vec3f pixel = camera->Camera->WorldToScreen(HexShape::Centre(site));
        const Vec2f part = {pixel.x / float(Screen::Size().x), pixel.y / float(Screen::Size().y)};
        return std::min(part.x, part.y) > 0.03f && std::max(part.x, part.y) < 0.97f;
    }
    // The camera's own step comes after the frame, so a change made before the call is seen within
    // the same round.
    void Step(int frames)
    {
        for (int i = 0; i < frames; i++)
        {
            Run(1);
            camera->Step();
        }
    }
    static Vec3f Focus() { return SystemInput::Get().center; }

    FreeCamera* camera = Make("Base/Camera")->Find<FreeCamera>();
};

}

TEST_F(FreeCameraTest, DraggingReachesEverySiteWithoutJumpsAndZoomingOutShowsAll)
{
    for (const Vec2i screen : {Vec2i{1280, 720}, Vec2i{3840, 2160}})
        for (int map = 1; map <= 12; map++)
        {
            SCOPED_TRACE(Format("map {0} at {1}", map, screen.x));
            Screen::SetSize(screen);
            // SystemInput holds its own screen size beside that of Screen, and both have to agree
            // before InitSize.
            SystemInput::Get().screenSize = {float(screen.x), float(screen.y)};
            const GridTerrain& terrain = *MakeTerrain(map);
            camera->InitSize(terrain.x, terrain.y);
            camera->SetProcess(camera->normal);
            for (const Vec2i site : SitesOf(terrain))
            {
                // At no more than 0.251 a drag, 250 drags reach about 62 units, which has to do
                // for the way from one site to the next.
                for (int drag = 0; drag < 250; drag++)
                {
                    const Vec3f before = camera->Object().Position();
                    // Dragging pulls the ground, so the pull points from the site to the focus and
                    // the camera moves against it. Its length is 20 whatever the distance.
                    const Vec3f pull = Normalised(Focus() - HexShape::Centre(site)) * 20;
                    camera->ChangeMove(pull.x, pull.z);
                    // An assertion, since after one jump the remaining drags of this map say
                    // nothing more.
                    ASSERT_LE(Distance(before, camera->Object().Position()), 0.251f);
                }
                EXPECT_TRUE(Shows(site)) << site.x << "," << site.y;
            }
            // Far more than the zoom allows, so it stops at its outer limit, wherever the last
            // drag has left the camera.
            camera->ChangeSize(10'000);
            for (const Vec2i site : SitesOf(terrain))
                EXPECT_TRUE(Shows(site)) << "from afar " << site.x << "," << site.y;
        }
}

TEST_F(FreeCameraTest, TheZoomSetsHeightAndPitch)
{
    EXPECT_FLOAT_EQ(camera->Object().Position().y, 10);
    EXPECT_NEAR(ToEuler(camera->Object().Rotation()).x, 54, 0.01);
    camera->SetProcess(3);
    // 50 inwards take 0.8 off the zoom, from 3 to 2.2. The 900 that follow would take off 14.4, so
    // the lower limit stops them, at a height of 4.
    camera->ChangeSize(-50);
    EXPECT_FLOAT_EQ(SystemInput::Get().process, 2.2f);
    camera->ChangeSize(-900);
    EXPECT_FLOAT_EQ(SystemInput::Get().y, 4);

    // New limits, at once or on the way.
    camera->SetSize(1, 2);
    EXPECT_FLOAT_EQ(camera->process, 1);
    camera->ToSize(1.5f, 3);
    Step(60);
    EXPECT_FLOAT_EQ(camera->process, 1.5f);
    // With one value the zoom goes to `normal`, and the value becomes the outer limit, as the huge
    // ChangeSize shows.
    camera->ToSize(2.5f);
    Step(60);
    EXPECT_FLOAT_EQ(camera->process, camera->normal);
    camera->ChangeSize(10'000);
    EXPECT_FLOAT_EQ(camera->process, 2.5f);
}

TEST_F(FreeCameraTest, AMoveEndsAtTheStandardZoomAndThenFollows)
{
    SceneObject* unit = SceneObject::New("unit");
    unit->SetPosition({100, 0, 0});
    camera->SetProcess(4);
    camera->SetTarget(*unit, false);
    // After 12 frames half of the 100 units are done. The 40 frames after that are more than the
    // other half needs.
    Step(12);
    EXPECT_NEAR(Focus().x, 50, 5) << "a long move lasts `time`";
    Step(40);
    EXPECT_EQ(camera->GetStatus(), FreeCamera::Status::FllowTarget);
    EXPECT_FLOAT_EQ(camera->process, camera->normal);
    // Once it follows, the camera is at the target within one step and no new move begins.
    unit->SetPosition({90, 0, 5});
    Step(1);
    EXPECT_LT(Distance(Focus(), {90, 0, 5}), 0.001f);
    // The target is gone at once, before the next step, and the focus has to stay where it last
    // was.
    unit->DestroyNow();
    Step(1);
    EXPECT_LT(Distance(Focus(), {90, 0, 5}), 0.001f);
}

TEST_F(FreeCameraTest, MovesWithoutATargetZoomOrADurationStaySound)
{
    camera->SetProcess(4);
    // No zoom is given, so the move has to leave the 4 alone instead of going to the standard.
    camera->RefreshPosition({5, 0, 0});
    Step(60);
    EXPECT_FLOAT_EQ(camera->process, 4);
    // Neither time nor speed gives a duration to divide by. The move has to end in the next steps,
    // with a height that is still a number.
    camera->time = camera->speed = 0;
    camera->ToPosition({5, 0, 0}, 1.0f);
    Step(2);
    EXPECT_EQ(camera->GetStatus(), FreeCamera::Status::None);
    EXPECT_FLOAT_EQ(camera->Object().Position().y, 12);
}

TEST_F(FreeCameraTest, FogSwitchesReturnToTheTeamChosenBefore)
{
    auto* fog = camera->Object().Add<FogOfWarTeamSwitch>();
    fog->volume = camera->Object().Add<FogOfWarVolume>();
    int32_t number = 0;
    // Pointers to the three members, so that the loop fills the switch itself. The teams get 1, 2
    // and 3 in this order.
    for (Ref<FogOfWarTeam>* team : {&fog->defaultTeam, &fog->showTeam, &fog->emptyTeam})
    {
        *team = camera->Object().Add<FogOfWarTeam>();
        (*team)->team = ++number;
    }
    fog->teams = {fog->defaultTeam};
    camera->FogOfWar = fog;
    // Each step starts from the state the one before left. Closing the fog gives the empty team,
    // 3, and opening it returns to 1; but once the show is open its team, 2, stays even when the
    // fog is closed.
    const std::pair<void (FreeCamera::*)(), int32_t> steps[] = {{&FreeCamera::CloseShow, 1},
                                                                {&FreeCamera::CloseFog, 3},
                                                                {&FreeCamera::OpenFog, 1},
                                                                {&FreeCamera::OpenShow, 2},
                                                                {&FreeCamera::CloseFog, 2}};
    for (const auto& [call, team] : steps)
    {
        (camera->*call)();
        EXPECT_EQ(fog->volume->team, team);
    }
    // Closing and opening the switch as a whole also returns to 2.
    fog->Close();
    fog->Open();
    EXPECT_EQ(fog->volume->team, 2);

    // The centre goes only to the teams in the list, and that holds just the default one, so the
    // show team's map stays at 0.
    camera->UpdateCenter({7, 8});
    EXPECT_EQ(fog->defaultTeam->Drawer().Map().offset.x, 7);
    EXPECT_EQ(fog->showTeam->Drawer().Map().offset.x, 0);
}

TEST_F(FreeCameraTest, TheBlurHalvesTheFogTextureInTheNextFrame)
{
    auto* model = camera->Object().Add<FogOfWarModel>();
    model->targetCamera = SceneObject::New("fog")->Add<Camera>();
    Material blur;
    model->blurMaterial = &blur;
    camera->FogOfWarModel = model;
    Run(1);
    // Held as a Ref to see that the full texture is destroyed when the blur replaces it.
    const Ref<Texture> sharp = model->texture();
    EXPECT_EQ(sharp.Get(), model->targetCamera->target.Get());
    EXPECT_EQ(sharp->Width(), 1280);
    camera->OpenBlur();
    // The switch takes effect in the next frame, not in the call.
    Run(1);
    EXPECT_FALSE(sharp);
    EXPECT_EQ(model->texture()->Width(), 640);
    EXPECT_NE(model->texture(), model->targetCamera->target.Get());
    camera->CloseBlur();
    Run(1);
    EXPECT_EQ(model->texture()->Width(), 1280);
    // With the camera's object off, the fog camera has to stop and give up its target too.
    camera->Object().SetActive(false);
    EXPECT_FALSE(model->targetCamera->enabled || model->targetCamera->target);
}
