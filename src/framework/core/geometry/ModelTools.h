#pragma once

#include "engine/tree/SceneObject.h"
#include "engine/tree/templates/ObjectCopy.h"
#include "engine/view/art/Material.h"
#include "engine/view/art/Mesh.h"
#include "engine/view/renderers/MeshRenderer.h"
#include "engine/view/ui/EventTriggers.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

// Main thread.
namespace Qel::ModelTools {

using ::BlendMode;

// Named like the template unless a name is given.
inline SceneObject* Create(std::string name)
{
    return SceneObject::New(std::move(name));
}
inline SceneObject* Create(const SceneObject& tmpl, SceneObject* parent = nullptr, std::string_view name = {})
{
    return Instantiate(tmpl, parent, name);
}
inline SceneObject* Create(const SceneObject& tmpl, Vec3f position, Quat rotation)
{
    return Instantiate(tmpl, position, rotation);
}
inline SceneObject* Create(const SceneObject& tmpl, SceneObject* parent, Vec3f position, Quat rotation)
{
    return Instantiate(tmpl, position, rotation, parent);
}

// Of the object and all below it, without inactive branches.
std::vector<MeshRenderer*> GetRenderers(const SceneObject& obj);
std::vector<SkinnedMeshRenderer*> GetSkinRenderers(const SceneObject& obj);

// A box round the origin: length along x, width along z, height along y.
std::unique_ptr<Mesh> CreateMesh(float length, float width, float height);
// One unit square on the ground, shared by all.
Mesh* gridMesh();

void InitTrasform(SceneObject& t);
void CopyTrasform(SceneObject& t, const SceneObject& f);
// One frame's turn towards a yaw, without pitch and roll; degrees, and degrees a second.
void RotateAngle(SceneObject& obj, float angle, float speed);
// Pitch and roll are kept.
void RotateAngle(SceneObject& obj, float angle);

// Beside those that the object has already.
void AddTriggersListener(SceneObject& obj, TriggerKind eventID, EventTriggers::Action action);

// Without alpha: for objects that are told apart while authoring.
Color RandomColor();
// The renderer's own; none without a renderer, and then the changes below do nothing.
Material* GetMaterial(const SceneObject& obj);
void ChangeMaterial(SceneObject& obj, Material* material);
// Keeps the alpha; ChangeAlpha keeps the rest.
void ChangeColor(SceneObject& obj, Color color);
void ChangeAlpha(SceneObject& obj, float alpha);
void ChangeAlpha(Material& material, float alpha);
void ChangeRenderMode(SceneObject& obj, BlendMode blendMode);
void ChangeRenderMode(Material& material, BlendMode blendMode);
void Change(SceneObject& obj, std::string_view key, Color color);

// Hue in degrees, saturation and value in 0..1. Greys have hue 0.
Vec3f RGBToHSV(Vec3f rgb);
Vec3f HSVToRGB(Vec3f hsv);

}
