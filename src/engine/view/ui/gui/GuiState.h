/*
 * The one state between describing windows and drawing them: pointer data, the lists that each
 * frame refills, and where the present window puts its next element.
 */
#pragma once

#include "engine/view/text/TextLayout.h"
#include "engine/view/ui/gui/Gui.h"

#include <string>
#include <vector>

// What Gui.cpp describes and GuiFrame.cpp draws.
namespace Gui {

constexpr float fontSize = 20;

// A box, or a text in it.
struct Item
{
    Area area;
    Area clip;
    Color color;
    std::string text;
};

struct Windows
{
    std::vector<Item> items;
    std::vector<Area> open;

    bool isHeld = false;
    bool isReleased = false;
    Vec2f pointer;
    Vec2f pressed;
    Vec2f moved;
    // Id of the dragged window. Negative means none, so window ids start at 0.
    int dragged = -1;

    int id = 0;
    Area window;
    Area clip;
    Vec2f cursor;
    float right = 0;
    bool isRow = false;
    Color color;

    Area scroll;
};

Windows& State();

TextLayout Broken(std::string_view text, float width);

}
