/*
 * Builds a mesh face by face, with the current place and colour baked into the vertices as they
 * are added. The solids are all made of calls to Face, which alone appends vertices and indices.
 * Place and colour hold until they are set again, and Build hands the mesh over.
 */
#include "engine/view/art/MeshBuilder.h"

#include "engine/view/art/Material.h"

#include <algorithm>
#include <cmath>

MeshBuilder& MeshBuilder::At(Vec3f position, float yaw, float scale)
{
    return Place(Placement(position, FromEuler({0, yaw, 0}), {scale, scale, scale}));
}

// Replaces the former place; places do not add up.
MeshBuilder& MeshBuilder::Place(const Mat4& newPlace)
{
    place = newPlace;
    return *this;
}

MeshBuilder& MeshBuilder::Paint(Color newColor)
{
    color = PackColor(newColor);
    return *this;
}

MeshBuilder& MeshBuilder::NextPart()
{
    // The part starts at the current index count. After a single Box, with 5 faces of 2 triangles,
    // that is 30.
    mesh->partStarts.push_back(uint32_t(mesh->indices.size()));
    return *this;
}

MeshBuilder& MeshBuilder::Face(std::span<const Vec3f> corners)
{
    const uint32_t first = uint32_t(mesh->vertices.size());
    for (const Vec3f corner : corners)
    {
        mesh->vertices.push_back(TransformPoint(place, corner));
        mesh->colors.push_back(color);
    }
    // A fan around the first corner, which is why faces must be convex. Four corners from vertex 8
    // on give 8, 9, 10 and 8, 10, 11.
    for (uint32_t i = 2; i < corners.size(); i++)
        mesh->indices.insert(mesh->indices.end(), {first, first + i - 1, first + i});
    return *this;
}

MeshBuilder& MeshBuilder::Face(std::span<const Vec3f> corners, std::span<const Color> colors)
{
    Face(corners);
    // Overwrites the painted colours just added, counted from the end, so there must be exactly as
    // many colours as corners.
    std::ranges::transform(colors, mesh->colors.end() - std::ptrdiff_t(colors.size()), PackColor);
    return *this;
}

MeshBuilder& MeshBuilder::Prism(int sides, float bottomRadius, float topRadius, float height)
{
    const auto corner = [&](int i, float radius, float y) {
        // Corner 0 lies towards +z and the angle grows towards +x: with 4 sides and radius 1,
        // corner 1 is at x = 1, z = 0.
        const float angle = 360.0f * float(i) / float(sides) * degreesToRadians;
        return Vec3f{std::sin(angle) * radius, y, std::cos(angle) * radius};
    };
    std::vector<Vec3f> top;
    for (int i = 0; i < sides; i++)
    {
        const Vec3f left = corner(i + 1, bottomRadius, 0), right = corner(i, bottomRadius, 0);
        // A cone gets triangles, since a four-cornered side would collapse to a triangle without
        // area at the tip.
        if (topRadius > 0)
            Face({left, corner(i + 1, topRadius, height), corner(i, topRadius, height), right});
        else
            Face({left, {0, height, 0}, right});
        top.push_back(corner(i, topRadius, height));
    }
    return topRadius > 0 ? Face(top) : *this;
}

MeshBuilder& MeshBuilder::Box(Vec3f size)
{
    // Centred in x and z but not in height: a size of 2, 3, 4 spans -1 to 1, 0 to 3 and -2 to 2.
    const float x = size.x / 2, y = size.y, z = size.z / 2;
    Face({{-x, 0, -z}, {-x, y, -z}, {x, y, -z}, {x, 0, -z}});
    Face({{x, 0, -z}, {x, y, -z}, {x, y, z}, {x, 0, z}});
    Face({{x, 0, z}, {x, y, z}, {-x, y, z}, {-x, 0, z}});
    Face({{-x, 0, z}, {-x, y, z}, {-x, y, -z}, {-x, 0, -z}});
    return Face({{-x, y, -z}, {-x, y, z}, {x, y, z}, {x, y, -z}});
}

MeshBuilder& MeshBuilder::Gable(Vec3f size)
{
    const float x = size.x / 2, y = size.y, z = size.z / 2;
    Face({{-x, 0, -z}, {-x, y, 0}, {x, y, 0}, {x, 0, -z}});
    Face({{x, 0, z}, {x, y, 0}, {-x, y, 0}, {-x, 0, z}});
    Face({{x, 0, -z}, {x, y, 0}, {x, 0, z}});
    return Face({{-x, 0, z}, {-x, y, 0}, {-x, 0, -z}});
}

std::unique_ptr<Mesh> MeshBuilder::Build()
{
    // Normals come from the vertices as placed, so they need no transform of their own. They must
    // exist before Apply looks at them.
    mesh->RecalculateNormals();
    mesh->Apply();
    // Leaves an empty mesh behind, so the builder can be used again; place and colour carry over.
    return std::exchange(mesh, std::make_unique<Mesh>());
}
