/*
 * Plays a number as the text of its absolute value while the item is shown, and otherwise gives
 * the text back to the service.
 */
#include "framework/ui/overlays/OverlayText.h"

#include "framework/ui/overlays/OverlayService.h"

#include <cmath>

namespace Qel {

const FieldTable& OverlayText::Fields()
{
    static const FieldTable table = FieldTable::Of<OverlayText>("OverlayText");
    return table;
}

void OverlayText::Play(int32_t value)
{
    // Widened to 64 bits first, since the absolute value of -2147483648 does not fit an int32_t.
    if (item && item->show)
        OnPlay(std::to_string(std::abs(int64_t(value))));
    else
        Close();
}

void OverlayText::Play(std::span<const int32_t> values)
{
    for (const int32_t value : values)
        Play(value);
}

void OverlayText::Close()
{
    OverlayService::single()->ReturnOverlayText(this);
}

}
