#pragma once

#include "engine/tree/SceneObject.h"
#include "engine/tree/entities/OwnedEntity.h"
#include "engine/view/audio/AudioSource.h"
#include "engine/view/effects/ParticlePlayer.h"
#include "framework/core/interfaces/Effects.h"

namespace Qel {

// The base of the effects in the folder "Effects". They only show: they hold no game state and report
// nothing. A template may leave out any of their parts.
class EffectComponent : public Component, public virtual Effect
{
public:
    // None, unless the effect can be moved by entity systems.
    Entity GetEntity() const override { return entity; }

protected:
    template <class Player>
    static void Play(const Ref<Player>& player)
    {
        if (player)
            player->Play();
    }
    static void Stop(const Ref<ParticlePlayer>& particle);
    static SceneObject* ObjectOf(const Component* part) { return part ? &part->Object() : nullptr; }
    static void Activate(SceneObject* object, bool on);
    // Activates the player's object first.
    static void PlayAt(const Ref<ParticlePlayer>& particle, Vec3f position, Quat rotation);

    void ReturnToPool();

    OwnedEntity entity;
};

}
