#pragma once

#include "game/skills/effects/EffectComponent.h"

namespace Qel {

// Shows once and goes back to the pool by itself.
class WarpEffect final : public EffectComponent, public BaseEffect
{
public:
    static const FieldTable& Fields();

    Ref<ParticlePlayer> particle;
    Ref<AudioSource> audio;
    int32_t showTime = 1;

    void Show() override;
    void Show(SceneObject* /*origin*/) { Show(); }
    void Hide() override { ReturnToPool(); }
};

}
