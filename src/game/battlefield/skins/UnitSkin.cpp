/*
 * Handles how a squad is shown, coloured and given effects, by passing each request on to its
 * members. Those in objs are shown, turned and refreshed, while colours, materials and the removal
 * of effects go to list, which holds all that were made. Two states decide visibility together:
 * whether the squad's object is active, and whether its members are shown or replaced by the small
 * model. AnimUnitSkin adds animations that start member by member.
 */
#include "game/battlefield/skins/UnitSkin.h"

#include "engine/view/effects/ParticlePlayer.h"
#include "framework/attributes/definitions/Buff.h"
#include "game/battlefield/elements/UnitElement.h"
#include "game/rules/things/Unit.h"

const FieldTable& UnitSkin::Fields()
{
    using S = UnitSkin;
    static const FieldTable table =
        FieldTable::Of<S>("UnitSkin")
            .Base<SideLooks>()
            .Add("key", &S::key, "Of the skin")
            .Add("particle", &S::particle, "Takes the colour of the selection ring")
            .Add("item", &S::item, "What further members are copied from")
            .Add("small", &S::small, "Shown in place of the members from far away")
            .Add("radius", &S::radius, "Of the squad; it also scales the formation")
            .Add("height", &S::height, "Of the squad")
            .Add("hideTime", &S::hideTime, "Seconds from a member's death until it is hidden")
            .Add("number", &S::number, "Of followers")
            .Add("showsRelation", &S::showsRelation,
                 "Members take the material of their relation to the player, as roofs do");
    return table;
}

void UnitSkin::Init(Velkarn::Elements::UnitElement& element)
{
    unitElement = &element;
    // Lets Set and ShowSide paint again for the new element.
    keepColor = false;
}

Quat UnitSkin::GetRotation() const
{
    return unitElement ? unitElement->GetRotation() : SkinComponent::GetRotation();
}

Vec3f UnitSkin::GetPosition() const
{
    return unitElement ? unitElement->GetPosition() : SkinComponent::GetPosition();
}

Vec3f UnitSkin::GetForward() const
{
    // The squad faces where its leader's header points; with no leader, or one without a header,
    // the object's own direction counts.
    const UnitSkinItem* leader = Leader();
    return leader && leader->header ? leader->header->Rotation() * Vec3f{0, 0, 1}
                                    : SkinComponent::GetForward();
}

void UnitSkin::Show()
{
    SkinComponent::Show();
    // Reads the relation from the record anew at each showing, so a change since the last one
    // becomes visible here.
    ShowSide();
    ShowItem();
    Refresh();
}

void UnitSkin::Hide()
{
    SkinComponent::Hide();
    HideItem();
}

void UnitSkin::ShowItem()
{
    // The exchange stores the new state and returns the old one, so repeated calls do not show the
    // members twice. HideItem mirrors this.
    if (!std::exchange(skinItemShow, true))
        Each(objs, &UnitSkinItem::Show);
}

void UnitSkin::HideItem()
{
    if (std::exchange(skinItemShow, false))
        Each(objs, [](UnitSkinItem& member) { member.Hide(); });
}

void UnitSkin::ShowSmall()
{
    if (small)
        small->SetActive(true);
    if (Object().IsActive())
        HideItem();
}

void UnitSkin::ShowNormal()
{
    if (small)
        small->SetActive(false);
    // ShowItem does not look at the object itself, so without this test the members of a hidden
    // squad would be marked as shown.
    if (!Object().IsActive())
        return;
    ShowItem();
    Refresh();
}

void UnitSkin::LookAt(Vec3f position)
{
    Each(objs, [position](UnitSkinItem& member) { member.LookAt(position); });
}

void UnitSkin::PlayAbove(std::string_view effect, float lift) const
{
    // A hidden squad plays nothing. With the squad at y = 1 and a lift of 2, the effect appears at
    // y = 3.
    if (Object().IsActive())
        PlayOnce(effect, GetPosition() + Vec3f{0, lift, 0}, GetRotation());
}

void UnitSkin::AddEffect(const Qel::Buff& buff)
{
    // Buffs are told apart by address, so the same one is not added twice, and it must stay in
    // place for as long as it is listed.
    if (buff.effect.empty() || std::ranges::find(buffs, &buff) != buffs.end())
        return;
    // Recorded before the leader is looked up, so that a buff arriving while there is none is not
    // lost.
    buffs.push_back(&buff);
    if (UnitSkinItem* leader = Leader())
        leader->AddEffect(buff);
}

void UnitSkin::RemoveEffect(const Qel::Buff& buff)
{
    // From all: the one who got it may have died since.
    if (std::erase(buffs, &buff) > 0)
        Each(list, &UnitSkinItem::RemoveEffect, buff);
}

void UnitSkin::Set(Identity identity)
{
    currentIdentity = identity;
    // The identity above is stored even if keepColor stops the painting, so GetCurrentMaterial
    // follows it.
    if (!keepColor)
        SetMaterial(GetMaterial(identity));
}

void UnitSkin::Set(Identity identity, Group group, Relation relation)
{
    // Unlike Set with an identity alone, this leaves even currentIdentity as it was.
    if (keepColor)
        return;
    // For Relation::None the ring keeps its last colour.
    if (relation != Relation::None)
        SetColor(GetColor(relation));
    // The group counts only for a squad without an identity. If both are None, the lookup gives
    // null and the members keep their material.
    if (identity == Identity::None && group != Group::None)
        SetMaterial(GetMaterial(group));
    else
        Set(identity);
}

void UnitSkin::SetColor(Color color) const
{
    if (particle)
        particle->startColor = color;
    Each(list, &UnitSkinItem::SetColor, color);
}

void UnitSkin::SetMaterial(Material* material) const
{
    // Null means that there is no material for this side, and the members keep theirs. The vector
    // selects the overload that reaches all members.
    if (material)
        SetMaterial(std::vector{material});
}

// Set alone would leave all squads of an offline match alike.
void UnitSkin::ShowSide() const
{
    // Set paints by identity and this by relation; whichever is called last is what the members
    // wear.
    if (showsRelation && !keepColor && unitElement && unitElement->Data())
        SetMaterial(GetMaterial(Global::GetRelation(*unitElement->Data())));
}

const FieldTable& AnimUnitSkin::Fields()
{
    static const FieldTable table = FieldTable::Of<AnimUnitSkin>("AnimUnitSkin")
                                        .Base<UnitSkin>()
                                        .Add("animKey", &AnimUnitSkin::animKey, "What Play plays");
    return table;
}

void AnimUnitSkin::PlayAnim(std::string_view anim, int32_t index)
{
    // The cast turns a negative index into a huge one, so this single test rejects both ends.
    if (size_t(index) < objs.size())
        objs[size_t(index)]->Play(anim);
}

void AnimUnitSkin::PlayAnim(std::string_view anim, float time)
{
    animKey = anim;
    animIndex = 0;
    // Ends a run still in progress; otherwise two timers would advance the same animIndex.
    CancelCalls("IntervalPlayAnim");
    // With three members and a time of 0.5 they start at 0, 0.5 and 1 seconds; the call at 1.5
    // finds index 3 and ends the run.
    CallRepeating("IntervalPlayAnim", 0, time, [this] { IntervalPlayAnim(); });
}

void AnimUnitSkin::IntervalPlayAnim()
{
    // The size is read at each call, so the run ends sooner if objs has shrunk meanwhile.
    if (size_t(animIndex) >= objs.size())
        CancelCalls("IntervalPlayAnim");
    else
        PlayAnim(animKey, animIndex++);
}
