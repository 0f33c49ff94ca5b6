#pragma once

#include "engine/base/maths/Vectors.h"
#include "engine/view/ui/PointerHandler.h"
#include "framework/ui/AllowHelper.h"

namespace Qel {

// Degrees about the axes of the world.
void TurnInWorld(SceneObject& object, Vec3f degrees);

// Spins its object.
class AutoRotate : public Component
{
public:
    static const FieldTable& Fields();

    void OnUpdate() override;

private:
    float speedX = 0;
    float speedY = 0;
    float speedZ = 0;
};

// Spins its object while it is switched on.
class AutoRotateHelper : public AllowHelper
{
public:
    static const FieldTable& Fields();

    void OnUpdate() override;

private:
    float speedX = 0;
    float speedY = 0;
    float speedZ = 0;
    bool isAuto = false;
};

// Tumbles its object like a die from the game time that it is bound to. Reports Start and End.
class RandomRotateHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

    void OnUpdate() override;

protected:
    BindDataType bindDataType() const override { return BindDataType::Int; }
    void BindInt(int32_t value) override;

private:
    float waitTime = 3;
    float speed = 100;
    float pre = 10;

    Vec2f random; // degrees a frame
    bool randoming = false;
    int32_t randomTime = 0;
};

// Dragging sideways on it turns a model.
class ModelHandleHelper : public Component, public PointerHandler
{
public:
    static const FieldTable& Fields();

    int Takes() const override { return Drag; }
    void OnDragBegin(const PointerEvent&) override { oldPosition.reset(); }
    void OnDrag(const PointerEvent& event) override;

private:
    Ref<SceneObject> obj;
    std::optional<Vec2f> oldPosition;
};

}
