/*
 * Turns drags and key presses into edits of a single line or a wrapped box of text. While the
 * field has the focus, OnUpdate feeds the frame's keys to a TextEdit and then compares the result
 * with the stored string; a difference is shown and raised as a change. Drags reach the same
 * TextEdit through the label's layout, which maps pixels to characters. All fields share one
 * focus, so a field that takes it makes the former holder leave.
 */
#include "engine/view/ui/controls/TextField.h"

#include "engine/base/fields/FieldTable.h"
#include "engine/base/text/Text.h"
#include "engine/tree/SceneObject.h"
#include "engine/view/input/Input.h"
#include "engine/view/ui/Pointer.h"
#include "engine/view/ui/controls/Clipboard.h"
#include "engine/view/ui/controls/TextCaret.h"
#include "engine/view/ui/graphics/Label.h"
#include "engine/view/ui/layout/Rect.h"

#include <algorithm>

namespace {

Ref<TextField>& Focused()
{
    static Ref<TextField> field;
    return field;
}

}

const FieldTable& TextField::Fields()
{
    static const FieldTable table =
        FieldTable::Of<TextField>("TextField")
            .Base<UiControl>()
            .Add("text", &TextField::text, "What it holds at first")
            .Add("masked", &TextField::masked, "Shows a dot for every character")
            .Add("autoFocus", &TextField::autoFocus, "Takes the focus whenever it appears")
            .Add("limit", &TextField::limit, "Most characters that can be typed; 0 for any number")
            .Add("label", &TextField::label, "The label that shows the text")
            .Add("placeholder", &TextField::placeholder,
                 "An object that is there only while nothing is typed")
            .Add("enter", &TextField::enter, "The button that Enter presses, in a field of one line");
    return table;
}

// Both copies are set, since OnUpdate takes a difference between them for the player's typing and
// raises changed.
void TextField::SetText(std::string_view value)
{
    text = value;
    edit.Set(Text::Points(value));
    ShowText();
}

void TextField::ShowText()
{
    if (placeholder)
        placeholder->SetActive(text.empty());
    if (!label)
        return;
    // One bullet for each code point, so that places in edit are places in the label's characters
    // too.
    label->SetText(masked ? Text::FromPoints(std::u32string(edit.Points().size(), U'\u2022')) : text);
    ShowCaret();
}

void TextField::ShowCaret()
{
    if (!label)
        return;
    // The caret is made at the first focus; a field that never had it goes without.
    if (!caret && HasFocus())
    {
        caret = SceneObject::New("Caret", &label->Object())->Add<TextCaret>();
        caret->SetTouchable(false);
        caret->Object().FindOrAdd<Rect>()->SetAnchors({0, 0}, {1, 1});
    }
    if (!caret)
        return;
    caret->Object().SetActive(HasFocus());
    caret->Show(edit.SelectionStart(), edit.SelectionEnd(), edit.CursorSide());

    // A text longer than the field moves so that the cursor stays in sight.
    Rect* box = label->Object().Find<Rect>();
    const TextLayout& layout = label->Layout();
    const TextLayout::Spot cursor = layout.SpotOf(edit.Cursor(), edit.CursorSide());
    const TextLayout::Line& line = layout.Lines()[cursor.line];
    // With lines: if Low is at -100 and the cursor's line reaches down to -116, the text moves up
    // by 16. Without: if the cursor is at 310 and High at 300, it moves left by 12, which leaves 2
    // to spare. A cursor within the box gives 0.
    if (HasLines())
        box->SetPosition({box->Position().x, std::max(box->Low().y - (line.top - line.height), 0.0f)});
    else
        box->SetPosition({-std::max(cursor.x + 2 - box->High().x, 0.0f), box->Position().y});
}

bool TextField::HasLines() const
{
    return label && label->Wraps();
}

bool TextField::HasFocus() const
{
    return Focused().Get() == this;
}

void TextField::Focus()
{
    if (HasFocus() || !IsInteractable())
        return;
    // The other field leaves first: once Focused() has changed, its LeaveFocus would do nothing,
    // and it would stay selected with its caret showing.
    if (TextField* other = Focused().Get())
        other->LeaveFocus();
    Focused() = this;
    const Rect* box = Object().FindOrAdd<Rect>();
    const Vec2f low = box->ToPixels(box->Low());
    const Vec2f high = box->ToPixels(box->High());
    Input::StartTextEntry({int(low.x), int(low.y), int(high.x - low.x), int(high.y - low.y)});
    SetSelected(true);
    ShowCaret();
}

void TextField::LeaveFocus()
{
    if (!HasFocus())
        return;
    // Cleared before ShowCaret, which asks HasFocus whether the caret is to show.
    Focused() = nullptr;
    Input::StopTextEntry();
    SetSelected(false);
    ShowCaret();
}

void TextField::OnEnable()
{
    UiControl::OnEnable();
    ShowText();
    // Not at once: its box has no place yet, and the press that opened it would take the focus away.
    if (autoFocus)
        CallLater("Focus", 0, [this] {
            if (!IsActive())
                return;
            Focus();
            edit.SelectAll();
            ShowCaret();
        });
}

void TextField::MoveTo(Vec2f pixel, TextEdit::Select select)
{
    if (!label)
        return edit.MoveTo(edit.Points().size(), select);
    const Vec2f point = label->Object().FindOrAdd<Rect>()->FromPixels(pixel);
    const std::vector<TextLayout::Line>& lines = label->Layout().Lines();
    size_t line = 0;
    while (line + 1 < lines.size() && point.y < lines[line + 1].top)
        line++;
    MoveInto(line, point.x, select);
}

