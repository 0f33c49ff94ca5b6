#pragma once

#include "game/objects/ground/TerrainBase.h"

// A terrain that keeps a few obstacles scattered round a moving target, and its navigation mesh in step with
// them. It removes or adds at most one in a frame.
class AutoNavMesh : public Qel::TerrainBase
{
public:
    static const FieldTable& Fields();

    Ref<SceneObject> target;
    Ref<SceneObject> Cube;
    int32_t radius = 10;
    int32_t number = 5;

    static int32_t GetPoint(float f) { return int32_t(f); }

    void OnStart() override;
    void OnUpdate() override;

private:
    enum class Status
    {
        None,
        Add,
        Remove
    };
    struct Obstacle
    {
        Ref<SceneObject> object;
        NavSource source;
    };

    void RemoveStep();
    void AddStep();

    Vec2i cell;
    std::vector<Obstacle> cubeList;
    Status status = Status::None;
};
