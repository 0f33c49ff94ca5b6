/*
 * Paints all canvases into one draw list, from parent to child, and hooks pointer and layout into
 * the frame. A Rect remembers in its reach what it and all below it covered, in the space of its
 * parent. Settled children whose reach lies outside the clip are passed over on that basis, and
 * Pointer uses the same reach to find what is hit. Draw arranges before it paints, and applies the
 * glyph atlas after the developer windows have been painted too.
 */
#include "engine/view/ui/Interface.h"

#include "engine/base/maths/Rounding.h"
#include "engine/tree/Classes.h"
#include "engine/tree/Frame.h"
#include "engine/tree/SceneObject.h"
#include "engine/view/DrawList.h"
#include "engine/view/text/Font.h"
#include "engine/view/text/GlyphAtlas.h"
#include "engine/view/ui/Pointer.h"
#include "engine/view/ui/controls/Button.h"
#include "engine/view/ui/controls/DropDown.h"
#include "engine/view/ui/controls/ScrollView.h"
#include "engine/view/ui/controls/Slider.h"
#include "engine/view/ui/controls/States.h"
#include "engine/view/ui/controls/TextField.h"
#include "engine/view/ui/controls/Toggle.h"
#include "engine/view/ui/graphics/Graphic.h"
#include "engine/view/ui/graphics/Image.h"
#include "engine/view/ui/graphics/Label.h"
#include "engine/view/ui/graphics/Mask.h"
#include "engine/view/ui/graphics/Outline.h"
#include "engine/view/ui/graphics/RawImage.h"
#include "engine/view/ui/gui/Gui.h"
#include "engine/view/ui/layout/Canvas.h"
#include "engine/view/ui/layout/CanvasGroup.h"
#include "engine/view/ui/layout/GridLayout.h"
#include "engine/view/ui/layout/LayoutGroup.h"
#include "engine/view/ui/layout/LineLayout.h"
#include "engine/view/ui/layout/Rect.h"
#include "engine/view/window/Screen.h"

#include <algorithm>
#include <cmath>

