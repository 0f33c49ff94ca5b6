#pragma once

#include "engine/base/maths/Vectors.h"
#include "framework/core/interfaces/GameObjects.h"
#include "framework/ui/NeededSettings.h"
#include "framework/ui/NodeHelper.h"

class Camera;

namespace Qel {

// Eases its object, usually a camera, towards another.
class FollowCamera : public Component
{
public:
    static const FieldTable& Fields();

    void SetTarget(EngineObject* followed) { target = followed; }
    void StopFollow() { target = nullptr; }
    void OnUpdate() override;

private:
    void Approach(Vec3f point);

    float speed = 3;
    Ref<SceneObject> customTarget;
    Vec3f offsetPosition;

    Ref<EngineObject> target;
};

// Keeps an object of the interface over an object of the world.
class FollowLocationHelper : public Component
{
public:
    static const FieldTable& Fields();

    void OnLateUpdate() override;

    Ref<Camera> camera;
    Ref<SceneObject> target;

private:
    Vec2f offset;
    NeededSettings needed;
};

// Where the map cell "3,-4" is on the screen; none for any other text.
std::optional<Vec3f> CellOnScreen(const Camera& camera, std::string_view cell);

// Stands over the map cell that its text names.
class PositionHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

protected:
    BindDataType bindDataType() const override { return BindDataType::String; }
    void BindText(std::string_view text) override;

private:
    Ref<Camera> camera;
    NeededSettings needed;
};

}
