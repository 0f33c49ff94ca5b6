/*
 * Plays particles and sound together, then schedules its own return to the pool through Hide, so
 * whoever shows it need not hide it.
 */
#include "game/skills/effects/WarpEffect.h"

namespace Qel {

const FieldTable& WarpEffect::Fields()
{
    static const FieldTable table =
        FieldTable::Of<WarpEffect>("WarpEffect")
            .Add("particle", &WarpEffect::particle, "Plays when it shows")
            .Add("audio", &WarpEffect::audio, "Plays when it shows")
            .Add("showTime", &WarpEffect::showTime, "Seconds after which it goes");
    return table;
}

void WarpEffect::Show()
{
    Play(particle);
    Play(audio);
    CallLater("Hide", float(showTime), [this] { Hide(); });
}

}
