/*
 * Declares the skin of a building, which TowerSkin extends. Callers bind it with Init, colour it
 * with Set, and report selection, hits, level-ups and buffs to it. Materials come in two kinds:
 * the side's, which is remembered and can be painted again, and direct ones, which last until the
 * next repaint.
 */
#pragma once

#include "game/battlefield/skins/BuffEffects.h"
#include "game/battlefield/skins/BuffManager.h"
#include "game/battlefield/skins/SideLooks.h"
#include "game/battlefield/skins/SkinComponent.h"

class AudioSource;
class SpriteRenderer;
namespace Qel {
class AnimationManagerHelper;
}
namespace Velkarn::Elements {
class BuildElement;
}

// The model of a building. Its roofs show the relation to the player, its flag the owner.
class BuildSkin : public SkinComponent,
                  public SideLooks,
                  public virtual Qel::CastSkin,
                  public virtual Qel::LifeSkin,
                  public virtual Qel::SelectObject,
                  public BuffManager::Notice
{
public:
    static const FieldTable& Fields();

    std::string key;
    std::vector<Ref<SceneObject>> hits;
    Ref<SceneObject> obj;
    Renderers renderers;
    OwnerFlag flag;
    Ref<SpriteRenderer> selectRenderer;
    Ref<SceneObject> center;
    Ref<Qel::AnimationManagerHelper> anim;
    Ref<Material> attach;
    Ref<AudioSource> audio;
    float height = 0;
    float radius = 0;
    // Used by SetAlpha without an argument; being below 1, it blends the model and takes its
    // shadow away.
    float alpha = 0.1f;
    float size = 1;

    // Without an element, as in the map editor, it stands for itself.
    void Init(Velkarn::Elements::BuildElement& element);

    float GetRadius() const override { return radius; }
    float GetHeight() const override { return height; }
    // Does nothing where the base class would throw, so a caller may place a building's skin
    // without effect; GetPosition keeps reading the element.
    void SetPosition(Vec3f /*position*/) override {}
    Quat GetRotation() const override;
    Vec3f GetPosition() const override;
    std::string GetKey() const override { return key; }
    // A plain building does not turn or pitch; TowerSkin overrides this and SetAngle.
    void LookAt(Vec3f /*position*/) override {}
    void SetAngle(float /*angle*/) override {}
    SceneObject* GetOrigin(const Qel::Skill& /*skill*/) const override { return &Object(); }
    // The strike point nearest to the caster.
    SceneObject* GetHit(const Qel::Cast* cast) const;

    void Select() override;
    void Cancel() override;
    void Change() const;
    void Hit() const;
    void LevelUp() const;

    void AddEffect(const Qel::Buff& buff) override;
    void RemoveEffect(const Qel::Buff& buff) override { effects.Remove(buff); }
    void RefreshBuff() const { effects.Reopen(); }

    // The flag takes the identity number of the element's record, not this argument.
    void Set(Identity identity, Group group, Relation relation);
    // Like the three below, it goes through SetOrigion, so the colour is remembered, attach stays
    // on top and keepColor is obeyed.
    void Red() { SetOrigion(red.Get()); }
    void Green() { SetOrigion(green.Get()); }
    void Blue() { SetOrigion(blue.Get()); }
    void Clear() { SetOrigion(none.Get()); }
    void RefreshMaterial() const;
    // Paints the renderers directly, past origion, attach and keepColor. The next RefreshMaterial
    // replaces it, unless keepColor is on.
    void SetMaterial(const std::vector<Material*>& materials) const { SetMaterials(renderers, materials); }
    void SetMaterial(Material* material) const { SetMaterials(renderers, {material}); }
    void SetMaterialFloat(std::string_view field, float value) const { SetFloats(renderers, field, value); }
    void SetAlpha() const { SetAlpha(alpha); }
    void SetAlpha(float value) const;
    void CloseShadow() const { SetShadows(renderers, false); }
    void OpenShadow() const { SetShadows(renderers, true); }
    void GetRenderer();

private:
    void SetOrigion(Material* material);

    // The side's material as last chosen. It is stored even while keepColor blocks painting, so a
    // later RefreshMaterial can still apply it.
    Ref<Material> origion;
    // Null until Init; the getters of place depend on that to fall back to the object.
    Ref<Velkarn::Elements::BuildElement> buildElement;
    BuffEffects effects;
};
