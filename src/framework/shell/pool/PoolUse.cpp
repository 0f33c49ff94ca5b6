#include "framework/shell/pool/PoolUse.h"

#include "engine/tree/SceneObject.h"

namespace Qel {

class PoolMark : public Component
{
public:
    uint32_t returns = 0;
    bool fromPool = false;
    Vec3f scale; // as it was made
};

namespace {

void EndWorkBelow(SceneObject& object)
{
    object.EndPendingWork();
    // By index: what a routine leaves behind may add children as it is destroyed.
    for (size_t i = 0; i < object.ChildCount(); i++)
    {
        // An effect that hangs on a skin still has to give itself back.
        const PoolMark* mark = object.Child(i)->Find<PoolMark>();
        if (!mark || !mark->fromPool)
            EndWorkBelow(*object.Child(i));
    }
}

}

PoolUse::PoolUse(SceneObject* object) : mark(object ? object->FindOrAdd<PoolMark>() : nullptr)
{
    number = mark ? mark->returns : 0;
}

bool PoolUse::IsCurrent() const
{
    return mark && mark->returns == number;
}

void PoolUse::Begin(SceneObject& object)
{
    auto* mark = object.FindOrAdd<PoolMark>();
    mark->fromPool = true;
    mark->scale = object.LocalScale();
}

void PoolUse::End(SceneObject& object)
{
    if (PoolMark* mark = object.Find<PoolMark>())
    {
        mark->returns++;
        if (mark->fromPool)
            object.SetLocalScale(mark->scale);
    }
    EndWorkBelow(object);
}

}
