// The land at the standard zoom while the camera pans, without a GPU: a map of 100 x 100 cells beside the
// same view on one of 30 x 30. CPU time of the whole process, since the driver draws on threads of its own.

#include "engine/tree/templates/ObjectCopy.h"
#include "engine/view/Painter.h"
#include "engine/view/ViewContent.h"
#include "framework/shell/Program.h"
#include "game/battlefield/BattlefieldContent.h"
#include "game/battlefield/camera/FreeCamera.h"
#include "game/battlefield/ground/BattleLand.h"
#include "game/terrain/TerrainContent.h"
#include "game/terrain/blocks/BuildData.h"
#include "game/terrain/looks/HexShape.h"

#include <benchmark/benchmark.h>

namespace {

void RegisterLand()
{
    ViewContent::Register();
    TerrainContent::Register();
    BattlefieldContent::Register();
}

// The game's pieces, the same on the same cell whatever the size, and a road in every tenth column.
void BuildLand(int32_t side)
{
    SceneObject* root = Instantiate(Assets::Load<Template>("Terrains/Pieces")->Root());
    const auto& pieces = root->Find<Qel::BuildData>()->bList;
    std::vector<Vec2i> cells;
    Qel::MapFile::CellLists roads;
    for (int32_t x = -side / 2; x < side / 2; x++)
    {
        for (int32_t y = -side / 2; y < side / 2; y++)
        {
            cells.push_back({x, y});
            Instantiate(pieces[HexShape::Pick({x, y}, 0, uint32_t(pieces.size()))]->Root(),
                        HexShape::Centre({x, y}), Quat(), root);
        }
        if (x % 10 == 0)
            roads.emplace_back(cells.end() - side, cells.end());
    }
    root->Add<BattleLand>()->Build(cells, roads);
}

void Pan(benchmark::State& state, int32_t side)
{
    const auto program = Qel::Program::Open({.registerClasses = RegisterLand,
                                             .seed = 1,
                                             .data = BUILD_FOLDER "/bench-data",
                                             .packaged = BUILD_FOLDER "/packaged"});
    if (!program)
        return state.SkipWithError(program.ErrorText().c_str());
    BuildLand(side);
    auto* camera = Instantiate(Assets::Load<Template>("Base/Camera")->Root())->Find<FreeCamera>();
    int frame = 0;
    const auto draw = [&] {
        const float angle = float(frame++) * 0.1f;
        camera->SetPosition({std::cos(angle) * 1.5f, 0, std::sin(angle) * 1.5f});
        (*program)->RunFrame();
        Painter::Current().Finish();
    };
    // In its first frames the driver compiles shaders and takes the meshes.
    while (frame < 63)
        draw();
    for (auto _ : state)
        draw();
}
BENCHMARK_CAPTURE(Pan, large, 100)
    ->Name("Culling/100x100")
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime();
BENCHMARK_CAPTURE(Pan, small, 30)
    ->Name("Culling/30x30")
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime();

}
