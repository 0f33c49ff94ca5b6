/*
 * Turns triangles into a navigation mesh with Recast and packs it for Detour. The constructor
 * moves the input into the space of the mesh and chooses the voxel size; MakeVoxels, MakePolygons
 * and Pack then run in that order, each working on what the one before left in the members. A step
 * that fails is logged and gives no mesh, while input without triangles or walkable ground gives
 * none without an error.
 */
#include "engine/base/Log.h"
#include "engine/world/navigation/NavPlacement.h"

#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/Recast.h>

#include <algorithm>
#include <cmath>

namespace {

// Pairs a library object with the library's own function to free it, so that an early return leaks
// nothing.
template <class T>
using NavPart = std::unique_ptr<T, void (*)(T*)>;

// The library's steps from triangles to polygons: voxels, walkable regions, their outlines.
class NavMeshBuilder
{
public:
    // Input and settings are kept as references, so the input must outlive the builder.
    NavMeshBuilder(const NavBuildInput& input, NavPose pose) : input(input), settings(input.settings)
    {
        for (const Vec3f vertex : input.vertices)
            vertices.push_back(pose.ToLocal(vertex));
        const auto [low, high] = input.bounds;
        box = {pose.ToLocal(low), pose.ToLocal(low)};
        // A rotated box needs all eight corners to find its new bounds. The bits of the number
        // choose the sides: 5 is high x, low y and high z. Corner 0 is already in.
        for (int corner = 1; corner < 8; corner++)
            box.Include(pose.ToLocal(
                {corner & 1 ? high.x : low.x, corner & 2 ? high.y : low.y, corner & 4 ? high.z : low.z}));

        // A huge terrain gets coarser voxels instead of all memory.
        constexpr float mostVoxels = 2048;
        // A terrain 512 wide with voxels of 0.125 would need 4096 columns; it gets voxels of 512 /
        // 2048 = 0.25 instead.
        cell = std::max({settings.voxelSize, box.Size().x / mostVoxels, box.Size().z / mostVoxels, 0.01f});
        step = cell / 2;
        // A surface is rounded up to the top of its voxel. Put that just above the lowest ground.
        box.min.y -= step * 0.999f;
        // Even flat ground now has a box with some height.
        box.max.y += step;
        // Height is rounded up and climb down, so that rounding never lets an agent through where
        // it does not fit. With a step of 0.0625, a height of 2 is 32 voxels and a climb of 0.4 is
        // 6. The library needs a height of at least 3.
        height = std::max(3, int(std::ceil(settings.agentHeight / step)));
        climb = int(settings.agentClimb / step);
    }

    std::shared_ptr<BuiltNavMesh> Build()
    {
        // This comes first because MakeVoxels reads the first vertex.
        if (input.indices.empty())
            return nullptr;
        if (!MakeVoxels() || !MakePolygons())
        {
            Log::Error("The navigation mesh could not be built");
            return nullptr;
        }
        return polygons->npolys > 0 ? Pack() : nullptr;
    }

private:
    bool MakeVoxels()
    {
        int columns = 0;
        int rows = 0;
        rcCalcGridSize(Floats(box.min), Floats(box.max), cell, &columns, &rows);
        const NavPart<rcHeightfield> solid(rcAllocHeightfield(), rcFreeHeightField);
        if (!rcCreateHeightfield(&context, *solid, std::max(columns, 1), std::max(rows, 1), Floats(box.min),
                                 Floats(box.max), cell, step))
            return false;
        const float* points = Floats(vertices.front());
        const int pointCount = int(vertices.size());
        const int triangles = int(input.indices.size() / 3);
        // These start at 0, which means not walkable; the next call marks only the triangles that
        // are flat enough.
        std::vector<unsigned char> areas(triangles);
        rcMarkWalkableTriangles(&context, settings.agentSlope, points, pointCount, input.indices.data(),
                                triangles, areas.data());
        if (!rcRasterizeTriangles(&context, points, pointCount, input.indices.data(), areas.data(), triangles,
                                  *solid, climb))
            return false;
        // The order matters: low obstacles such as kerbs are first made walkable, then ledges and
        // places without headroom are taken out.
        rcFilterLowHangingWalkableObstacles(&context, climb, *solid);
        rcFilterLedgeSpans(&context, height, climb, *solid);
        rcFilterWalkableLowHeightSpans(&context, height, *solid);
        // The walkable area shrinks by the agent's radius, so that queries can treat the agent as
        // a point. A radius of 0.5 is 4 voxels of 0.125.
        return rcBuildCompactHeightfield(&context, height, climb, *solid, *open) &&
               rcErodeWalkableArea(&context, int(std::ceil(settings.agentRadius / cell)), *open);
    }

