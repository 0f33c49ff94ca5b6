#pragma once

#include "engine/base/calls/Signal.h"
#include "engine/view/ui/controls/TextEdit.h"
#include "engine/view/ui/controls/UiControl.h"

#include <string>

class Label;
class TextCaret;

// What the player types into; masked for passwords and tokens. Its label decides on the form: without wrap it
// is one line, with wrap a box in which Enter begins the next line.
class TextField final : public UiControl
{
public:
    static const FieldTable& Fields();

    const std::string& GetText() const { return text; }
    // Silent: only the player's changes are told.
    void SetText(std::string_view value);
    Signal<const std::string&> changed;

    bool HasFocus() const;
    void Focus();
    void LeaveFocus();

    int Takes() const override { return UiControl::Takes() | Drag; }
    void OnDragBegin(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEnable() override;
    void OnDisable() override { LeaveFocus(); }
    void OnFieldsSet() override { SetText(std::string(text)); }
    void OnUpdate() override;

private:
    void TakeKeys();
    void TakeShortcuts();
    void ShowText();
    void ShowCaret();
    bool HasLines() const;
    void MoveTo(Vec2f pixel, TextEdit::Select select);
    void MoveInto(size_t line, float x, TextEdit::Select select);
    void MoveByLines(int lines, TextEdit::Select select);

    std::string text;
    bool masked = false;
    bool autoFocus = false;
    int32_t limit = 0;
    Ref<Label> label;
    Ref<SceneObject> placeholder;
    Ref<SceneObject> enter;

    TextEdit edit;
    Ref<TextCaret> caret;
};
