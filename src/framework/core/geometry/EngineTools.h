#pragma once

#include "engine/base/maths/Random.h"
#include "engine/base/maths/Vectors.h"
#include "engine/tree/SceneObject.h"
#include "engine/view/art/RenderTexture.h"
#include "framework/core/interfaces/GameObjects.h"

#include <memory>
#include <span>
#include <vector>

class Painter;

namespace Qel::EngineTools {

// The nearest first; equally near ones keep their order.
std::vector<EngineObject*> SortObjects(std::span<EngineObject* const> objects, Vec3f position);
Control* GetControl(const SceneObject& obj);
// Added when it is missing.
Component* GetComponentRequire(const ComponentType& type, SceneObject& obj);
template <class T>
T* GetComponentRequire(SceneObject& obj)
{
    return obj.FindOrAdd<T>();
}

// A grid of x columns with y bytes each as a one-byte texture, in which a cell fills size x size pixels.
void DataToTexture(int32_t x, int32_t y, std::span<const uint8_t> data, std::unique_ptr<Texture>& tex,
                   int32_t size);
// These keep a texture that fits already.
void SetupTexture2D(int32_t x, int32_t y, std::unique_ptr<Texture>& tex, TextureFormat format);
void SetupRenderTexture(int32_t x, int32_t y, std::unique_ptr<RenderTexture>& rTex);
// What was drawn into a render texture as pixels, and back.
void ToTexture2D(Painter& painter, RenderTexture& rTex, std::unique_ptr<Texture>& tex);
void ToRenderTexture(Painter& painter, const Texture& tex, std::unique_ptr<RenderTexture>& rTex);

// Seconds from one cell to the next.
constexpr float HexSpeed(float speed)
{
    return 0.86f / speed;
}
// Brings an angle that is one turn off back to 0..360.
constexpr float ComputeRotation(float value)
{
    return value > 360 ? value - 360 : value < 0 ? value + 360 : value;
}
inline SeededRandom GetRandom(int32_t seed)
{
    return SeededRandom(seed);
}
// Comes true in so many cases of a hundred.
bool IsOk(SeededRandom& random, float ratio);

// Boxes are cubes along the axes, given by centre and edge. Touching counts.
bool Point2Sphere(Vec3f sourcePosition, Vec3f targetPosition, float targetRadius);
bool Sphere2Sphere(Vec3f sourcePosition, float sourceRadius, Vec3f targetPosition, float targetRadius);
bool Point2Box(Vec3f sourcePosition, Vec3f targetPosition, float targetSize);
bool Box2Box(Vec3f sourcePosition, float sourceSize, Vec3f targetPosition, float targetSize);
bool Sphere2Box(Vec3f sourcePosition, float sourceRadius, Vec3f targetPosition, float targetSize);
bool Point2Shape(Vec2i sourcePosition, Vec2i targetPosition, int32_t width, int32_t height);
bool Overlaps(RectI first, RectI other);

// Where a line meets a plane, ahead or behind. Not for a line along the plane.
Vec3f RayToPlane(Vec3f point, Vec3f direct, Vec3f planeNormal, Vec3f planePoint);
// Where two lines meet on the ground. Lines along one axis give zero, other parallel ones no number.
Vec3f LineToLine(Vec3f lineAStart, Vec3f lineAEnd, Vec3f lineBStart, Vec3f lineBEnd);
// Whether a flat polygon surrounds a point of its plane.
bool IsInPlane(std::span<const Vec3f> vecs, Vec3f pos);
// The lower and left edges are inside, the others are not.
bool IsPointInPolygon(std::span<const Vec2f> vertexs, Vec2f p);
bool IsPointInPolygon(std::span<const Vec2i> vertexs, Vec2f p);

}
