#include "framework/ui/sticks/ModelTurners.h"

#include "engine/tree/SceneObject.h"
#include "engine/view/input/Input.h"
#include "engine/view/scene/Camera.h"
#include "engine/world/Collider.h"
#include "framework/ui/movers/Spinners.h"

namespace Qel {

const FieldTable& ModelTurner::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ModelTurner>("ModelTurner")
            .Base<AllowHelper>()
            .Add("speed", &ModelTurner::speed, "The higher, the shorter the glide")
            .Add("pre", &ModelTurner::pre, "The higher, the less a glide slows down");
    return table;
}

void ModelTurner::Begin()
{
    moving = true;
    glide.Push({});
    Emit(UIEvent::Start);
}

void ModelTurner::Turn(SceneObject& model, Vec2f movement)
{
    TurnInWorld(model, {movement.y, -movement.x, 0});
    glide.Push(movement, speed);
}

void ModelTurner::GlideOn(SceneObject& model)
{
    if (!moving)
        return;
    moving = !glide.IsOver();
    if (!moving)
        return Emit(UIEvent::End);
    const Vec2f movement = glide.Step(pre);
    TurnInWorld(model, {movement.y, -movement.x, 0});
}

const FieldTable& ScreenHandleItemHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ScreenHandleItemHelper>("ScreenHandleItemHelper")
            .Base<ModelTurner>()
            .Add("name", &ScreenHandleItemHelper::name,
                 "A mouse press counts on colliders whose parent has this name")
            .Add("camera", &ScreenHandleItemHelper::camera, "The camera that shows the model")
            .Add("maxScale", &ScreenHandleItemHelper::maxScale, "Greatest scale that the wheel gives")
            .Add("minScale", &ScreenHandleItemHelper::minScale, "Least scale that the wheel gives")
            .Add("scaleSpeed", &ScreenHandleItemHelper::scaleSpeed, "Scale for each step of the wheel");
    return table;
}

void ScreenHandleItemHelper::OnUpdate()
{
    if (!Input::IsButtonHeld(0) && Input::TouchCount() == 0)
        GlideOn(Object());
    if (allow && needed.Get(*this, camera, "camera") && ReadMouse() && Input::TouchCount() > 0)
        ReadTouches();
}

bool ScreenHandleItemHelper::ReadMouse()
{
    if (Input::IsButtonDown(0))
        if (const Collider* hit = Collider::Nearest(camera->ScreenToRay(Input::MousePosition())))
        {
            const SceneObject* model = hit->Object().Parent();
            if (!model || model->Name() != name)
                return false;
            Begin();
        }
    if (Input::MouseScroll().y == 0)
        return true;
    const float scale = Object().LocalScale().x + Input::MouseScroll().y * scaleSpeed;
    if (scale > maxScale || scale < minScale)
        return false;
    Object().SetLocalScale({scale, scale, scale});
    return true;
}

void ScreenHandleItemHelper::ReadTouches()
{
    const Input::Touch first = Input::GetTouch(0);
    if (first.phase == Input::Phase::Began)
        if (const Collider* hit = Collider::Nearest(camera->ScreenToRay(first.position)))
        {
            if (hit->Object().Parent() != &Object())
                return;
            Begin();
        }
    if (Input::TouchCount() > 1)
    {
        constexpr float leastScale = 0.3f;
        const Vec3f scale = Object().LocalScale() + Vec3f{1, 1, 1} * pinch.Step();
        if (std::min({scale.x, scale.y, scale.z}) > leastScale)
            Object().SetLocalScale(scale);
    }
    else if (moving)
        Turn(Object(), first.delta);
}

const FieldTable& CanvasHandleItemHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<CanvasHandleItemHelper>("CanvasHandleItemHelper")
            .Base<ModelTurner>()
            .Add("item", &CanvasHandleItemHelper::item, "The model")
            .Add("motion", &CanvasHandleItemHelper::motion, "It glides on after the release");
    return table;
}

void CanvasHandleItemHelper::OnPress(const PointerEvent&)
{
    doing = allow && needed.Get(*this, item, "item");
    oldPosition.reset();
    if (doing)
        Begin();
}

void CanvasHandleItemHelper::OnDrag(const PointerEvent& event)
{
    if (!allow || !item || Identical(event.delta, {}))
        return;
    if (oldPosition)
        Turn(*item, event.position - *oldPosition);
    oldPosition = event.position;
}

void CanvasHandleItemHelper::OnRelease(const PointerEvent&)
{
    doing = false;
    Emit(UIEvent::End);
}

void CanvasHandleItemHelper::OnUpdate()
{
    if (motion && !doing && item)
        GlideOn(*item);
}

}
