#pragma once

#include "engine/view/text/TextLayout.h"
#include "engine/view/ui/graphics/Graphic.h"

class Label;

// The cursor of a text field, or the mark over what is selected.
class TextCaret final : public Graphic
{
public:
    // Between two characters of the label on the object above.
    void Show(size_t from, size_t to, TextLayout::Side cursorSide);

protected:
    void Build(Shape& shape) override;

private:
    size_t start = 0;
    size_t end = 0;
    TextLayout::Side side = TextLayout::Side::LineStart;
};
