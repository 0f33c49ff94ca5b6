/*
 * Moves and animates the visible model of one squad member, and shows its ring, line, materials
 * and buff effects. Join has to begin each use and Leave to end it, because the state of the last
 * squad stays in the fields. SetPosition and ToPosition both add the member's offset and keep the
 * sum in destination, one by a jump, the other by a walk of the agent. OnUpdate then compares the
 * agent with moving, tells the squad of a change, and lets the figure glide to its lane. A missing
 * agent, header, battery, ring or animator just leaves its calls without effect.
 */
#include "game/battlefield/skins/UnitSkinItem.h"

#include "engine/base/Clock.h"
#include "engine/view/motion/Animator.h"
#include "engine/view/renderers/LineRenderer.h"
#include "engine/view/renderers/MeshRenderer.h"
#include "engine/view/renderers/SpriteRenderer.h"
#include "engine/world/navigation/NavAgent.h"
#include "framework/attributes/definitions/Buff.h"
#include "framework/core/geometry/ModelTools.h"
#include "game/battlefield/skins/UnitSkin.h"

const FieldTable& UnitSkinItem::Fields()
{
    using S = UnitSkinItem;
    static const FieldTable table =
        FieldTable::Of<S>("UnitSkinItem")
            .Add("animator", &S::animator, "Plays its states by name")
            .Add("customAnimator", &S::customAnimator, "Plays its clips by name")
            .Add("renderers", &S::renderers, "What takes the material of its side")
            .Add("skinRenderers", &S::skinRenderers, "The same, of skinned meshes")
            .Add("figure", &S::figure, "All that is seen of it")
            .Add("muzzle", &S::muzzle, "Where its shots leave")
            .Add("header", &S::header, "A head that turns; without one the whole member does")
            .Add("battery", &S::battery, "A gun that pitches")
            .Add("renderer", &S::renderer, "The selection ring")
            .Add("line", &S::line, "Drawn from the member to its destination")
            .Add("agent", &S::agent, "Moves it")
            .Add("height", &S::height, "Of the model")
            .Add("radius", &S::radius, "Of the model");
    return table;
}

void UnitSkinItem::Join(UnitSkin& squad)
{
    parent = &squad;
    offset = {};
    moving = false;
    lane = 0;
    // Puts the figure back in the middle at once; with lane alone set to 0 it would glide there
    // from the last squad's lane.
    ChangeLane(0);
    Resume();
    // Also clears hasFallen and drops a pending "Recover", either of which may be left from the
    // last use.
    Play("Idle");
}

void UnitSkinItem::Leave()
{
    Cancel();
    ClearEffect();
    // From here on OnUpdate has nobody to report to.
    parent = nullptr;
}

bool UnitSkinItem::show() const
{
    return Object().IsActive();
}

void UnitSkinItem::SetRotation(Quat rotation)
{
    Object().SetRotation(rotation);
}

void UnitSkinItem::SetPosition(Vec3f position)
{
    // With the destination at the member itself, an old line to a former goal shrinks to nothing.
    destination = position + offset;
    Object().SetPosition(destination);
    if (agent)
        agent->Warp(destination);
}

void UnitSkinItem::Show()
{
    // A fallen member may still have its delayed Hide due, which would make it vanish again after
    // a revival.
    CancelCalls("Hide");
    SkinComponent::Show();
    if (header)
        header->SetLocalRotation({});
}

void UnitSkinItem::Hide()
{
    // If the agent still walks after the next Show, OnUpdate sees this as a new start and reports
    // it.
    moving = false;
    SkinComponent::Hide();
}

void UnitSkinItem::Hide(float seconds)
{
    CallLater("Hide", seconds, [this] { Hide(); });
}

void UnitSkinItem::LookAt(Vec3f position)
{
    // Without a header the target's height is dropped: (3, 5, 2) is faced as (3, 0, 2).
    Face(header ? *header : Object(), header ? position : Vec3f{position.x, 0, position.z});
}

void UnitSkinItem::Look(Quat rotation) const
{
    if (header)
        header->SetRotation(rotation);
}

