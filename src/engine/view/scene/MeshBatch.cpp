/*
 * Merges the meshes of things that stand still into one mesh for each square patch and look, with
 * vertices already in world space. Add() splits a mesh into its parts, AddPart() copies their
 * triangles into patches, and LookOf() finds the material they share. The unlit colours and
 * normals are kept beside each mesh, so that Show() can bake the light into the vertex colours
 * when it is missing or has changed. After that a frame costs a visibility test for each patch and
 * the drawing of those in sight.
 */
#include "engine/view/scene/MeshBatch.h"

#include "engine/base/maths/Rounding.h"
#include "engine/tree/SceneObject.h"
#include "engine/view/renderers/MeshRenderer.h"
#include "engine/view/scene/SceneView.h"

#include <algorithm>
#include <cmath>

namespace {

// Fades out from the middle without a texture, which would cost more than its few triangles.
struct StillShadow
{
    Mesh mesh;
    Material material;

    StillShadow()
    {
        constexpr uint32_t sides = 6;
        Color color = SceneView::shadowColor;
        color.a *= 1.6f; // as dark on the whole as the oval with its flat middle
        // The middle of a fan of radius 1, which ShadowPlace stretches to its size. The rim gets
        // the same colour with alpha 0, so the shadow fades across each triangle.
        mesh.vertices = {{}};
        mesh.colors = {PackColor(color)};
        color.a = 0;
        for (uint32_t i = 0; i < sides; i++)
        {
            mesh.vertices.push_back(FromEuler({0, 90 + 360 * float(i) / sides, 0}) * Vec3f{0, 0, 1});
            mesh.colors.push_back(PackColor(color));
            // The remainder closes the fan: the sixth triangle is 0, 6, 1.
            mesh.indices.insert(mesh.indices.end(), {0, 1 + i, 1 + (i + 1) % sides});
        }
        mesh.Apply();
        material.SetBlendMode(BlendMode::Fade);
        // SceneView sorts only what lies above this queue by depth, so these shadows are drawn
        // with the solid groups, after those of lower queues.
        material.SetRenderQueue(SceneView::lastOpaqueQueue);
    }
};

// Multiplies each of the four 8-bit channels, red in the lowest bits and alpha in the highest.
uint32_t Tinted(uint32_t packed, Color tint)
{
    const auto part = [packed](int shift) { return float(packed >> shift & 255) / 255; };
    return PackColor({part(0) * tint.r, part(8) * tint.g, part(16) * tint.b, part(24) * tint.a});
}

// Right also where the placement stretches.
Vec3f PlacedNormal(const Mat4& place, Vec3f normal)
{
    // The cross products of the axes keep a normal upright on its surface. Stretched to twice the
    // size along x, (1, 1, 0) becomes (1, 2, 0) before normalising, while the matrix itself would
    // give (2, 1, 0).
    const float* m = place.m;
    const Vec3f x = {m[0], m[1], m[2]}, y = {m[4], m[5], m[6]}, z = {m[8], m[9], m[10]};
    return Normalised(Cross(y, z) * normal.x + Cross(z, x) * normal.y + Cross(x, y) * normal.z);
}

}

const FieldTable& MeshBatch::Fields()
{
    static const FieldTable table = FieldTable::Of<MeshBatch>("MeshBatch")
                                        .Add("patchSize", &MeshBatch::patchSize,
                                             "Side of the squares that are drawn or left out as a whole");
    return table;
}

void MeshBatch::Merge(const SceneObject& object)
{
    static const StillShadow shadow;
    const Material* const shadowMaterial = &shadow.material;
    std::vector<const Material*> list;
    for (MeshRenderer* renderer : object.FindBelow<MeshRenderer>())
    {
        if (!renderer->IsSwitchedOn() || !renderer->mesh)
            continue;
        // Otherwise the object would be drawn twice, by its own renderer and by the batch. It also
        // keeps a second Merge from adding it again.
        renderer->Switch(false);
        list.clear();
        for (const MaterialSlot& slot : renderer->materials)
            list.push_back(slot.Get());
        const SceneObject& owner = renderer->Object();
        Add(*renderer->mesh, list, owner.LocalToWorld());
        if (renderer->castsShadow && renderer->shadowRadius > 0)
            Add(shadow.mesh, std::span(&shadowMaterial, 1),
                SceneView::ShadowPlace(owner.Position(), renderer->shadowRadius * owner.Scale().x));
    }
}

void MeshBatch::Add(const Mesh& mesh, std::span<const Material* const> partMaterials, const Mat4& place)
{
    static const Material plain;
    if (!mesh.IsSound())
        return;
    // New triangles carry no light yet, so the next Show() has to bake.
    baked.reset();
    // The first part starts at 0 and is not listed in partStarts, hence one round more than there
    // are entries. With {6} and 18 indices the parts are 0 to 6 and 6 to 18.
    for (size_t part = 0; part <= mesh.partStarts.size(); part++)
    {
        const size_t from = part == 0 ? 0 : mesh.partStarts[part - 1];
        const size_t to = part < mesh.partStarts.size() ? mesh.partStarts[part] : mesh.indices.size();
        // The last material serves all parts beyond the list.
        const Material* material =
            partMaterials.empty() ? nullptr : partMaterials[std::min(part, partMaterials.size() - 1)];
        AddPart(mesh, std::span(mesh.indices).subspan(from, to - from), material ? *material : plain, place);
    }
}

