/*
 * Runs one page step by step. BindBool starts at the first step, Advance moves to the following
 * one, and ShowDetail puts it on screen, after delayTime if there is one. A tap comes in through
 * Next, and the press of a step's button through Click, which ends in Next too. After the last
 * step the page hides, calls the plot's Next and reports End.
 */
#include "framework/ui/feedback/PlotItemHelper.h"

#include "framework/ui/NeededSettings.h"
#include "framework/ui/media/ShowModel.h"
#include "framework/ui/texts/AnimTextHelper.h"

namespace Qel {

const FieldTable& PlotDetail::Fields()
{
    static const FieldTable table =
        FieldTable::Of<PlotDetail>("PlotDetail")
            .Add("modelName", &PlotDetail::modelName, "The model on the stage")
            .Add("modelAnim", &PlotDetail::modelAnim, "Its animation")
            .Add("text", &PlotDetail::text, "Typed out")
            .Add("button", &PlotDetail::button, "Shown with the step")
            .Add("show", &PlotDetail::show, "Shown with the step")
            .Add("task", &PlotDetail::task, "Only the button leads on, in the first run")
            .Add("delayTime", &PlotDetail::delayTime, "Seconds before the step is shown");
    return table;
}

const FieldTable& PlotItemHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<PlotItemHelper>("PlotItemHelper")
            .Base<NodeHelper>()
            .Add("details", &PlotItemHelper::details, "The steps")
            .Add("next", &PlotItemHelper::next, "Shown when a tap leads on")
            .Add("jump", &PlotItemHelper::jump, "The button that skips the page")
            .Add("showModel", &PlotItemHelper::showModel, "The stage for models")
            .Add("animText", &PlotItemHelper::animText, "Types the texts")
            .Add("allowJump", &PlotItemHelper::allowJump, "The page may be skipped");
    return table;
}

void PlotItemHelper::Init()
{
    NodeHelper::Init();
    if (animText)
        animText->Set(life.Guard([this] {
            // While task holds, Next ignores taps, so the mark stays away.
            if (!WaitsForButton())
                SetActive(next, true);
        }));
}

void PlotItemHelper::BindBool(bool value)
{
    if (std::exchange(last, value) == value || !value)
        return;
    // shown may still be the last step of the run before; clearing it makes Advance begin at step
    // 0.
    HideStep();
    Object().SetActive(true);
    SetActive(jump, allowJump);
    Advance();
}

void PlotItemHelper::Next()
{
    if (!shown || HasCalls("ShowDetail") || WaitsForButton())
        return;
    // The first tap completes the text, and the second leads on.
    if (animText && animText->IsTyping())
        animText->Over();
    else
        Advance();
}

void PlotItemHelper::Advance()
{
    const size_t step = shown ? *shown + 1 : 0;
    if (step >= details.size())
    {
        Object().SetActive(false);
        // The plot moves on before this page reports End, so after the last page the plot's own
        // End is emitted first.
        if (notice)
            notice->Next();
        return Emit(UIEvent::End);
    }
    HideStep();
    shown = step;
    // Next and HideStep look for the waiting call by this name: the one ignores taps meanwhile,
    // the other cancels it.
    if (details[step].delayTime > 0)
        CallLater("ShowDetail", details[step].delayTime, [this, step] { ShowDetail(details[step]); });
    else
        ShowDetail(details[step]);
}

void PlotItemHelper::HideStep()
{
    CancelCalls("ShowDetail");
    if (shown)
        HideDetail(details[*shown]);
    shown.reset();
}

void PlotItemHelper::ShowDetail(const PlotDetail& step)
{
    SetActive(step.button, true);
    if (step.button)
        step.button->Set(this);
    SetActive(step.show, true);
    if (!step.modelName.empty() && showModel)
    {
        showModel->Show();
        showModel->SetModel(step.modelName, step.modelAnim);
    }
    if (!step.text.empty() && animText)
        animText->SetValue(step.text);
    SetActive(next, false);
}

void PlotItemHelper::HideDetail(const PlotDetail& step)
{
    SetActive(step.show, false);
    if (showModel)
        showModel->Hide();
}

void PlotItemHelper::Click()
{
    if (!shown)
        return;
    SetActive(details[*shown].button, false);
    // Next would return while task is set. It stays cleared, so a later run of the page lets taps
    // pass this step.
    details[*shown].task = false;
    Next();
}

void PlotItemHelper::Jump()
{
    if (allowJump && notice)
        notice->Jump();
}

// Tells the plot nothing and reports no End; PlotHelper calls it and moves on by itself.
void PlotItemHelper::Leave()
{
    HideStep();
    Object().SetActive(false);
}

}
