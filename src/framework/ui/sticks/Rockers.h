#pragma once

#include "engine/view/ui/PointerHandler.h"
#include "framework/ui/AllowHelper.h"
#include "framework/ui/NeededSettings.h"

class Image;

namespace Qel {

// A virtual stick, which publishes its axes in SystemInput. Reports Enter, Move and Leave.
class RockerHelper : public AllowHelper, public PointerHandler
{
public:
    static const FieldTable& Fields();

    int Takes() const override { return PointerHandler::Press | PointerHandler::Drag; }
    void OnPress(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnRelease(const PointerEvent& event) override;
    void OnDisable() override;

protected:
    void OnAllowChange() override { Release(); }
    virtual bool IsUsable() { return true; }
    virtual void Publish(bool isHeld, Vec2f axes) = 0;
    // The knob is this far from the centre, which the stick may move.
    virtual void ShowKnob(Vec2f /*pointer*/, Vec2f /*offset*/) {}
    virtual void ShowRest() {}

    Vec2f centre; // in pixels

private:
    void Release();

    float size = 0;
    std::optional<int> finger; // that holds it
};

// The left or the right stick. Its base goes to where it is pressed, and follows a finger that leaves it.
class RockerInputHelper : public RockerHelper
{
public:
    static const FieldTable& Fields();

    void OnStart() override;

protected:
    bool IsUsable() override { return needed.Get(*this, body, "body") && needed.Get(*this, item, "item"); }
    void Publish(bool isHeld, Vec2f axes) override;
    void ShowKnob(Vec2f pointer, Vec2f offset) override;
    void ShowRest() override;

private:
    Ref<Image> body;
    Ref<Image> item;
    bool left = false;
    bool hide = false;

    NeededSettings needed;
};

// The screen stick, which shows nothing.
class ScreenRockerInputHelper : public RockerHelper
{
public:
    static const FieldTable& Fields();

protected:
    void Publish(bool isHeld, Vec2f axes) override;
};

}
