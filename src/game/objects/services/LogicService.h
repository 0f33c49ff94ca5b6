#pragma once

#include "engine/tree/SceneObject.h"
#include "framework/core/interfaces/GameServices.h"
#include "game/objects/bases/BaseLogic.h"
#include "game/objects/services/SlotRegistry.h"

namespace Qel {

// Makes logics from the templates in "Logics" and keeps track of them.
class LogicService final : public SceneService<LogicService>, public SlotRegistry<Logic>
{
public:
    // Both return none if the template is missing. A temporary logic takes no slot and has the index 0.
    template <class T>
    T* MakeLogic(std::string_view name)
    {
        BaseLogic* logic = Take(name);
        return logic ? Start<T>(*logic, Add(*logic)) : nullptr;
    }
    template <class T>
    T* MakeLogicTmp(std::string_view name)
    {
        BaseLogic* logic = Take(name);
        return logic ? Start<T>(*logic, 0) : nullptr;
    }
    // For BaseLogic; everybody else calls its Recovery or Destroy.
    void DestroyLogic(BaseLogic& logic);

    void OnInit() override {}
    void OnUpdate() override {}

private:
    static BaseLogic* Take(std::string_view name);
    template <class T>
    static T* Start(BaseLogic& logic, int32_t slot)
    {
        logic.Init(slot);
        return logic.Object().Find<T>();
    }
};

}
