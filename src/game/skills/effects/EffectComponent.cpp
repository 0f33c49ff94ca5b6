/*
 * Gives the effects shared helpers that skip missing players and objects, so that each effect need
 * not check its own.
 */
#include "game/skills/effects/EffectComponent.h"

#include "framework/shell/pool/ObjectService.h"

namespace Qel {

void EffectComponent::Stop(const Ref<ParticlePlayer>& particle)
{
    if (particle)
        particle->Stop();
}

void EffectComponent::Activate(SceneObject* object, bool on)
{
    if (object)
        object->SetActive(on);
}

void EffectComponent::PlayAt(const Ref<ParticlePlayer>& particle, Vec3f position, Quat rotation)
{
    if (!particle)
        return;
    // Placed before it is activated, so it does not first appear where it last played.
    particle->Object().SetPlace(position, rotation);
    particle->Object().SetActive(true);
    particle->Play();
}

void EffectComponent::ReturnToPool()
{
    ObjectService::single()->DestroyObj(&Object());
}

}
