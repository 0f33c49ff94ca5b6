/*
 * Moves a content box behind the box of this object. Measure tells where the content's corner is
 * and how far it may go; dragging, wheel and gliding work out a new corner from that and hand it
 * to MoveTo, which holds an axis that is switched off. OnDrag also keeps a running speed, with
 * which OnLateUpdate glides on after the release, or it draws the content back from beyond an end.
 */
#include "engine/view/ui/controls/ScrollView.h"

#include "engine/base/Clock.h"
#include "engine/base/fields/FieldTable.h"
#include "engine/tree/SceneObject.h"
#include "engine/view/ui/Pointer.h"
#include "engine/view/ui/layout/Rect.h"

#include <algorithm>
#include <cmath>

namespace {

// Canvas units that a finger may tremble while it presses a button in the list.
constexpr float dragThreshold = 10;
constexpr float wheelStep = 60;
// Of the speed, each second that the content glides on.
constexpr float glide = 0.135f;
// After this time about 37 percent of the way back is left.
constexpr float returnSeconds = 0.1f;

// Signed distance past an end: for a range of -200 to 0, 30 gives 30, -210 gives -10 and -50 gives
// 0.
float Beyond(float now, float from, float to)
{
    return now < from ? now - from : now > to ? now - to : 0;
}

}

const FieldTable& ScrollView::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ScrollView>("ScrollView")
            .Add("content", &ScrollView::content, "The box that is moved; a child of this one")
            .Add("horizontal", &ScrollView::horizontal, "Moves to the left and right")
            .Add("vertical", &ScrollView::vertical, "Moves up and down")
            .Add("keepsPlace", &ScrollView::keepsPlace, "Begins where it was when it is shown again");
    return table;
}

void ScrollView::OnEnable()
{
    if (!keepsPlace)
        SetNormalisedPosition({0, 1});
}

void ScrollView::SetAxes(bool isHorizontal, bool isVertical)
{
    horizontal = isHorizontal;
    vertical = isVertical;
}

int ScrollView::Takes() const
{
    return horizontal || vertical ? Drag | Wheel : 0;
}

ScrollView::Range ScrollView::Measure() const
{
    const Rect* box = Object().Find<Rect>();
    if (!box || !content)
        return {};
    const Vec3f place = content->Object().LocalPosition();
    // Content 500 high in a box of 300 has 200 to spare, so y runs from -200, its top in view, to
    // 0, its bottom. Content 100 high gets 200 for both ends, which holds it at the top.
    const Vec2f spare = content->Size() - box->Size();
    // What is smaller than the box stays at its upper left corner.
    return {.from = {-std::max(spare.x, 0.0f), -spare.y},
            .to = {0, std::max(-spare.y, 0.0f)},
            .now = Vec2f{place.x, place.y} + content->Low() - box->Low()};
}

void ScrollView::MoveTo(Vec2f corner)
{
    const Range range = Measure();
    const Rect* box = Object().Find<Rect>();
    if (box && content)
        content->MoveCornerTo(box->Low() +
                              Vec2f{horizontal ? corner.x : range.now.x, vertical ? corner.y : range.now.y});
}

Vec2f ScrollView::NormalisedPosition() const
{
    const Range range = Measure();
    // A short content that is pulled away counts in parts of the box.
    const Vec2f room = range.to - range.from;
    // With y from -200 to 0, a corner at -150 gives 1 - 50 / 200 = 0.75. The lower limit of 1
    // keeps the division from zero.
    const Vec2f box = Object().FindOrAdd<Rect>()->Size();
    return {(range.to.x - range.now.x) / std::max(room.x > 0 ? room.x : box.x, 1.0f),
            1 - (range.now.y - range.from.y) / std::max(room.y > 0 ? room.y : box.y, 1.0f)};
}

void ScrollView::SetNormalisedPosition(Vec2f value)
{
    const Range range = Measure();
    const Vec2f room = range.to - range.from;
    // A glide still under way would carry the content off the new place.
    speed = {};
    MoveTo({range.to.x - value.x * room.x, range.to.y - value.y * room.y});
}

