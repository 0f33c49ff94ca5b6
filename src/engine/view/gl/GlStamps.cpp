#include "engine/view/gl/GlStamps.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>
#include <cstring>

namespace {

constexpr int side = 1024; // of the texture
constexpr int smallestTile = 16;
constexpr int largestTile = 64;
constexpr size_t manyCorners = 100'000;
// Turns are told apart in steps of about 10 degrees.
constexpr float turnSteps = 6;

struct Ball
{
    Vec3f centre;
    float radius;
};

Ball BallOf(const Mesh& mesh, const MeshInstance& instance)
{
    const Vec3f c = mesh.Box().Centre();
    const auto& m = instance.rows;
    const float scale = Length(Vec3f{m[0], m[4], m[8]});
    return {{m[0] * c.x + m[1] * c.y + m[2] * c.z + m[3], m[4] * c.x + m[5] * c.y + m[6] * c.z + m[7],
             m[8] * c.x + m[9] * c.y + m[10] * c.z + m[11]},
            Length(mesh.Box().Size()) * 0.5f * scale};
}

// The part of the ball that the mesh's box covers as seen along the axes, in parts of its radius.
void Cover(const Mesh& mesh, const MeshInstance& instance, const Ball& ball, Vec3f right, Vec3f up,
           Vec2f& low, Vec2f& high)
{
    low = {1, 1};
    high = {-1, -1};
    const Bounds& box = mesh.Box();
    const auto& m = instance.rows;
    for (int corner = 0; corner < 8; corner++)
    {
        const Vec3f p = {corner & 1 ? box.max.x : box.min.x, corner & 2 ? box.max.y : box.min.y,
                         corner & 4 ? box.max.z : box.min.z};
        const Vec3f away =
            Vec3f{m[0] * p.x + m[1] * p.y + m[2] * p.z + m[3], m[4] * p.x + m[5] * p.y + m[6] * p.z + m[7],
                  m[8] * p.x + m[9] * p.y + m[10] * p.z + m[11]} -
            ball.centre;
        const Vec2f seen = {Dot(away, right) / ball.radius, Dot(away, up) / ball.radius};
        low = {std::min(low.x, seen.x), std::min(low.y, seen.y)};
        high = {std::max(high.x, seen.x), std::max(high.y, seen.y)};
    }
}

// Pixels that something of one unit covers at its place.
float PixelsPerUnit(const Lens& lens, Vec3f place)
{
    const float depth = Dot(place - lens.position, lens.rotation * Vec3f{0, 0, 1});
    return float(lens.pixels.y) * 0.5f / std::tan(lens.fieldOfView * 0.5f * degreesToRadians) / depth;
}

bool Same(const Light& a, const Light& b)
{
    return a.ambient == b.ambient && a.sun == b.sun && Identical(a.direction, b.direction);
}

}

GlStamps::~GlStamps()
{
    glDeleteFramebuffers(1, &framebuffer);
    glDeleteTextures(1, &texture);
    glDeleteRenderbuffers(1, &depth);
}

size_t GlStamps::LookHash::operator()(const Look& look) const
{
    uint64_t words[4];
    std::memcpy(words, look.turn.data(), 8);
    std::memcpy(words + 1, look.colors.data(), 16);
    words[3] = reinterpret_cast<uintptr_t>(look.mesh) ^ uint64_t(uint8_t(look.turn[8])) << 56;
    uint64_t hash = 0;
    for (const uint64_t word : words)
        hash = (hash ^ word) * 0x9E3779B97F4A7C15u ^ hash >> 29;
    return hash ^ hash >> 32;
}

bool GlStamps::Suits(const SceneView& view, const SceneView::Run& run)
{
    const Material::Surface& surface = run.surface;
    if (run.part != SceneView::allParts || surface.targetBlend != 0 || surface.texture ||
        view.lens.orthographic || view.light.fadeEnd > view.light.fadeStart ||
        run.count * run.mesh->vertices.size() < manyCorners)
        return false;
    const Ball ball = BallOf(*run.mesh, view.Instances()[run.first]);
    return ball.radius * 2 * PixelsPerUnit(view.lens, ball.centre) <= largestTile;
}

