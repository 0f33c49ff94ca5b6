#include "engine/view/ui/controls/TextCaret.h"

#include "engine/tree/SceneObject.h"
#include "engine/view/ui/graphics/Label.h"

void TextCaret::Show(size_t from, size_t to)
{
    start = from;
    end = to;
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
    const size_t first = layout.LineOf(start);
    const size_t last = layout.LineOf(end);
    for (size_t i = first; i <= last; i++)
    {
        const TextLayout::Line& line = layout.Lines()[i];
        const float left = i == first ? layout.EdgeOf(start) : line.left;
        const float right = i == last ? layout.EdgeOf(end) : line.left + line.width;
        shape.AddQuad({left, line.top - line.height}, {isCursor ? left + 2 : right, line.top}, {}, {}, color);
    }
}
