#pragma once

#include "game/skills/effects/EffectComponent.h"

namespace Qel {

class AnimationManagerHelper;
class BasePart;

// A standing effect. It stays in place when it is hidden; Clear gives it back to the pool.
class DefaultEffect final : public EffectComponent, public BaseEffect, public SprayEffect
{
public:
    static const FieldTable& Fields();

    Ref<ParticlePlayer> particle;
    Ref<AnimationManagerHelper> manager;
    Ref<SceneObject> obj;
    Ref<AudioSource> audio;
    Ref<BasePart> part;

    void Show() override;
    void Hide() override;
    void Open() override { Show(); }
    void Open(SceneObject* /*origin*/) override { Show(); }
    void Close() override { Hide(); }
    void Move(Vec3f position) override { Object().SetPosition(position); }
    void Move(Vec3f position, Quat rotation) override { Object().SetPlace(position, rotation); }
    void Clear() { ReturnToPool(); }

    void OnCreate() override { entity = OwnedEntity::Create(); }
};

}
