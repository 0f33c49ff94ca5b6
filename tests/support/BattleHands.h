#pragma once

#include "tests/support/Hands.h"

// What a player does on a battle's map, by real input. Buildings are named by their cells.
class BattleHands
{
public:
    explicit BattleHands(const Hands& hands) : hands(hands) {}

    // On the screen, and under no part of the interface.
    static bool CanReach(Vec2i cell)
    {
        const Vec2f pixel = Hands::PlaceOfCell(cell);
        return pixel.x > 0 && pixel.y > 0 && pixel.x < float(Screen::Size().x) &&
               pixel.y < float(Screen::Size().y) && !Pointer::IsOverInterface(pixel);
    }
    // Turns the wheel until all of them can be reached.
    bool ZoomOutTo(const std::vector<Vec2i>& cells) const
    {
        Hover({float(Screen::Size().x) / 2, float(Screen::Size().y) / 2});
        for (int turns = 0; turns < 60 && !std::ranges::all_of(cells, CanReach); turns++)
        {
            hands.Wheel(-1);
            hands.Wait(1);
        }
        return std::ranges::all_of(cells, CanReach);
    }

    // These return false, and do nothing, when a cell or control cannot be reached.
    bool Tap(Vec2i cell) const { return CanReach(cell) && hands.ClickAt(Hands::PlaceOfCell(cell)); }
    bool SendTroops(Vec2i from, Vec2i to) const
    {
        return CanReach(from) && DragOnto(Hands::PlaceOfCell(from), to);
    }
    // The row counts the skills from the right.
    bool Cast(int row, Vec2i target) const
    {
        return DragOnto(Hands::PlaceOfControl("skillDrag", row), target);
    }

    // The steps of a gesture, one frame each.
    void Hover(Vec2f pixel) const { hands.Send(InputEvent::Kind::MouseMove, 0, pixel); }
    void Press(Vec2f pixel) const { hands.Send(InputEvent::Kind::ButtonDown, 0, pixel); }
    void Release(Vec2f pixel) const { hands.Send(InputEvent::Kind::ButtonUp, 0, pixel); }

private:
    bool DragOnto(std::optional<Vec2f> from, Vec2i to) const
    {
        if (!from || !CanReach(to))
            return false;
        hands.Drag(*from, Hands::PlaceOfCell(to));
        return true;
    }

    const Hands& hands;
};
