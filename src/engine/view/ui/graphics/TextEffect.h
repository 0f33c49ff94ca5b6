#pragma once

#include "engine/view/DrawList.h"

#include <vector>

// Implemented by components beside a label that change its picture: moved characters, lines below them.
class TextEffect
{
public:
    virtual ~TextEffect() = default;

    // At each rebuild, for which every letter is drawn whether it shows or not: triangles in the object's own
    // space, six corners for every character, spaces and line feeds too, from the upper left clockwise. More
    // may be appended.
    virtual void OnTextMesh(std::vector<FlatVertex>& corners) = 0;
};