    bool MakePolygons()
    {
        // In voxels; these are the values that the library recommends.
        constexpr int leastRegion = 8 * 8;
        // Areas of voxels: at a width of 0.125, the 64 above are 1 square unit and these 400 are
        // 6.25.
        constexpr int mergedRegion = 20 * 20;
        constexpr float outlineError = 1.3f;
        constexpr int longestEdge = 40;
        constexpr float sampleDistance = 6;
        const NavPart<rcContourSet> outlines(rcAllocContourSet(), rcFreeContourSet);
        // Regions are grown from the distance field, and outlines are traced around regions.
        if (!rcBuildDistanceField(&context, *open) ||
            !rcBuildRegions(&context, *open, 0, leastRegion, mergedRegion) ||
            !rcBuildContours(&context, *open, outlineError, longestEdge, *outlines))
            return false;
        // No outlines means that nothing is walkable. That is a success with no polygons, so Build
        // returns none without an error.
        return outlines->nconts == 0 ||
               (rcBuildPolyMesh(&context, *outlines, DT_VERTS_PER_POLYGON, *polygons) &&
                rcBuildPolyMeshDetail(&context, *polygons, *open, sampleDistance * cell, step, *detail));
    }

    std::shared_ptr<BuiltNavMesh> Pack()
    {
        // The query filter refuses a polygon without any flag, so each gets one.
        std::fill_n(polygons->flags, polygons->npolys, 1);
        // The library lifts the detail by one voxel.
        for (int i = 0; i < detail->nverts; i++)
            detail->verts[i * 3 + 1] -= step;

        dtNavMeshCreateParams params = {};
        params.verts = polygons->verts;
        params.vertCount = polygons->nverts;
        params.polys = polygons->polys;
        params.polyAreas = polygons->areas;
        params.polyFlags = polygons->flags;
        params.polyCount = polygons->npolys;
        params.nvp = polygons->nvp;
        params.detailMeshes = detail->meshes;
        params.detailVerts = detail->verts;
        params.detailVertsCount = detail->nverts;
        params.detailTris = detail->tris;
        params.detailTriCount = detail->ntris;
        // These three are lengths, unlike the voxel counts that Recast took.
        params.walkableHeight = settings.agentHeight;
        params.walkableRadius = settings.agentRadius;
        params.walkableClimb = settings.agentClimb;
        std::copy_n(polygons->bmin, 3, params.bmin);
        std::copy_n(polygons->bmax, 3, params.bmax);
        // The polygon vertices are whole voxels; these two sizes turn them into lengths.
        params.cs = cell;
        params.ch = step;
        params.buildBvTree = true;

        constexpr int searchNodes = 8192;
        // The query keeps a pointer to the mesh beside it, so both are set up where they will
        // stay.
        auto built = std::make_shared<BuiltNavMesh>();
        built->settings = settings;
        // Allocated by the library. With DT_TILE_FREE_DATA the mesh takes it over and frees it.
        unsigned char* bytes = nullptr;
        int size = 0;
        if (dtCreateNavMeshData(&params, &bytes, &size) &&
            dtStatusSucceed(built->mesh.init(bytes, size, DT_TILE_FREE_DATA)) &&
            dtStatusSucceed(built->query.init(&built->mesh, searchNodes)))
            return built;
        Log::Error("The navigation mesh has too many polygons");
        return nullptr;
    }

    const NavBuildInput& input;
    const NavBuildSettings& settings;
    std::vector<Vec3f> vertices;
    Bounds box;
    float cell = 0; // the width of a voxel
    float step = 0; // and its height
    int height = 0; // of the agent, in voxels
    int climb = 0;

    // False turns off the library's log and timers.
    rcContext context{false};
    NavPart<rcCompactHeightfield> open{rcAllocCompactHeightfield(), rcFreeCompactHeightfield};
    NavPart<rcPolyMesh> polygons{rcAllocPolyMesh(), rcFreePolyMesh};
    NavPart<rcPolyMeshDetail> detail{rcAllocPolyMeshDetail(), rcFreePolyMeshDetail};
};

}

std::shared_ptr<BuiltNavMesh> BuildNavMesh(const NavBuildInput& input, NavPose pose)
{
    return NavMeshBuilder(input, pose).Build();
}
