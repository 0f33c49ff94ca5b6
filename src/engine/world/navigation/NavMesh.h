#pragma once

#include "engine/base/maths/Vectors.h"

#include <optional>
#include <vector>

struct NavHit
{
    Vec3f position;
    Vec3f normal; // of the edge, towards the walkable side
    float distance = 0;
};

// Queries on the registered navigation meshes, in world space. A query stays on the mesh on which it starts.
// Main thread only.
namespace NavMesh {

// The corners from the start on. A goal that is cut off gives the way to the nearest point that can be
// reached. None if the start or the goal is not on a mesh.
std::optional<std::vector<Vec3f>> FindPath(Vec3f from, Vec3f to);
std::optional<Vec3f> NearestPoint(Vec3f point, float radius);
std::optional<NavHit> NearestEdge(Vec3f point);
// Along the surface. None if nothing is in the way, or if the start is not on a mesh.
std::optional<NavHit> Raycast(Vec3f from, Vec3f to);

}
