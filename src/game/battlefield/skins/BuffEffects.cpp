/*
 * Keeps one pooled effect for each buff, with the buff's address as the key, so a buff must stay
 * alive until Remove or Clear has dropped its entry.
 */
#include "game/battlefield/skins/BuffEffects.h"

#include "engine/tree/SceneObject.h"
#include "framework/core/interfaces/Effects.h"
#include "framework/shell/pool/ObjectService.h"
#include "game/objects/services/PooledComponent.h"

SceneObject* BuffEffects::Add(const Qel::Buff& buff, std::string_view name, SceneObject& model)
{
    if (std::ranges::any_of(shown, [&buff](const auto& entry) { return entry.first == &buff; }))
        return nullptr;
    SceneObject* made = Qel::ObjectService::single()->MakeEffect(name, &model);
    auto* effect = Qel::PooledComponent<Qel::SwitchEffect>(made);
    if (!effect)
        return nullptr;
    // Recorded only once the effect is known to exist, so a failed Add can be tried again.
    shown.emplace_back(&buff, effect);
    effect->Open();
    return made;
}

void BuffEffects::Remove(const Qel::Buff& buff)
{
    const auto found =
        std::ranges::find_if(shown, [&buff](const auto& entry) { return entry.first == &buff; });
    if (found == shown.end())
        return;
    const Ref<Qel::SwitchEffect> effect = found->second;
    // The entry goes before Close runs, and the copy keeps hold of the effect after it.
    shown.erase(found);
    if (effect)
        effect->Close();
}

void BuffEffects::Reopen() const
{
    for (const auto& [buff, effect] : shown)
        if (effect)
            effect->Open();
}

void BuffEffects::Clear()
{
    while (!shown.empty())
        Remove(*shown.back().first);
}
