#pragma once

#include "engine/base/maths/Color.h"
#include "game/battlefield/skins/BuffEffects.h"
#include "game/battlefield/skins/SkinComponent.h"

class Animator;
class LineRenderer;
class MeshAnimator;
class NavAgent;
class SpriteRenderer;
class UnitSkin;

// One member of a squad: a pooled model that walks by itself and is no child of its element. Skills aim from
// it and at it.
class UnitSkinItem final : public SkinComponent,
                           public virtual Qel::CastSkin,
                           public virtual Qel::LifeSkin,
                           public virtual Qel::SelectObject
{
public:
    static const FieldTable& Fields();

    Ref<Animator> animator;
    Ref<MeshAnimator> customAnimator;
    Renderers renderers;
    Renderers skinRenderers;
    Ref<SceneObject> figure;
    Ref<SceneObject> muzzle;
    Ref<SceneObject> header;
    Ref<SceneObject> battery;
    Ref<SpriteRenderer> renderer;
    Ref<LineRenderer> line;
    Ref<NavAgent> agent;
    float height = 0;
    float radius = 0;

    Vec3f offset; // from the squad's point
    bool moving = false;

    // Begins a new use, whatever state the last squad left it in.
    void Join(UnitSkin& squad);
    void Leave();
    bool show() const;

    float GetRadius() const override { return radius; }
    float GetHeight() const override { return height; }
    void SetRotation(Quat rotation) override;
    void SetPosition(Vec3f position) override;
    void Show() override;
    void Hide() override;
    void Hide(float seconds);
    std::string GetKey() const override { return {}; }
    void LookAt(Vec3f position) override;
    void LookAt(const Qel::Life& target) { LookAt(target.GetPosition()); }
    void Look(Quat rotation) const;
    void SetAngle(float angle) override;
    SceneObject* GetOrigin(const Qel::Skill& /*skill*/) const override { return muzzle.Get(); }
    void Select() override;
    void Cancel() override;

    void ToPosition(Vec3f position);
    void SetOffset(Vec3f value) { offset = value; }
    // How far the figure goes to the right of its way. The member itself, which the rules see, stays on it.
    void SetLane(float aside) { lane = aside; }
    // What is seen of it, in its lane.
    SceneObject& Figure() const { return figure ? *figure : Object(); }
    void SetSpeed(float speed) const;
    void Stop() const;
    void Resume() const;
    void Play(std::string_view key);

    void SetColor(Color color) const;
    void SetMaterial(const std::vector<Material*>& materials) const;
    void ChangeMaterial(const std::function<Material*(Material*)>& change) const;
    void SwitchShadow(bool on) const;
    void GetRenderer();
    void GetSkinRenderer();

    void AddEffect(const Qel::Buff& buff);
    void RemoveEffect(const Qel::Buff& buff) { effects.Remove(buff); }
    void RefreshEffect() const { effects.Reopen(); }
    void ClearEffect() { effects.Clear(); }

    void OnUpdate() override;

private:
    void ChangeLane(float to);

    Ref<UnitSkin> parent;
    Vec3f destination;
    BuffEffects effects;
    float lane = 0;
    float aside = 0;        // until it has reached its lane
    bool hasFallen = false; // its last animation was a death
};
