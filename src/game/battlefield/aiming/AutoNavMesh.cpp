/*
 * Cycles through three states. When the target enters another cell, far obstacles are removed one
 * by one, then new ones are added up to the number, and then it rests. With 5 obstacles, 2 of them
 * far, that takes 6 frames: two removals, one that finds none, two additions, and one that finds
 * the list full.
 */
#include "game/battlefield/aiming/AutoNavMesh.h"

#include "engine/base/maths/Random.h"
#include "engine/view/renderers/MeshRenderer.h"
#include "framework/core/geometry/ModelTools.h"

#include <algorithm>

const FieldTable& AutoNavMesh::Fields()
{
    static const FieldTable table =
        FieldTable::Of<AutoNavMesh>("AutoNavMesh")
            .Base<TerrainBase>()
            .Add("target", &AutoNavMesh::target, "What the obstacles stay near")
            .Add("Cube", &AutoNavMesh::Cube, "Copied for each obstacle")
            .Add("radius", &AutoNavMesh::radius, "How far from the target they may be")
            .Add("number", &AutoNavMesh::number, "How many there are");
    return table;
}

void AutoNavMesh::OnStart()
{
    BuildNav();
    UpdateNavMeshLoop();
}

void AutoNavMesh::OnUpdate()
{
    // Moves during a cycle are noticed only after it, by comparing with the cell it was started
    // for.
    if (target && status == Status::None)
    {
        const Vec2i now = {GetPoint(target->Position().x), GetPoint(target->Position().z)};
        if (std::exchange(cell, now) != now)
            status = Status::Remove;
    }
    if (status == Status::Remove)
        RemoveStep();
    else if (status == Status::Add)
        AddStep();
}

void AutoNavMesh::RemoveStep()
{
    const auto far = std::ranges::find_if(cubeList, [this](const Obstacle& cube) {
        // An obstacle destroyed elsewhere counts as far, so that its source also leaves the mesh.
        return !cube.object ||
               Distance(cube.object->Position(), {float(cell.x), 0, float(cell.y)}) > float(radius);
    });
    if (far == cubeList.end())
    {
        status = Status::Add;
        return;
    }
    RemoveNavMesh(far->source);
    if (far->object)
        far->object->Destroy();
    cubeList.erase(far);
}

void AutoNavMesh::AddStep()
{
    if (std::ssize(cubeList) >= number)
    {
        status = Status::None;
        return;
    }
    // This picks from a square, while removal measures a circle: with radius 10, an offset of (9,
    // 9) is 12.7 away and goes in the next cycle unless the target comes closer.
    const auto around = [this](int32_t middle) {
        return float(Random::Range(middle - radius, middle + radius));
    };
    SceneObject* cube =
        Qel::ModelTools::Create(*Cube, &Object(), {around(cell.x), 0, around(cell.y)}, Quat());
    cube->SetActive(true);
    const auto* renderer = cube->Find<MeshRenderer>();
    cubeList.push_back({cube, {renderer ? renderer->mesh : nullptr, cube->LocalToWorld()}});
    AddNavMesh(cubeList.back().source);
}