void ScrollView::OnDragBegin(const PointerEvent& event)
{
    isHeld = true;
    pressedAt = event.position;
    speed = {};
}

void ScrollView::OnDrag(const PointerEvent& event)
{
    const Rect* box = Object().Find<Rect>();
    if (!box || !content)
        return;
    if (!isDragging)
    {
        const Vec2f moved = box->FromPixels(event.position) - box->FromPixels(pressedAt);
        // Only axes that are switched on count, so a sideways stroke does not start to drag a
        // vertical list.
        if (std::max(horizontal ? std::abs(moved.x) : 0, vertical ? std::abs(moved.y) : 0) < dragThreshold)
            return;
        isDragging = true;
        Pointer::DropPress(event.id);
        dragBegan.Raise();
    }
    const Range range = Measure();
    Vec2f step = box->FromPixels(event.position) - box->FromPixels(event.position - event.delta);
    // Half as far beyond the ends.
    if (Beyond(range.now.x, range.from.x, range.to.x) * step.x > 0)
        step.x /= 2;
    // The product is positive only when the step leads further out; the way back follows the
    // finger in full.
    if (Beyond(range.now.y, range.from.y, range.to.y) * step.y > 0)
        step.y /= 2;
    MoveTo(range.now + step);
    // Half old speed, half new, which evens out jerky frames: 400 before and 10 units in 0.02
    // seconds make 450. A frame of no length would divide by zero.
    if (const float frame = Clock::RealFrameTime(); frame > 0)
        speed = Lerp(speed, step / frame, 0.5f);
}

void ScrollView::OnDragEnd(const PointerEvent&)
{
    isHeld = false;
    // A press that never passed the threshold ends without a signal.
    if (std::exchange(isDragging, false))
        dragEnded.Raise();
}

void ScrollView::OnWheel(const PointerEvent&, Vec2f turned)
{
    // Most wheels turn only one way. Down leads on along a row.
    if (!vertical && turned.x == 0)
        turned = {-turned.y, 0};
    const Range range = Measure();
    const Vec2f wanted = range.now - turned * wheelStep;
    const Vec2f nearest = {std::clamp(wanted.x, range.from.x, range.to.x),
                           std::clamp(wanted.y, range.from.y, range.to.y)};
    speed = {};
    // From an end on, the wheel pulls as a finger does.
    const bool isPulled = (vertical && std::abs(nearest.y - range.now.y) < 0.5f && turned.y != 0) ||
                          (horizontal && std::abs(nearest.x - range.now.x) < 0.5f && turned.x != 0);
    // At the bottom, with the corner at 0, one step down wants 60 and gets 30; OnLateUpdate then
    // brings it back.
    MoveTo(isPulled ? (range.now + wanted) / 2 : nearest);
    if (isPulled)
        dragEnded.Raise();
}

void ScrollView::OnLateUpdate()
{
    if (isHeld || !content)
        return;
    const Range range = Measure();
    const Vec2f beyond = {horizontal ? Beyond(range.now.x, range.from.x, range.to.x) : 0,
                          vertical ? Beyond(range.now.y, range.from.y, range.to.y) : 0};
    if (beyond.x == 0 && beyond.y == 0 && speed.x == 0 && speed.y == 0)
        return;
    const float frame = Clock::RealFrameTime();
    // The exponent makes the return equally quick at any frame rate. It would never quite arrive,
    // so the last half unit is taken in one step.
    const float back =
        std::abs(beyond.x) + std::abs(beyond.y) < 0.5f ? 1 : 1 - std::exp(-frame / returnSeconds);
    speed = speed * std::pow(glide, frame);
    // The decay alone never reaches zero, and the early return above needs a speed of exactly
    // zero.
    if (Length(speed) < 10 || beyond.x != 0 || beyond.y != 0)
        speed = {};
    MoveTo(range.now + speed * frame - beyond * back);
}
