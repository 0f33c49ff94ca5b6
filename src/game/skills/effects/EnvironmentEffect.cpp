/*
 * Starts particles and sound together on opening; either may be missing, and opening again simply
 * asks both to play once more.
 */
#include "game/skills/effects/EnvironmentEffect.h"

namespace Qel {

const FieldTable& EnvironmentEffect::Fields()
{
    static const FieldTable table =
        FieldTable::Of<EnvironmentEffect>("EnvironmentEffect")
            .Add("particle", &EnvironmentEffect::particle, "Plays while it is open")
            .Add("audio", &EnvironmentEffect::audio, "Plays when it opens");
    return table;
}

void EnvironmentEffect::Open()
{
    Play(particle);
    Play(audio);
}

}
