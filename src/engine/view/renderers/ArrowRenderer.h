#pragma once

#include "engine/base/maths/Color.h"
#include "engine/view/renderers/Renderer.h"

// An arrow that arches from one point of the world to another and grows wider towards its head. Its colour is
// multiplied with the material's.
class ArrowRenderer : public Renderer
{
public:
    static const FieldTable& Fields();

    Vec3f start;
    Vec3f end;
    float arch = 0.2f; // of its length
    float startWidth = 0.06f;
    float endWidth = 0.22f;
    float headLength = 0.45f;
    float headWidth = 0.52f;
    Color color;
    Color edgeColor = FromHex(0x241640, 0.55f);
    float edge = 0.03f;

    // Equal points hide it.
    void Set(Vec3f from, Vec3f to);
    // On the arch, from 0 at the start to 1 at the tip.
    Vec3f PointAt(float t) const;

    void Show(SceneView& view) override;

private:
    void ShowLayer(SceneView& view, Color layerColor, float margin) const;
};
