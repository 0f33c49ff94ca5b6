/*
 * Hands a mesh with its materials and place to the view, and a soft shadow when one is wanted. The
 * skinned kind adds nothing but its own name in the field table.
 */
#include "engine/view/renderers/MeshRenderer.h"

#include "engine/tree/SceneObject.h"
#include "engine/view/scene/SceneView.h"

#include <array>

const FieldTable& MeshRenderer::Fields()
{
    static const FieldTable table =
        FieldTable::Of<MeshRenderer>("MeshRenderer")
            .Base<Renderer>()
            .Add("mesh", &MeshRenderer::mesh, "What is shown")
            .Add("shadowRadius", &MeshRenderer::shadowRadius, "Of the soft oval on the ground; 0 for none");
    return table;
}

void MeshRenderer::Show(SceneView& view)
{
    const Mesh* shown = mesh.Get();
    if (!shown)
        return;
    const Mat4& place = Object().LocalToWorld();
    // Room for eight materials without allocating; further ones are left out. An entry is null
    // when its slot has no material.
    std::array<const Material*, 8> list;
    const size_t count = std::min(materials.size(), list.size());
    for (size_t i = 0; i < count; i++)
        list[i] = materials[i].Get();
    view.Add(*shown, std::span(list.data(), count), place);
    // Elements 12 to 14 of the matrix are its translation. Only the x scale widens the shadow, so
    // it stays round on an unevenly scaled object.
    if (castsShadow && shadowRadius > 0)
        view.AddShadow({place.m[12], place.m[13], place.m[14]}, shadowRadius * Object().Scale().x);
}

const FieldTable& SkinnedMeshRenderer::Fields()
{
    static const FieldTable table =
        FieldTable::Of<SkinnedMeshRenderer>("SkinnedMeshRenderer").Base<MeshRenderer>();
    return table;
}
