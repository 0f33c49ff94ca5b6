#pragma once

#include "engine/tree/Component.h"

class FieldTable;

// Shows what is below its object only inside its box, and lets the pointer reach it only there.
class Mask final : public Component
{
public:
    static const FieldTable& Fields();

    void OnEnable() override;
    void OnDisable() override;
};
