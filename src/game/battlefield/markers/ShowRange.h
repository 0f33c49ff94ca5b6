#pragma once

#include "game/battlefield/markers/RangeMarker.h"

// The ring that shows how far a tower reaches.
class ShowRange : public RangeMarker
{
public:
    static const FieldTable& Fields();

    // 0 hides it.
    void SetSize(int32_t s);
};
