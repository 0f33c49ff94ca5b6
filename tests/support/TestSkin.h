/*
 * Reads and writes position and rotation straight on the scene object it is attached to, so a test
 * can check a skin's movement there. Its size is fixed, and Show and Hide do nothing.
 */
#pragma once

#include "engine/tree/SceneObject.h"
#include "framework/core/interfaces/GameObjects.h"

namespace Qel {

// A skin that is only its scene object.
class TestSkin : public Component, public CastSkin
{
public:
    float GetRadius() const override { return 0.1f; }
    float GetHeight() const override { return 1; }
    void SetRotation(Quat rotation) override { Object().SetRotation(rotation); }
    void SetPosition(Vec3f position) override { Object().SetPosition(position); }
    Quat GetRotation() const override { return Object().Rotation(); }
    Vec3f GetPosition() const override { return Object().Position(); }
    void Show() override {}
    void Hide() override {}
    std::string GetKey() const override { return {}; }
    SceneObject* GetSceneObject() const override { return &Object(); }
    // The direction is target minus own position, so the two must differ for there to be one.
    void LookAt(Vec3f position) override { SetRotation(LookRotation(position - GetPosition())); }
    void SetAngle(float value) override { angle = value; }
    SceneObject* GetOrigin(const Skill&) const override { return &Object(); }

    float angle = 0;
};

}
