/*
 * Shows a progress on up to four widgets: an image, a slider, a text of sizes or percent, and a
 * plain number. BindFloat either shows the bound value directly or, with "anim", starts a timed
 * run that OnUpdate advances; both ways end in RefreshData, which turns the value into one share
 * for all the widgets. ProgressTextHelper keeps the total size from its own binding and writes its
 * text when a share reaches it.
 */
#include "framework/ui/time/ProgressHelper.h"

#include "engine/base/maths/Rounding.h"
#include "engine/view/ui/controls/Slider.h"
#include "engine/view/ui/graphics/Image.h"
#include "engine/view/ui/graphics/Label.h"
#include "framework/ui/texts/TextHelper.h"

#include <cmath>

namespace {

std::string WholePercent(float share)
{
    // Rounded because a float may lie just below its percentage: 0.29f times 100 is slightly less
    // than 29, and cutting alone would give 28.
    return std::to_string(TruncToInt32(RoundEven(double(share) * 100)));
}

}

const FieldTable& ProgressTextHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ProgressTextHelper>("ProgressTextHelper")
            .Base<Qel::NodeHelper>()
            .Add("size", &ProgressTextHelper::size, "Show sizes in place of a percentage");
    return table;
}

std::string ProgressTextHelper::GetSizeString(float bytes)
{
    // Cut, not rounded, to two decimals, so a size is not overstated: 1600000 bytes give 1.52MB.
    return Format("{0}MB", float(std::trunc(double(bytes) / 1024 / 1024 * 100) / 100));
}

void ProgressTextHelper::BindInt(int32_t value)
{
    // The same total comes with every refresh, and must not take back what is done.
    if (std::exchange(totalSize, value) == value)
        return;
    label.Get(*this).SetText(Format("{0} / {1}", GetSizeString(0), GetSizeString(float(totalSize))));
}

void ProgressTextHelper::SetProgress(float share)
{
    const float total = float(totalSize);
    label.Get(*this).SetText(
        size ? Format("{0} / {1} {2}", GetSizeString(total * share), GetSizeString(total), totalSize)
             : WholePercent(share) + "%");
}

std::span<const EnumName> NamesOf(ProgressHelper::ProgressValueType)
{
    static constexpr EnumName names[] = {{0, "Hundred"}, {1, "One"}};
    return names;
}

const FieldTable& ProgressHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ProgressHelper>("ProgressHelper")
            .Base<Qel::NodeHelper>()
            .Add("Bar", &ProgressHelper::bar, "The image that is filled")
            .Add("Slider", &ProgressHelper::slider, "The slider that is moved")
            .Add("ProgressText", &ProgressHelper::progressText, "Shows sizes or a percentage")
            .Add("Text", &ProgressHelper::text, "Shows the percentage as a number")
            .Add("anim", &ProgressHelper::anim, "The value is an end time; needs the type One")
            .Add("easeType", &ProgressHelper::easeType, "The curve of a timed fill")
            .Add("type", &ProgressHelper::type, "The value of a full bar");
    return table;
}

void ProgressHelper::BindFloat(float bound)
{
    // Not a number and infinity are dropped before they are stored, so they reach no widget. An
    // end time of 0 or less starts no run.
    if (bound == value || !std::isfinite(bound) || (anim && bound <= 0))
        return;
    value = bound;
    if (anim)
        run.Start(double(bound));
    // A timed fill starts from empty at once, without waiting for the next OnUpdate.
    RefreshData(anim ? 0 : bound);
}

void ProgressHelper::OnUpdate()
{
    if (!run.IsRunning())
        return;
    // The full bar is shown one step before End goes out, and as the run is over by then, End
    // comes once per run.
    if (const std::optional<float> share = run.Step(easeType))
        RefreshData(*share);
    else
        Emit(Qel::UIEvent::End);
}

void ProgressHelper::RefreshData(float shown)
{
    // Rounds to whole percents, so that bar and texts agree: 0.256 of type One and 25.6 of type
    // Hundred both give 0.26. A timed run yields shares up to 1, which type Hundred would take for
    // at most one percent.
    const float share = float(RoundEven(double(shown) * (type == ProgressValueType::One ? 100 : 1)) / 100);
    if (slider)
        slider->SetValue(share);
    if (bar)
        bar->SetFill(share);
    if (progressText)
        progressText->SetProgress(share);
    if (text)
        text->SetValue(WholePercent(share));
}
