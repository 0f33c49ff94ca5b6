/*
 * Gives every skin its defaults, which act on the scene object it stands on, and the shared
 * helpers that derived skins use to play effects and to change lists of renderers. OwnerFlag, at
 * the end, picks the cloth of a building's flag by trying ever more general choices.
 */
#include "game/battlefield/skins/SkinComponent.h"

#include "engine/base/Clock.h"
#include "engine/tree/SceneObject.h"
#include "engine/view/renderers/MeshRenderer.h"
#include "framework/core/geometry/ModelTools.h"
#include "framework/core/interfaces/Effects.h"
#include "framework/shell/pool/ObjectService.h"
#include "game/rules/battle/Global.h"

void SkinComponent::SetRotation(Quat rotation)
{
    Object().SetRotation(rotation);
}

void SkinComponent::SetPosition(Vec3f)
{
    NotImplemented("SetPosition");
}

Quat SkinComponent::GetRotation() const
{
    return Object().Rotation();
}

Vec3f SkinComponent::GetPosition() const
{
    return Object().Position();
}

void SkinComponent::Show()
{
    Object().SetActive(true);
}

void SkinComponent::Hide()
{
    Object().SetActive(false);
}

// The object's z axis is its front; a skin with a turning head overrides this.
Vec3f SkinComponent::GetForward() const
{
    return Object().Rotation() * Vec3f{0, 0, 1};
}

float SkinComponent::GetDoingTime() const
{
    // With doingEndTime at 12.5 and the clock at 10 this gives 2.5; at 13 it gives 0 rather than
    // -0.5, and IsDoing turns false.
    return std::max(0.0f, doingEndTime - float(Clock::GameTime()));
}

void SkinComponent::NotImplemented(std::string_view operation)
{
    throw std::logic_error("this skin does not support " + std::string(operation));
}

void SkinComponent::PlayOnce(std::string_view effect, Vec3f position, Quat rotation)
{
    SceneObject* made = Qel::ObjectService::single()->MakeEffect(effect, position, rotation);
    // Without an object, or without a BaseEffect found on it, nothing is shown and the caller is
    // not told.
    if (auto* shown = made ? made->Find<Qel::BaseEffect>() : nullptr)
        shown->Show();
}

void SkinComponent::Face(SceneObject& object, Vec3f position)
{
    // Some directions may yield no rotation; the object then keeps the one it has.
    if (const auto rotation = TryLookRotation(position - object.Position()))
        object.SetRotation(*rotation);
}

void SkinComponent::SetMaterials(const Renderers& renderers, const std::vector<Material*>& materials)
{
    for (const auto& renderer : renderers)
        renderer->SetMaterials(materials);
}

void SkinComponent::SetFloats(const Renderers& renderers, std::string_view field, float value)
{
    for (const auto& renderer : renderers)
        if (Material* material = renderer->OwnMaterial())
            material->SetFloat(field, value);
}

void SkinComponent::SetShadows(const Renderers& renderers, bool on)
{
    for (const auto& renderer : renderers)
        renderer->castsShadow = on;
}

void SkinComponent::SetAlphas(const Renderers& renderers, float alpha, BlendMode blending)
{
    // An alpha of 0.5 turns the shadows off and 1 turns them on, even if they had been switched
    // off separately before.
    SetShadows(renderers, alpha >= 1);
    for (const auto& renderer : renderers)
        if (Material* material = renderer->OwnMaterial())
        {
            Qel::ModelTools::ChangeAlpha(*material, alpha);
            // Opaque at full alpha whatever blending was asked for, so a call with 1 also ends an
            // earlier fade.
            Qel::ModelTools::ChangeRenderMode(*material, alpha >= 1 ? BlendMode::Opaque : blending);
        }
}

const FieldTable& OwnerFlag::Fields()
{
    static const FieldTable table =
        FieldTable::Of<OwnerFlag>("OwnerFlag")
            .Add("renderer", &OwnerFlag::renderer, "The cloth")
            .Add("players", &OwnerFlag::players, "Its material for each player, in the order of their seats")
            .Add("sides", &OwnerFlag::sides, "Its material for each side: red, green, blue");
    return table;
}

void OwnerFlag::Show(int32_t identity, Material* otherwise) const
{
    // Numbers count from 1, so 2 reads the second entry. Zero, negative numbers and those past the
    // end give null, as does an empty entry, and the next choice is tried.
    const auto numbered = [](const std::vector<Ref<Material>>& materials, int32_t number) {
        return number >= 1 && size_t(number) <= materials.size() ? materials[size_t(number) - 1].Get()
                                                                 : nullptr;
    };
    Material* material = numbered(players, identity);
    // Reached when the number fits no player: with two players listed, 2 takes the second cloth,
    // while 4 is turned into a side first. The list of sides must follow the numbers of Identity,
    // from 1.
    if (!material)
        material = numbered(sides, int32_t(Global::GetIdentity(identity)));
    if (!material)
        material = otherwise;
    // If every choice came out null, the flag keeps the material it has.
    if (renderer && material)
        renderer->SetMaterial(material);
}
