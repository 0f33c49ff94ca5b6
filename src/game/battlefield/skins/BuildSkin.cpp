/*
 * Drives how a building looks: its place, selection ring, side material, flag, tweens, sound and
 * effects. Init ties it to an element, which from then on answers for position and rotation;
 * before that the scene object does. A choice of side runs from Set through SetOrigion, which
 * remembers the material, to RefreshMaterial, which paints the renderers unless keepColor is on.
 * Ring, tweens and sound are optional and are skipped when content leaves them out.
 */
#include "game/battlefield/skins/BuildSkin.h"

#include "engine/view/audio/AudioSource.h"
#include "engine/view/renderers/MeshRenderer.h"
#include "engine/view/renderers/SpriteRenderer.h"
#include "framework/attributes/definitions/Buff.h"
#include "framework/core/geometry/ModelTools.h"
#include "framework/ui/motion/AnimationManagerHelper.h"
#include "game/battlefield/elements/BuildElement.h"
#include "game/rules/things/Build.h"

const FieldTable& BuildSkin::Fields()
{
    using S = BuildSkin;
    static const FieldTable table =
        FieldTable::Of<S>("BuildSkin")
            .Base<SideLooks>()
            .Add("key", &S::key, "Added to the names of its buff and level-up effects, unless it is empty")
            .Add("hits", &S::hits, "Where shots strike: the one nearest to the caster")
            .Add("obj", &S::obj, "The root of the model")
            .Add("renderers", &S::renderers, "What takes the material of its side")
            .Add("flag", &S::flag, "What takes the colour of its owner")
            .Add("selectRenderer", &S::selectRenderer, "The selection ring")
            .Add("center", &S::center, "Where shots strike when there are no hits")
            .Add("anim", &S::anim, "Tweens with the parts \"Select\" and \"Hit\"")
            .Add("attach", &S::attach, "A second material, over that of its side")
            .Add("audio", &S::audio, "Played when it is hit")
            .Add("height", &S::height, "Of the model")
            .Add("radius", &S::radius, "Of the model")
            .Add("alpha", &S::alpha, "Of the see-through model")
            .Add("size", &S::size, "Its footprint, in cells");
    return table;
}

void BuildSkin::Init(Velkarn::Elements::BuildElement& element)
{
    buildElement = &element;
    // Left on from before, keepColor would stop RefreshMaterial from painting the side of the new
    // element.
    keepColor = false;
}

Quat BuildSkin::GetRotation() const
{
    return buildElement ? buildElement->GetRotation() : SkinComponent::GetRotation();
}

Vec3f BuildSkin::GetPosition() const
{
    return buildElement ? buildElement->GetPosition() : SkinComponent::GetPosition();
}

SceneObject* BuildSkin::GetHit(const Qel::Cast* cast) const
{
    // Must come before the search: the minimum of an empty list is undefined, and a cast's
    // position is read only while it exists.
    if (!cast || !cast->IsExist() || hits.empty())
        return center.Get();
    const Vec3f from = cast->GetPosition();
    // With the caster at x = 0 and hits at x = 5 and x = 3, the distances are 5 and 3, so the
    // second is returned. On a tie the earlier entry wins.
    return std::ranges::min(hits, {}, [from](const auto& hit) { return Distance(from, hit->Position()); })
        .Get();
}

void BuildSkin::Select()
{
    if (selectRenderer)
        selectRenderer->Object().SetActive(true);
    Change();
}

void BuildSkin::Cancel()
{
    if (selectRenderer)
        selectRenderer->Object().SetActive(false);
}

// Replays the selection tween alone; Select adds the ring to it.
void BuildSkin::Change() const
{
    if (anim)
        anim->Play("Select");
}

void BuildSkin::Hit() const
{
    if (anim)
        anim->Play("Hit");
    if (audio)
        audio->Play();
}

void BuildSkin::LevelUp() const
{
    // Without a key one effect serves all buildings, as for buffs.
    PlayOnce(key.empty() ? "Other/LevelUp" : "Other/LevelUp-" + key, GetPosition(), GetRotation());
}

void BuildSkin::AddEffect(const Qel::Buff& buff)
{
    // A buff effect "Fire" on a building with the key "Base" loads "Buff/Fire/Base", and without a
    // key "Buff/Fire".
    if (!buff.effect.empty())
        effects.Add(buff, "Buff/" + buff.effect + (key.empty() ? "" : "/" + key), Object());
}

void BuildSkin::Set(Identity, Group group, Relation relation)
{
    if (selectRenderer)
        selectRenderer->color = GetColor(relation);
    // A group outranks the relation for the model, while the ring above goes by the relation
    // alone.
    SetOrigion(group == Group::None ? GetMaterial(relation) : GetMaterial(group));
    const bool hasRecord = buildElement && buildElement->Data();
    // Without a record the number is 0, which matches no entry of the flag's players, since those
    // count from 1.
    flag.Show(hasRecord ? buildElement->Data()->MapProp.Identity : 0, GetMaterial(relation));
}

void BuildSkin::SetOrigion(Material* material)
{
    origion = material;
    RefreshMaterial();
}

// The side's material stays first and attach second. Being separate from SetOrigion, it can also
// bring the side back after SetMaterial has painted something else.
void BuildSkin::RefreshMaterial() const
{
    if (!keepColor)
        SetMaterial(attach ? std::vector{origion.Get(), attach.Get()} : std::vector{origion.Get()});
}

void BuildSkin::SetAlpha(float value) const
{
    SetAlphas(renderers, value, BlendMode::Fade);
}

// Replaces the whole list by what is found under obj, or under the skin's own object if obj is not
// set.
void BuildSkin::GetRenderer()
{
    const auto found = Qel::ModelTools::GetRenderers(obj ? *obj : Object());
    renderers.assign(found.begin(), found.end());
}
