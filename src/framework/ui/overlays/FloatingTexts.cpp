/*
 * Plays overlay texts that show a string or an icon and then close by themselves. A derived OnPlay
 * fills its text or image first and then calls the tweened base, which registers itself for the
 * tween's notices and starts it. The end of the tween arrives in OnEnd, which closes the text;
 * ContentText has a delayed call in place of a tween. OnReturn stops the main tween, as the same
 * object is played again later.
 */
#include "framework/ui/overlays/FloatingTexts.h"

#include "framework/ui/Beside.h"
#include "framework/ui/media/ImageHelper.h"
#include "framework/ui/motion/AnimationManagerHelper.h"
#include "framework/ui/texts/ContentTextHelper.h"
#include "framework/ui/texts/TextHelper.h"

namespace Qel {

const FieldTable& TweenedOverlayText::Fields()
{
    static const FieldTable table =
        FieldTable::Of<TweenedOverlayText>("TweenedOverlayText")
            .Base<OverlayText>()
            .Add("animation", &TweenedOverlayText::animation, "The text returns when this tween ends")
            .Add("group", &TweenedOverlayText::group, "More tweens that play along, such as a fade");
    return table;
}

void TweenedOverlayText::OnPlay(std::string_view /*t*/)
{
    // The notice has to be set before Forward, because the text closes only when the tween's end
    // reaches OnEnd.
    Required(animation, "animation").SetNotice(this);
    if (group)
        group->Forward();
    animation->Forward();
}

void TweenedOverlayText::OnReturn()
{
    if (!animation)
        return;
    // A tween left running on a returned text could still report its end and close the text in its
    // next use.
    animation->Cancel();
    animation->Restore();
}

const FieldTable& AnimText::Fields()
{
    static const FieldTable table = FieldTable::Of<AnimText>("AnimText")
                                        .Base<TweenedOverlayText>()
                                        .Add("text", &AnimText::text, "Shows the text");
    return table;
}

void AnimText::OnPlay(std::string_view t)
{
    // Without a text field the tween still runs, so the object closes in the same way.
    if (text)
        text->SetValue(t);
    TweenedOverlayText::OnPlay(t);
}

const FieldTable& MultipleAnimText::Fields()
{
    static const FieldTable table = FieldTable::Of<MultipleAnimText>("MultipleAnimText").Base<AnimText>();
    return table;
}

const FieldTable& AnimImage::Fields()
{
    static const FieldTable table = FieldTable::Of<AnimImage>("AnimImage")
                                        .Base<TweenedOverlayText>()
                                        .Add("image", &AnimImage::image, "Shows the icon");
    return table;
}

void AnimImage::OnPlay(std::string_view t)
{
    if (image)
        image->SetValue(t);
    TweenedOverlayText::OnPlay(t);
}

const FieldTable& ContentText::Fields()
{
    static const FieldTable table = FieldTable::Of<ContentText>("ContentText")
                                        .Base<OverlayText>()
                                        .Add("text", &ContentText::text, "Shows the text")
                                        .Add("time", &ContentText::time, "Seconds until it returns");
    return table;
}

void ContentText::OnPlay(std::string_view t)
{
    if (text)
        text->SetValue(t);
    // A bubble that plays again before its time is up counts anew; the earlier call would
    // otherwise close it too soon.
    CancelCalls("OnEnd");
    CallLater("OnEnd", float(time), [this] { Close(); });
}

}
