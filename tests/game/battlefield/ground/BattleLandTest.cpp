#include "engine/view/scene/MeshRenderer.h"
#include "game/battlefield/ground/AreaService.h"
#include "game/battlefield/ground/RoadService.h"
#include "tests/game/battlefield/LandTest.h"

using namespace Qel;

class BattleLandTest : public LandTest
{
protected:
    BattleLandTest() : LandTest(Display::OffScreen) {}
};

// SCRATCH
TEST_F(BattleLandTest, Scratch)
{
    const int id = atoi(getenv("MAP"));
    GridTerrain* terrain = MakeTerrain(id);
    terrain->Render();
    FreeCamera* camera = MakeCamera(*terrain);
    RoadService::single()->SetRoad(terrain->rResource.Get());
    const auto sites = SitesOf(*terrain);
    const std::shared_ptr<Account> accounts[] = {MakeAccount(1, 1), MakeAccount(2, 2), MakeAccount(3, 1)};
    const char* mats[] = {"Relations/Own", "Relations/Enemy", "Relations/Ally", "Relations/Neutral"};
    const char* flags[] = {"Players/Yellow", "Players/Orange", "Players/Blue", "Relations/Neutral"};
    const auto tint = [](SceneObject* o, const char* a, const char* f) {
        for (auto* r : o->FindBelow<MeshRenderer>())
            if (r->Object().Name() == "Roof" || r->Object().Name() == "Coat") r->SetMaterial(Assets::Load<Material>(a));
            else if (r->Object().Name() == "Flag") r->SetMaterial(Assets::Load<Material>(f));
    };
    const char* kinds[] = {"base", "train", "tower", "fort"};
    const char* units[] = {"spear", "guard", "rider", "axe"};
    for (size_t i = 0; i < sites.size(); i++)
    {
        const Vec3f p = HexShape::Centre(sites[i]);
        const int side = p.x < -1 ? 0 : p.x > 1 ? 1 : p.z > 0 ? 2 : 3;
        if (side < 3) AreaService::single()->Join(accounts[side], sites[i]);
        SceneObject* o = Make(Format("Skins/Build/{0}_{1}", kinds[i % 4], i % 3 + 1));
        o->SetPosition(p);
        tint(o, mats[side], flags[side]);
        for (const auto& [end, road] : RoadService::single()->GetRoads(sites[i]))
        {
            RoadService::single()->ShowRoad(sites[i], end);
            const Vec3f a = (HexShape::Centre(road[2]) + HexShape::Centre(road[3])) / 2, d = HexShape::Centre(road[3]) - HexShape::Centre(road[2]);
            for (int k = 0; k < 5; k++)
            {
                SceneObject* m = Make(Format("Skins/UnitItem/{0}-{1}", units[i % 4], k ? 1 : i % 3 + 1));
                m->SetPlace(a - d * (0.3f * k), LookRotation(d));
                if (k) m->SetLocalScale({.5f, .5f, .5f});
                else m->Child(0)->Child(0)->Child(2)->SetActive(true);
                tint(m, mats[side], flags[side]);
            }
            break;
        }
    }
    for (int i = 0; i < 3; i++) AreaService::single()->OnUpdate();
    Run(2);
    int n = 0;
    for (const float zoom : {0.1f, 0.75f, 2.5f, 6.f})
    {
        camera->SetProcess(zoom);
        Screen::SetQualityLevel(zoom > 2 ? 0 : 2);
        ASSERT_TRUE(Files::Write(Format("/tmp/gp{0}.png", n++), WritePng(program->TakePicture())));
    }
    for (int i = 0; i < 12; i++)
    {
        SceneObject* o = Make(Format("Skins/Build/{0}_{1}", kinds[i % 4], i / 4 + 1));
        o->SetPosition({100 + 1.9f * (i % 4) - 4.4f, -0.16f, 2.0f * (i / 4) - 2});
        tint(o, mats[i / 4], flags[i / 4]);
        o = Make(Format("Skins/UnitItem/{0}-{1}", units[i % 4], i / 4 + 1));
        o->SetPlace({102.5f + .75f * (i % 4), -0.16f, 1.5f * (i / 4) - 2}, FromEuler({0, 230.f - 50 * (i / 4), 0}));
        tint(o, mats[i / 4], flags[i / 4]);
    }
    camera->maxWidth = 500;
    camera->SetProcess(0.45f);
    camera->SetPosition({100, 0, 0});
    Screen::SetQualityLevel(2);
    ASSERT_TRUE(Files::Write("/tmp/gp4.png", WritePng(program->TakePicture())));
}
