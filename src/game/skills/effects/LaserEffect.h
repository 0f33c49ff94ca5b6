#pragma once

#include "engine/view/renderers/LineRenderer.h"
#include "game/skills/effects/EffectComponent.h"

namespace Qel {

// A beam with a flash at each end. Hiding it gives it back to the pool.
class LaserEffect final : public EffectComponent, public BaseEffect
{
public:
    static const FieldTable& Fields();

    Ref<ParticlePlayer> explosionParticle;
    Ref<LineRenderer> projectile;
    Ref<ParticlePlayer> muzzleParticle;
    Ref<AudioSource> audio;

    void Show() override { Object().SetActive(true); }
    void Fire(const SceneObject& start, Vec3f end);
    void Hide() override;
};

}
