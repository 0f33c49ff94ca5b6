/*
 * Declares three small skins on top of SkinComponent: an item with size, key and pick-up effect, a
 * node that can be recoloured, and a resource that only has a key. Operations that a skin cannot
 * serve either do nothing or throw, so callers need to know which skin they hold.
 */
#pragma once

#include "engine/base/maths/Color.h"
#include "game/battlefield/skins/SkinComponent.h"

enum class Identity;
enum class Relation;
namespace Velkarn::Elements {
class ItemElement;
}

// The skins of what neither walks nor fights.

class ItemSkin : public SkinComponent
{
public:
    static const FieldTable& Fields();

    std::string key;
    Ref<MeshRenderer> renderer;
    float height = 0;
    float radius = 0;

    void Init(Velkarn::Elements::ItemElement& element);
    float GetRadius() const override { return radius; }
    float GetHeight() const override { return height; }
    Quat GetRotation() const override;
    Vec3f GetPosition() const override;
    std::string GetKey() const override { return key; }

    // An item with the key "gold" plays "Other/PickUp-gold" where it lies, in the default
    // rotation.
    void PickUp() const { PlayOnce("Other/PickUp-" + key, GetPosition(), {}); }
    void SetRelation(Relation /*relation*/) {}
    void SetMaterial(Material* material) const { SetMaterials({renderer}, {material}); }

private:
    // Null until Init; until then position and rotation are those of the object itself.
    Ref<Velkarn::Elements::ItemElement> itemElement;
};

class NodeSkin final : public SkinComponent
{
public:
    static const FieldTable& Fields();

    Renderers renderers;

    std::string GetKey() const override { return "node"; }
    // Throws, although the base class would return the object, so code that handles skins in
    // general must not ask a node for it.
    SceneObject* GetSceneObject() const override { NotImplemented("GetSceneObject"); }

    // A node looks the same for every owner.
    void Set(Identity /*identity*/) {}
    void SetColor(Color color) const;
    void SetMaterial(Material* material) const { SetMaterials(renderers, {material}); }
    void SetMaterialFloat(std::string_view field, float value) const { SetFloats(renderers, field, value); }
    void SetAlpha(float alpha) const;
};

class ResourceSkin final : public SkinComponent
{
public:
    static const FieldTable& Fields();

    std::string GetKey() const override { return "resource"; }
    // This and the two below throw std::logic_error on every call.
    void SetAngle(float /*angle*/) { NotImplemented("SetAngle"); }
    SceneObject* GetOrigin(const Qel::Skill& /*skill*/) const { NotImplemented("GetOrigin"); }
    void LookAt(Vec3f /*position*/) { NotImplemented("LookAt"); }
};
