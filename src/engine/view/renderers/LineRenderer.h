#pragma once

#include "engine/base/maths/Color.h"
#include "engine/view/renderers/Renderer.h"

// A ribbon through points that turns its flat side to the camera, or lies flat. No points hide it. Its
// colours are multiplied with the material's.
class LineRenderer : public Renderer
{
public:
    static const FieldTable& Fields();

    std::vector<Vec3f> points;
    float startWidth = 0.1f;
    float endWidth = 0.1f;
    Color startColor;
    Color endColor;
    // Otherwise the points move with the object.
    bool worldSpace = true;
    bool flat = false;
    // Runs on from the last point to the first.
    bool closed = false;

    size_t PointCount() const { return points.size(); }
    void SetPointCount(size_t count) { points.resize(count); }
    // Throws std::logic_error when there is no such point.
    void SetPoint(size_t index, Vec3f point);

    void Show(SceneView& view) override;
};
