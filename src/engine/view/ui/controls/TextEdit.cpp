/*
 * Edits a text of code points by two places in it, a cursor and an anchor, with the selection
 * between them. Inserting and erasing both go through EraseSelected, which leaves the two places
 * equal. Neither place passes the end of the text.
 */
#include "engine/view/ui/controls/TextEdit.h"

#include <algorithm>

void TextEdit::Set(std::u32string text)
{
    points = std::move(text);
    cursor = anchor = points.size();
    side = Side::LineStart;
}

void TextEdit::MoveTo(size_t place, Select select, Side newSide)
{
    cursor = std::min(place, points.size());
    side = newSide;
    if (select == Select::No)
        anchor = cursor;
}

void TextEdit::SelectAll()
{
    anchor = 0;
    cursor = points.size();
    side = Side::LineStart;
}

void TextEdit::EraseSelected()
{
    const size_t start = SelectionStart();
    points.erase(start, SelectionEnd() - start);
    cursor = anchor = start;
    side = Side::LineStart;
}

void TextEdit::Insert(std::u32string_view typed, size_t limit)
{
    EraseSelected();
    for (const char32_t point : typed)
    {
        const bool isText = (point >= U' ' && point != 0x7F) || (point == U'\n' && takesLineFeeds);
        if (isText && (limit == 0 || points.size() < limit))
            points.insert(cursor++, 1, point);
    }
    anchor = cursor;
}

void TextEdit::EraseBefore()
{
    // Without a selection the cursor steps back and so selects one character: from 3 and 3 to 2
    // and 3.
    if (cursor == anchor && cursor > 0)
        cursor--;
    EraseSelected();
}

void TextEdit::EraseAfter()
{
    if (cursor == anchor && cursor < points.size())
        cursor++;
    EraseSelected();
}
