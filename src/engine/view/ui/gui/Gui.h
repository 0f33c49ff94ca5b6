#pragma once

#include "engine/base/maths/Color.h"
#include "engine/base/maths/Vectors.h"

#include <functional>
#include <string_view>

class DrawList;

// Windows for developers, described anew in every frame: only inside OnImmediateGui. Pixels from the upper
// left, y downwards. Elements stand below each other, or beside each other in a row.
namespace Gui {

struct Area
{
    float x = 0;
    float y = 0;
    float width = 0;
    float height = 0;

    bool Contains(Vec2f point) const;
};

// Answers where the window is after the player dragged it.
Area Window(int id, Area area, std::string_view title, const std::function<void()>& content);
// The part of the window, from its upper left, that it is dragged by.
void DragWindow(Area handle);

// Shows what is added until EndScroll through a gap that leaves some lines free below it. Answers the new
// place after the player moved it, which goes no further than the end.
Vec2f BeginScroll(Vec2f place, float end, int linesBelow = 0);
// Answers how much further the end is.
float EndScroll();
void BeginRow();
void EndRow();

// Of the texts that follow; white at the start of each window.
void SetColor(Color color);
void Label(std::string_view text);
bool Button(std::string_view text); // true in the frame in which it is clicked
bool Toggle(bool on, std::string_view text);

// For the interface's part of the frame.
bool IsOver(Vec2f pixel); // from the lower left, like all others
void BeginFrame();
void Paint(DrawList& list);

}
