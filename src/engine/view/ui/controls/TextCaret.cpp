/*
 * Draws over the label of the parent object: a cursor 2 units wide when start and end are equal,
 * otherwise one quad for each line of the selection. Show stores the places, and Build reads the
 * label's layout.
 */
#include "engine/view/ui/controls/TextCaret.h"

#include "engine/tree/SceneObject.h"
#include "engine/view/ui/graphics/Label.h"

void TextCaret::Show(size_t from, size_t to, TextLayout::Side cursorSide)
{
    start = from;
    end = to;
    side = cursorSide;
    Redraw();
}

void TextCaret::Build(Shape& shape)
{
    const SceneObject* above = Object().Parent();
    const Label* label = above ? above->Find<Label>() : nullptr;
    if (!label)
        return;
    const TextLayout& layout = label->Layout();
    const bool isCursor = start == end;
    const uint32_t color = PackColor(isCursor ? label->GetColor() : FromHex(0x7AB4FF, 0.4f));
    const TextLayout::Spot first = layout.SpotOf(start, isCursor ? side : TextLayout::Side::LineStart);
    const TextLayout::Spot last = isCursor ? first : layout.SpotOf(end);
    for (size_t i = first.line; i <= last.line; i++)
    {
        const TextLayout::Line& line = layout.Lines()[i];
        const float left = i == first.line ? first.x : line.left;
        const float right = i == last.line ? last.x : line.left + line.width;
        shape.AddQuad({left, line.top - line.height}, {isCursor ? left + 2 : right, line.top}, {}, {}, color);
    }
}
