/*
 * Starts particles, a forward animation and a sound on opening; closing stops the particles, runs
 * the animation backward and leaves the sound alone.
 */
#include "game/skills/effects/BuffEffect.h"

#include "framework/ui/motion/AnimationManagerHelper.h"

namespace Qel {

const FieldTable& BuffEffect::Fields()
{
    static const FieldTable table = FieldTable::Of<BuffEffect>("BuffEffect")
                                        .Add("particle", &BuffEffect::particle, "Plays while it is open")
                                        .Add("manager", &BuffEffect::manager, "Runs forward when it opens")
                                        .Add("audio", &BuffEffect::audio, "Plays when it opens");
    return table;
}

void BuffEffect::Open()
{
    Play(particle);
    if (manager)
        manager->Forward();
    Play(audio);
}

void BuffEffect::Close()
{
    Stop(particle);
    if (manager)
        manager->Backward();
    // Follows at once: nothing here waits for the backward run to end.
    ReturnToPool();
}

}
