/*
 * Takes a pooled logic from Init to a single OnDestroyLogic, which then tells LogicService how to
 * let go of it.
 */
#include "game/objects/bases/BaseLogic.h"

#include "game/objects/services/LogicService.h"

namespace Qel {

const FieldTable& BaseLogic::Fields()
{
    static const FieldTable table = FieldTable::Of<BaseLogic>("BaseLogic");
    return table;
}

void BaseLogic::Init(int32_t slot)
{
    index = slot;
    active = true;
    Init();
}

void BaseLogic::Recovery()
{
    if (!active)
        return;
    OnRecovery();
    Destroy();
}

void BaseLogic::Destroy()
{
    // The flag falls before the call, so a nested Destroy does nothing.
    if (std::exchange(active, false))
        OnDestroyLogic();
}

void BaseLogic::OnDestroy()
{
    // Must precede Destroy, because OnDestroyLogic reads it.
    objectIsEnding = true;
    Destroy();
}

void BaseLogic::OnDestroyLogic()
{
    if (objectIsEnding)
        LogicService::single()->Remove(*this);
    else
        LogicService::single()->DestroyLogic(*this);
}

}
