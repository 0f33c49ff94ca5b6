#pragma once

#include "engine/base/maths/Color.h"
#include "engine/view/art/Mesh.h"

#include <memory>
#include <span>

// Puts flat-shaded solids together: each face has corners of its own.
class MeshBuilder
{
public:
    // What follows is moved, turned about the up axis and scaled.
    MeshBuilder& At(Vec3f position, float yaw = 0, float scale = 1);
    MeshBuilder& Place(const Mat4& newPlace);
    MeshBuilder& Paint(Color color);
    // What follows is drawn with the renderer's next material: its colour multiplies the painted one.
    MeshBuilder& NextPart();

    // Corners clockwise, seen from the front, and convex.
    MeshBuilder& Face(std::span<const Vec3f> corners);
    MeshBuilder& Face(std::initializer_list<Vec3f> corners) { return Face(std::span(corners)); }
    // With a colour for each corner.
    MeshBuilder& Face(std::span<const Vec3f> corners, std::span<const Color> colors);
    // Standing on height 0 of its place. A top radius of 0 makes a cone; bottoms are never seen and left out.
    MeshBuilder& Prism(int sides, float bottomRadius, float topRadius, float height);
    MeshBuilder& Box(Vec3f size);
    // A roof along x with a gable at both ends.
    MeshBuilder& Gable(Vec3f size);

    std::unique_ptr<Mesh> Build();

private:
    Mat4 place;
    uint32_t color = ~0u;
    std::unique_ptr<Mesh> mesh = std::make_unique<Mesh>();
};
