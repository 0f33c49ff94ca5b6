#pragma once

#include "game/battlefield/markers/Marker.h"

// A disc round a cell that knows which cells it covers. Its picture is one unit across.
class RangeMarker : public Marker
{
public:
    static const FieldTable& Fields();

    float radius = 1;
    int32_t size = 0;

    void SetOffset(Vec2i p);
    Vec2i GetOffset() const { return point; }
    // Whether the cell is less than `size` steps from the centre.
    bool IsTouch(Vec2i p) const;
    void Touch(bool b) { touch = b; }
    bool IsTouch() const { return touch; }

private:
    Vec2i point;
    bool touch = false;
};
