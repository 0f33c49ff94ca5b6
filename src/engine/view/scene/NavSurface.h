#pragma once

#include "engine/tree/Component.h"
#include "engine/view/art/Mesh.h"
#include "engine/world/navigation/NavMeshData.h"

#include <span>

// A mesh at a place, as ground or obstacle of a navigation mesh. Queries treat all areas alike.
struct NavSource
{
    Ref<Mesh> mesh;
    Mat4 transform;
    int32_t area = 0;

    friend bool operator==(const NavSource& a, const NavSource& b);
};

// Says what a navigation mesh is built from: the meshes shown by its object and the active objects below it.
class NavSurface : public Component
{
public:
    static const FieldTable& Fields();

    NavBuildSettings settings;

    std::vector<NavSource> CollectSources() const;
    static Bounds WorldBounds(std::span<const NavSource> sources);
    // Copies the triangles of the sources. Those without a mesh add nothing.
    static NavBuildInput MakeInput(const NavBuildSettings& settings, std::span<const NavSource> sources,
                                   const Bounds& bounds);
};
