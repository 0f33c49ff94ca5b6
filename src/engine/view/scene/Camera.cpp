/*
 * Keeps a shared list of the cameras that are active: each one adds itself in OnEnable and leaves
 * in OnDisable. All() picks from that list those that are switched on and sorts them for drawing,
 * and Main() searches the result for one without a target. GetLens() joins the fields with the
 * place of the object into a plain Lens, which does the arithmetic for the conversions between
 * world and screen.
 */
#include "engine/view/scene/Camera.h"

#include "engine/tree/SceneObject.h"
#include "engine/view/window/Screen.h"

#include <algorithm>
#include <cmath>

namespace {

std::vector<Camera*>& ActiveCameras()
{
    static std::vector<Camera*> cameras;
    return cameras;
}

}

// The argument is not read; its type alone picks the overload. The numbers must match the order of
// the enumerators in Backdrop.
std::span<const EnumName> NamesOf(Backdrop)
{
    static constexpr EnumName names[] = {{0, "Plain"}, {1, "Sky"}, {2, "None"}};
    return names;
}

const FieldTable& Camera::Fields()
{
    static const FieldTable table =
        FieldTable::Of<Camera>("Camera")
            .Add("fieldOfView", &Camera::fieldOfView, "Degrees from the bottom to the top of the picture")
            .Add("orthographic", &Camera::orthographic, "Far things look as large as near ones")
            .Add("orthographicSize", &Camera::orthographicSize,
                 "Half of the height an orthographic camera sees")
            .Add("nearest", &Camera::nearest, "What is nearer is not drawn")
            .Add("farthest", &Camera::farthest, "What is farther is not drawn")
            .Add("order", &Camera::order, "Cameras with a higher one draw on top")
            .Add("layers", &Camera::layers, "One bit for each object layer that is seen")
            .Add("backdrop", &Camera::backdrop, "What is behind everything: Plain, Sky or None")
            .Add("sky", &Camera::sky, "Colours from the top of the picture down to the horizon")
            .Add("target", &Camera::target, "The texture to draw to; the screen when there is none")
            .Add("enabled", &Camera::enabled, "Draws in every frame");
    return table;
}

Vec2i Camera::PixelSize() const
{
    const RenderTexture* texture = target.Get();
    return texture ? Vec2i{texture->Width(), texture->Height()} : Screen::Size();
}

Vec2i Camera::ScaledPixelSize() const
{
    // The render scale belongs to the screen, so a texture is drawn at its full size.
    const Vec2i size = PixelSize();
    if (target)
        return size;
    const Vec2f scale = Screen::RenderScale();
    // At least one pixel must be left: 3 pixels at a scale of 0.1 would round to 0, and the aspect
    // is a division by the height.
    return {std::max(1, int(std::lround(float(size.x) * scale.x))),
            std::max(1, int(std::lround(float(size.y) * scale.y)))};
}

Lens Camera::GetLens() const
{
    // The size is the one without the render scale, so pixels given to ScreenToRay and got from
    // WorldToScreen mean the same at every scale.
    return {.position = Object().Position(),
            .rotation = Object().Rotation(),
            .fieldOfView = fieldOfView,
            .orthographic = orthographic,
            .orthographicSize = orthographicSize,
            .nearest = nearest,
            .farthest = farthest,
            .pixels = PixelSize()};
}

std::vector<Camera*> Camera::All()
{
    std::vector<Camera*> cameras;
    std::ranges::copy_if(ActiveCameras(), std::back_inserter(cameras), &Camera::enabled);
    // Stable, so cameras of equal order draw in the sequence in which they became active.
    std::ranges::stable_sort(cameras, {}, &Camera::order);
    return cameras;
}

Camera* Camera::Main()
{
    for (Camera* camera : All())
        if (!camera->target)
            return camera;
    return nullptr;
}

void Camera::OnEnable()
{
    ActiveCameras().push_back(this);
}

void Camera::OnDisable()
{
    std::erase(ActiveCameras(), this);
}
