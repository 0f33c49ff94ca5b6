#pragma once

#include "framework/ui/Beside.h"
#include "framework/ui/NodeHelper.h"

#include <optional>

class Button;
class Label;

namespace Qel {
class AdaptiveSize;
}

// Shows an amount with thousands separators, and rolls up or down to each new one. The first stands at once,
// unless it is a gain.
class RollingNumber final : public Qel::NodeHelper
{
public:
    static const FieldTable& Fields();

    void OnUpdate() override;
    void OnDisable() override;

protected:
    Qel::BindDataType bindDataType() const override { return Qel::BindDataType::Double; }
    void BindDouble(double value) override;

private:
    void Show();
    double Current() const;

    bool gain = false;
    Ref<Qel::AdaptiveSize> adaptiveSize;

    double from = 0;
    std::optional<double> target;
    float secondsLeft = 0;
    Qel::Beside<Label> label;
};

// Clicks the button beside it again and again while it is held, faster and faster.
class HoldToRepeat final : public Component
{
public:
    static const FieldTable& Fields();

    void OnUpdate() override;

private:
    float heldSeconds = 0;
    float nextClick = 0;
    Qel::Beside<Button> button;
};
