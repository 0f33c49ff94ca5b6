#pragma once

#include "engine/base/Ref.h"
#include "framework/attributes/definitions/Buff.h"

#include <memory>

namespace Qel {

class DataObject;

// A buff that runs on a living object. Times are Unix seconds. Main thread.
struct Status
{
    // The next tick is one interval away.
    void Next(int32_t now);
    std::string ToString() const;

    // Whether this slot is in use.
    bool ing = false;
    // When the next tick is due; -1 for a buff without ticks.
    int32_t lastTime = 0;
    // When it ends; -1 is never.
    int32_t time = 0;
    std::shared_ptr<const Buff> buff;
    // The height of the stack.
    int32_t number = 0;
    Ref<DataObject> cast;
};

}
