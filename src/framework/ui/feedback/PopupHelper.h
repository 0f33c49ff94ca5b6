#pragma once

#include "engine/base/calls/Signal.h"
#include "engine/base/maths/Color.h"
#include "engine/view/audio/AudioClip.h"
#include "engine/view/motion/TweenEase.h"
#include "framework/core/settings/SoundType.h"
#include "framework/ui/NeededSettings.h"
#include "framework/ui/conditions/CompareHelper.h"

class Rect;
class ScrollView;

namespace Qel {

// Where a popup comes from.
enum class Direction : int32_t
{
    Center = 0,
    Top = 1,
    Bottom = 2,
    Left = 3,
    Right = 4
};
std::span<const EnumName> NamesOf(Direction);

// A panel that pops up or slides in while its condition holds. The popup's own object covers the screen and
// is the mask; a click on it reports Close. Nothing of a popup can be used when it has only just appeared,
// or while it hides.
class PopupHelper : public CompareHelper
{
public:
    static const FieldTable& Fields();

    void Show() override;
    void Hide() override;
    void Close() { Emit(UIEvent::Close); }
    // The size of the screen, in canvas units.
    void RefreshWidthHeight(float width, float height);

    void OnStart() override;

private:
    void AddMask();
    void RemoveMask();
    // From hidden at 0 to shown at 1.
    void ShowShare(float share);
    void LockScrolling();
    void UnlockScrolling();

    Color maskColor = {0, 0, 0, 0.5f};
    Direction direction = Direction::Center;
    float waitTime = 0.5f;
    TweenEase easeType = TweenEase::linear;
    float hideTime = -1;
    TweenEase hideEaseType = TweenEase::linear;
    float hiddenScale = 0;
    bool fade = false;
    Ref<AudioClip> showClip;
    SoundType showSoundType = SoundType::None;
    Ref<AudioClip> hideClip;
    SoundType hideSoundType = SoundType::None;
    Ref<SceneObject> Container;
    Ref<SceneObject> Parent;
    bool mask = true;
    bool maskClose = true;
    bool containerClose = false;
    std::vector<Ref<ScrollView>> ScrollRects;

    struct LockedView
    {
        Ref<ScrollView> view;
        bool horizontal;
        bool vertical;
    };
    std::vector<LockedView> locked;
    Vec3f hidePosition;
    Vec3f showPosition;
    bool isShow = false;
    bool isSized = false;
    bool isSetUp = false;
    Connection maskClicked;
    NeededSettings needed;
};

// A popup whose buttons call Confirm and Cancel.
class ModalHelper : public PopupHelper
{
public:
    static const FieldTable& Fields();

    void Confirm() { Emit(UIEvent::Confirm); }
    void Cancel() { Emit(UIEvent::Cancel); }
};

}