void MeshBatch::AddPart(const Mesh& mesh, std::span<const uint32_t> indices, const Material& material,
                        const Mat4& place)
{
    const size_t look = LookOf(material);
    // A small thing stays in one piece; a large one is dealt out by its triangles.
    const bool isSmall = Length(TransformDirection(place, mesh.Box().Size())) < patchSize;
    // The pointer stays good while other patches are added, since a std::map doesn't move its
    // elements.
    Patch* const home = isSmall ? &PatchAt(TransformPoint(place, mesh.Box().Centre()), look) : nullptr;
    // Where each vertex was last copied to.
    std::vector<std::pair<const Mesh*, uint32_t>> copies(mesh.vertices.size());
    for (size_t i = 0; i + 3 <= indices.size(); i += 3)
    {
        // The first corner decides for the whole triangle, which may therefore reach beyond its
        // square.
        Patch& patch = home ? *home : PatchAt(TransformPoint(place, mesh.vertices[indices[i]]), look);
        Mesh& to = patch.mesh;
        for (const uint32_t index : indices.subspan(i, 3))
        {
            // Triangles in the same patch share their vertices. Only the latest copy is
            // remembered, so a vertex is copied again when its triangles change back and forth
            // between patches.
            if (copies[index].first != &to)
            {
                copies[index] = {&to, uint32_t(to.vertices.size())};
                to.vertices.push_back(TransformPoint(place, mesh.vertices[index]));
                // A zero normal marks a vertex that Bake() leaves without light.
                patch.normals.push_back(mesh.normals.empty() ? Vec3f()
                                                             : PlacedNormal(place, mesh.normals[index]));
                patch.colors.push_back(
                    Tinted(mesh.colors.empty() ? ~0u : mesh.colors[index], material.GetColor()));
                to.uv.push_back(mesh.uv.empty() ? Vec2f() : mesh.uv[index]);
            }
            to.indices.push_back(copies[index].second);
        }
    }
}

// Compares surface and queue but not colour, so materials that differ in colour alone share a
// look. The index returned stays valid until Clear().
size_t MeshBatch::LookOf(const Material& material)
{
    for (size_t i = 0; i < looks.size(); i++)
        if (looks[i]->GetSurface() == material.GetSurface() &&
            looks[i]->RenderQueue() == material.RenderQueue())
            return i;
    looks.push_back(material.Copy());
    // AddPart() has put the colour into the vertices already; here it would be multiplied in a
    // second time.
    looks.back()->SetColor(Color());
    return looks.size() - 1;
}

MeshBatch::Patch& MeshBatch::PatchAt(Vec3f position, size_t look)
{
    // Rounds down before the conversion: with a size of 4, -1 belongs to square -1, while cutting
    // off the fraction would put it into square 0 together with 1. patchSize must be above 0.
    Patch& patch = patches[{TruncToInt32(std::floor(position.z / patchSize)),
                            TruncToInt32(std::floor(position.x / patchSize)), look}];
    patch.look = look;
    return patch;
}

// Both have to go together, because the patches hold indices into looks.
void MeshBatch::Clear()
{
    patches.clear();
    looks.clear();
}

void MeshBatch::Patch::Bake(const Light& light)
{
    const Vec3f toSun = Normalised(light.direction);
    // Starts from the unlit colours each time, so a change of light doesn't pile up on the one
    // before.
    mesh.colors = colors;
    for (size_t i = 0; i < colors.size(); i++)
    {
        if (Identical(normals[i], {}))
            continue;
        const float sun = std::max(0.0f, Dot(normals[i], toSun));
        mesh.colors[i] =
            Tinted(colors[i], {light.ambient.r + light.sun.r * sun, light.ambient.g + light.sun.g * sun,
                               light.ambient.b + light.sun.b * sun});
    }
    mesh.Apply();
}

void MeshBatch::Show(SceneView& view)
{
    const Light& light = view.light;
    // Compares just what Bake() uses; horizon and fading may change without a new bake.
    const bool isBaked = baked && baked->ambient == light.ambient && baked->sun == light.sun &&
                         Identical(baked->direction, light.direction);
    baked = light;
    for (auto& [key, patch] : patches)
    {
        // Patches out of sight are baked too, as the one stored light speaks for all of them.
        if (!isBaked)
            patch.Bake(light);
        const Material* const material = looks[patch.look].get();
        if (view.Sees(patch.mesh.Box()))
            view.Add(patch.mesh, std::span(&material, 1), Mat4());
    }
}
