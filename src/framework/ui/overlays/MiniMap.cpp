/*
 * Shows a map from above and blends between a small view centred on a target and a full view,
 * driven by one tween value. OnUpdate takes the target's position anew, OnRunStart works out the
 * end values of the full view, and OnValue turns the tween's value into camera size, camera
 * position, colour and picture size. The public position, halfSize and scale describe the current
 * view, and markers are placed from them, so they have to change together with the camera and the
 * picture.
 */
#include "framework/ui/overlays/MiniMap.h"

#include "engine/base/maths/ColorBlend.h"
#include "engine/tree/SceneObject.h"
#include "engine/view/scene/Camera.h"
#include "engine/view/ui/graphics/Image.h"
#include "engine/view/ui/layout/Rect.h"

const FieldTable& MiniMap::Fields()
{
    static const FieldTable table =
        FieldTable::Of<MiniMap>("MiniMap")
            .Base<Qel::AnimationHelper>()
            .Add("MapBody", &MiniMap::MapBody, "Holds the picture")
            .Add("ItemBody", &MiniMap::ItemBody, "Holds the markers")
            .Add("camera", &MiniMap::camera, "The orthographic camera that takes the picture")
            .Add("image", &MiniMap::image, "The picture on the interface")
            .Add("startPoint", &MiniMap::startPoint, "The map's corner in the world")
            .Add("offsetPoint", &MiniMap::offsetPoint,
                 "Subtracted from the camera's position in the full view")
            .Add("x", &MiniMap::x, "Size of the map along x")
            .Add("y", &MiniMap::y, "Size of the map along z")
            .Add("fixedSize", &MiniMap::fixedSize, "The size of the map is known")
            .Add("ratio", &MiniMap::ratio, "Units of the picture for one of the world, in the full view")
            .Add("minScale", &MiniMap::minScale, "Least camera size of the full view")
            .Add("maxScale", &MiniMap::maxScale, "Greatest camera size of the full view")
            .Add("targetScale", &MiniMap::targetScale, "Camera size of the small view")
            .Add("fullScale", &MiniMap::fullScale, "Camera size of the full view, until it is first opened")
            .Add("targetColor", &MiniMap::targetColor, "Colour of the small picture")
            .Add("fullColor", &MiniMap::fullColor, "Colour of the full picture")
            .Add("minSize", &MiniMap::minSize, "Least size of the full picture")
            .Add("maxSize", &MiniMap::maxSize, "Greatest size of the full picture")
            .Add("targetSize", &MiniMap::targetSize, "Size of the small picture");
    return table;
}

void MiniMap::Init(int32_t sizeX, int32_t sizeY)
{
    // From here on positions of the full view are clamped to the map and shifted by offsetPoint;
    // while this is false, both steps return their argument.
    fixedSize = true;
    x = sizeX;
    y = sizeY;
    Init();
}

void MiniMap::Init()
{
    UpdateTarget({});
    // Has to be read while the picture stands at its small place, since OnValue scales this offset
    // down to zero as the view opens.
    if (image)
        offsetAnchored = image->Object().FindOrAdd<Rect>()->Position();
    OnValue(0);
}

void MiniMap::SetFull(bool b)
{
    // A repeated call with the same state ends here and does not restart the tween.
    if (std::exchange(full, b) == b)
        return;
    switching = true;
    // Otherwise the end of a transition that is still running would cut this one short.
    Cancel();
    if (b)
        Forward();
    else
        Backward();
}

void MiniMap::OnUpdate()
{
    AnimationHelper::OnUpdate();
    if (!target)
        return;
    UpdateTarget(target->GetPosition());
    // During a switch OnValue moves the camera, and the full view of a map of known size stays
    // where it was opened or dragged to. In the other cases the camera follows the target.
    if (!switching && !(full && fixedSize))
        MoveCamera(targetPosition);
}

void MiniMap::OnRunStart()
{
    // The scale comes first, as the position is held inside the map by it.
    fullScale = FormatFullScale(float(std::max(x, y)));
    fullPosition = FormatOffsetPosition(FormatFullPosition(targetPosition));
    fullSize = FormatFullSize();
}

void MiniMap::OnValue(float value)
{
    const float share = Clamp01(value);
    const Vec2f size = Lerp(targetSize, fullSize, share);
    halfSize = size * 0.5f;
    // Uses the raw value, so a tween that overshoots shows in the zoom alone: from 10 to 25, a
    // value of 1.1 gives 26.5, while size, position and colour stop at their end values.
    scale = LerpUnclamped(targetScale, fullScale, value);
    MoveCamera(Lerp(targetPosition, fullPosition, share));
    if (camera)
        camera->orthographicSize = scale;
    // Camera and public values are set by now, so markers can be placed even without an image.
    if (!needed.Get(*this, image, "image"))
        return;
    image->SetColor(Lerp(targetColor, fullColor, share));
    Rect& box = *image->Object().FindOrAdd<Rect>();
    box.SetSize(size);
    box.SetPosition(offsetAnchored * (1 - share));
}

void MiniMap::MoveCamera(Vec3f p)
{
    // Stored before the camera is looked up, so that CameraPosition has an answer without one.
    position = p;
    if (needed.Get(*this, camera, "camera"))
        camera->Object().SetPosition(p);
}

Vec3f MiniMap::CameraPosition() const
{
    return camera ? camera->Object().Position() : position;
}

void MiniMap::SetCameraPosition(Vec3f p)
{
    MoveCamera(FormatOffsetPosition(FormatFullPosition(p)));
}

Vec3f MiniMap::FormatFullPosition(Vec3f p) const
{
    if (!fixedSize)
        return p;
    const auto inside = [this](float wanted, float start, int32_t length) {
        if (2 * fullScale >= float(length))
            return float(length / 2);
        // Keeps the edge of the view, which is fullScale from its centre, inside the map. With
        // start 0, length 50 and fullScale 20, a wanted 45 becomes 30 and a wanted 5 becomes 20.
        // The check above ensures that the lower limit is below the upper one.
        return std::min(std::max(wanted, start + fullScale), start + float(length) - fullScale);
    };
    return {inside(p.x, startPoint.x, x), p.y, inside(p.z, startPoint.z, y)};
}

Vec2f MiniMap::FormatFullSize() const
{
    // With ratio 15 a map 40 long asks for 600, which is cut to maxSize and then raised to
    // minSize; minSize wins if the two contradict each other.
    return {std::max(minSize.x, std::min(maxSize.x, ratio * float(x))),
            std::max(minSize.y, std::min(maxSize.y, ratio * float(y)))};
}

float MiniMap::FormatFullScale(float s) const
{
    // Halved because the camera size reaches from the centre to the edge. With limits 10 and 30, a
    // side of 50 gives 25, and one of 80 gives 40, cut to 30.
    return std::min(std::max(s / 2, minScale), maxScale);
}