void UnitSkinItem::SetAngle(float angle)
{
    if (battery)
        battery->SetLocalRotation(FromEuler({angle, 0, 0}));
}

void UnitSkinItem::Select()
{
    if (renderer)
        renderer->Object().SetActive(true);
}

void UnitSkinItem::Cancel()
{
    if (renderer)
        renderer->Object().SetActive(false);
}

void UnitSkinItem::ToPosition(Vec3f position)
{
    destination = position + offset;
    if (agent)
        agent->SetDestination(destination);
}

void UnitSkinItem::ChangeLane(float to)
{
    aside = to;
    // The division undoes the member's own scale: at scale 0.5 an aside of 1 becomes a local 2,
    // which is 1 in the world.
    if (figure)
        figure->SetLocalPosition({aside / Object().LocalScale().x, 0, 0});
}

void UnitSkinItem::SetSpeed(float speed) const
{
    if (agent)
        agent->speed = speed;
}

void UnitSkinItem::Stop() const
{
    if (agent)
        agent->Stop();
}

void UnitSkinItem::Resume() const
{
    if (agent)
        agent->Resume();
}

void UnitSkinItem::Play(std::string_view key)
{
    // A late hit must not raise the dead, as its recovery would play "Idle" or "Walk".
    if (hasFallen && key == "Hit")
        return;
    hasFallen = key == "Die" || key == "Damage2";
    if (animator)
        animator->Play(key);
    if (customAnimator)
        customAnimator->Play(key);
    // A squad that is hit marches on, and would slide along without its steps.
    constexpr float flinchSeconds = 0.2f;
    // Each new animation replaces a pending recovery, so a "Die" 0.1 seconds after a "Hit" is not
    // overplayed by "Idle". The recovery reads moving when it fires, not when the hit falls.
    CancelCalls("Recover");
    if (key == "Hit")
        CallLater("Recover", flinchSeconds, [this] { Play(moving ? "Walk" : "Idle"); });
}

void UnitSkinItem::SetColor(Color color) const
{
    if (renderer)
        renderer->color = color;
}

void UnitSkinItem::SetMaterial(const std::vector<Material*>& materials) const
{
    SetMaterials(renderers, materials);
    SetMaterials(skinRenderers, materials);
}

void UnitSkinItem::ChangeMaterial(const std::function<Material*(Material*)>& change) const
{
    for (const Renderers* list : {&renderers, &skinRenderers})
        for (const auto& one : *list)
            one->SetMaterial(change(one->SharedMaterial()));
}

void UnitSkinItem::SwitchShadow(bool on) const
{
    SetShadows(renderers, on);
    SetShadows(skinRenderers, on);
}

void UnitSkinItem::GetRenderer()
{
    const auto found = Qel::ModelTools::GetRenderers(Object());
    renderers.assign(found.begin(), found.end());
}

void UnitSkinItem::GetSkinRenderer()
{
    const auto found = Qel::ModelTools::GetSkinRenderers(Object());
    skinRenderers.assign(found.begin(), found.end());
}

void UnitSkinItem::AddEffect(const Qel::Buff& buff)
{
    // At full size, also on a small follower.
    const Vec3f scale = Object().LocalScale();
    // A follower of scale 0.5 gives its effect a local 2, and the two cancel out.
    if (SceneObject* effect = effects.Add(buff, "Buff/" + buff.effect, Figure()))
        effect->SetLocalScale({1 / scale.x, 1 / scale.y, 1 / scale.z});
}

void UnitSkinItem::OnUpdate()
{
    // The lane and the line below also stand still for a member without an agent.
    if (!agent)
        return;
    // The two are opposites as long as nothing changes. Equal values mean a change: both true, it
    // has just arrived; both false, it has just set off.
    if (moving == agent->IsAtRest())
    {
        moving = !moving;
        // A squad that dies on its way is stopped too, which must not stand it up again.
        if (parent && (moving || !hasFallen))
            parent->RefreshItem(*this);
    }
    // The step is at most the frame's time, so the figure drifts across by one unit a second.
    if (aside != lane)
        ChangeLane(MoveTowards(aside, lane, Clock::FrameTime()));
    if (line)
        line->points = {Object().Position(), destination};
}
