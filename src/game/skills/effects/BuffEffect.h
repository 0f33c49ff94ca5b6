#pragma once

#include "game/skills/effects/EffectComponent.h"

namespace Qel {

class AnimationManagerHelper;

// Shows while a buff lasts. Closing it gives it back to the pool.
class BuffEffect final : public EffectComponent, public SwitchEffect
{
public:
    static const FieldTable& Fields();

    Ref<ParticlePlayer> particle;
    Ref<AnimationManagerHelper> manager;
    Ref<AudioSource> audio;

    void Open() override;
    void Open(SceneObject* /*origin*/) override { Open(); }
    void Close() override;
};

}
