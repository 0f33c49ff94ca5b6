/*
 * Builds box meshes, places and turns scene objects, changes their materials and converts colours
 * between RGB and HSV. The functions that change an object's colour, alpha or blend mode fetch its
 * material through GetMaterial and do nothing when there is none. RotateAngle with a speed makes
 * one frame's step, so it has to be called again each frame until the target is reached.
 */
#include "framework/core/geometry/ModelTools.h"

#include "engine/base/Clock.h"
#include "engine/base/maths/Random.h"
#include "engine/base/maths/Rounding.h"

#include <algorithm>
#include <cmath>

namespace Qel::ModelTools {

std::vector<MeshRenderer*> GetRenderers(const SceneObject& obj)
{
    std::vector<MeshRenderer*> renderers = obj.FindBelow<MeshRenderer>();
    // Skinned renderers are dropped here, so the lists of the two getters have none in common.
    std::erase_if(renderers, [](MeshRenderer* one) { return dynamic_cast<SkinnedMeshRenderer*>(one); });
    return renderers;
}

std::vector<SkinnedMeshRenderer*> GetSkinRenderers(const SceneObject& obj)
{
    return obj.FindBelow<SkinnedMeshRenderer>();
}

std::unique_ptr<Mesh> CreateMesh(float length, float width, float height)
{
    const float l = length / 2;
    const float w = width / 2;
    const float h = height / 2;
    auto mesh = std::make_unique<Mesh>();
    // Each face has four vertices of its own, 24 in all, and lists them in the same zigzag order,
    // on which the index pattern below relies.
    mesh->vertices = {
        {-l, -h, -w}, {-l, h, -w}, {l, -h, -w},  {l, h, -w},  // front
        {l, -h, w},   {l, h, w},   {-l, -h, w},  {-l, h, w},  // back
        {-l, -h, w},  {-l, h, w},  {-l, -h, -w}, {-l, h, -w}, // left
        {l, -h, -w},  {l, h, -w},  {l, -h, w},   {l, h, w},   // right
        {-l, h, -w},  {-l, h, w},  {l, h, -w},   {l, h, w},   // top
        {l, -h, -w},  {l, -h, w},  {-l, -h, -w}, {-l, -h, w}, // bottom
    };
    // The triangles 0, 1, 2 and 3, 2, 1 wind the same way and share the diagonal; the second face
    // uses 4, 5, 6 and 7, 6, 5. Apply follows once both lists are filled.
    for (uint32_t corner = 0; corner < mesh->vertices.size(); corner += 4)
        for (const uint32_t index : {0, 1, 2, 3, 2, 1})
            mesh->indices.push_back(corner + index);
    mesh->Apply();
    return mesh;
}

Mesh* gridMesh()
{
    // Built at the first call and kept by this function: a flat 1 x 1 sheet in x-z. Callers share
    // it and must not delete it.
    static const std::unique_ptr<Mesh> mesh = CreateMesh(1, 1, 0);
    return mesh.get();
}

void InitTrasform(SceneObject& t)
{
    t.SetLocalPosition({});
    t.SetLocalRotation({});
}

void CopyTrasform(SceneObject& t, const SceneObject& f)
{
    // The scale is not copied.
    t.SetLocalPosition(f.LocalPosition());
    t.SetLocalRotation(f.LocalRotation());
}

void RotateAngle(SceneObject& obj, float angle, float speed)
{
    // The target is a yaw alone, so any tilt is lost on the way. The overload without a speed
    // starts from the present rotation instead.
    const Quat target = FromEuler({0, angle, 0});
    const Quat current = obj.Rotation();
    // A quaternion and its negative are the same rotation, hence the absolute value; the limit of
    // 1 keeps acos within its range.
    const float likeness = std::min(std::abs(Dot(current, target)), 1.0f);
    // Close to the target the remaining angle goes towards 0 and could not serve as the divisor
    // below.
    if (likeness > 0.999999f)
    {
        obj.SetRotation(target);
        return;
    }
    const float rest = 2 * std::acos(likeness) * radiansToDegrees;
    // The speed is in degrees per second: with 90 degrees left, speed 180 and a frame of 0.1
    // seconds the fraction is 0.2, a step of 18 degrees.
    obj.SetRotation(Slerp(current, target, Clock::FrameTime() * speed / rest));
}

void RotateAngle(SceneObject& obj, float angle)
{
    obj.SetRotation(WithYaw(obj.Rotation(), angle));
}

void AddTriggersListener(SceneObject& obj, TriggerKind eventID, EventTriggers::Action action)
{
    obj.FindOrAdd<EventTriggers>()->Add(eventID, std::move(action));
}

Color RandomColor()
{
    // Each part is a whole number of hundredths. The alpha stays 0, which ChangeColor ignores.
    const auto part = [] { return float(Random::Range(0, 100)) / 100; };
    return {part(), part(), part(), 0};
}

Material* GetMaterial(const SceneObject& obj)
{
    Renderer* renderer = obj.Find<Renderer>();
    return renderer ? renderer->OwnMaterial() : nullptr;
}

void ChangeMaterial(SceneObject& obj, Material* material)
{
    if (Renderer* renderer = obj.Find<Renderer>())
        renderer->SetMaterial(material);
}

void ChangeColor(SceneObject& obj, Color color)
{
    // Keeps the material's own alpha and ignores that of the given colour.
    if (Material* material = GetMaterial(obj))
        material->SetColor({color.r, color.g, color.b, material->GetColor().a});
}

void ChangeAlpha(SceneObject& obj, float alpha)
{
    if (Material* material = GetMaterial(obj))
        ChangeAlpha(*material, alpha);
}

void ChangeAlpha(Material& material, float alpha)
{
    Color color = material.GetColor();
    color.a = alpha;
    material.SetColor(color);
}

void ChangeRenderMode(SceneObject& obj, BlendMode blendMode)
{
    if (Material* material = GetMaterial(obj))
        ChangeRenderMode(*material, blendMode);
}

void ChangeRenderMode(Material& material, BlendMode blendMode)
{
    // A value without a name is no known mode and leaves the material as it was.
    if (!NameOf(blendMode).empty())
        material.SetBlendMode(blendMode);
}

void Change(SceneObject& obj, std::string_view key, Color color)
{
    if (Material* material = GetMaterial(obj))
        material->SetColor(key, color);
}

Vec3f RGBToHSV(Vec3f rgb)
{
    const auto [r, g, b] = rgb;
    const float max = std::max({r, g, b});
    const float range = max - std::min({r, g, b});
    // Grey has no hue, and leaving here avoids dividing by a range of 0. It also catches black,
    // whose maximum is 0.
    if (range == 0)
        return {0, 0, max};
    // The hue counts in sixths of the circle from the strongest part: red 0, green 2, blue 4.
    // (1,0,0.5) gives -0.5, that is -30, and is returned as 330.
    float sixths = (g - b) / range;
    if (b == max)
        sixths = (r - g) / range + 4;
    else if (g == max)
        sixths = (b - r) / range + 2;
    const float hue = sixths * 60;
    return {hue < 0 ? hue + 360 : hue, range / max, max};
}

Vec3f HSVToRGB(Vec3f hsv)
{
    const auto [hue, s, v] = hsv;
    if (s == 0)
        return {v, v, v};
    // The whole part picks the sixth of the circle, the fraction the place within it; the hue is
    // expected from 0 to below 360. Hue 90 with s and v of 1 gives whole 1, f 0.5, p 0 and q 0.5,
    // so the result is (0.5,1,0).
    const float whole = std::trunc(hue / 60);
    const float f = hue / 60 - whole;
    const float p = v * (1 - s);
    const float q = v * (1 - s * f);
    const float t = v * (1 - s * (1 - f));
    switch (TruncToInt32(whole))
    {
    case 0:
        return {v, t, p};
    case 1:
        return {q, v, p};
    case 2:
        return {p, v, t};
    case 3:
        return {p, q, v};
    case 4:
        return {t, p, v};
    default:
        return {v, p, q};
    }
}

}
