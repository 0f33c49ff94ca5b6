/*
 * Sets the calls through which effects are shown, moved, aimed and ended, and holds no state. The
 * interfaces derive virtually, so one object can be several kinds at once and still have a single
 * Effect base with one GetEntity. Sprays build on the switched kind and power launches on the
 * launched kind.
 */
#pragma once

#include "engine/base/maths/Transforms.h"

class SceneObject;
// A declaration is enough here, but code that calls or implements GetEntity needs the full type,
// which is returned by value.
struct Entity;

// What skills show of themselves.
namespace Qel {

struct RayHitData;

class Effect
{
public:
    virtual ~Effect() = default;

    virtual Entity GetEntity() const = 0;
};

class BaseEffect : public virtual Effect
{
public:
    virtual void Show() = 0;
    virtual void Hide() = 0;
};

class SwitchEffect : public virtual Effect
{
public:
    virtual void Open() = 0;
    virtual void Open(SceneObject* origin) = 0;
    virtual void Close() = 0;
};

class SprayEffect : public virtual SwitchEffect
{
public:
    virtual void Move(Vec3f position) = 0;
    virtual void Move(Vec3f position, Quat rotation) = 0;
};

class RayEffect : public virtual Effect
{
public:
    virtual void Open() = 0;
    virtual void Close() = 0;
    // A class that overrides just one Cast hides the other two from calls made through that class.
    virtual void Cast(SceneObject* origin, float distance) = 0;
    virtual void Cast(SceneObject* origin, Vec3f end) = 0;
    virtual void Cast(SceneObject* origin, const RayHitData& hit) = 0;
};

class ColliderEffect : public virtual Effect
{
public:
    virtual void Open() = 0;
    virtual void Close() = 0;
    virtual void Size(float radius) = 0;
    virtual void Hit(const RayHitData& hit) = 0;
};

class LaunchEffect : public virtual Effect
{
public:
    virtual void Launch(Vec3f position, Quat rotation) = 0;
    virtual void Hit(const RayHitData& hit) = 0;
    virtual void Move(Vec3f position) = 0;
    virtual void Move(Vec3f position, Quat rotation) = 0;
    virtual void Clear() = 0;
};

class PowerLaunchEffect : public virtual LaunchEffect
{
public:
    virtual void Ready(Vec3f position, Quat rotation) = 0;
    virtual void Size(float size) = 0;
};

}
