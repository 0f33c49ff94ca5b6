#pragma once

#include "game/skills/effects/EffectComponent.h"

namespace Qel {

// Weather and the like. When it is closed it stays in place, and its sound plays on.
class EnvironmentEffect final : public EffectComponent, public SwitchEffect
{
public:
    static const FieldTable& Fields();

    Ref<ParticlePlayer> particle;
    Ref<AudioSource> audio;

    void Open() override;
    void Open(SceneObject* /*origin*/) override { Open(); }
    void Close() override { Stop(particle); }
};

}
