/*
 * Switches a standing effect on and off. Show and Hide do the work, and the open and close calls
 * end in them. The sound is started but not stopped here.
 */
#include "game/skills/effects/DefaultEffect.h"

#include "framework/ui/motion/AnimationManagerHelper.h"
#include "game/objects/bases/BasePart.h"

namespace Qel {

const FieldTable& DefaultEffect::Fields()
{
    static const FieldTable table =
        FieldTable::Of<DefaultEffect>("DefaultEffect")
            .Add("particle", &DefaultEffect::particle, "Plays while it shows; its object is active only then")
            .Add("manager", &DefaultEffect::manager, "Runs forward when it shows, backward when it hides")
            .Add("obj", &DefaultEffect::obj, "Is active while it shows")
            .Add("audio", &DefaultEffect::audio, "Plays when it shows")
            .Add("part", &DefaultEffect::part, "Is initialised when it shows");
    return table;
}

void DefaultEffect::Show()
{
    // Comes before Play because the last Hide left the particle object inactive.
    Activate(ObjectOf(particle.Get()), true);
    Play(particle);
    if (manager)
        manager->Forward();
    Activate(obj.Get(), true);
    Play(audio);
    // Init runs again at each Show, even if no Hide came in between.
    if (part)
        part->Init();
}

void DefaultEffect::Hide()
{
    Stop(particle);
    Activate(ObjectOf(particle.Get()), false);
    if (manager)
        manager->Backward();
    Activate(obj.Get(), false);
}

}