void GlStamps::Prepare(const SceneView& view, float radius)
{
    if (framebuffer == 0)
    {
        glGenFramebuffers(1, &framebuffer);
        glGenTextures(1, &texture);
        glGenRenderbuffers(1, &depth);
        glBindTexture(GL_TEXTURE_2D, texture);
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, side, side, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
        glBindRenderbuffer(GL_RENDERBUFFER, depth);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT16, side, side);
        glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depth);
    }
    // A little more or less of size and angle does not show.
    const Vec3f ahead = view.lens.rotation * Vec3f{0, 0, 1};
    const bool fits = radius * 2 <= float(tile) && radius * 3 >= float(tile);
    if (fits && AngleBetween(ahead, forward) < 2 && Same(light, view.light))
        return;
    forward = ahead;
    light = view.light;
    tile = std::clamp(int(radius * 2.4f), smallestTile, largestTile);
    stamps.clear();
}

bool GlStamps::MakeQuads(const SceneView& view, const SceneView::Run& run, const DrawOne& draw,
                         std::vector<LooseVertex>& quads)
{
    const std::span instances = std::span(view.Instances()).subspan(run.first, run.count);
    const Ball middle = BallOf(*run.mesh, instances[instances.size() / 2]);
    Prepare(view, middle.radius * PixelsPerUnit(view.lens, middle.centre));

    const int tilesInRow = side / tile;
    const Vec3f right = view.lens.rotation * Vec3f{1, 0, 0};
    const Vec3f up = view.lens.rotation * Vec3f{0, 1, 0};
    const float part = float(tile) / side;
    for (size_t i = 0; i < instances.size(); i++)
    {
        const MeshInstance& instance = instances[i];
        Look look{run.mesh, run.mesh->Version(), {}, instance.colors};
        for (size_t k = 0; k < 9; k++)
            look.turn[k] =
                int8_t(std::clamp(instance.rows[k / 3 * 4 + k % 3] * turnSteps + 128.5f, 0.0f, 255.0f) - 128);
        const Ball ball = BallOf(*run.mesh, instance);
        const auto [found, isNew] = stamps.try_emplace(look, Stamp{int(stamps.size()), {}, {}});
        Stamp& stamp = found->second;
        const int column = stamp.number % tilesInRow, row = stamp.number / tilesInRow;
        if (isNew)
        {
            Cover(*run.mesh, instance, ball, right, up, stamp.low, stamp.high);
            if (row >= tilesInRow)
            {
                stamps.clear();
                return false;
            }
            glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
            glViewport(column * tile, row * tile, tile, tile);
            glScissor(column * tile, row * tile, tile, tile);
            glEnable(GL_SCISSOR_TEST);
            glClearColor(0, 0, 0, 0);
            glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
            const Lens lens{.position = ball.centre - forward * (ball.radius * 2),
                            .rotation = view.lens.rotation,
                            .orthographic = true,
                            .orthographicSize = ball.radius,
                            .nearest = ball.radius * 0.5f,
                            .farthest = ball.radius * 4,
                            .pixels = {tile, tile}};
            draw(lens.ViewToClip() * lens.WorldToView(), run.first + uint32_t(i));
            glDisable(GL_SCISSOR_TEST);
        }
        const auto corner = [&](float x, float y) -> LooseVertex {
            return {ball.centre + right * (x * ball.radius) + up * (y * ball.radius),
                    {(float(column) + 0.5f + x / 2) * part, (float(row) + 0.5f + y / 2) * part},
                    ~0u};
        };
        quads.push_back(corner(stamp.low.x, stamp.low.y));
        quads.push_back(corner(stamp.low.x, stamp.high.y));
        quads.push_back(corner(stamp.high.x, stamp.high.y));
        quads.push_back(corner(stamp.high.x, stamp.low.y));
    }
    return true;
}
