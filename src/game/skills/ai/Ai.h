#pragma once

#include "framework/core/interfaces/GameObjects.h"

namespace Qel {

struct AiCommand;

// A control that the AI systems drive. It passes these calls on to its AiPart.
class Ai : public virtual Control, public virtual Cast, public virtual Life, public virtual Move
{
public:
    // The target may be none.
    virtual void ExecuteCommand(int32_t commandIndex, Life* life) = 0;
    // None when the current model has no such command.
    virtual const AiCommand* GetCommand(int32_t commandIndex) const = 0;
    // Advances the running command.
    virtual void RefreshCommand() = 0;
};

}
