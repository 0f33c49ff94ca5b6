#pragma once

#include "engine/view/text/TextLayout.h"

#include <cstddef>
#include <string>
#include <string_view>

// A text under edit: what is typed takes the place of what is selected.
class TextEdit
{
public:
    enum class Select
    {
        No,
        Yes // the selection grows to the new place
    };
    using Side = TextLayout::Side;

    const std::u32string& Points() const { return points; }
    size_t Cursor() const { return cursor; }
    Side CursorSide() const { return side; }
    size_t SelectionStart() const { return cursor < anchor ? cursor : anchor; }
    size_t SelectionEnd() const { return cursor < anchor ? anchor : cursor; }
    std::u32string Selected() const
    {
        return points.substr(SelectionStart(), SelectionEnd() - SelectionStart());
    }

    // Else it is a single line.
    bool takesLineFeeds = false;

    void Set(std::u32string text);
    void MoveTo(size_t place, Select select, Side newSide = Side::LineStart);
    void SelectAll();

    // Control characters are left out, and what is beyond the limit; 0 is no limit.
    void Insert(std::u32string_view typed, size_t limit);
    // The selection, or the character beside the cursor.
    void EraseBefore();
    void EraseAfter();

private:
    void EraseSelected();

    std::u32string points;
    size_t cursor = 0;
    size_t anchor = 0;
    Side side = Side::LineStart;
};
