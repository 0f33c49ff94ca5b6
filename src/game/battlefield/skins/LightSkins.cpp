/*
 * Supplies the field tables and the few longer methods of the skins for items, nodes and
 * resources. An item takes its place from its element once Init has bound one, and from its own
 * object before that.
 */
#include "game/battlefield/skins/LightSkins.h"

#include "engine/view/renderers/MeshRenderer.h"
#include "game/battlefield/elements/DataElement.h"

const FieldTable& ItemSkin::Fields()
{
    static const FieldTable table =
        FieldTable::Of<ItemSkin>("ItemSkin")
            .Add("key", &ItemSkin::key, "Of the item; it also names the effect of picking it up")
            .Add("renderer", &ItemSkin::renderer, "What takes another material")
            .Add("height", &ItemSkin::height, "Of the model")
            .Add("radius", &ItemSkin::radius, "Of the model");
    return table;
}

void ItemSkin::Init(Velkarn::Elements::ItemElement& element)
{
    itemElement = &element;
}

Quat ItemSkin::GetRotation() const
{
    return itemElement ? itemElement->GetRotation() : SkinComponent::GetRotation();
}

Vec3f ItemSkin::GetPosition() const
{
    return itemElement ? itemElement->GetPosition() : SkinComponent::GetPosition();
}

const FieldTable& NodeSkin::Fields()
{
    static const FieldTable table =
        FieldTable::Of<NodeSkin>("NodeSkin")
            .Add("renderers", &NodeSkin::renderers, "What takes colours and materials");
    return table;
}

// Tints each renderer's own material and passes over a renderer that yields none.
void NodeSkin::SetColor(Color color) const
{
    for (const auto& renderer : renderers)
        if (Material* material = renderer->OwnMaterial())
            material->SetColor(color);
}

void NodeSkin::SetAlpha(float alpha) const
{
    // Blends as Transparent, where a building uses Fade; from 1 upwards the nodes are opaque and
    // cast shadows again.
    SetAlphas(renderers, alpha, BlendMode::Transparent);
}

const FieldTable& ResourceSkin::Fields()
{
    // Empty, since the class declares no fields for content to set.
    static const FieldTable table = FieldTable::Of<ResourceSkin>("ResourceSkin");
    return table;
}
