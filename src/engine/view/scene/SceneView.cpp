/*
 * Collects what one camera sees in a frame and puts it into drawing order. Between Begin() and
 * Finish(), Add() sorts mesh instances into groups of the same mesh, part, surface and queue,
 * while AddQuads() stores loose corners. Finish() writes the solid groups first and then the
 * single things from far to near, joining neighbours into runs. Groups refer to each other by
 * index and outlive the frame, so that their memory is used again.
 */
#include "engine/view/scene/SceneView.h"

#include <algorithm>
#include <cmath>

namespace {

int QueueOf(const Material& material)
{
    // A queue of the material's own wins; a negative one leaves the choice to the blending.
    if (material.RenderQueue() >= 0)
        return material.RenderQueue();
    return material.GetSurface().targetBlend == 0 ? 2000 : 3000;
}

const Material& PlainMaterial()
{
    static const Material plain;
    return plain;
}

std::array<float, 12> Rows(const Mat4& place)
{
    const float* m = place.m;
    // The matrix is stored by columns. The last row is dropped, as it is 0, 0, 0, 1 for any
    // placement.
    return {m[0], m[4], m[8], m[12], m[1], m[5], m[9], m[13], m[2], m[6], m[10], m[14]};
}

// A quad on the ground with soft edges: the shadow of everything.
struct SoftOval
{
    Mesh mesh;
    Texture texture{32, 32, TextureFormat::Alpha8};
    Material material;

    SoftOval()
    {
        mesh.vertices = {{-1, 0, -1}, {-1, 0, 1}, {1, 0, 1}, {1, 0, -1}};
        mesh.uv = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
        mesh.indices = {0, 1, 2, 2, 3, 0};
        mesh.Apply();
        for (int y = 0; y < 32; y++)
            for (int x = 0; x < 32; x++)
            {
                const float away = Length(Vec2f{float(x) - 15.5f, float(y) - 15.5f}) / 15.5f;
                // Full up to 0.4 of the radius, then a smooth fall to 0 at the rim. At 0.7, t is
                // 0.5 and the texel gets 127; the corners lie beyond the rim and are cut to 0.
                const float t = Clamp01((1 - away) / 0.6f);
                texture.Pixels()[size_t(y * 32 + x)] = uint8_t(t * t * (3 - 2 * t) * 255);
            }
        texture.Apply();
        material.SetBlendMode(BlendMode::Fade);
        // Before everything else that is transparent.
        material.SetRenderQueue(SceneView::lastOpaqueQueue);
        material.SetTexture("_MainTex", &texture);
        material.SetColor(SceneView::shadowColor);
    }
};

}

void SceneView::Begin(const Lens& newLens)
{
    lens = newLens;
    forward = lens.rotation * Vec3f{0, 0, 1};
    const float up = std::tan(lens.fieldOfView * 0.5f * degreesToRadians);
    const float aside = up * float(lens.pixels.x) / float(lens.pixels.y);
    // Normals of the left, right, bottom and top planes of a perspective view. They point inwards,
    // so a point in sight has no negative product with any of them.
    sides = {lens.rotation * Normalised(Vec3f{1, 0, aside}), lens.rotation * Normalised(Vec3f{-1, 0, aside}),
             lens.rotation * Normalised(Vec3f{0, 1, up}), lens.rotation * Normalised(Vec3f{0, -1, up})};

    // Groups stay for the next frame, until too many are left over from what is gone.
    const auto unused =
        std::ranges::count_if(groups, [](const Group& group) { return group.members.empty(); });
    // Has to be counted before the members are cleared below: empty here means not used in the
    // last frame. Of 100 groups, 67 must be unused before all are dropped.
    if (size_t(unused) > groups.size() / 2 + 16)
    {
        groups.clear();
        // Holds indices into groups, so it can't outlive them.
        firstGroup.clear();
    }
    for (Group& group : groups)
        group.members.clear();
    lastGroup = none;
    turns = 0;
    singles.clear();
    looseRuns.clear();
    loose.clear();
    runs.clear();
    instances.clear();
}

