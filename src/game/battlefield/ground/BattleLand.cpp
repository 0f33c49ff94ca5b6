/*
 * Turns a map's cells and roads into meshes. Build puts the road bands, the merged pieces and then
 * the coast with its shallows into the batch, and keeps the open sea as a mesh of its own, which
 * Show adds after the batch. A second Build starts from an empty batch.
 */
#include "game/battlefield/ground/BattleLand.h"

#include "engine/view/scene/SceneView.h"
#include "game/battlefield/ground/Road.h"
#include "game/terrain/looks/CoastMesh.h"
#include "game/terrain/looks/HexShape.h"

#include <algorithm>
#include <unordered_set>
#include <utility>

namespace {

// With round ends: roads meet at any angle, also where no building covers the joint.
void AddRoadBand(MeshBuilder& builder, std::span<const Vec3f> points, float width)
{
    // Twelve points at steps of 30 degrees make a disc as wide as the road on each end.
    for (const Vec3f end : {points.front(), points.back()})
    {
        std::array<Vec3f, 12> rim;
        for (size_t i = 0; i < rim.size(); i++)
            rim[i] = end + FromEuler({0, 30 * float(i), 0}) * Vec3f{0, 0, width / 2};
        builder.Face(rim);
    }
    // Half the width, at right angles to the mean of the directions before and after the point.
    // Both quads at a bend use the same two corners, so no gap opens. At an end one direction has
    // no length and the other decides.
    const auto aside = [&](size_t i) {
        const Vec3f before = Normalised(points[i] - points[i == 0 ? 0 : i - 1]);
        const Vec3f after = Normalised(points[std::min(i + 1, points.size() - 1)] - points[i]);
        return Cross({0, 1, 0}, Normalised(before + after)) * (width / 2);
    };
    for (size_t i = 1; i < points.size(); i++)
        builder.Face({points[i - 1] - aside(i - 1), points[i] - aside(i), points[i] + aside(i),
                      points[i - 1] + aside(i - 1)});
}

}

const FieldTable& BattleLand::Fields()
{
    static const FieldTable table =
        FieldTable::Of<BattleLand>("BattleLand")
            .Base<MeshBatch>()
            .Add("seaReach", &BattleLand::seaReach, "How far the sea goes from the map's middle")
            .Add("seamColor", &BattleLand::seamColor, "Of the lines between the cells");
    return table;
}

void BattleLand::Build(std::span<const Vec2i> blocks, const Qel::MapFile::CellLists& roads)
{
    Clear();
    // From the top down: what is hidden costs less when it is drawn later.
    AddRoads(roads);
    Merge(Object());
    AddWater(blocks);
}

void BattleLand::AddRoads(const Qel::MapFile::CellLists& roads)
{
    MeshBuilder builder;
    for (auto cells = roads.begin(); cells != roads.end(); ++cells)
    {
        const auto isSame = [&](const std::vector<Vec2i>& other) {
            return other == *cells || std::equal(other.rbegin(), other.rend(), cells->begin(), cells->end());
        };
        // Only the roads before this one are compared, so the first of a pair is drawn: after A,
        // B, C the list C, B, A is skipped.
        if (std::any_of(roads.begin(), cells, isSame))
            continue;
        Road road;
        road.SetPath(*cells);
        const std::vector<Vec3f> points = road.MakeLine();
        // Above borders, below shadows.
        AddRoadBand(builder.At({0, 0.010f, 0}).Paint(FromHex(0xF6E3B6)), points, 0.235f);
        // Lower and wider than the band above, it shows as an edge of (0.30 - 0.235) / 2 = 0.0325
        // on each side.
        AddRoadBand(builder.At({0, 0.008f, 0}).Paint(FromHex(0xC99B62)), points, 0.30f);
    }
    // Unlit: the warm light would turn the cream to pink.
    const auto mesh = builder.Build();
    mesh->normals.clear();
    Add(*mesh, {}, Mat4());
}

void BattleLand::AddWater(std::span<const Vec2i> blocks)
{
    const std::unordered_set<Vec2i> land(blocks.begin(), blocks.end());
    MeshBuilder builder;
    const auto isLand = [&land](Vec2i cell) { return land.contains(cell); };
    CoastMesh coast(builder, isLand);
    Vec2i low, high;
    for (const Vec2i cell : blocks)
    {
        low = {std::min(low.x, cell.x - 1), std::min(low.y, cell.y)};
        high = {std::max(high.x, cell.x + 1), std::max(high.y, cell.y)};
        coast.AddCliffs(cell);
        // At the coast the sea would show between the cells.
        if (!std::ranges::all_of(Qel::HexCube::BaseRange(cell), isLand))
            builder.At(HexShape::Centre(cell) + Vec3f{0, -0.005f, 0}).Paint(seamColor).Face(HexShape::Top());
    }
    // All cells of the shallows, then ever fewer, so that the pattern fades into the open sea.
    std::unordered_set<Vec2i> reached = land;
    std::vector<Vec2i> ring(blocks.begin(), blocks.end());
    for (const uint32_t oneIn : {1, 2, 3, 5, 8})
        for (const Vec2i inner : std::exchange(ring, {}))
            for (const Vec2i cell : Qel::HexCube::BaseRange(inner))
            {
                // Land is in the set from the start, so no water is put on it, and a cell is
                // handled once, in the first ring that reaches it.
                if (!reached.insert(cell).second)
                    continue;
                // Kept in the ring even if it gets no water below, so that the next ring grows
                // from an unbroken one.
                ring.push_back(cell);
                if (HexShape::Pick(cell, 1, oneIn) == 0)
                    coast.AddWater(cell, 0.95f + 0.1f / 3 * float(HexShape::Pick(cell, 0, 4)));
            }
    Add(*builder.Build(), {}, Mat4());
    // Added after the first Build, so that the open sea stays out of the batch.
    coast.AddOpenSea(low, high, seaReach);
    sea = builder.Build();
}

void BattleLand::Show(SceneView& view)
{
    MeshBatch::Show(view);
    if (!sea)
        return;
    view.Add(*sea, {}, Mat4());
    if (view.backdrop == Backdrop::Plain)
        view.sky = {seamColor};
}
