#pragma once

#include "engine/view/text/Font.h"
#include "engine/view/text/TextLayout.h"
#include "engine/view/ui/graphics/Graphic.h"

#include <string>

// A text in its box: broken into lines and aligned, sharp at every scale.
class Label final : public Graphic
{
public:
    Label() { SetColor(FromHex(0xFFF8EC)); }
    static const FieldTable& Fields();

    const std::string& GetText() const { return text; }
    void SetText(std::string_view value);
    float FontSize() const { return size; }
    void SetFontSize(float value);
    FontStyle Style() const { return style; }
    void SetStyle(FontStyle value);
    float LineSpacing() const { return lineSpacing; }
    bool Wraps() const { return wrap; }
    Font& GetFont() const;
    // Measurements are canvas units already: one pixel of the text generator each.
    float PixelsPerUnit() const { return 1; }

    // Without breaking lines that are too long.
    float PreferredWidth() const { return Measure(text).x; }
    // As broken into lines in the present box.
    float PreferredHeight() const;
    Vec2f PreferredSize() const override { return Measure(text); }
    // Of any text with this label's font, in one line for each of its own.
    Vec2f Measure(std::string_view other) const;

    // Where every character and line that shows stands now, in the object's own space.
    const TextLayout& Layout() const;

protected:
    void Build(Shape& shape) override;
    const Texture* GetTexture() const override;
    bool IsSharp() const override { return true; }
    bool IsOutdated() const override;

private:
    void Change();
    float SizeFor(float width) const;
    std::string TextFor(float width) const;
    Extent AddText(std::vector<FlatVertex>& corners, float growth, uint32_t color, const Extent& where) const;

    std::string text;
    Ref<Font> font;
    float size = 22;
    FontStyle style = FontStyle::Regular;
    float lineSpacing = 0;
    Vec2f align = {0, 0.5f};
    bool wrap = true;
    bool cut = false;
    bool fit = false;

    mutable std::string shown;
    mutable TextLayout layout;
    mutable float layoutSize = 0; // of the font
    mutable Vec2f layoutLow;
    mutable Vec2f layoutHigh;
    mutable bool isLaidOut = false;
    std::vector<FlatVertex> mesh;
    uint32_t glyphVersion = 0;
};
