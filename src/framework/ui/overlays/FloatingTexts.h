/*
 * Overlay texts that differ in what they display and in what ends them. The tweened ones are the
 * listener of their own animation and close when it reports its end, while ContentText closes
 * after a set time. Both kinds have to drop what is pending in OnReturn, since the objects are
 * reused.
 */
#pragma once

#include "framework/ui/motion/AnimationHelper.h"
#include "framework/ui/overlays/OverlayText.h"

namespace Qel {

class AnimationManagerHelper;
class ContentTextHelper;
class ImageHelper;
class TextHelper;

// An overlay text that lasts as long as its tween.
class TweenedOverlayText : public OverlayText, public AnimationHelper::Notice
{
public:
    static const FieldTable& Fields();

    using Component::OnStart;
    void OnStart(const std::string& /*key*/) override {}
    void OnEnd(const std::string& /*key*/) override { Close(); }

protected:
    void OnPlay(std::string_view t) override;
    void OnReturn() override;

private:
    Ref<AnimationHelper> animation;
    // Nobody listens for its end: a fade that is longer than the main tween does not keep the text
    // open.
    Ref<AnimationManagerHelper> group;
};

class AnimText : public TweenedOverlayText
{
public:
    static const FieldTable& Fields();

protected:
    void OnPlay(std::string_view t) override;

private:
    Ref<TextHelper> text;
};

class MultipleAnimText : public AnimText
{
public:
    static const FieldTable& Fields();
};

// Its text names an icon.
class AnimImage : public TweenedOverlayText
{
public:
    static const FieldTable& Fields();

protected:
    void OnPlay(std::string_view t) override;

private:
    Ref<ImageHelper> image;
};

// A speech bubble that stays for a fixed time.
class ContentText : public OverlayText
{
public:
    static const FieldTable& Fields();

protected:
    void OnPlay(std::string_view t) override;
    // A close still pending from this use would otherwise hit the bubble in its next one.
    void OnReturn() override { CancelCalls("OnEnd"); }

private:
    Ref<ContentTextHelper> text;
    int32_t time = 0;
};

}
