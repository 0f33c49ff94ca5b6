#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/Component.h"
#include "framework/core/interfaces/GameObjects.h"

#include <vector>

class Material;
class MeshRenderer;
enum class BlendMode;

// What all skins of the battlefield share: they are the object that they stand on.
class SkinComponent : public Component, public virtual Qel::Skin
{
public:
    float doingEndTime = 0; // game time

    float GetRadius() const override { return 0; }
    float GetHeight() const override { return 0; }
    void SetRotation(Quat rotation) override;
    // Throws: the element places the object.
    void SetPosition(Vec3f position) override;
    Quat GetRotation() const override;
    Vec3f GetPosition() const override;
    void Show() override;
    void Hide() override;
    SceneObject* GetSceneObject() const override { return &Object(); }

    virtual Vec3f GetForward() const;
    bool IsVisible() const { return true; }
    bool IsDoing() const { return GetDoingTime() > 0; }
    float GetDoingTime() const;
    void SetLevel(int32_t /*level*/) {}

protected:
    using Renderers = std::vector<Ref<MeshRenderer>>;

    [[noreturn]] static void NotImplemented(std::string_view operation);
    // An effect below "Effects" that plays once and returns to the pool by itself.
    static void PlayOnce(std::string_view effect, Vec3f position, Quat rotation);
    static void Face(SceneObject& object, Vec3f position);

    static void SetMaterials(const Renderers& renderers, const std::vector<Material*>& materials);
    static void SetFloats(const Renderers& renderers, std::string_view field, float value);
    static void SetShadows(const Renderers& renderers, bool on);
    // Below 1 they blend in the given way and cast no shadow.
    static void SetAlphas(const Renderers& renderers, float alpha, BlendMode blending);
};

// The flag that shows who owns a building.
struct OwnerFlag
{
    Ref<MeshRenderer> renderer;
    std::vector<Ref<Material>> players;
    std::vector<Ref<Material>> sides;

    static const FieldTable& Fields();
    // Offline, an identity is the player's seat from 1; on a server it is the bit of his side. Any other
    // takes the given material.
    void Show(int32_t identity, Material* otherwise) const;
};
