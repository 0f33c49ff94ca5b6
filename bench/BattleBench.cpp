// Map 12 in mid-match without a GPU, as the offline game plays it: 31 buildings and 50 squads with their
// plates, the rules, five computer players and the page's interface, while the camera pans. CPU time of the
// whole process, since the driver draws on threads of its own.

#include "framework/core/geometry/MathTools.h"
#include "game/battlefield/camera/FreeCamera.h"
#include "tests/screens/battle/PlayedBattle.h"

#include <SDL.h>
#include <benchmark/benchmark.h>

namespace {

class MidMatch
{
public:
    explicit MidMatch(float zoom)
    {
        Screen::SetResolution({1280, 720}, false);
        game.Enter(12);
        camera = Camera::Main()->Object().Find<FreeCamera>();
        camera->SetProcess(zoom);
        game.PlayUntil(
            [this] {
                KeepSquads();
                return false;
            },
            60);
    }

    void Draw()
    {
        const float angle = float(frame++) * 0.02f;
        camera->SetPosition({std::cos(angle) * 4, 0, std::sin(angle) * 4});
        KeepSquads();
        game.DrawFrame();
    }

    PlayedBattle game;

private:
    // There are always as many, and nobody wins.
    void KeepSquads()
    {
        Qel::TestService& match = game.Match();
        const auto builds = match.bList;
        for (const auto& build : builds)
            build->BattleProp.Health = std::max(build->BattleProp.Health, 40);
        for (size_t tries = 0; match.uList.size() < 50 && tries < builds.size(); tries++)
        {
            const size_t from = next % builds.size();
            const size_t to = (from + 1 + next / builds.size()) % builds.size();
            match.Move(CellOf(*builds[from]), CellOf(*builds[to]), 0.3f);
            next++;
        }
    }
    static std::string CellOf(const Qel::MapData::Strategy::Build& build)
    {
        return Qel::MathTools::ToString(build.GetPosition());
    }

    FreeCamera* camera = nullptr;
    int frame = 0;
    size_t next = 0;
};

void Battle(benchmark::State& state, float zoom)
{
    MidMatch match(zoom);
    // Until the driver has its shaders and meshes.
    for (int i = 0; i < 130; i++)
        match.Draw();
    for (auto _ : state)
        match.Draw();
    state.counters["squads"] = double(match.game.Match().uList.size());
    match.game.Draw("battle");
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
