#pragma once

#include "game/objects/bases/BasePart.h"

// Turns its object towards the first neighbouring cell that has neither road nor build.
class AutoSelectNode : public Qel::BasePart
{
public:
    static const FieldTable& Fields();

    float offsetAngle = 0;

    void Init() override;
};
