#pragma once

#include "engine/tree/Component.h"

class FieldTable;

namespace Qel {

// One ability of a game object, as a component beside it. The owner calls Init and Destroy.
class BasePart : public Component
{
public:
    static const FieldTable& Fields();

    virtual void Init() {}
    virtual void Destroy() {}
};

}
