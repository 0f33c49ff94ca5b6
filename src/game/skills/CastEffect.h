#pragma once

#include "engine/tree/SceneObject.h"
#include "framework/shell/pool/PoolUse.h"

namespace Qel {

// An effect object that a cast has taken from the pool. It may be empty: a cast without an effect keeps its
// timing and only shows nothing.
class CastEffect
{
public:
    CastEffect() = default;
    explicit CastEffect(SceneObject* taken) : object(taken) {}

    // None when the effect is missing, is of another kind or went back to the pool.
    template <class T>
    T* Find() const
    {
        return object ? object->Find<T>() : nullptr;
    }
    SceneObject* Get() const { return object.Get(); }

    // Hides it and gives it back, unless it did so by itself.
    void Release();

private:
    PoolRef<SceneObject> object;
};

}
