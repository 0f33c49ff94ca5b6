#pragma once

#include "engine/view/ui/layout/LayoutGroup.h"

// Children in one line that keep their sizes, unless they fill it.
class LineLayout : public LayoutGroup
{
public:
    static const FieldTable& Fields();

    float Spacing() const { return spacing; }
    void SetSpacing(float value);

    Vec2f PreferredSize() const override;
    void Arrange() override;

protected:
    enum class Axis
    {
        Down,
        Right
    };
    explicit LineLayout(Axis axis) : axis(axis) {}

private:
    void ShareLength() const;

    const Axis axis;
    float spacing = 0;
    // Across the line: 0 left or bottom, 1 right or top.
    float across = 0.5f;
    bool stretch = false;
    bool share = false;
};

class VerticalLayout final : public LineLayout
{
public:
    static const FieldTable& Fields();
    VerticalLayout() : LineLayout(Axis::Down) {}
};

class HorizontalLayout final : public LineLayout
{
public:
    static const FieldTable& Fields();
    HorizontalLayout() : LineLayout(Axis::Right) {}
};
