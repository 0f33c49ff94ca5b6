#pragma once

#include "engine/tree/Component.h"

#include <string>

class FieldTable;

// Keeps its box as high as the label beside it needs, so that the scroll view around it reaches the last line
// of any text. Each text begins at its first line.
class WrappedText final : public Component
{
public:
    static const FieldTable& Fields();

    void OnUpdate() override;

private:
    std::string measuredText;
    float measuredWidth = 0;
};
