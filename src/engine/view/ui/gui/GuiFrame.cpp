/*
 * Does the two ends of a developer interface frame. BeginFrame empties the lists and turns the
 * first touch, or else the mouse, into pointer, press and movement; Paint draws the gathered items
 * in the order they were added. Gui counts y downwards, while screen and draw list count it
 * upwards, so positions are flipped on the way in and again on the way out.
 */
#include "engine/view/DrawList.h"
#include "engine/view/input/Input.h"
#include "engine/view/text/Font.h"
#include "engine/view/text/GlyphAtlas.h"
#include "engine/view/text/TextMesh.h"
#include "engine/view/ui/graphics/Shape.h"
#include "engine/view/ui/gui/GuiState.h"
#include "engine/view/window/Screen.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace Gui {

namespace {

Vec2f FromTop(Vec2f pixel)
{
    return {pixel.x, float(Screen::Size().y) - pixel.y};
}

RectI ClipOf(Area area)
{
    // The lower edge is what the clip needs: on a screen 1080 high, an area at 100 with height 200
    // starts at 780.
    const int32_t top = int32_t(std::lround(area.y));
    const int32_t height = int32_t(std::lround(area.height));
    return {int32_t(std::lround(area.x)), Screen::Size().y - top - height, int32_t(std::lround(area.width)),
            height};
}

}

Windows& State()
{
    static Windows windows;
    return windows;
}

TextLayout Broken(std::string_view text, float width)
{
    TextLayout layout;
    layout.Set(*Font::Default().Shape(text), {.size = fontSize, .width = width});
    return layout;
}

bool IsOver(Vec2f pixel)
{
    // Filled as windows are described, so between BeginFrame and the first window the answer is
    // false everywhere.
    const std::vector<Area>& open = State().open;
    return std::any_of(open.begin(), open.end(), [&](Area area) { return area.Contains(FromTop(pixel)); });
}

void BeginFrame()
{
    Windows& gui = State();
    gui.items.clear();
    gui.open.clear();
    gui.isReleased = false;
    gui.moved = {};
    // Without a touch the pointer still follows the mouse, which lets the wheel scroll what it is
    // over.
    if (Input::TouchCount() == 0)
    {
        gui.isHeld = false;
        gui.dragged = -1;
        gui.pointer = FromTop(Input::MousePosition());
        return;
    }
    const Input::Touch& touch = Input::GetTouch(0);
    // Keeps the last pointer to get this frame's step. A touch that just began has no step, since
    // the pointer may have been anywhere before.
    const Vec2f before = std::exchange(gui.pointer, FromTop(touch.position));
    if (touch.phase == Input::Phase::Began)
        gui.pressed = gui.pointer;
    else
        gui.moved = gui.pointer - before;
    gui.isHeld = touch.phase != Input::Phase::Ended && touch.phase != Input::Phase::Cancelled;
    // A cancelled touch ends the hold but isn't a release, so it clicks nothing.
    gui.isReleased = touch.phase == Input::Phase::Ended;
    if (!gui.isHeld)
        gui.dragged = -1;
}

void Paint(DrawList& list)
{
    std::vector<FlatVertex> corners;
    std::vector<uint32_t> order;
    for (const Item& item : State().items)
    {
        const float top = float(Screen::Size().y) - item.area.y;
        const Vec2f low = {item.area.x, top - item.area.height};
        const Vec2f high = {item.area.x + item.area.width, top};
        const uint32_t color = PackColor(item.color);
        corners.clear();
        order.clear();
        if (item.text.empty())
        {
            list.Use(nullptr, ClipOf(item.clip));
            list.Quad({{low, {}, color},
                       {{high.x, low.y}, {}, color},
                       {high, {}, color},
                       {{low.x, high.y}, {}, color}});
            continue;
        }
        // Breaks at the width of the item, as when it was measured, so the lines come out the
        // same.
        TextLayout layout = Broken(item.text, item.area.width);
        layout.Align(low, high, {0, 1});
        const RectI clip = ClipOf(item.clip);
        const Extent seen = {{float(clip.MinX()), float(clip.MinY())},
                             {float(clip.MaxX()), float(clip.MaxY())}};
        GlyphAtlas::TakeTogether([&] {
            // Emptied inside the function too, so that a second run wouldn't add the letters
            // twice.
            corners.clear();
            AddGlyphs(corners, Font::Default(), *Font::Default().Shape(item.text), layout,
                      {.size = fontSize, .pixelOffset = {}, .color = color, .seen = seen});
        });
        // Glyph corners come as whole triangles without shared vertices, so the order is a plain
        // count.
        for (uint32_t i = 0; i < corners.size(); i++)
            order.push_back(i);
        list.Use(&GlyphAtlas::GetTexture(), clip);
        list.Triangles(corners, order);
    }
}

}
