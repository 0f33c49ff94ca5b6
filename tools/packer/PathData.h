#pragma once

#include "engine/base/Result.h"
#include "engine/base/maths/Color.h"
#include "engine/base/maths/Vectors.h"
#include "engine/view/art/Picture.h"

#include <string_view>
#include <vector>

// Closed loops of straight lines, y pointing down. What lies inside an even number of them is empty.
using Loops = std::vector<std::vector<Vec2f>>;

// The commands M, L, H, V and Z of SVG path data.
Result<Loops> ReadPathData(std::string_view data);
// A box from the origin whose corners are cut at 60 degrees: a cut of c takes c from the height. An edge
// leaves only so much of it along its border.
Loops CutBox(Vec2f size, float cut, float edge);

// Fills them smoothly, on top of what is there. The corner is the upper left one, counted from the top.
void Fill(Picture& picture, const Loops& loops, Vec2i corner, float pixelsPerUnit, Color color);
// Gives clear pixels the colour of their neighbours, which shows when a picture is drawn smaller.
void SpreadColours(Picture& picture);
