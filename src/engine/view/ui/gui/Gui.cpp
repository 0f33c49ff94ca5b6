/*
 * Lays out developer windows as a flat list of boxes and texts in the shared State. Window sets
 * clip, cursor and right edge, and the elements that its content adds take their places from that
 * cursor. Clicks and drags are answered at once from the pointer state that BeginFrame gathered,
 * so BeginFrame comes before the windows and Paint after them.
 */
#include "engine/view/ui/gui/Gui.h"

#include "engine/view/input/Input.h"
#include "engine/view/ui/gui/GuiState.h"

#include <algorithm>

namespace Gui {

namespace {

constexpr float lineHeight = fontSize * TextLayout::lineHeight;
constexpr float gap = 6;
constexpr Color panel = FromHex(0x241F3E, 0.94f);
constexpr Color face = FromHex(0x4A4180);
constexpr Color chosen = FromHex(0x4FE3A1);
constexpr Color textColor = FromHex(0xFFF8EC);

// Areas that don't meet give a width or height of 0, never less, so such a result contains no
// point.
Area Intersection(Area a, Area b)
{
    const float x = std::max(a.x, b.x);
    const float y = std::max(a.y, b.y);
    return {x, y, std::max(std::min(a.x + a.width, b.x + b.width) - x, 0.0f),
            std::max(std::min(a.y + a.height, b.y + b.height) - y, 0.0f)};
}

void AddItem(Area area, Color color, std::string_view text = {})
{
    const Area seen = Intersection(area, State().clip);
    if (seen.width > 0 && seen.height > 0)
        State().items.push_back({area, State().clip, color, std::string(text)});
}

void AddText(Area area, Color color, std::string_view text)
{
    if (!text.empty())
        AddItem(area, color, text);
}

// The next free place of a size.
Area Take(float width, float height)
{
    // In a row only x moves on, and EndRow makes the step down; otherwise y moves by the bare
    // height, without a gap.
    Windows& gui = State();
    const Area area = {gui.cursor.x, gui.cursor.y, width, height};
    if (gui.isRow)
        gui.cursor.x += width + gap;
    else
        gui.cursor.y += height;
    return area;
}

bool IsClicked(Area area)
{
    const Windows& gui = State();
    const Area seen = Intersection(area, gui.clip);
    // Press and release both have to lie in the part that shows, so sliding off a button before
    // letting go doesn't click it.
    return gui.isReleased && seen.Contains(gui.pointer) && seen.Contains(gui.pressed);
}

}

bool Area::Contains(Vec2f point) const
{
    return point.x >= x && point.y >= y && point.x < x + width && point.y < y + height;
}

Area Window(int id, Area area, std::string_view title, const std::function<void()>& content)
{
    Windows& gui = State();
    // The movement is that of this frame only. The caller has to pass the answered area in again
    // next frame, or the window jumps back.
    if (gui.dragged == id)
    {
        area.x += gui.moved.x;
        area.y += gui.moved.y;
    }
    gui.open.push_back(area);
    gui.id = id;
    gui.window = gui.clip = area;
    gui.color = textColor;
    gui.isRow = false;
    AddItem(area, panel);
    gui.cursor = {area.x + gap, area.y};
    gui.right = area.x + area.width - gap;
    Label(title);
    content();
    return area;
}

void DragWindow(Area handle)
{
    Windows& gui = State();
    const Area placed = {gui.window.x + handle.x, gui.window.y + handle.y, handle.width, handle.height};
    // Press and pointer are identical while the touch is still where it began. The first window to
    // claim it keeps it until the touch ends, as dragged is then no longer negative.
    if (gui.isHeld && gui.dragged < 0 && Identical(gui.pressed, gui.pointer) &&
        Intersection(placed, gui.window).Contains(gui.pressed))
        gui.dragged = gui.id;
}

Vec2f BeginScroll(Vec2f place, float end, int linesBelow)
{
    Windows& gui = State();
    // Keeps a margin at the bottom and room for the lines below, each with its own gap.
    const float bottom = gui.window.y + gui.window.height - gap - float(linesBelow) * (lineHeight + gap);
    gui.scroll = Take(gui.right - gui.cursor.x, std::max(bottom - gui.cursor.y, 0.0f));
    // Content follows the finger: 10 pixels up make moved.y -10 and the place 10 further. A window
    // being dragged doesn't scroll.
    if (gui.isHeld && gui.dragged < 0 && gui.scroll.Contains(gui.pressed))
        place.y -= gui.moved.y;
    if (gui.scroll.Contains(gui.pointer))
        place.y -= Input::MouseScroll().y * lineHeight * 3;
    // The end has to be at least 0, as clamp needs ordered limits.
    place.y = std::clamp(place.y, 0.0f, end);
    gui.clip = Intersection(gui.scroll, gui.window);
    gui.cursor = {gui.scroll.x, gui.scroll.y - place.y};
    return place;
}

float EndScroll()
{
    Windows& gui = State();
    // Counts from the present place, not from the start: content of 500 in a view of 200, scrolled
    // by 100, answers 200, so the whole end is 300.
    const float further = gui.cursor.y - gui.scroll.y - gui.scroll.height;
    gui.clip = gui.window;
    gui.cursor = {gui.scroll.x, gui.scroll.y + gui.scroll.height + gap};
    return further;
}

void BeginRow()
{
    State().isRow = true;
}

void EndRow()
{
    Windows& gui = State();
    gui.isRow = false;
    // A row counts as one line high, whatever its elements took.
    gui.cursor = {gui.window.x + gap, gui.cursor.y + lineHeight + gap};
}

void SetColor(Color color)
{
    State().color = color;
}

void Label(std::string_view text)
{
    const Windows& gui = State();
    // Outside a row the text takes all the width that is left, inside one only its own.
    const Vec2f size = Broken(text, gui.right - gui.cursor.x).Size();
    AddText(Take(gui.isRow ? size.x : gui.right - gui.cursor.x, size.y), gui.color, text);
}

bool Button(std::string_view text)
{
    const float width = Broken(text, 0).Size().x;
    const Area area = Take(width + 4 * gap, lineHeight);
    AddItem(area, face);
    // Paint breaks the text again at this width; the extra pixel keeps rounding from wrapping it.
    AddText({area.x + 2 * gap, area.y, width + 1, area.height}, textColor, text);
    return IsClicked(area);
}

bool Toggle(bool on, std::string_view text)
{
    const float width = Broken(text, 0).Size().x;
    const Area area = Take(width + lineHeight + gap, lineHeight);
    AddItem({area.x, area.y + 3, lineHeight - 6, lineHeight - 6}, on ? chosen : face);
    AddText({area.x + lineHeight, area.y, width + 1, area.height}, textColor, text);
    return IsClicked(area) ? !on : on;
}

}
