/*
 * Draws crowds by copying small pictures on the processor instead of drawing every mesh.
 * FindCrowds picks the runs; Compose finds the look and pixel of each member, draws the looks that
 * have no stamp yet and copies all stamps into the layer; Show uploads the layer and draws it with
 * depth. Show relies on the layer, its size and the depth range that the last Compose left. Stamps
 * outlive the frame, until the view direction or the light changes or there are too many.
 */
#include "engine/view/gl/GlStamps.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <span>

namespace {

constexpr int side = 1024; // of the texture that stamps are drawn in
constexpr int tile = 64;
// 1024 / 64 = 16 tiles in a row, so one pass draws up to 256 stamps.
constexpr int tilesInRow = side / tile;
// Instances times vertices: 500 instances of a mesh with 100 vertices just reach it.
constexpr size_t manyCorners = 50'000;
// Looked at between pictures, so a single picture may go beyond it.
constexpr size_t mostStamps = 10'000;
// Turns are told apart in steps of about 10 degrees, sizes in steps of an eighth.
constexpr float turnSteps = 6;
constexpr float sizeStep = 1.125f;

// A sphere in world space around an instance, from the box of its mesh.
struct Ball
{
    Vec3f centre;
    float radius;
};

Ball BallOf(const Mesh& mesh, const MeshInstance& instance)
{
    const Vec3f c = mesh.Box().Centre();
    const auto& m = instance.rows;
    // The first column is the x axis after placement. Its length stands for the scale of all three
    // axes, so the sphere fits placements that scale evenly.
    const float scale = Length(Vec3f{m[0], m[4], m[8]});
    return {{m[0] * c.x + m[1] * c.y + m[2] * c.z + m[3], m[4] * c.x + m[5] * c.y + m[6] * c.z + m[7],
             m[8] * c.x + m[9] * c.y + m[10] * c.z + m[11]},
            Length(mesh.Box().Size()) * 0.5f * scale};
}

// What a thing of one unit at distance one measures in pixels.
float PixelsAtOne(const Lens& lens, int height)
{
    // With a field of view of 60 degrees and a height of 720 this is 360 / tan(30°), about 623:
    // one unit at distance 10 covers 62 pixels.
    return float(height) * 0.5f / std::tan(lens.fieldOfView * 0.5f * degreesToRadians);
}

// Stamps have the light drawn into them, so even a small change makes them stale. The fade needs
// no comparison, because FindCrowds finds nothing while there is one.
bool IsSame(const Light& a, const Light& b)
{
    return a.ambient == b.ambient && a.sun == b.sun && Identical(a.direction, b.direction);
}

}

GlStamps::GlStamps()
{
    glGenFramebuffers(1, &framebuffer);
    glGenRenderbuffers(1, &color);
    glGenRenderbuffers(1, &depth);
    glGenTextures(1, &layerTexture);
    // A core profile draws nothing without a vertex array, even when the corners have no
    // attributes.
    glGenVertexArrays(1, &noVertices);
}

GlStamps::~GlStamps()
{
    glDeleteFramebuffers(1, &framebuffer);
    glDeleteRenderbuffers(1, &color);
    glDeleteRenderbuffers(1, &depth);
    glDeleteTextures(1, &layerTexture);
    glDeleteVertexArrays(1, &noVertices);
}

// FindMembers fills nine bytes of the turn and leaves the rest 0, so eight go into the first word
// and the ninth starts the hash. The version is left out: looks that differ in it alone share a
// hash and are told apart by ==.
size_t GlStamps::LookHash::operator()(const Look& look) const
{
    uint64_t words[4];
    std::memcpy(words, look.turn.data(), 8);
    std::memcpy(words + 1, look.colors.data(), 16);
    words[3] = uint64_t(look.mesh.slot) << 32 | uint32_t(look.size);
    uint64_t hash = uint8_t(look.turn[8]);
    for (const uint64_t word : words)
        hash = ((hash ^ word) * 0x9E3779B97F4A7C15u) ^ hash >> 29;
    return hash ^ hash >> 32;
}