namespace Interface {

namespace {

// Without overlap the size is 0 and not negative: x from 0 to 10 against 20 to 30 gives x 20 and
// width 0.
RectI Intersection(RectI a, RectI b)
{
    const int32_t x = std::max(a.x, b.x);
    const int32_t y = std::max(a.y, b.y);
    return {x, y, std::max(std::min(a.MaxX(), b.MaxX()) - x, 0),
            std::max(std::min(a.MaxY(), b.MaxY()) - y, 0)};
}

// The corners can come out in either order, hence the minimum and the absolute difference.
// Position and size are rounded each for itself: edges at 0.4 and 10.6 give x 0 and width 10.
RectI PixelsOf(const Rect& rect)
{
    const Vec2f a = rect.ToPixels(rect.Low());
    const Vec2f b = rect.ToPixels(rect.High());
    const int32_t x = TruncToInt32(std::floor(std::min(a.x, b.x) + 0.5f));
    const int32_t y = TruncToInt32(std::floor(std::min(a.y, b.y) + 0.5f));
    return {x, y, TruncToInt32(std::abs(a.x - b.x) + 0.5f), TruncToInt32(std::abs(a.y - b.y) + 0.5f)};
}

// From the object's own space to that of its parent.
Extent MovedOut(const Extent& own, const SceneObject& object)
{
    const Quat turn = object.LocalRotation();
    // Out of the plane of the screen it would depend on the turns above.
    if (turn.x != 0 || turn.y != 0 || own.Holds(Extent::Everything()))
        return Extent::Everything();
    Extent moved;
    // An empty extent has its high below its low. Its corners must not be included, or it would
    // come out as a real area.
    if (own.high.x < own.low.x)
        return moved;
    const Mat4 place = Placement(object.LocalPosition(), turn, object.LocalScale());
    // A turn in the plane can make any corner the outermost one, so all four are needed.
    for (const Vec2f corner : {own.low, Vec2f{own.high.x, own.low.y}, own.high, Vec2f{own.low.x, own.high.y}})
    {
        const Vec3f point = TransformPoint(place, {corner.x, corner.y, 0});
        moved.Include(Vec2f{point.x, point.y});
    }
    return moved;
}

Extent Paint(SceneObject& object, DrawList& list, RectI clip, float alpha);

// What hasn't changed since it was last painted is passed over outside the clip, with all that is below it.
Extent PaintChildren(const SceneObject& object, const Rect* box, DrawList& list, RectI clip, float alpha)
{
    const Extent seen = box ? box->FromPixels(clip) : Extent::Everything();
    Extent covered;
    for (size_t i = 0; i < object.ChildCount(); i++)
    {
        SceneObject& child = *object.Child(i);
        if (!child.IsActive())
            continue;
        // A child that isn't settled gets painted in any case, since its reach may no longer be
        // true.
        const Rect* rect = child.IsSettled() ? child.Find<Rect>() : nullptr;
        const bool isOutside = rect && !rect->reach.Touches(seen);
        // A child passed over still adds its reach. Otherwise the parent would remember only what
        // the clip happened to show.
        covered.Include(isOutside ? rect->reach : Paint(child, list, clip, alpha));
    }
    return covered;
}

// The object, then its children on top of it. Answers what they cover in the space of the parent.
Extent Paint(SceneObject& object, DrawList& list, RectI clip, float alpha)
{
    const bool isKnown = object.IsSettled();
    Rect* rect = object.Find<Rect>();
    if (rect && rect->fade)
        alpha *= rect->fade->Alpha();
    Extent covered;
    if (alpha > 0 && rect && rect->graphic)
        covered = rect->graphic->Paint(list, clip, alpha);
    // Nothing below gets painted here, so what it covers is unknown. A reach of everything keeps
    // the object from being passed over later.
    if (alpha <= 0)
        covered = Extent::Everything(); // nobody has looked
    else if (!rect || !rect->mask)
        covered.Include(PaintChildren(object, rect, list, clip, alpha));
    else
    {
        // A mask cuts off what is below it, so its own box is counted and the answer of the
        // children is dropped.
        covered.Include({rect->Low(), rect->High()});
        clip = Intersection(clip, PixelsOf(*rect));
        if (clip.width > 0 && clip.height > 0)
            PaintChildren(object, rect, list, clip, alpha);
    }
    // For an object that was settled on entry the stored reach still holds and needs no new
    // calculation.
    if (isKnown && rect)
        return rect->reach;
    const Extent moved = MovedOut(covered, object);
    if (rect)
        rect->reach = moved;
    // Comes after the reach is stored, since from now on that may be used to pass the object over.
    object.Settle();
    return moved;
}

}

void RegisterElements()
{
    Assets::SetLoader<Font>(Font::Read);
    Classes::AddComponent<Rect>();
    Classes::AddComponent<Canvas>();
    Classes::AddComponent<CanvasGroup>();
    Classes::AddComponent<Mask>();
    Classes::AddComponent<VerticalLayout>();
    Classes::AddComponent<HorizontalLayout>();
    Classes::AddComponent<GridLayout>();
    Classes::AddComponent<Label>();
    Classes::AddComponent<Outline>();
    Classes::AddComponent<Image>();
    Classes::AddComponent<RawImage>();
    Classes::AddComponent<States>();
    Classes::AddComponent<Button>();
    Classes::AddComponent<Toggle>();
    Classes::AddComponent<Slider>();
    Classes::AddComponent<DropDown>();
    Classes::AddComponent<TextField>();
    Classes::AddComponent<ScrollView>();
}

void Start()
{
    // A second call replaces them: a test may open the program more than once.
    static std::vector<Connection> steps;
    steps.clear();
    steps.push_back(Frame::At(Frame::Step::Input, Pointer::Update));
    steps.push_back(Frame::At(Frame::Step::Layout, [] {
        LayoutGroup::ArrangeRequested();
        Gui::BeginFrame();
    }));
}

const DrawList& Draw()
{
    static DrawList list;
    // Catches what was requested after the layout step of the frame, so that it isn't painted in
    // its old place.
    LayoutGroup::ArrangeRequested();
    const RectI screen = {0, 0, Screen::Size().x, Screen::Size().y};
    GlyphAtlas::BeginPicture();
    list.Clear();
    // Later canvases are painted over earlier ones. Pointer goes through the same list from its
    // end, and the two must agree.
    for (const Canvas* canvas : Canvas::All())
        Paint(canvas->Object(), list, screen, 1);
    Gui::Paint(list);
    GlyphAtlas::Apply();
    return list;
}

}
