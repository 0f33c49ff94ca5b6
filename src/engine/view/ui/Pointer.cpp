/*
 * Turns touches and the mouse into calls on PointerHandler components. Begin looks up the takers
 * of press, click and drag and keeps them in a Press, so that later steps with the same id reach
 * them wherever the finger has gone. Update first lets go of components that were switched off,
 * then handles the touches, then hover and wheel. Callbacks can change the tree and the presses
 * while all this runs, so the lists hold Refs that are looked up before each call, and state is
 * mostly stored before anyone is told.
 */
#include "engine/view/ui/Pointer.h"

#include "engine/base/Log.h"
#include "engine/tree/SceneObject.h"
#include "engine/view/input/Input.h"
#include "engine/view/ui/PointerHandler.h"
#include "engine/view/ui/PressGuard.h"
#include "engine/view/ui/graphics/Graphic.h"
#include "engine/view/ui/gui/Gui.h"
#include "engine/view/ui/layout/Canvas.h"
#include "engine/view/ui/layout/CanvasGroup.h"
#include "engine/view/ui/layout/Rect.h"

#include <algorithm>

namespace Pointer {

namespace {

using Handlers = PressGuard::Handlers;

// The latest event of one finger and the handlers found when it went down. The three lists can
// belong to different objects, as each gesture looks for its own nearest taker.
struct Press
{
    PointerEvent event;
    Handlers pressed;
    Handlers clicked;
    Handlers dragged;
};

struct Pointers
{
    std::vector<Press> presses;
    PressGuard guard;
    Ref<SceneObject> hoveredObject;
    Handlers hovered;
};

Pointers& State()
{
    static Pointers pointers;
    return pointers;
}

// Calls visit for what lies at the pixel, the topmost first, until it answers true.
template <class Visit>
bool VisitAt(const SceneObject& object, Vec2f pixel, const Visit& visit)
{
    const Rect* rect = object.Find<Rect>();
    // Outside a mask's box, or under a fade that can't be touched, the whole subtree is out of
    // reach, the object's own graphic included.
    if (rect && ((rect->mask && !rect->Contains(pixel)) || (rect->fade && !rect->fade->IsTouchable())))
        return false;
    const Vec2f own = rect ? rect->FromPixels(pixel) : Vec2f();
    // One unit of margin, so that a child whose reach is only just missed is still looked into.
    // IsHit has the last word.
    constexpr Vec2f edge = {1, 1};
    // From the last child to the first, as later ones are painted on top. The object's own graphic
    // lies below them all and is asked last.
    for (size_t i = object.ChildCount(); i-- > 0;)
    {
        const SceneObject& child = *object.Child(i);
        // What was painted elsewhere and hasn't changed is passed over with all that is below it.
        const Rect* box = rect && child.IsSettled() ? child.Find<Rect>() : nullptr;
        if (child.IsActive() && (!box || box->reach.Touches({own - edge, own + edge})) &&
            VisitAt(child, pixel, visit))
            return true;
    }
    return rect && rect->graphic && rect->graphic->IsHit(pixel) && visit(rect->graphic->Object());
}

template <class Visit>
void VisitAt(Vec2f pixel, const Visit& visit)
{
    if (Gui::IsOver(pixel))
        return;
    const std::vector<Canvas*>& canvases = Canvas::All();
    for (size_t i = canvases.size(); i-- > 0;)
        if (VisitAt(canvases[i]->Object(), pixel, visit))
            return;
}

// Null when nothing is hit or a developer window covers the pixel. FindHandlers takes that null
// and answers an empty list.
SceneObject* Topmost(Vec2f pixel)
{
    SceneObject* top = nullptr;
    VisitAt(pixel, [&](SceneObject& object) {
        top = &object;
        return true;
    });
    return top;
}

// The components that take one of the gestures on an object, or else on the nearest one above it.
Handlers FindHandlers(SceneObject* at, int gestures)
{
    Handlers found;
    // Ends at the first object with a taker, and all takers on that object are found together. A
    // label inside a button takes no click itself, so the search goes up to the button.
    for (; at && found.empty(); at = at->Parent())
        for (const auto& component : at->Components())
            if (auto* handler = dynamic_cast<PointerHandler*>(component.get()))
                if (component->IsActive() && (handler->Takes() & gestures))
                    found.push_back(handler);
    return found;
}

// A handler that no longer exists counts as switched off.
bool IsOn(const Ref<PointerHandler>& handler)
{
    const auto* component = dynamic_cast<const Component*>(handler.Get());
    return component && component->IsActive();
}

// Goes through a copy, because a callback may change the list it came from. Each Ref is looked up
// just before its call, as an earlier callback may have destroyed the component.
template <class... Args>
void Tell(const Handlers& handlers, void (PointerHandler::*callback)(Args...), const auto&... arguments)
{
    for (const Ref<PointerHandler>& handler : Handlers(handlers))
        if (PointerHandler* target = handler.Get())
            RunGuarded("pointer", [&] { (target->*callback)(arguments...); });
}

constexpr int allPresses = PointerHandler::Press | PointerHandler::Click | PointerHandler::Drag;

// Takes the handlers below every hit and not just the topmost, so that the guard also knows what
// lay covered at the press and may be uncovered by it.
Handlers AllTakers(Vec2f pixel)
{
    Handlers all;
    for (const Hit& hit : Raycast(pixel))
        std::ranges::copy(FindHandlers(hit.object, allPresses), std::back_inserter(all));
    return all;
}

void Begin(const PointerEvent& event)
{
    // Must be asked before the guard's OnPress, which overwrites the tap that this compares with.
    const bool isMeant = Pointer::IsMeant(event.position);
    State().guard.OnPress(event.position, isMeant ? AllTakers(event.position) : Handlers());
    SceneObject* top = isMeant ? Topmost(event.position) : nullptr;
    const Press press = {.event = event,
                         .pressed = FindHandlers(top, PointerHandler::Press),
                         .clicked = FindHandlers(top, PointerHandler::Click),
                         .dragged = FindHandlers(top, PointerHandler::Drag)};
    // Kept even when the press isn't meant and all its lists are empty, so that End finds it and
    // the guard hears of the release. It is stored before the handlers are told, so one of them
    // can already call DropPress for it.
    State().presses.push_back(press);
    Tell(press.pressed, &PointerHandler::OnPress, event);
    Tell(press.dragged, &PointerHandler::OnDragBegin, event);
}

Press* FindPress(int id)
{
    for (Press& press : State().presses)
        if (press.event.id == id)
            return &press;
    return nullptr;
}

void Hold(const PointerEvent& event)
{
    if (Press* press = FindPress(event.id))
    {
        // Kept for a release that comes without an event of its own, as from DropPress or a
        // component switched off.
        press->event = event;
        Tell(press->dragged, &PointerHandler::OnDrag, event);
    }
}

void End(const PointerEvent& event, bool isCancelled)
{
    // A drag is told of its last step. Where there was none, a list would only lose its speed.
    if (!Identical(event.delta, {}))
        Hold(event);
    // Looked up after Hold, since the drag handlers may have changed the list.
    Press* known = FindPress(event.id);
    if (!known)
        return;
    // Taken out of the list before anyone is told, so that handlers find the press already over.
    const Press press = std::move(*known);
    std::erase_if(State().presses, [&](const Press& other) { return &other == known; });

    State().guard.OnRelease(event.position);
    Tell(press.pressed, &PointerHandler::OnRelease, event);
    // A click needs the same handlers under the point of release as at the press. The list is
    // empty after DropPress, which rules the click out.
    if (!isCancelled && !press.clicked.empty() &&
        press.clicked == FindHandlers(Topmost(event.position), PointerHandler::Click))
        Tell(press.clicked, &PointerHandler::OnClick, event);
    Tell(press.dragged, &PointerHandler::OnDragEnd, event);
}

// Each component that was switched off while held is told so once.
void ReleaseSwitchedOff(Handlers& handlers, void (PointerHandler::*callback)(const PointerEvent&),
                        const PointerEvent& event)
{
    // They leave the press before they are told, so End doesn't tell them a second time.
    Handlers off;
    std::erase_if(handlers, [&](const Ref<PointerHandler>& handler) {
        if (IsOn(handler))
            return false;
        off.push_back(handler);
        return true;
    });
    Tell(off, callback, event);
}

void HoverAt(Vec2f pixel)
{
    SceneObject* top = Topmost(pixel);
    if (State().hoveredObject == top)
        return;
    State().hoveredObject = top;
    Handlers now = FindHandlers(top, PointerHandler::Hover);
    const Handlers before = std::exchange(State().hovered, now);
    // Going from a button's picture to its text changes the object but not the handlers, and
    // counts as neither leaving nor coming.
    if (before == now)
        return;
    Tell(before, &PointerHandler::OnHover, false);
    Tell(now, &PointerHandler::OnHover, true);
}

}

std::vector<Hit> Raycast(Vec2f pixel)
{
    std::vector<Hit> hits;
    VisitAt(pixel, [&](SceneObject& object) {
        hits.push_back({&object, object.Layer()});
        return false;
    });
    return hits;
}

bool IsOverInterface(Vec2f pixel)
{
    return Gui::IsOver(pixel) || Topmost(pixel);
}

void HoldOff(SceneObject& appeared)
{
    State().guard.HoldOff(appeared);
}

bool IsMeant(Vec2f pixel)
{
    SceneObject* top = Topmost(pixel);
    return State().guard.IsMeant(pixel, top, FindHandlers(top, allPresses));
}

void Click(SceneObject& object)
{
    const Rect& box = *object.FindOrAdd<Rect>();
    const Vec2f middle = box.ToPixels((box.Low() + box.High()) * 0.5f);
    const Handlers clicked = FindHandlers(&object, PointerHandler::Click);
    // Something else on top of the middle leads to other handlers, and the click is dropped. Where
    // nobody takes clicks both lists are empty and equal, and Tell has no one to call.
    if (clicked == FindHandlers(Topmost(middle), PointerHandler::Click) && IsMeant(middle))
        Tell(clicked, &PointerHandler::OnClick, PointerEvent{0, middle, {}});
}

void DropPress(int id)
{
    Press* press = FindPress(id);
    if (!press)
        return;
    const PointerEvent event = press->event;
    // Empty, so that End doesn't click. The drag list stays, and its handlers get their steps and
    // their end as before.
    press->clicked.clear();
    Tell(std::exchange(press->pressed, {}), &PointerHandler::OnRelease, event);
}

void Update()
{
    for (Press& press : State().presses)
    {
        ReleaseSwitchedOff(press.pressed, &PointerHandler::OnRelease, press.event);
        ReleaseSwitchedOff(press.dragged, &PointerHandler::OnDragEnd, press.event);
    }

    for (size_t i = 0; i < Input::TouchCount(); i++)
    {
        const Input::Touch& touch = Input::GetTouch(i);
        const PointerEvent event = {touch.id, touch.position, touch.delta};
        if (touch.phase == Input::Phase::Began)
            Begin(event);
        else if (touch.phase == Input::Phase::Ended || touch.phase == Input::Phase::Cancelled)
            End(event, touch.phase == Input::Phase::Cancelled);
        else
            Hold(event);
    }

    const Vec2f mouse = Input::MousePosition();
    HoverAt(mouse);
    if (const Vec2f turned = Input::MouseScroll(); turned.x != 0 || turned.y != 0)
        Tell(FindHandlers(Topmost(mouse), PointerHandler::Wheel), &PointerHandler::OnWheel,
             PointerEvent{0, mouse, {}}, turned);
}

}
