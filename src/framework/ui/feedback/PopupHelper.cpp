/*
 * Moves a panel between hidden and shown with a tween on the popup's own object. Show and Hide
 * flip isShow, so a repeated call starts no second tween, and both tweens drive ShowShare, which
 * turns a share from 0 to 1 into mask colour, fade, and scale or position. RefreshWidthHeight
 * supplies the two positions for the sliding directions. Around the tween, Show builds the mask
 * and rests the scroll views, and the end of Hide deactivates the object and takes the mask away.
 */
#include "framework/ui/feedback/PopupHelper.h"

#include "engine/base/maths/ColorBlend.h"
#include "engine/tree/SceneObject.h"
#include "engine/view/motion/Tweens.h"
#include "engine/view/ui/Pointer.h"
#include "engine/view/ui/controls/Button.h"
#include "engine/view/ui/controls/ScrollView.h"
#include "engine/view/ui/graphics/Image.h"
#include "engine/view/ui/layout/CanvasGroup.h"
#include "engine/view/ui/layout/Rect.h"
#include "framework/ui/WidgetSound.h"

namespace Qel {

std::span<const EnumName> NamesOf(Direction)
{
    static constexpr EnumName names[] = {{0, "Center"}, {1, "Top"}, {2, "Bottom"}, {3, "Left"}, {4, "Right"}};
    return names;
}

const FieldTable& PopupHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<PopupHelper>("PopupHelper")
            .Base<CompareHelper>()
            .Add("Container", &PopupHelper::Container, "The panel that moves or scales")
            .Add("Parent", &PopupHelper::Parent, "The popup becomes its last child at each show")
            .Add("direction", &PopupHelper::direction, "Center pops up; the others slide in from that edge")
            .Add("waitTime", &PopupHelper::waitTime, "Seconds to show, and to hide without a hideTime")
            .Add("easeType", &PopupHelper::easeType, "The curve, also of hiding without a hideTime")
            .Add("hideTime", &PopupHelper::hideTime, "Seconds to hide, if that differs")
            .Add("hideEaseType", &PopupHelper::hideEaseType, "The curve that goes with hideTime")
            .Add("hiddenScale", &PopupHelper::hiddenScale, "Center: the panel's scale when it is hidden")
            .Add("fade", &PopupHelper::fade, "The panel also fades")
            .Add("mask", &PopupHelper::mask, "The own object dims what is behind")
            .Add("maskColor", &PopupHelper::maskColor, "Colour of the mask when it is fully shown")
            .Add("maskClose", &PopupHelper::maskClose, "A click on the mask reports Close")
            .Add("containerClose", &PopupHelper::containerClose,
                 "A click on the panel goes through to the mask")
            .Add("ScrollRects", &PopupHelper::ScrollRects,
                 "Center: scroll views that rest while the panel scales")
            .Add("showClip", &PopupHelper::showClip, "Played at a show, without a showSoundType")
            .Add("showSoundType", &PopupHelper::showSoundType, "The sound of a show")
            .Add("hideClip", &PopupHelper::hideClip, "Played at a hide, without a hideSoundType")
            .Add("hideSoundType", &PopupHelper::hideSoundType, "The sound of a hide");
    return table;
}

const FieldTable& ModalHelper::Fields()
{
    static const FieldTable table = FieldTable::Of<ModalHelper>("ModalHelper").Base<PopupHelper>();
    return table;
}

// Show calls it too: a popup may be bound open before it starts, and an inactive one never starts.
void PopupHelper::OnStart()
{
    // isSetUp turns true only once a Container is there. From then on, a start that comes after
    // Show returns here and does not deactivate the open popup.
    if (!needed.Get(*this, Container, "Container") || std::exchange(isSetUp, true))
        return;
    if (!containerClose)
        Container->FindOrAdd<Button>();
    Container->SetActive(true);
    Object().SetActive(false);
    // A size that came through RefreshWidthHeight before the start is kept.
    if (!isSized)
        RefreshWidthHeight(Container->FindOrAdd<Rect>()->Width(), Object().FindOrAdd<Rect>()->Height());
}

void PopupHelper::RefreshWidthHeight(float width, float height)
{
    if (!needed.Get(*this, Container, "Container"))
        return;
    isSized = true;
    Rect& panel = *Container->FindOrAdd<Rect>();
    // For a panel placed by its centre, Top with height 1000 and a panel 200 high gives 0.5 * 800
    // = 400 when shown, edge to edge with the screen, and 0.5 * 1200 = 600 when hidden, just
    // outside. Bottom gives -400 and -600.
    const float side = direction == Direction::Bottom || direction == Direction::Left ? -0.5f : 0.5f;
    if (direction == Direction::Top || direction == Direction::Bottom)
    {
        panel.SetWidth(width);
        showPosition = {0, side * (height - panel.Height()), 0};
        hidePosition = {0, side * (height + panel.Height()), 0};
    }
    else if (direction != Direction::Center)
    {
        panel.SetHeight(height);
        showPosition = {side * (width - panel.Width()), 0, 0};
        hidePosition = {side * (width + panel.Width()), 0, 0};
    }
    Container->SetLocalPosition(isShow ? showPosition : hidePosition);
}

