/*
 * Keeps the materials of drawable components and the list of those that are to be drawn. Each slot
 * holds a shared material and maybe a copy of its own, which takes precedence and is made when
 * OwnMaterial is first called. Enabling, disabling and Switch all go through SetListed, which
 * alone changes the list that All returns.
 */
#include "engine/view/renderers/Renderer.h"

#include "engine/view/scene/SceneView.h"

namespace {

std::vector<Renderer*>& ActiveRenderers()
{
    static std::vector<Renderer*> renderers;
    return renderers;
}

}

void FieldCodec<MaterialSlot>::Read(MaterialSlot& member, const Json& value, FieldContext& context)
{
    // The slot would go on showing the old copy otherwise, since Get prefers it.
    member.own.reset();
    FieldCodec<Ref<Material>>::Read(member.shared, value, context);
}

Json FieldCodec<MaterialSlot>::Write(const MaterialSlot& member, FieldContext& context)
{
    // Only the shared material is written; changes made to an own copy are not saved.
    return FieldCodec<Ref<Material>>::Write(member.shared, context);
}

void FieldCodec<MaterialSlot>::Copy(MaterialSlot& to, const MaterialSlot& from, FieldContext& context)
{
    FieldCodec<Ref<Material>>::Copy(to.shared, from.shared, context);
    // The copy gets its own material too, so that changing one renderer leaves the other as it is.
    to.own = from.own ? std::shared_ptr<Material>(from.own->Copy()) : nullptr;
}

const FieldTable& Renderer::Fields()
{
    static const FieldTable table =
        FieldTable::Of<Renderer>("Renderer")
            .Add("materials", &Renderer::materials, "One for each part of what is shown")
            .Add("castsShadow", &Renderer::castsShadow, "Has a shadow on the ground");
    return table;
}

Material* Renderer::SharedMaterial(size_t slot) const
{
    return slot < materials.size() ? materials[slot].Get() : nullptr;
}

// Later calls return the same copy. The pointer stays good when the slots are resized, but not
// when the slot gets another material.
Material* Renderer::OwnMaterial(size_t slot)
{
    if (slot >= materials.size())
        materials.resize(slot + 1);
    MaterialSlot& one = materials[slot];
    if (!one.own)
        one.own = one.shared ? std::shared_ptr<Material>(one.shared->Copy()) : std::make_shared<Material>();
    return one.own.get();
}

void Renderer::SetMaterial(Material* material, size_t slot)
{
    if (slot >= materials.size())
        materials.resize(slot + 1);
    // Setting the slot's own copy again must change nothing: replacing the slot would release that
    // very material and keep a reference to it.
    if (materials[slot].own.get() != material)
        materials[slot] = {material, nullptr};
}

void Renderer::SetMaterials(const std::vector<Material*>& list)
{
    // What is in the list may be owned by the slots that are replaced.
    std::vector<MaterialSlot> replaced = materials;
    materials.clear();
    for (Material* material : list)
    {
        MaterialSlot slot{material, nullptr};
        for (const MaterialSlot& old : replaced)
            if (old.own && old.own.get() == material)
                slot.own = old.own;
        // A copy that is passed back in stays owned, even in another slot.
        materials.push_back(std::move(slot));
    }
}

void Renderer::AddSeeThrough(SceneView& view, std::span<const LooseVertex> corners, Texture* texture) const
{
    const Material* material = SharedMaterial();
    Material::Surface surface =
        material
            ? material->GetSurface()
            : Material::Surface{.sourceBlend = 5, .targetBlend = 10, .writesDepth = false, .texture = {}};
    if (texture)
        surface.texture = texture;
    // A negative render queue counts as not set and gives 3000, as does a missing material.
    view.AddQuads(corners, surface,
                  material && material->RenderQueue() >= 0 ? material->RenderQueue() : 3000);
}

void Renderer::Switch(bool on)
{
    // Remembered even while the component is inactive; OnEnable lists it later.
    switchedOn = on;
    SetListed(on && IsActive());
}

void Renderer::OnEnable()
{
    SetListed(switchedOn);
}

void Renderer::OnDisable()
{
    SetListed(false);
}

void Renderer::SetListed(bool listed)
{
    if (listed == (place != unlisted))
        return;
    if (listed)
    {
        place = ActiveRenderers().size();
        ActiveRenderers().push_back(this);
        return;
    }
    // The last renderer fills the gap, so removal needs no search: taking A out of A, B, C leaves
    // C, B. The order is therefore not kept. When this is the last one it is moved onto itself, so
    // its place may be reset only at the end.
    ActiveRenderers().back()->place = place;
    ActiveRenderers()[place] = ActiveRenderers().back();
    ActiveRenderers().pop_back();
    place = unlisted;
}

const std::vector<Renderer*>& Renderer::All()
{
    return ActiveRenderers();
}