bool SceneView::Sees(Vec3f centre, float radius) const
{
    const Vec3f away = centre - lens.position;
    const float depth = Dot(away, forward);
    // Widened by the radius at both ends, so a sphere that only touches the range still counts.
    if (depth < lens.nearest - radius || depth > lens.farthest + radius)
        return false;
    if (lens.orthographic)
    {
        const Vec3f seen = Inverse(lens.rotation) * away;
        const float up = lens.orthographicSize + radius;
        const float aside = lens.orthographicSize * float(lens.pixels.x) / float(lens.pixels.y) + radius;
        return std::abs(seen.y) <= up && std::abs(seen.x) <= aside;
    }
    // Out of sight once the sphere lies wholly behind one plane. Near a corner it may still pass
    // while unseen, which costs a needless draw but loses nothing.
    return std::ranges::all_of(sides, [&](Vec3f side) { return Dot(away, side) >= -radius; });
}

bool SceneView::Sees(const Bounds& box) const
{
    const Vec3f half = box.Size() * 0.5f, away = box.Centre() - lens.position;
    const auto reaches = [&](Vec3f side) {
        // The second product is how far the box reaches along the normal, so this asks whether its
        // innermost corner is inside. It drops long, thin boxes that the sphere around them lets
        // through.
        return Dot(away, side) + Dot(half, {std::abs(side.x), std::abs(side.y), std::abs(side.z)}) >= 0;
    };
    return Sees(box.Centre(), Length(half)) && (lens.orthographic || std::ranges::all_of(sides, reaches));
}

void SceneView::Add(const Mesh& mesh, std::span<const Material* const> materials, const Mat4& place)
{
    const Bounds& box = mesh.Box();
    const float* m = place.m;
    // The longest axis, squared, makes the sphere large enough for uneven scales: stretched by 1,
    // 3 and 1 this is 9, and the radius grows threefold.
    const float largest =
        std::max({m[0] * m[0] + m[1] * m[1] + m[2] * m[2], m[4] * m[4] + m[5] * m[5] + m[6] * m[6],
                  m[8] * m[8] + m[9] * m[9] + m[10] * m[10]});
    const Vec3f centre = TransformPoint(place, box.Centre());
    if (!mesh.IsSound() || !Sees(centre, Length(box.Size()) * 0.5f * std::sqrt(largest)))
        return;

    const auto materialOf = [&](size_t part) -> const Material& {
        const Material* own = materials.empty() ? nullptr : materials[std::min(part, materials.size() - 1)];
        return own ? *own : PlainMaterial();
    };
    // Measured along the view direction, not as a distance, and taken at the middle of the mesh.
    const float depth = Dot(centre - lens.position, forward);
    const size_t parts = mesh.partStarts.size() + 1;
    MeshInstance instance{Rows(place), {}};
    // Parts that differ in colour alone can be drawn in one go, as each instance carries a colour
    // for each part. That needs no more parts than there are colour slots.
    bool alike = parts <= instance.colors.size();
    for (size_t part = 0; part < instance.colors.size(); part++)
    {
        const Material& material = materialOf(part);
        instance.colors[part] = material.PackedColor();
        alike = alike && (part >= parts || (material.GetSurface() == materialOf(0).GetSurface() &&
                                            material.RenderQueue() == materialOf(0).RenderQueue()));
    }
    if (alike)
        return Add(mesh, allParts, materialOf(0), instance, depth);
    for (size_t part = 0; part < parts; part++)
    {
        // Every slot gets the colour of this part, so it doesn't matter which one is read.
        instance.colors.fill(materialOf(part).PackedColor());
        Add(mesh, int(part), materialOf(part), instance, depth);
    }
}

void SceneView::Add(const Mesh& mesh, int part, const Material& material, const MeshInstance& instance,
                    float depth)
{
    const int queue = QueueOf(material);
    const uint32_t group = FindGroup(mesh, part, material.GetSurface(), queue);
    // The first member of the frame gives the group its turn, by which Finish() orders solid
    // groups within a queue.
    if (groups[group].members.empty())
        groups[group].turn = turns++;
    groups[group].members.push_back(instance);
    // What blends has to be sorted one by one, so each instance is noted with its place in the
    // group.
    if (queue > lastOpaqueQueue)
        singles.push_back({queue, depth, group, uint32_t(groups[group].members.size() - 1)});
}

