#pragma once

#include "engine/view/ui/PointerHandler.h"
#include "framework/ui/NodeHelper.h"
#include "framework/ui/overlays/MiniMap.h"

class Sprite;

// On the picture of a mini-map: drags its full view.
class MiniMapImage : public Component, public PointerHandler
{
public:
    static const FieldTable& Fields();

    int Takes() const override { return Drag; }
    void OnDragBegin(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnDragEnd(const PointerEvent&) override { moving = false; }

private:
    Ref<MiniMap> Map;

    Vec2f moveStartPoint;
    Vec3f moveStartPosition;
    bool moving = false;
};

// The marker of one object, which MiniMapService places.
class MiniMapItem : public Component
{
public:
    static const FieldTable& Fields();

    void Set(Sprite* sprite);

    bool show = false;
    Ref<Image> image;
    Ref<Qel::EngineObject> element;
};

namespace Qel {

// True opens the full view of a mini-map.
class MiniMapHelper : public NodeHelper
{
public:
    static const FieldTable& Fields();

protected:
    BindDataType bindDataType() const override { return BindDataType::Bool; }
    void BindBool(bool value) override;

private:
    Ref<MiniMap> Map;
    NeededSettings needed;
};

}
