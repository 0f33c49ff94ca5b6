#pragma once

#include "game/skills/effects/EffectComponent.h"

namespace Qel {

// What bullets and missiles share: a muzzle flash, a body that flies, and an explosion. The explosion is
// detached from the effect, so it plays on after Clear gave that back to the pool.
class ProjectileEffect : public EffectComponent, public PowerLaunchEffect
{
public:
    static const FieldTable& Fields();

    Ref<ParticlePlayer> explosionParticle;
    Ref<ParticlePlayer> muzzleParticle;
    Ref<AudioSource> explosionAudio;
    Ref<AudioSource> muzzleAudio;

    void Ready(Vec3f position, Quat rotation) override;
    void Size(float size) override;
    void Launch(Vec3f position, Quat rotation) override;
    void Move(Vec3f position) override;
    void Move(Vec3f position, Quat rotation) override;
    void Hit(const RayHitData& hit) override;
    void Clear() override;

    void OnCreate() override;
    void OnStart() override;
    void OnDestroy() override;

protected:
    virtual SceneObject* Body() const = 0;
    virtual void ShowBody(bool shown) { Activate(Body(), shown); }
    // The part stays with this effect for all its uses, and ends with it.
    void Detach(SceneObject* part);

    Vec3f bodyScale = {1, 1, 1}; // as the template has it

private:
    std::vector<Ref<SceneObject>> detached;
};

}
