#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/base/maths/Color.h"
#include "engine/tree/Component.h"
#include "engine/view/art/RenderTexture.h"
#include "engine/view/scene/Lens.h"

#include <vector>

// What a camera puts behind the things it shows.
enum class Backdrop
{
    Plain, // the first sky colour
    Sky,   // all of them, from the top of the picture down to the horizon
    None   // the picture of the cameras before it
};
std::span<const EnumName> NamesOf(Backdrop);

// Shows the scene from its object's place. Several may be on at once: a higher order draws later, on top.
class Camera : public Component
{
public:
    static const FieldTable& Fields();

    float fieldOfView = 60; // vertical, degrees
    bool orthographic = false;
    float orthographicSize = 5; // half of the height that is seen
    float nearest = 0.1f;
    float farthest = 200;
    int32_t order = 0;
    // One bit an object layer.
    int32_t layers = ~(1 << 5);
    Backdrop backdrop = Backdrop::Plain;
    std::vector<Color> sky = {FromHex(0x33265F)};
    // None draws to the screen.
    Ref<RenderTexture> target;
    // Switched off, it draws only on demand.
    bool enabled = true;

    Vec2i PixelSize() const;
    // With the render scale of the screen.
    Vec2i ScaledPixelSize() const;

    Lens GetLens() const;
    // Pixels from the bottom left and the signed depth, negative behind the camera: there x and y are
    // mirrored.
    Vec3f WorldToScreen(Vec3f point) const { return GetLens().WorldToScreen(point); }
    // What it meets first is told by Collider::Nearest.
    Ray ScreenToRay(Vec2f pixel) const { return GetLens().ScreenToRay(pixel); }

    // The active cameras in drawing order.
    static std::vector<Camera*> All();
    // The first one that draws to the screen, or none.
    static Camera* Main();

    void OnEnable() override;
    void OnDisable() override;
};
