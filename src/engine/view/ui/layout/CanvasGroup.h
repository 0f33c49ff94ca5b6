#pragma once

#include "engine/tree/Component.h"

class FieldTable;

// Fades its object with everything below it, and can take it out of the pointer's reach.
class CanvasGroup final : public Component
{
public:
    static const FieldTable& Fields();

    float Alpha() const { return alpha; }
    void SetAlpha(float value) { alpha = value; }
    bool IsTouchable() const { return touchable; }
    void SetTouchable(bool value) { touchable = value; }

    void OnEnable() override;
    void OnDisable() override;

private:
    float alpha = 1;
    bool touchable = true;
};
