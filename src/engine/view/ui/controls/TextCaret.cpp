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
    const TextLayout::Line& line = layout.Lines()[layout.LineOf(start)];
    const float left = layout.EdgeOf(start);
    const float right = layout.EdgeOf(end);
    const bool isCursor = start == end;
    const Color color = isCursor ? label->GetColor() : FromHex(0x7AB4FF, 0.4f);
    shape.AddQuad({left, line.top - line.height}, {isCursor ? left + 2 : right, line.top}, {}, {},
                  PackColor(color));
}
