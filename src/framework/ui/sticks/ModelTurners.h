#pragma once

#include "engine/view/ui/PointerHandler.h"
#include "framework/ui/AllowHelper.h"
#include "framework/ui/NeededSettings.h"
#include "framework/ui/movers/Glide.h"
#include "framework/ui/sticks/Pinch.h"

class Camera;

namespace Qel {

// Turns a model by dragging, and lets it glide on. Reports Start, and End when it has come to rest.
class ModelTurner : public AllowHelper
{
public:
    static const FieldTable& Fields();

protected:
    void Begin();
    void Turn(SceneObject& model, Vec2f movement);
    void GlideOn(SceneObject& model);

    bool moving = false;
    NeededSettings needed;

private:
    float speed = 10;
    float pre = 10;

    Glide glide;
};

// On a model in the world, whose child has the collider. The wheel and a pinch scale it. The left mouse
// button is also touch 0, which turns it.
class ScreenHandleItemHelper : public ModelTurner
{
public:
    static const FieldTable& Fields();

    void OnUpdate() override;

private:
    // False if the press was on something else, or the wheel is at its limit.
    bool ReadMouse();
    void ReadTouches();

    std::string name;
    Ref<Camera> camera;
    float maxScale = 2;
    float minScale = 0.1f;
    float scaleSpeed = 0.1f;

    Pinch pinch;
};

// On an element of the interface. It also reports End at the release.
class CanvasHandleItemHelper : public ModelTurner, public PointerHandler
{
public:
    static const FieldTable& Fields();

    int Takes() const override { return PointerHandler::Press | PointerHandler::Drag; }
    void OnPress(const PointerEvent&) override;
    void OnDrag(const PointerEvent& event) override;
    void OnRelease(const PointerEvent&) override;
    void OnUpdate() override;

private:
    Ref<SceneObject> item;
    bool motion = false;

    bool doing = false;
    std::optional<Vec2f> oldPosition; // since the press
};

}
