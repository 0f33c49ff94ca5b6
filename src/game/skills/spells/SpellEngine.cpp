/*
 * Keeps the effects a cast has taken in one list, through which they are moved, shown and released
 * together.
 */
#include "game/skills/spells/SpellEngine.h"

#include "framework/core/interfaces/Effects.h"

namespace Qel {

CastEffect& SpellEngine::TakeEffect(SceneObject* parent)
{
    // The entry is added even without an effect, hence the checks in the loops below. The
    // reference holds only until the next call, which may reallocate the list.
    return effects.emplace_back(GetEffect(parent));
}

void SpellEngine::MoveEffects(Vec3f position) const
{
    for (const CastEffect& effect : effects)
        if (SceneObject* object = effect.Get())
            object->SetPosition(position);
}

void SpellEngine::ShowEffects() const
{
    for (const CastEffect& effect : effects)
        if (auto* shown = effect.Find<BaseEffect>())
            shown->Show();
}

void SpellEngine::Cast()
{
    ShowEffects();
    HitTargets();
}

void SpellEngine::OnDestroyEffect()
{
    for (CastEffect& effect : effects)
        effect.Release();
    effects.clear();
}

}
