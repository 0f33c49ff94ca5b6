#pragma once

#include "engine/base/maths/Vectors.h"
#include "engine/tree/Component.h"

#include <vector>

class FieldTable;
class Rect;

// Arranges the active children of its object. It works once a frame, and only when one of them, their order
// or the own box changed.
class LayoutGroup : public Component
{
public:
    static const FieldTable& Fields();

    // The room that the children need, margins included; answered at once, on inactive objects too.
    virtual Vec2f PreferredSize() const = 0;
    virtual void Arrange() = 0;

    // Left, bottom, right, top.
    Vec4f Padding() const { return padding; }
    void SetPadding(Vec4f value);

    // At the end of the frame; several requests are one.
    void Request();
    static void ArrangeRequested();

    void OnEnable() override;
    void OnDisable() override;

protected:
    std::vector<Rect*> Children() const;
    // The lower left corner of the arranged whole in the object's own space.
    Vec2f Start(Vec2f needed) const;

private:
    Vec4f padding;
    Vec2f align = {0, 1};
    bool requested = false;
};
