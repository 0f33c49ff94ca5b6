/*
 * Shows the marker of a dragged skill in two looks, for a valid target and for any other place. A
 * drag starts with Ready, which hides the parts; each move calls Select, which colours, places and
 * shows them; Cancel ends it. The ring may be absent, but the other parts have to be set.
 */
#include "game/battlefield/aiming/DragSelect.h"

#include "engine/tree/SceneObject.h"
#include "engine/view/renderers/SpriteRenderer.h"
#include "framework/shell/content/Resource.h"
#include "game/battlefield/markers/Marker.h"
#include "game/rules/tables/Direct.h"

const FieldTable& DragSelect::Fields()
{
    static const FieldTable table =
        FieldTable::Of<DragSelect>("DragSelect")
            .Add("tag", &DragSelect::tag, "The marker's body, tinted by whether the target is valid")
            .Add("tagOffset", &DragSelect::tagOffset, "From the target")
            .Add("effect", &DragSelect::effect, "Active while the target is valid")
            .Add("effectOffset", &DragSelect::effectOffset, "From the target")
            .Add("image", &DragSelect::image, "Has the icon's SpriteRenderer, on it or below it")
            .Add("spriteOffset", &DragSelect::spriteOffset, "From the target")
            .Add("ring", &DragSelect::ring, "Lies on the ground below a valid target")
            .Add("selectColor", &DragSelect::selectColor, "Of the body on a valid target")
            .Add("unSelectColor", &DragSelect::unSelectColor, "Of the body elsewhere")
            .Add("spriteSelectColor", &DragSelect::spriteSelectColor, "Of the icon on a valid target")
            .Add("spriteUnSelectColor", &DragSelect::spriteUnSelectColor, "Of the icon elsewhere");
    return table;
}

Sprite* DragSelect::IconOf(const Qel::MapData::Strategy::Direct& direct)
{
    return Qel::Resource::LoadAsset<Sprite>("Icons/Skill/" + direct.Icon);
}

void DragSelect::Ready()
{
    select = false;
    selectP = noCell;
    // Until the first move they would stand where the last drag ended.
    ShowParts(false);
    Object().SetActive(true);
}

void DragSelect::SetSprite(Sprite* sprite) const
{
    // The icon may consist of several renderers, and all of them get the same sprite.
    for (SpriteRenderer* renderer : image->FindBelow<SpriteRenderer>())
        renderer->sprite = sprite;
}

void DragSelect::Select(bool check, Vec3f p)
{
    // Has to be set before ShowParts, which reads it for the effect and the ring.
    select = check;
    Markers::Tint(*tag, check ? selectColor : unSelectColor);
    for (SpriteRenderer* renderer : image->FindBelow<SpriteRenderer>())
        renderer->color = check ? spriteSelectColor : spriteUnSelectColor;
    tag->SetPosition(p + tagOffset);
    effect->SetPosition(p + effectOffset);
    image->SetPosition(p + spriteOffset);
    // The ring gets no offset of its own, just the point put on the ground.
    if (ring)
        ring->SetPosition(Markers::OnGround(p));
    ShowParts(true);
}

// The body and icon show wherever the marker has been placed; the effect and ring show only on a
// valid target.
void DragSelect::ShowParts(bool placed) const
{
    tag->SetActive(placed);
    image->SetActive(placed);
    effect->SetActive(select);
    if (ring)
        ring->SetActive(select);
}

// Just hides the marker. IsSelect and selectP keep the result of the last move until the next
// Ready, so the caller can still read them.
void DragSelect::Cancel()
{
    Object().SetActive(false);
}
