#pragma once

#include "engine/base/maths/Vectors.h"
#include "engine/tree/Component.h"

class FieldTable;

// The ring that shows how far a tower reaches. Its picture is one unit across.
class ShowRange : public Component
{
public:
    static const FieldTable& Fields();

    float radius = 1;
    int32_t size = 0;

    void SetOffset(Vec2i p);
    Vec2i GetOffset() const { return point; }
    // 0 hides it.
    void SetSize(int32_t s);
    // Whether the cell is less than `size` steps from the centre.
    bool IsTouch(Vec2i p) const;
    void Touch(bool b) { touch = b; }
    bool IsTouch() const { return touch; }
    void Show();
    void Hide();
    bool IsShow() const { return show; }

private:
    Vec2i point;
    bool show = false;
    bool touch = false;
};
