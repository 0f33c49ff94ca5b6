/*
 * Builds a small walled floor with its navigation data, for tests that need an obstacle to go
 * round.
 */
#pragma once

#include "framework/core/geometry/ModelTools.h"
#include "game/objects/ground/TerrainBase.h"
#include "tests/game/objects/ObjectScene.h"

// A floor of 20 x 20 around the origin, with a wall along x = 0 from z = -10 to z = 5.
class WalledGround : public ObjectScene
{
protected:
    WalledGround()
    {
        // The centre lies half the height below 0, so the top of the floor is at y = 0, where the
        // wall begins.
        AddBox({0, -0.5, 0}, {20, 1, 20});
        wall = AddBox({0, 0.75, -2.5}, {1, 1.5, 15});
        // Comes last, once both boxes hang under the terrain.
        terrain.BuildNav();
    }
    MeshRenderer* AddBox(Vec3f centre, Vec3f size)
    {
        SceneObject* box = SceneObject::New("Box", &terrain.Object());
        box->SetLocalPosition(centre);
        box->SetLocalScale(size);
        MeshRenderer* renderer = box->Add<MeshRenderer>();
        // A plain pointer: cube stays the owner and is shared by the boxes.
        renderer->mesh = cube.get();
        return renderer;
    }
    static bool IsInWall(Vec3f point, float margin = 0)
    {
        // There is no test for the far end, because the wall runs to the edge of the floor there.
        // Height is ignored. A margin of 0.2 widens it to 0.7 on either side and to z = 5.2.
        return std::abs(point.x) < 0.5f + margin && point.z < 5 + margin;
    }

    const std::unique_ptr<Mesh> cube = Qel::ModelTools::CreateMesh(1, 1, 1);
    Qel::TerrainBase& terrain = *SceneObject::New("Terrain")->Add<Qel::TerrainBase>();
    MeshRenderer* wall = nullptr;
};