void PopupHelper::Show()
{
    // Ahead of the isShow check, so that a popup already open gets new data too.
    SetChildData(data);
    OnStart();
    if (!Container || std::exchange(isShow, true))
        return;
    PlaySound(showSoundType, showClip);
    Object().SetActive(true);
    Pointer::HoldOff(Object());
    // A hide may still be under way, and its end deactivates the object.
    Tweens::Stop(Object());
    if (Parent)
        Object().SetParent(Parent.Get());
    Container->FindOrAdd<CanvasGroup>()->SetTouchable(true);
    LockScrolling();
    // Must come before ShowShare, which colours the Image only if it finds one.
    AddMask();
    // Sets the hidden state now instead of at the first tween step. A popup caught halfway through
    // its hide also begins again from there.
    ShowShare(0);
    Tweens::Start(Object(), {.time = waitTime,
                             .ease = easeType,
                             .onStep = life.Guard([this](float value) { ShowShare(Clamp01(value)); }),
                             .onEnd = life.Guard([this] {
                                 // A popup that is closing keeps what it showed.
                                 if (isShow)
                                     SetChildData(data);
                                 UnlockScrolling();
                             })});
}

void PopupHelper::Hide()
{
    if (!std::exchange(isShow, false))
        return;
    PlaySound(hideSoundType, hideClip);
    // The mask stays until the end: the second half of a double touch must not reach what lies behind either.
    Container->FindOrAdd<CanvasGroup>()->SetTouchable(false);
    // The Button stays and takes clicks, but without this connection they report no second Close.
    maskClicked = {};
    LockScrolling();
    // A negative hideTime, the default, borrows waitTime and easeType; 0 is a time of its own and
    // goes with hideEaseType.
    Tweens::Start(Object(), {.time = hideTime < 0 ? waitTime : hideTime,
                             .ease = hideTime < 0 ? easeType : hideEaseType,
                             .onStep = life.Guard([this](float value) { ShowShare(1 - Clamp01(value)); }),
                             .onEnd = life.Guard([this] {
                                 Object().SetActive(false);
                                 RemoveMask();
                             })});
}

// With hiddenScale 0.5, a share of 0.5 gives scale 0.75, and the mask's default alpha of 0.5 comes
// to 0.25.
void PopupHelper::ShowShare(float share)
{
    if (Image* image = mask ? Object().Find<Image>() : nullptr)
        image->SetColor(Lerp(Color{0, 0, 0, 0}, maskColor, share));
    if (!Container)
        return;
    if (fade)
        Container->FindOrAdd<CanvasGroup>()->SetAlpha(share);
    if (direction == Direction::Center)
        Container->SetLocalScale(Vec3f{1, 1, 1} * Lerp(hiddenScale, 1, share));
    else
        Container->SetLocalPosition(Lerp(hidePosition, showPosition, share));
}

void PopupHelper::AddMask()
{
    if (mask)
        Object().FindOrAdd<Image>();
    if (mask && maskClose)
        maskClicked = Object().FindOrAdd<Button>()->clicked.Add([this] { Close(); });
}

// With mask off, an Image or Button that the object has otherwise is left alone.
void PopupHelper::RemoveMask()
{
    maskClicked = {};
    if (Image* image = mask ? Object().Find<Image>() : nullptr)
        Object().Remove(image);
    if (Button* button = mask && maskClose ? Object().Find<Button>() : nullptr)
        Object().Remove(button);
}

void PopupHelper::LockScrolling()
{
    // Views that are still locked keep their entry: a second pass would record false for both axes
    // and lose the real ones. After a hide the entries wait for the end of the next show.
    if (direction != Direction::Center || !locked.empty())
        return;
    for (const Ref<ScrollView>& view : ScrollRects)
        if (view)
        {
            locked.push_back({view, view->IsHorizontal(), view->IsVertical()});
            view->SetAxes(false, false);
        }
}

void PopupHelper::UnlockScrolling()
{
    // The exchange empties the list, so the next LockScrolling reads the axes anew.
    for (const LockedView& one : std::exchange(locked, {}))
        if (one.view)
            one.view->SetAxes(one.horizontal, one.vertical);
}

}
