/*
 * Holds the components that fit a box to the screen, each in its OnRefresh. Some blend between min
 * and max by GetRatio; others choose by the aspect, cover the whole screen, keep a side free or
 * apply limits. BoxSize gives the classes built on it their box, the one from the field or else
 * the object's own; MaxRectSize finds its box the same way but builds on LimitedSize.
 */
#include "framework/ui/sizes/RectSizes.h"

#include "engine/view/ui/graphics/Image.h"
#include "engine/view/ui/layout/Rect.h"
#include "framework/core/messages/SystemInput.h"
#include "framework/shell/Game.h"
#include "framework/ui/Beside.h"

namespace Qel {

const FieldTable& MaxRectSize::Fields()
{
    static const FieldTable table =
        FieldTable::Of<MaxRectSize>("MaxRectSize")
            .Base<LimitedSize>()
            .Add("rectTransform", &MaxRectSize::rectTransform, "The box; else the own one")
            .Add("offsetWidth", &MaxRectSize::offsetWidth, "Taken off the width")
            .Add("offsetHeight", &MaxRectSize::offsetHeight, "Taken off the height");
    return table;
}

void MaxRectSize::OnRefresh(const ScreenShape& screen)
{
    Rect& box = rectTransform ? *rectTransform : *Object().FindOrAdd<Rect>();
    // Either limit may be missing, and that side then keeps its size. The offset comes off after
    // the limit: 800 with an offsetWidth of 50 gives 750.
    if (const std::optional<float> width = LimitedWidth(screen))
        box.SetWidth(*width - offsetWidth);
    if (const std::optional<float> height = LimitedHeight(screen))
        box.SetHeight(*height - offsetHeight);
}

const FieldTable& BoxSize::Fields()
{
    static const FieldTable table = FieldTable::Of<BoxSize>("BoxSize").Base<NodeSize>().Add(
        "rectTransform", &BoxSize::rectTransform, "The box; else the own one");
    return table;
}

Rect& BoxSize::Box() const
{
    return rectTransform ? *rectTransform : *Object().FindOrAdd<Rect>();
}

const FieldTable& ImageSize::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ImageSize>("ImageSize").Base<BoxSize>().Add("image", &ImageSize::image, "The picture");
    return table;
}

void ImageSize::OnRefresh(const ScreenShape& screen)
{
    const Vec2f picture = Required(image, "image").PreferredSize();
    // Covers the screen without distorting the picture, by the larger of the two factors, so one
    // side may stick out. A picture of 1000 by 500 on 2000 by 1500 pixels has the factors 2 and 3;
    // 3 at a scale of 1.5 makes 2, so the box is 2000 by 1000 units, which is 3000 by 1500 pixels.
    // A picture with an empty side is left out, as the factors divide by both.
    if (picture.x > 0 && picture.y > 0)
        Box().SetSize(picture *
                      (std::max(screen.pixels.x / picture.x, screen.pixels.y / picture.y) / screen.scale));
}

const FieldTable& LocationSize::Fields()
{
    static const FieldTable table = FieldTable::Of<LocationSize>("LocationSize")
                                        .Base<BoxSize>()
                                        .Add("min", &LocationSize::min, "Position on narrow screens")
                                        .Add("max", &LocationSize::max, "Position on wide screens");
    return table;
}

void LocationSize::OnRefresh(const ScreenShape& screen)
{
    // The ratio stays within 0 and 1, so the place never leaves the line from min to max: at 0.25,
    // x values of 100 and 200 give 125.
    Box().Object().SetLocalPosition(Lerp(min, max, screen.GetRatio()));
}

const FieldTable& RectSize::Fields()
{
    static const FieldTable table = FieldTable::Of<RectSize>("RectSize")
                                        .Base<BoxSize>()
                                        .Add("min", &RectSize::min, "Size on narrow screens")
                                        .Add("max", &RectSize::max, "Size on wide screens");
    return table;
}

void RectSize::OnRefresh(const ScreenShape& screen)
{
    // Only the shape of the screen counts, not its number of pixels: two screens of the same shape
    // give the same size.
    Box().SetSize(Lerp(min, max, screen.GetRatio()));
}