GlStamps::Runs GlStamps::FindCrowds(const SceneView& view)
{
    Runs crowds;
    // Sizes are worked out for perspective, and a fade would colour equal looks differently by
    // distance.
    if (view.lens.orthographic || view.light.fadeEnd > view.light.fadeStart)
        return crowds;
    for (const SceneView::Run& run : view.Runs())
    {
        // Copying a stamp replaces pixels and cannot blend, and a look knows nothing of textures
        // or parts.
        if (!run.mesh || run.part != SceneView::allParts || run.surface.targetBlend != 0 ||
            run.surface.texture || run.count * run.mesh->vertices.size() < manyCorners)
            continue;
        // The diameter has to stay below 57.6 pixels, which leaves room for rounding the size up.
        // Multiplying by the distance instead of dividing keeps a camera in the very centre from
        // dividing by 0; it simply does not fit.
        const auto fitsTile = [&](const MeshInstance& instance) {
            const Ball ball = BallOf(*run.mesh, instance);
            const float distance = Distance(ball.centre, view.lens.position);
            return ball.radius * 2 * PixelsAtOne(view.lens, view.lens.pixels.y) < tile * 0.9f * distance;
        };
        // One instance that is too near keeps the whole run out. The pointers lead into the runs
        // of the view, which have to stay in place until Compose is done.
        if (std::ranges::all_of(std::span(view.Instances()).subspan(run.first, run.count), fitsTile))
            crowds.push_back(&run);
    }
    return crowds;
}

// Has to come before FindMembers: members and missing point into the stamps that are cleared here.
// The direction is kept from the last clearing, not the last picture, so a slow turn adds up until
// it reaches the limit.
void GlStamps::ForgetWhenChanged(const SceneView& view)
{
    const Vec3f ahead = view.lens.rotation * Vec3f{0, 0, 1};
    // A little more or less of an angle does not show.
    if (AngleBetween(ahead, forward) < 2 && IsSame(light, view.light) && stamps.size() < mostStamps)
        return;
    forward = ahead;
    light = view.light;
    stamps.clear();
}

void GlStamps::FindMembers(const SceneView& view, const SceneView::Run& run)
{
    const Vec3f ahead = view.lens.rotation * Vec3f{0, 0, 1};
    const Vec3f right = view.lens.rotation * Vec3f{1, 0, 0};
    const Vec3f up = view.lens.rotation * Vec3f{0, 1, 0};
    const float pixelsAtOne = PixelsAtOne(view.lens, layerSize.y);
    for (uint32_t i = run.first; i < run.first + run.count; i++)
    {
        const MeshInstance& instance = view.Instances()[i];
        const Ball ball = BallOf(*run.mesh, instance);
        const Vec3f away = ball.centre - view.lens.position;
        // Depth along the view direction, not the straight distance, as perspective divides by it.
        const float distance = Dot(away, ahead);
        if (distance < view.lens.nearest)
            continue;
        const float scale = pixelsAtOne / distance;
        // The power of 1.125 nearest to the radius in pixels: for 10 pixels, ln 10 / ln 1.125 =
        // 19.55 becomes 20, and the stamp is drawn with a radius of 1.125^20 = 10.5.
        const int size = int(std::lround(std::log(ball.radius * scale) / std::log(sizeStep)));
        Look look{run.mesh->GetHandle(), run.mesh->Version(), size, {}, instance.colors};
        // Takes the three by three part of the rows, entries 0 to 2, 4 to 6 and 8 to 10; the
        // position does not belong to a look.
        for (size_t k = 0; k < 9; k++)
            look.turn[k] =
                int8_t(std::clamp(instance.rows[k / 3 * 4 + k % 3] * turnSteps + 128.5f, 0.0f, 255.0f) - 128);

        // The map keeps its elements in place when it grows, so pointers to stamps hold while more
        // are added. The first instance with a new look is drawn for all that share it.
        const auto [found, isNew] = stamps.try_emplace(look);
        if (isNew)
        {
            // The lens shows half a tile, 32 pixels, to each side of the middle. For a stamp
            // radius of 16 its orthographic size is twice the ball's radius, so the ball fills
            // half the tile. From two radii away the ball lies between one and three, well within
            // the planes at 0.5 and 4.
            const float radius = std::min(std::pow(sizeStep, float(size)), tile * 0.5f);
            missing.push_back({&found->second, &run, i,
                               Lens{.position = ball.centre - ahead * (ball.radius * 2),
                                    .rotation = view.lens.rotation,
                                    .orthographic = true,
                                    .orthographicSize = ball.radius * tile * 0.5f / radius,
                                    .nearest = ball.radius * 0.5f,
                                    .farthest = ball.radius * 4,
                                    .pixels = {tile, tile}}});
        }
        // Before the ground that its feet stand on.
        const float front = distance - ball.radius;
        members.push_back({&found->second,
                           {int(std::floor(Dot(away, right) * scale + float(layerSize.x) * 0.5f)),
                            int(std::floor(Dot(away, up) * scale + float(layerSize.y) * 0.5f))},
                           front});
        nearest = std::min(nearest, front);
        farthest = std::max(farthest, front);
    }
}

