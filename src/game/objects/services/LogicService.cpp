/*
 * Takes logics from the pool, activates them before their Init, and gives them back.
 */
#include "game/objects/services/LogicService.h"

#include "game/objects/services/PooledComponent.h"

namespace Qel {

BaseLogic* LogicService::Take(std::string_view name)
{
    auto* logic = PooledComponent<BaseLogic>(ObjectService::single()->MakeLogic(name));
    if (logic)
        logic->Object().SetActive(true);
    return logic;
}

void LogicService::DestroyLogic(BaseLogic& logic)
{
    // Does nothing for a temporary logic, whose index is 0 but which slot 0 does not hold.
    Remove(logic);
    ObjectService::single()->DestroyObj(&logic.Object());
}

}