const FieldTable& ScaleSize::Fields()
{
    static const FieldTable table = FieldTable::Of<ScaleSize>("ScaleSize")
                                        .Base<BoxSize>()
                                        .Add("min", &ScaleSize::min, "Scale on narrow screens")
                                        .Add("max", &ScaleSize::max, "Scale on wide screens");
    return table;
}

void ScaleSize::OnRefresh(const ScreenShape& screen)
{
    // Scales the object that carries the box, where RectSize sets the size of the box itself.
    Box().Object().SetLocalScale(Lerp(min, max, screen.GetRatio()));
}

const FieldTable& MaxLocationSize::MaxAnchorsItem::Fields()
{
    static const FieldTable table =
        FieldTable::Of<MaxLocationSize::MaxAnchorsItem>("MaxAnchorsItem")
            .Add("max", &MaxLocationSize::MaxAnchorsItem::max, "Upper right anchor")
            .Add("min", &MaxLocationSize::MaxAnchorsItem::min, "Lower left anchor")
            .Add("pivot", &MaxLocationSize::MaxAnchorsItem::pivot, "The pivot");
    return table;
}

const FieldTable& MaxLocationSize::Fields()
{
    static const FieldTable table =
        FieldTable::Of<MaxLocationSize>("MaxLocationSize")
            .Base<BoxSize>()
            .Add("maxWidthRatio", &MaxLocationSize::maxWidthRatio, "Wider screens use maxPosition")
            .Add("maxHeightRation", &MaxLocationSize::maxHeightRation,
                 "Without that: wider screens use maxPosition with anchor, the others without")
            .Add("position", &MaxLocationSize::position, "The first place")
            .Add("maxPosition", &MaxLocationSize::maxPosition, "The second place")
            .Add("anchor", &MaxLocationSize::anchor, "The places are anchored ones, with these anchors")
            .Add("anchors", &MaxLocationSize::anchors, "Go with position")
            .Add("maxAnchors", &MaxLocationSize::maxAnchors, "Go with maxPosition");
    return table;
}

void MaxLocationSize::OnRefresh(const ScreenShape& screen)
{
    // With neither ratio set the box keeps its place and anchors.
    if (maxWidthRatio <= 0 && maxHeightRation <= 0)
        return;
    // A positive maxWidthRatio decides alone. Otherwise the result of the test is compared with
    // anchor: for a maxHeightRation of 2, an aspect of 2.2 gives maxPosition with anchor and
    // position without it, and an aspect of 1.8 gives the reverse.
    const bool usesMax =
        maxWidthRatio > 0 ? screen.Aspect() > maxWidthRatio : (screen.Aspect() > maxHeightRation) == anchor;
    const Vec3f place = usesMax ? maxPosition : position;
    // Here the place is a local position, anchors and pivot stay as they are, and this is the only
    // path that uses z.
    if (!anchor)
        return Box().Object().SetLocalPosition(place);
    const MaxAnchorsItem& chosen = usesMax ? maxAnchors : anchors;
    // Anchors and pivot go first, because the place that follows is meant relative to them.
    Box().SetAnchors(chosen.min, chosen.max);
    Box().SetPivot(chosen.pivot);
    Box().SetPosition({place.x, place.y});
}

const FieldTable& SafeSize::Fields()
{
    static const FieldTable table =
        FieldTable::Of<SafeSize>("SafeSize")
            .Base<BoxSize>()
            .Add("offset", &SafeSize::offset, "What stays free on the side of the hole");
    return table;
}

void SafeSize::OnRefresh(const ScreenShape& /*screen*/)
{
    if (Game::GetDevicePlatform() != "Mobile")
        return;
    // CanvasSize stores the orientation before it refreshes its sizeList, so a component reached
    // from there reads the new one.
    const Screen::Orientation orientation = SystemInput::Get().screenOrientation;
    // The first inset is the left one and the third the right, so the free strip changes sides
    // when the phone is turned over. In the other orientations the insets stay as they were.
    if (orientation == Screen::Orientation::LandscapeLeft)
        Box().SetInsets({offset, 0, 0, 0});
    else if (orientation == Screen::Orientation::LandscapeRight)
        Box().SetInsets({0, 0, offset, 0});
}

}
