#pragma once

#include "engine/base/fields/FieldTable.h"
#include "engine/base/maths/Color.h"
#include "engine/tree/Component.h"
#include "engine/view/ui/graphics/TextEffect.h"
#include "framework/ui/Beside.h"

class Label;
class Rect;
class TextLayout;

namespace Qel {

class Underline;

// Beside a label: underlines, wider characters and lines, a badge and a prefix at its edges.
class TextExtend : public Component, public TextEffect
{
public:
    static const FieldTable& Fields();

    // Puts badge and prefix in their places.
    void Refresh();
    void SetUnderline(bool value);
    // How thick the underlines are.
    float GetLineHeight() const { return lineHeight; }
    void SetLineHeight(float value);

    void OnTextMesh(std::vector<FlatVertex>& corners) override;

private:
    ::Label& GetLabel();
    void MoveCharacters(std::vector<FlatVertex>& corners, const TextLayout& layout) const;
    void AddLine(std::vector<FlatVertex>& corners, const TextLayout& layout, size_t line,
                 const Underline& underline);

    Ref<::SceneObject> prefix;
    Vec3f prefixOffset;
    Ref<::SceneObject> badge;
    Vec3f badgeOffset;
    Ref<::Rect> rect;
    Ref<::Label> text;
    bool useAlign = false;
    float wordSpace = 0;
    float lineSpace = 0;
    bool useUnderline = true;
    bool ignoreBreakSign = true;
    bool lineHeightJustify = true;
    float lineOffset = 0;
    bool lineAlignToMiddle = false;
    float lineHeight = 3;
    Color lineColor;

    Beside<::Label> ownText;
    Beside<::Rect> ownRect;
};

}