void TextField::MoveInto(size_t line, float x, TextEdit::Select select)
{
    const TextLayout& layout = label->Layout();
    const bool isLast = line + 1 == layout.Lines().size();
    size_t end = isLast ? layout.Characters().size() : layout.Lines()[line + 1].first;
    // The end of the line is before the space or line feed that ends it.
    const bool isBroken = !isLast && edit.Points()[end - 1] != U' ' && edit.Points()[end - 1] != U'\n';
    // In "hello world" wrapped after the space, the next line starts at 6 and end becomes 5. A
    // word broken in its middle has no such character to stay before: its break is a place in both
    // lines, and the side given below tells them apart.
    if (!isLast && !isBroken)
        end--;
    size_t place = layout.Lines()[line].first;
    // Passes a character once x is beyond its middle: if it is at 10 and 8 wide, 13 stays before
    // it and 15 goes after it.
    while (place < end && x > layout.Characters()[place].x + layout.Characters()[place].width / 2)
        place++;
    edit.MoveTo(place, select,
                isBroken && place == end ? TextEdit::Side::LineEnd : TextEdit::Side::LineStart);
}

void TextField::MoveByLines(int lines, TextEdit::Select select)
{
    const TextLayout& layout = label->Layout();
    const TextLayout::Spot cursor = layout.SpotOf(edit.Cursor(), edit.CursorSide());
    const int line = int(cursor.line) + lines;
    if (line >= 0 && line < int(layout.Lines().size()))
        MoveInto(size_t(line), cursor.x, select);
}

void TextField::OnDragBegin(const PointerEvent& event)
{
    Focus();
    MoveTo(event.position, TextEdit::Select::No);
    ShowCaret();
}

void TextField::OnDrag(const PointerEvent& event)
{
    MoveTo(event.position, TextEdit::Select::Yes);
    ShowCaret();
}

void TextField::OnUpdate()
{
    if (!HasFocus())
        return;
    // A press on the field's own button keeps the focus.
    const auto isOwn = [this](Vec2f pixel) {
        return Object().FindOrAdd<Rect>()->Contains(pixel) ||
               (enter && enter->FindOrAdd<Rect>()->Contains(pixel));
    };
    for (size_t i = 0; i < Input::TouchCount(); i++)
        if (Input::GetTouch(i).phase == Input::Phase::Began && !isOwn(Input::GetTouch(i).position))
            return LeaveFocus();

    // Keys come first, as TakeKeys sets takesLineFeeds, by which a pasted line feed is kept or
    // dropped.
    TakeKeys();
    TakeShortcuts();
    if (const std::string now = Text::FromPoints(edit.Points()); now != text)
    {
        text = now;
        ShowText();
        changed.Raise(text);
    }
    // In a wrapped field TakeKeys has already taken Enter as a line feed.
    const bool isEntered = Input::IsKeyDown(Key::Enter) && !HasLines();
    // The focus stays, so that the next message can be typed.
    if (isEntered && enter)
        Pointer::Click(*enter);
    else if (isEntered || Input::IsKeyDown(Key::Escape))
        LeaveFocus();
}

void TextField::TakeKeys()
{
    edit.takesLineFeeds = HasLines();
    const size_t cursor = edit.Cursor();
    const auto select = Input::IsKeyHeld(Key::Shift) ? TextEdit::Select::Yes : TextEdit::Select::No;
    // Several presses may come in one frame. No more than cursor is taken off, since size_t would
    // wrap below 0: 5 steps from 2 end at 0.
    if (const size_t steps = size_t(Input::KeyPresses(Key::Left)); steps > 0 && cursor > 0)
        edit.MoveTo(cursor - std::min(steps, cursor), select);
    if (const size_t steps = size_t(Input::KeyPresses(Key::Right)); steps > 0)
        edit.MoveTo(cursor + steps, select);
    if (const int steps = Input::KeyPresses(Key::Down) - Input::KeyPresses(Key::Up); steps != 0 && HasLines())
        MoveByLines(steps, select);
    if (Input::IsKeyDown(Key::Home))
        edit.MoveTo(0, select);
    if (Input::IsKeyDown(Key::End))
        edit.MoveTo(edit.Points().size(), select);
    for (int i = 0; i < Input::KeyPresses(Key::Backspace); i++)
        edit.EraseBefore();
    for (int i = 0; i < Input::KeyPresses(Key::Delete); i++)
        edit.EraseAfter();
    std::string typed(Input::TypedText());
    if (HasLines())
        typed.append(size_t(Input::KeyPresses(Key::Enter)), '\n');
    // Insert erases the selection even for an empty text, so it is called only when something was
    // typed. A negative limit counts as none.
    if (!typed.empty())
        edit.Insert(Text::Points(typed), size_t(std::max(limit, 0)));
    if (cursor != edit.Cursor())
        ShowCaret();
}

void TextField::TakeShortcuts()
{
    if (!Input::IsKeyHeld(Key::Control))
        return;
    // Key has to give letters the values of their lower-case characters.
    const auto isPressed = [](char letter) { return Input::IsKeyDown(static_cast<Key>(letter)); };
    if (isPressed('a'))
        edit.SelectAll();
    if ((isPressed('c') || isPressed('x')) && !masked && edit.SelectionStart() != edit.SelectionEnd())
    {
        Clipboard::SetText(Text::FromPoints(edit.Selected()));
        // Something is selected here, so EraseBefore removes just that.
        if (isPressed('x'))
            edit.EraseBefore();
    }
    if (isPressed('v'))
        edit.Insert(Text::Points(Clipboard::Text()), size_t(std::max(limit, 0)));
    ShowCaret();
}
