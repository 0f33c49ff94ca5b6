/*
 * Refits the canvas when the size or orientation of the screen changes. Refresh sets the canvas's
 * match from the screen's shape, writes scale, sizes, centres and margins to SystemInput, and then
 * refreshes the components in sizeList, which can thus read the new values. SystemInput is shared,
 * while fittedSize belongs to this canvas.
 */
#include "framework/ui/sizes/CanvasSize.h"

#include "engine/view/ui/layout/Canvas.h"
#include "framework/core/messages/SystemInput.h"
#include "framework/shell/device/AndroidScreen.h"

namespace Qel {

const FieldTable& CanvasSize::Fields()
{
    static const FieldTable table =
        FieldTable::Of<CanvasSize>("CanvasSize")
            .Add("value", &CanvasSize::value,
                 "How much wider than the canvas's resolution a screen is that matches by max")
            .Add("min", &CanvasSize::min, "Match of narrower screens: 0 keeps the width, 1 the height")
            .Add("max", &CanvasSize::max, "Match of wider screens")
            .Add("sizeList", &CanvasSize::sizeList, "What is fitted to each new shape")
            .Add("full", &CanvasSize::full, "Left, bottom, right, top: margins of the usable screen");
    return table;
}

void CanvasSize::OnUpdate()
{
    const SystemInput& input = SystemInput::Get();
    const Vec2f size = {float(Screen::Size().x), float(Screen::Size().y)};
    // The empty fittedSize makes the first update refresh. Refresh stores both size and
    // orientation, so an unchanged screen does not start it again.
    if (!fittedSize || !Identical(size, *fittedSize) || input.screenOrientation != Screen::GetOrientation())
        Refresh();
}

float CanvasSize::GetMatch(float ratio, float reference) const
{
    const float wider = ratio - reference;
    if (wider <= 0)
        return min;
    // With a reference of 1.5, value 0.5, min 0 and max 1, a ratio of 1.75 is half of value wider
    // and gives 0.5. With value 0 a wider screen takes max at once, before the division.
    return wider >= value ? max : Lerp(min, max, wider / value);
}

// The phone's status bar has room only above an upright picture.
void CanvasSize::TurnTo(Screen::Orientation orientation) const
{
    SystemInput& input = SystemInput::Get();
    if (orientation == input.screenOrientation)
        return;
    input.screenOrientation = orientation;
    // Other is stored as well but leaves the status bar as it was.
    if (orientation == Screen::Orientation::Portrait)
        AndroidScreen::ShowStatusBar();
    else if (orientation != Screen::Orientation::Other)
        AndroidScreen::HideStatusBar();
}

void CanvasSize::Refresh()
{
    ::Canvas& canvas = scaler.Get(*this);
    const Vec2f reference = canvas.Resolution();
    const Vec2f size = {float(Screen::Size().x), float(Screen::Size().y)};
    fittedSize = size;
    // A zero height would break the ratios, so the canvas keeps its match until all sizes are
    // positive.
    if (reference.x > 0 && reference.y > 0 && size.x > 0 && size.y > 0)
        canvas.SetMatch(GetMatch(size.x / size.y, reference.x / reference.y));

    SystemInput& input = SystemInput::Get();
    TurnTo(Screen::GetOrientation());
    // The scale depends on the match, so this comes after SetMatch; the canvas size and the
    // margins in Set need the scale, so they come after this.
    input.scale = ::Canvas::ScaleFor(reference, size, canvas.Match());
    input.screenSize = size;
    input.screenCenter = size * 0.5f;
    input.canvasSize = size / input.scale;
    input.canvasCenter = input.canvasSize * 0.5f;
    // The margins are the same, but their pixels must be worked out again for the new scale and
    // size.
    Set(full);
    for (const Ref<NodeSize>& node : sizeList)
        if (node)
            node->Refresh({reference, size, input.scale});
}

void CanvasSize::Set(Vec4f margins)
{
    full = margins;
    SystemInput& input = SystemInput::Get();
    // At a scale of 2 and a screen 1000 pixels wide, left and right margins of 40 make the usable
    // part run from 80 to 920.
    input.screenMin = Vec2f{full.x, full.y} * input.scale;
    input.screenMax = input.screenSize - Vec2f{full.z, full.w} * input.scale;
}

}
