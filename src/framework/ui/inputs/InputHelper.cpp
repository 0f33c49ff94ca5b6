/*
 * Ties a text field to a string: OnStart sends what is typed to Change, and BindText writes bound
 * text back.
 */
#include "framework/ui/inputs/InputHelper.h"

#include "engine/view/ui/controls/TextField.h"

namespace Qel {

const FieldTable& InputHelper::Fields()
{
    static const FieldTable table = FieldTable::Of<InputHelper>("InputHelper").Base<NodeHelper>();
    return table;
}

void InputHelper::OnStart()
{
    changed = field.Get(*this).changed.Add(
        UntilDestroyed([this](const std::string& text) { Change(std::string_view(text)); }));
}

void InputHelper::BindText(std::string_view text)
{
    // Text the field already shows is not set again.
    if (::TextField& shown = field.Get(*this); shown.GetText() != text)
        shown.SetText(text);
}

}
