#pragma once

#include "engine/tree/Component.h"
#include "framework/core/interfaces/GameObjects.h"

class FieldTable;

namespace Qel {

// A piece of game logic that comes from the pool and goes back to it. LogicService makes it.
class BaseLogic : public Component, public Logic
{
public:
    static const FieldTable& Fields();

    // For LogicService.
    void Init(int32_t slot);
    // Both return it to the pool at once, and do nothing the second time.
    void Recovery();
    void Destroy();

    bool IsActive() const final { return active; }
    int32_t GetIndex() const final { return index; }

    // The scene object is destroyed: the logic ends, but is not pooled.
    void OnDestroy() final;

protected:
    virtual void Init() {}
    virtual void OnRecovery() {}
    // Once for each use, however it ends. An override calls this last.
    virtual void OnDestroyLogic();

private:
    int32_t index = 0;
    bool active = false;
    bool objectIsEnding = false;
};

}