uint32_t SceneView::FindGroup(const Mesh& mesh, int part, const Material::Surface& surface, int queue)
{
    const auto fits = [&](const Group& group) {
        return group.mesh == &mesh && group.part == part && group.queue == queue && group.surface == surface;
    };
    // The same mesh often comes several times in a row, which saves the lookup.
    if (lastGroup != none && fits(groups[lastGroup]))
        return lastGroup;

    uint32_t& first = firstGroup.try_emplace(&mesh, none).first->second;
    // The groups of a mesh form a chain through next. Walking it with lastGroup itself remembers
    // the match for the next call.
    for (lastGroup = first; lastGroup != none; lastGroup = groups[lastGroup].next)
        if (fits(groups[lastGroup]))
            return lastGroup;
    // The new group goes to the head of the chain and points to the former head.
    groups.push_back({&mesh, part, queue, surface, first, 0, {}});
    return lastGroup = first = uint32_t(groups.size() - 1);
}

void SceneView::AddQuads(std::span<const LooseVertex> corners, const Material::Surface& surface, int queue)
{
    if (corners.empty())
        return;
    Bounds box = {corners[0].position, corners[0].position};
    for (const LooseVertex& corner : corners)
        box.Include(corner.position);
    if (!Sees(box))
        return;
    const float depth = Dot(box.Centre() - lens.position, forward);
    singles.push_back({queue, depth, none, uint32_t(looseRuns.size())});
    // Counted in quads, before the corners are added: with 8 corners stored, the new run starts at
    // quad 2. Corners must therefore come in fours.
    looseRuns.push_back(
        {nullptr, allParts, surface, uint32_t(loose.size() / 4), uint32_t(corners.size() / 4)});
    loose.insert(loose.end(), corners.begin(), corners.end());
}

void SceneView::AddShadow(Vec3f ground, float radius)
{
    // One mesh and material for all, so the shadows of a frame gather in one group.
    static const SoftOval oval;
    const Material* const material = &oval.material;
    Add(oval.mesh, std::span(&material, 1), ShadowPlace(ground, radius));
}

Mat4 SceneView::ShadowPlace(Vec3f ground, float radius)
{
    // Just above the ground, and a little to the side that looks away from the sun.
    return Placement(ground + Vec3f{radius * 0.28f, 0.012f, 0}, Quat(), {radius, 1, radius * 0.8f});
}

void SceneView::Append(const Group& group, size_t firstMember, size_t count)
{
    const uint32_t next = uint32_t(instances.size());
    // The run before is continued when it draws the same thing and its instances end where the new
    // ones begin. Loose runs have no mesh, so they don't match any group.
    const bool goesOn = !runs.empty() && runs.back().mesh == group.mesh && runs.back().part == group.part &&
                        runs.back().surface == group.surface && runs.back().first + runs.back().count == next;
    if (!goesOn)
        runs.push_back({group.mesh, group.part, group.surface, next, 0});
    runs.back().count += uint32_t(count);
    const auto from = group.members.begin() + std::ptrdiff_t(firstMember);
    instances.insert(instances.end(), from, from + std::ptrdiff_t(count));
}

void SceneView::Finish()
{
    std::vector<const Group*> solid;
    for (const Group& group : groups)
        if (group.queue <= lastOpaqueQueue && !group.members.empty())
            solid.push_back(&group);
    std::ranges::sort(solid, {}, [](const Group* group) { return std::pair(group->queue, group->turn); });
    for (const Group* group : solid)
        Append(*group, 0, group->members.size());

    // Lower queues first, and within a queue the farthest first, so that nearer things blend over
    // them. Being stable, it keeps equal depths in the order they were added.
    std::ranges::stable_sort(singles, [](const Single& a, const Single& b) {
        return a.queue != b.queue ? a.queue < b.queue : a.depth > b.depth;
    });
    // Equal neighbours still join: three panes of one group in a row make one run, but something
    // else sorted between them splits it. For loose quads, member is an index into looseRuns.
    for (const Single& single : singles)
        if (single.group == none)
            runs.push_back(looseRuns[single.member]);
        else
            Append(groups[single.group], single.member, 1);
}
