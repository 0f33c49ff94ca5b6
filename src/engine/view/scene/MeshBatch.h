#pragma once

#include "engine/view/art/Mesh.h"
#include "engine/view/renderers/Renderer.h"
#include "engine/view/scene/SceneLight.h"

#include <map>
#include <tuple>

// Draws many things that never move as a few meshes: one for each square patch of ground and kind of surface.
// Patches out of sight cost next to nothing, so a frame takes as long on a large map as on a small one. The
// light is worked out once, not in every frame; so the things don't fade with distance.
class MeshBatch : public Renderer
{
public:
    static const FieldTable& Fields();

    float patchSize = 4;

    // Takes over the mesh renderers on and below the object, with their shadows, and switches them off. Later
    // changes of their places, colours and activity don't show.
    void Merge(const SceneObject& object);
    // Copies a mesh; none for the material is plain white.
    void Add(const Mesh& mesh, std::span<const Material* const> partMaterials, const Mat4& place);
    void Clear();

    void Show(SceneView& view) override;

private:
    struct Patch
    {
        Mesh mesh; // with the light in its colours
        std::vector<Vec3f> normals;
        std::vector<uint32_t> colors;
        size_t look = 0;

        void Bake(const Light& light);
    };

    void AddPart(const Mesh& mesh, std::span<const uint32_t> indices, const Material& material,
                 const Mat4& place);
    size_t LookOf(const Material& material);
    Patch& PatchAt(Vec3f position, size_t look);

    // One white material for each kind of surface: the colours are in the vertices.
    std::vector<std::unique_ptr<Material>> looks;
    std::map<std::tuple<int32_t, int32_t, size_t>, Patch> patches;
    std::optional<Light> baked; // none after a change
};
