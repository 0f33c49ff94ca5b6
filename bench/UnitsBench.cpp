// A battlefield full of squad members and its interface, drawn without a GPU, beside SDL's software renderer
// blitting as many sprites.

#include "engine/view/art/MeshBuilder.h"
#include "engine/view/window/Window.h"

#include <SDL.h>
#include <benchmark/benchmark.h>

#include <cmath>

namespace {

constexpr int unitCount = 5000;
constexpr Vec2i size = {1280, 720};

// Where unit k is in a frame, in parts of the screen.
Vec2f PlaceOf(int unit, int frame)
{
    // The units stand in 100 columns and 50 rows and circle their own cell with a radius of one
    // cell, each at another phase. Unit 250 belongs to column 50, row 2; at angle 0 it is at
    // {0.515, 0.05}. Units at the edge can leave the range 0 to 1 a little.
    const float angle = float(unit) * 0.37f + float(frame) * 0.05f;
    return {(float(unit % 100) + 0.5f + std::cos(angle)) / 100,
            (float(unit / 100) + 0.5f + std::sin(angle)) / 50};
}

// Built once and shared by all units, which differ only in place, turn and materials.
std::unique_ptr<Mesh> MakeMember()
{
    MeshBuilder builder;
    builder.NextPart().Prism(6, 0.095f, 0.06f, 0.20f);
    builder.At({0, 0.30f, 0}).Prism(6, 0.11f, 0, 0.08f);
    builder.NextPart().Paint(FromHex(0xFBEBD0)).At({0, 0.20f, 0}).Prism(6, 0.066f, 0.05f, 0.10f);
    builder.At({0, 0.06f, -0.09f}).Box({0.08f, 0.10f, 0.02f});
    builder.Paint(FromHex(0x5A3C40)).At({0.1f, 0, 0}).Prism(3, 0.012f, 0, 0.44f);
    return builder.Build();
}

void Battlefield(benchmark::State& state)
{
    const auto window = Window::Open("bench", size, Window::Kind::OffScreen);
    // A machine may be unable to open the window; the benchmark then reports why instead of
    // running.
    if (!window)
        return state.SkipWithError(window.ErrorText().c_str());
    Painter& painter = (*window)->Painter();

    const auto member = MakeMember();
    Material plain;
    Material teams[6];
    // The step changes only green and blue: the sixth colour is 0xFF5A48 + 5 * 0x1830 = 0xFFD338,
    // with red still at FF.
    for (int i = 0; i < 6; i++)
        teams[i].SetColor(FromHex(0xFF5A48u + uint32_t(i) * 0x1830u));
    Lens lens{.position = {0, 13, -9}, .rotation = FromEuler({54, 0, 0}), .fieldOfView = 36, .pixels = size};
    SceneView view;
    view.sky = {FromHex(0x93BF5C)};
    DrawList interface;
    int frame = 0;
    // Makes and paints one whole frame. The view and the interface list are begun anew each time
    // but kept between frames, as in a running game loop.
    const auto draw = [&] {
        frame++;
        view.Begin(lens);
        for (int i = 0; i < unitCount; i++)
        {
            const Vec2f at = PlaceOf(i, frame);
            const Material* materials[] = {&plain, &teams[i % 6], &plain};
            // Spreads the parts of the screen over the ground around the origin: x from -6.5 to
            // 6.5 and z from -4 to 4, so {0.5, 0.5} is the centre.
            const Vec3f place = {at.x * 13 - 6.5f, 0, at.y * 8 - 4};
            view.Add(*member, materials, Placement(place, FromEuler({0, float(frame + i), 0}), {1, 1, 1}));
        }
        view.Finish();

        interface.Clear();
        interface.Use(nullptr, {0, 0, size.x, size.y});
        // 25 columns by 20 rows; the last rectangle ends at {1220, 675}, still inside the picture.
        for (int i = 0; i < 500; i++)
        {
            const float x = float(i % 25) * 50, y = float(i / 25) * 35;
            interface.Quad({{{x, y}, {}, 0xC0402016},
                            {{x + 20, y}, {}, 0xC0402016},
                            {{x + 20, y + 10}, {}, 0xC0402016},
                            {{x, y + 10}, {}, 0xC0402016}});
        }
        painter.BeginFrame(size, {1, 1}, false);
        // The units come first, so that the interface lies over them.
        painter.Draw(view);
        painter.Draw(interface);
        painter.Finish();
    };
    // In its first frames the driver compiles shaders and the units are seen from all sides.
    for (int i = 0; i < 100; i++)
        draw();
    for (auto _ : state)
        draw();
    // What the view held in the last frame, to be read against the 5,000 units that were added.
    state.counters["shown"] = double(view.Instances().size());
}
BENCHMARK(Battlefield)->Name("Units/battlefield")->Unit(benchmark::kMillisecond)->UseRealTime();

// The same number of units at the same places as above, each a 32 x 32 sprite copied by the CPU
// into a surface in memory.
void SoftwareSprites(benchmark::State& state)
{
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, size.x, size.y, 32, SDL_PIXELFORMAT_ARGB8888);
    SDL_Renderer* renderer = SDL_CreateSoftwareRenderer(surface);
    SDL_Surface* picture = SDL_CreateRGBSurfaceWithFormat(0, 32, 32, 32, SDL_PIXELFORMAT_ARGB8888);
    // Every third diagonal is translucent, so the renderer has to blend and cannot just copy. The
    // pixels are filled before the texture is made, since the texture takes its own copy.
    for (int i = 0; i < 32 * 32; i++)
        static_cast<uint32_t*>(picture->pixels)[i] = (i % 32 + i / 32) % 3 ? 0xFFFF5A48 : 0x40FF5A48;
    SDL_Texture* sprite = SDL_CreateTextureFromSurface(renderer, picture);
    SDL_SetTextureBlendMode(sprite, SDL_BLENDMODE_BLEND);
    int frame = 0;
    for (auto _ : state)
    {
        frame++;
        SDL_SetRenderDrawColor(renderer, 0x93, 0xBF, 0x5C, 255);
        SDL_RenderClear(renderer);
        for (int i = 0; i < unitCount; i++)
        {
            const Vec2f at = PlaceOf(i, frame);
            // Moves back by half a sprite to centre it: {0.5, 0.5} gives a corner at {624, 344}.
            const SDL_Rect to = {int(at.x * float(size.x)) - 16, int(at.y * float(size.y)) - 16, 32, 32};
            SDL_RenderCopy(renderer, sprite, nullptr, &to);
        }
        SDL_RenderPresent(renderer);
    }
    // The texture belongs to the renderer and the renderer draws into the surface, so they go in
    // this order.
    SDL_DestroyTexture(sprite);
    SDL_DestroyRenderer(renderer);
    SDL_FreeSurface(picture);
    SDL_FreeSurface(surface);
}
BENCHMARK(SoftwareSprites)->Name("Units/softwareSprites")->Unit(benchmark::kMillisecond)->UseRealTime();

}
