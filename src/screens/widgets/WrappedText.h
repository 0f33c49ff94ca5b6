#pragma once

#include "engine/tree/Component.h"

#include <string>

class FieldTable;

// Keeps its box as high as the label beside it needs, so that a scroll view reaches the last line of any
// text.
class WrappedText final : public Component
{
public:
    static const FieldTable& Fields();

    void OnUpdate() override;

private:
    std::string measuredText;
    float measuredWidth = 0;
};