void GlStamps::Stamp::CutOut(const int32_t* drawn)
{
    // Both start at the wrong end, so that the first drawn pixel sets them. An empty tile leaves
    // them so, and the stamp gets size 0 and no pixels.
    Vec2i low = {tile, tile}, high = {0, 0};
    for (int y = 0; y < tile; y++)
        for (int x = 0; x < tile; x++)
            if (drawn[y * side + x] != 0)
            {
                low = {std::min(low.x, x), std::min(low.y, y)};
                high = {std::max(high.x, x + 1), std::max(high.y, y + 1)};
            }
    // Counted from the middle of the tile: a picture that begins at (20, 10) gets the corner (-12,
    // -22).
    corner = low - Vec2i{tile / 2, tile / 2};
    size = {std::max(high.x - low.x, 0), std::max(high.y - low.y, 0)};
    for (int y = low.y; y < high.y; y++)
        pixels.insert(pixels.end(), drawn + y * side + low.x, drawn + y * side + high.x);
}

// When it draws, it leaves its own framebuffer and viewport set, so the caller has to set those of
// the scene again before Show.
void GlStamps::MakeMissing(const DrawOne& draw)
{
    if (missing.empty())
        return;
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    const auto attach = [](uint32_t buffer, uint32_t format, uint32_t place) {
        glBindRenderbuffer(GL_RENDERBUFFER, buffer);
        glRenderbufferStorage(GL_RENDERBUFFER, format, side, side);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer);
    };
    attach(color, GL_RGBA8, GL_COLOR_ATTACHMENT0);
    attach(depth, GL_DEPTH_COMPONENT16, GL_DEPTH_ATTACHMENT);

    std::vector<int32_t> pixels(side * side);
    constexpr size_t atOnce = tilesInRow * tilesInRow;
    for (size_t first = 0; first < missing.size(); first += atOnce)
    {
        const size_t count = std::min(atOnce, missing.size() - first);
        // CutOut takes 0 for clear, so the background has to be 0 in all four channels.
        glClearColor(0, 0, 0, 0);
        glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
        for (size_t i = 0; i < count; i++)
        {
            const Missing& one = missing[first + i];
            // Tile 18 is the third in the second row, at (128, 64). CutOut gets the address of the
            // same tile below.
            glViewport(int(i) % tilesInRow * tile, int(i) / tilesInRow * tile, tile, tile);
            draw(*one.run, one.instance, one.lens.ViewToClip() * one.lens.WorldToView());
        }
        glReadPixels(0, 0, side, side, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
        for (size_t i = 0; i < count; i++)
            missing[first + i].stamp->CutOut(&pixels[i / tilesInRow * tile * side + i % tilesInRow * tile]);
    }
    missing.clear();
}

