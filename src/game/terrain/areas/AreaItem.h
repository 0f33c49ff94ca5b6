#pragma once

#include "engine/view/renderers/LineRenderer.h"
#include "engine/view/renderers/MeshRenderer.h"

namespace Qel {

// The fill and the outline of an area.
class AreaItem : public Component
{
public:
    static const FieldTable& Fields();

    bool line = false;
    bool mesh = false;
    Ref<MeshRenderer> filter;
    Ref<LineRenderer> lineRenderer;
    std::vector<Vec3f> list;
    // It has been built, with or without triangles.
    bool check = false;

    void Make();
    void SetList(std::vector<Vec3f> ring);
    void Clear() { SetList({}); }
    // Keeps the alpha.
    void ChangeColor(Color color) const;
    void ChangeAlpha(float alpha) const;

    // None for a ring that runs clockwise.
    static std::vector<int32_t> PolygonToTriangles(std::vector<Vec3f> polygonVertex, bool filpTriangle);
    static std::unique_ptr<Mesh> GenPolyMesh(const std::vector<Vec3f>& polyVerts);

private:
    std::unique_ptr<Mesh> fill;
};

}
