#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/Component.h"
#include "engine/view/art/Material.h"

#include <memory>
#include <vector>

class SceneView;
struct LooseVertex;

// A shared material, or the renderer's own copy of it from the first touch on.
struct MaterialSlot
{
    Ref<Material> shared;
    std::shared_ptr<Material> own;

    Material* Get() const { return own ? own.get() : shared.Get(); }
};

template <>
struct FieldCodec<MaterialSlot>
{
    static std::string Kind() { return FieldCodec<Ref<Material>>::Kind(); }
    static void Read(MaterialSlot& member, const Json& value, FieldContext& context);
    static Json Write(const MaterialSlot& member, FieldContext& context);
    static void Copy(MaterialSlot& to, const MaterialSlot& from, FieldContext& context);
};

// What all components that draw something have in common.
class Renderer : public Component
{
public:
    static const FieldTable& Fields();

    std::vector<MaterialSlot> materials;
    bool castsShadow = true;

    // As it is, maybe shared with others; none when there is no such slot.
    Material* SharedMaterial(size_t slot = 0) const;
    // This renderer's own: to be changed without changing others. Makes the slot when it is missing.
    Material* OwnMaterial(size_t slot = 0);
    void SetMaterial(Material* material, size_t slot = 0);
    void SetMaterials(const std::vector<Material*>& list);

    // A renderer that is switched off costs nothing in a frame.
    bool IsSwitchedOn() const { return switchedOn; }
    void Switch(bool on);

    // Hands what the camera of the view may see to it.
    virtual void Show(SceneView& view) = 0;

    void OnEnable() override;
    void OnDisable() override;

    // All active ones.
    static const std::vector<Renderer*>& All();

protected:
    // Adds quads with the first material; without one they blend with what is behind them.
    void AddSeeThrough(SceneView& view, std::span<const LooseVertex> corners,
                       Texture* texture = nullptr) const;

private:
    void SetListed(bool listed);

    static constexpr size_t unlisted = ~size_t(0);
    size_t place = unlisted;
    bool switchedOn = true;
};
