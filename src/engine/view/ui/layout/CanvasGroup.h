#pragma once

#include "engine/tree/Component.h"

class FieldTable;

// Fades its object with everything below it.
class CanvasGroup final : public Component
{
public:
    static const FieldTable& Fields();

    float Alpha() const { return alpha; }
    void SetAlpha(float value) { alpha = value; }

    void OnEnable() override;
    void OnDisable() override;

private:
    float alpha = 1;
};
