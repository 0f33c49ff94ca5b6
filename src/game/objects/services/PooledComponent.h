#pragma once

#include "engine/base/Log.h"
#include "framework/shell/pool/ObjectService.h"

namespace Qel {

// The component for which an object was taken from the pool. If its template lacks one, this logs the
// mistake, gives the object back and returns none.
template <class T>
T* PooledComponent(SceneObject* object)
{
    T* component = object ? object->Find<T>() : nullptr;
    if (object && !component)
    {
        Log::Error("The template of {0} has no {1}", object->Name(), ComponentType::Of<T>().name);
        ObjectService::single()->DestroyObj(object);
    }
    return component;
}

}
