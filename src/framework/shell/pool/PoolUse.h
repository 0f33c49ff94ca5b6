#pragma once

#include "engine/base/Ref.h"

#include <cstdint>

class SceneObject;

namespace Qel {

class PoolMark;

// One use of an object from the pool. A pooled object stays alive, so a Ref alone cannot tell that it was
// given back and perhaps handed to somebody else.
class PoolUse
{
public:
    PoolUse() = default;
    // The use that the object is in now. Pass the object that is given back, not one of its children.
    explicit PoolUse(SceneObject* object);

    // False once the object was given back or destroyed.
    bool IsCurrent() const;

    // For ObjectService. End gives the object the scale back that it had at the first Begin, and stops the
    // timed calls, routines, tweens and guarded callbacks of it and its children, except for children that
    // came from the pool themselves.
    static void Begin(SceneObject& object);
    static void End(SceneObject& object);

private:
    Ref<PoolMark> mark;
    uint32_t number = 0;
};

// A Ref that also reads as none once its target went back to the pool. The target is a scene object, a
// component, or an interface with GetSceneObject.
template <class T>
class PoolRef
{
public:
    PoolRef() = default;
    PoolRef(T* target) : target(target), use(target ? ObjectOf(*target) : nullptr) {}

    T* Get() const { return use.IsCurrent() ? target.Get() : nullptr; }
    explicit operator bool() const { return Get() != nullptr; }
    // Throws when it reads as none, as a Ref does.
    T* operator->() const { return (use.IsCurrent() ? target : Ref<T>()).operator->(); }
    T& operator*() const { return *operator->(); }

private:
    static SceneObject* ObjectOf(T& target)
    {
        if constexpr (std::is_same_v<T, SceneObject>)
            return &target;
        else if constexpr (requires { target.Object(); })
            return &target.Object();
        else
            return target.GetSceneObject();
    }

    Ref<T> target;
    PoolUse use;
};

}
