// Map 12 in mid-match without a GPU: 31 buildings and 50 squads with their plates, while the camera pans. The
// map's changes are made up here. CPU time of the whole process, since the driver draws on threads of its
// own.

#include "GameClasses.h"
#include "engine/base/Log.h"
#include "engine/view/Painter.h"
#include "engine/view/window/Screen.h"
#include "framework/shell/Program.h"
#include "tests/support/MadeUpBattle.h"

#include <SDL.h>
#include <benchmark/benchmark.h>

namespace {

using namespace Qel::MapData::Strategy;

class MidMatch
{
public:
    MidMatch()
    {
        battle.Render(12);
        const char* kinds[] = {"base", "train", "tower", "train", "fort"};
        for (const Vec2i site : battle.sites)
        {
            const size_t i = builds.size();
            battle.scene->CreateBuild(
                builds.emplace_back(battle.MakeBuild(int32_t(i % 7), kinds[i % 5], site)));
        }
        for (size_t i = 0; i < squads.size(); i++)
            March(i, int32_t(i % 3));
    }

    // Each second every building trains and one is captured. A squad that arrives is replaced.
    void Step(int frame)
    {
        if (const size_t i = frame % 60; i < builds.size())
        {
            builds[i]->BattleProp.Health = 10 + frame / 60 % 60;
            builds[i]->AbilityProp.LastRecoveryTime = float(frame) / 60;
            battle.scene->UpdateBuild(builds[i], MadeUpBattle::Changed({"health"}));
            if (builds[i]->MapProp.Key == "tower")
                ShootFrom(builds[i]);
        }
        if (frame % 60 == 59)
        {
            const auto& taken = builds[frame / 60 % builds.size()];
            battle.SetOwner(*taken, 1 + frame / 60 % 6);
            battle.scene->UpdateBuild(taken, MadeUpBattle::Changed({"identity"}));
        }
        for (size_t i = 0; i < squads.size(); i++)
        {
            auto* element = battle.scene->FindUnit(squads[i]->IdProp.Id);
            element->moveIndex = element->FindIndex(element->Offset());
            if (element->willDestroy)
                battle.scene->MessageUnit(squads[i], MadeUpBattle::Event(MessageEvent::Win));
            else if (element->IsIdle())
            {
                battle.scene->DestroyUnit(squads[i]);
                March(i, 0);
            }
        }
    }

    MadeUpBattle battle;

private:
    void March(size_t i, int32_t at)
    {
        const char* kinds[] = {"spear", "guard", "rider", "axe"};
        squads[i] =
            battle.March(int32_t(1 + i % 6), battle.roads[i * 7 % battle.roads.size()], at, kinds[i % 4]);
    }
    void ShootFrom(const std::shared_ptr<Build>& tower)
    {
        const Vec3f origin = battle.scene->Get(tower->GetPosition())->position;
        for (const auto& squad : squads)
            if (Distance(battle.scene->FindUnit(squad->IdProp.Id)->GetPosition(), origin) < 3)
                battle.scene->MessageBuild(tower, MadeUpBattle::Shot(*squad));
    }

    std::vector<std::shared_ptr<Build>> builds;
    std::array<std::shared_ptr<Unit>, 50> squads;
};

void Battle(benchmark::State& state, float zoom)
{
    Log::SetConsole(false);
    const auto program = Qel::Program::Open({.registerClasses = RegisterGameClasses,
                                             .seed = 1,
                                             .data = BUILD_FOLDER "/bench-data",
                                             .packaged = BUILD_FOLDER "/packaged"});
    if (!program)
        return state.SkipWithError(program.ErrorText().c_str());
    Screen::SetResolution({1280, 720}, false);
    MidMatch match;
    FreeCamera& camera = *match.battle.space->FreeCamera;
    camera.SetProcess(zoom);
    int frame = 0;
    const auto draw = [&] {
        const float angle = float(frame) * 0.02f;
        camera.SetPosition({std::cos(angle) * 4, 0, std::sin(angle) * 4});
        match.Step(frame++);
        (*program)->RunFrame();
        Painter::Current().Finish();
    };
    // Until the driver has its shaders and meshes, and the values above the plates have gone.
    while (frame < 130)
        draw();
    for (auto _ : state)
        draw();
}

void Blit(benchmark::State& state)
{
    SDL_Surface* screen = SDL_CreateRGBSurfaceWithFormat(0, 1280, 720, 32, SDL_PIXELFORMAT_ARGB8888);
    SDL_Surface* picture = SDL_CreateRGBSurfaceWithFormat(0, 32, 32, 32, SDL_PIXELFORMAT_ARGB8888);
    SDL_FillRect(picture, nullptr, 0xC04FE3A1);
    SDL_Renderer* renderer = SDL_CreateSoftwareRenderer(screen);
    SDL_Texture* sprite = SDL_CreateTextureFromSurface(renderer, picture);
    for (auto _ : state)
    {
        SDL_RenderClear(renderer);
        for (int i = 0; i < 5000; i++)
        {
            const SDL_Rect place = {i * 37 % 1248, i * 101 % 688, 32, 32};
            SDL_RenderCopy(renderer, sprite, nullptr, &place);
        }
        SDL_RenderPresent(renderer);
    }
    SDL_DestroyRenderer(renderer);
    SDL_FreeSurface(picture);
    SDL_FreeSurface(screen);
}

void Frames(benchmark::internal::Benchmark* run)
{
    run->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->Iterations(120);
}
BENCHMARK_CAPTURE(Battle, standard, 0.75f)->Name("Battle/StandardZoom")->Apply(Frames);
BENCHMARK_CAPTURE(Battle, whole, 6)->Name("Battle/WholeMap")->Apply(Frames);
BENCHMARK(Blit)->Name("Battle/SoftwareSprites")->Apply(Frames);

}