void GlStamps::Copy(const Member& member, int32_t nearness)
{
    const Stamp& stamp = *member.stamp;
    const Vec2i corner = member.pixel + stamp.corner;
    // Cuts off what lies outside the layer: a corner at -5 starts with column 5 of the stamp.
    // Where nothing is inside, left is not below right and the loop does not run.
    const int left = std::max(0, -corner.x), right = std::min(stamp.size.x, layerSize.x - corner.x);
    const int bottom = std::max(0, -corner.y), top = std::min(stamp.size.y, layerSize.y - corner.y);
    // Up to 127, so that plain signed numbers compare: those a processor has many at once of.
    const int32_t mask = nearness << 24 | 0xFFFFFF;
    for (int y = bottom; y < top; y++)
    {
        const int32_t* from = &stamp.pixels[size_t(y * stamp.size.x)];
        int32_t* to = &layer[size_t(corner.y + y) * size_t(layerSize.x) + size_t(corner.x + left)] - left;
        for (int x = left; x < right; x++)
        {
            const int32_t pixel = from[x] & mask;
            // A pixel stays only if its nearness is greater, so of equals the later one wins. A
            // clear stamp pixel is 0 and cannot replace a member, whose nearness is at least 1.
            to[x] = to[x] > (pixel | 0xFFFFFF) ? to[x] : pixel;
        }
    }
}

void GlStamps::Compose(const SceneView& view, const Runs& crowds, Vec2i size, const DrawOne& draw)
{
    ForgetWhenChanged(view);
    layerSize = size;
    layer.assign(size_t(size.x) * size_t(size.y), 0);
    members.clear();
    // Starts as an inverted range that each member widens. All crowds have to be through
    // FindMembers before the first Copy, because nearness is measured against the whole range.
    nearest = view.lens.farthest;
    farthest = view.lens.nearest;
    for (const SceneView::Run* run : crowds)
        FindMembers(view, *run);
    MakeMissing(draw);
    // The farthest member gets 1 and the nearest 127. For depths from 10 to 136 a step is one
    // unit, and depth 73 gets 1 + 63 = 64. The lower bound avoids dividing by 0 when all are
    // equally far.
    const float steps = 126 / std::max(farthest - nearest, 1e-6f);
    for (const Member& member : members)
        Copy(member, 1 + int32_t((farthest - member.depth) * steps));
}

void GlStamps::Show(const Lens& lens)
{
    glBindTexture(GL_TEXTURE_2D, layerTexture);
    // Storage is made anew only for a new size. The filter has to be set, as the default one wants
    // smaller levels that this texture does not have.
    if (textureSize != layerSize)
    {
        textureSize = layerSize;
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, layerSize.x, layerSize.y, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                     nullptr);
    }
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, layerSize.x, layerSize.y, GL_RGBA, GL_UNSIGNED_BYTE,
                    layer.data());
    program.Use();
    // From nearness to distance, and from there to what the depth buffer holds.
    const float steps = 126 / std::max(farthest - nearest, 1e-6f);
    const float length = lens.farthest - lens.nearest;
    // Undoes the steps of Compose: x minus alpha times y is the depth, for nearness 64 in the
    // example there 137 - 64 = 73. Then z - w / depth is 0 at the nearest plane and 1 at the
    // farthest, as perspective stores it.
    program.Set("range", Vec4f{farthest + 1 / steps, 255 / steps, lens.farthest / length,
                               lens.farthest * lens.nearest / length});
    glBindVertexArray(noVertices);
    glDisable(GL_BLEND);
    glDisable(GL_CULL_FACE);
    // OpenGL writes depth only while the depth test is on, which is left to the caller.
    glDepthMask(GL_TRUE);
    glDrawArrays(GL_TRIANGLES, 0, 3);
}
