#pragma once

#include "engine/view/art/Mesh.h"
#include "engine/view/renderers/Renderer.h"

// Shows a mesh at the object's place. Thousands with the same mesh cost little, also with materials of their
// own, as long as these differ in colour alone.
class MeshRenderer : public Renderer
{
public:
    static const FieldTable& Fields();

    Ref<Mesh> mesh;
    // The radius of the soft oval on the ground below; 0 for none.
    float shadowRadius = 0;

    void Show(SceneView& view) override;
};

// The animated kind. Animations move whole objects, so its mesh is shown as it stands.
class SkinnedMeshRenderer : public MeshRenderer
{
public:
    static const FieldTable& Fields();
};
