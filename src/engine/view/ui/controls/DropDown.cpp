/*
 * Shows the chosen text in a caption and, while open, a list of rows copied from an inactive one.
 * Open fills the rows, sizes their parent and moves the list up to the canvas; Close hides it and
 * puts it back below this object. A click on a row leads to Choose.
 */
#include "engine/view/ui/controls/DropDown.h"

#include "engine/base/fields/FieldTable.h"
#include "engine/tree/SceneObject.h"
#include "engine/tree/templates/ObjectCopy.h"
#include "engine/view/input/Input.h"
#include "engine/view/ui/controls/Button.h"
#include "engine/view/ui/graphics/Label.h"
#include "engine/view/ui/layout/Canvas.h"
#include "engine/view/ui/layout/LayoutGroup.h"
#include "engine/view/ui/layout/Rect.h"

const FieldTable& DropDown::Fields()
{
    static const FieldTable table =
        FieldTable::Of<DropDown>("DropDown")
            .Base<UiControl>()
            .Add("options", &DropDown::options, "The texts to choose from")
            .Add("value", &DropDown::value, "Number of the chosen one, from 0")
            .Add("caption", &DropDown::caption, "The label that shows the chosen text")
            .Add("list", &DropDown::list, "An object below this one that is there only while it is open")
            .Add("row", &DropDown::row,
                 "An inactive object in the list with a button and a label, copied for each text");
    return table;
}

void DropDown::SetOptions(std::vector<std::string> texts)
{
    // Open rows would still show the old texts; the next Open fills them anew.
    Close();
    options = std::move(texts);
    ShowCaption();
}

void DropDown::SetValue(int32_t index)
{
    value = index;
    ShowCaption();
}

void DropDown::ShowCaption()
{
    // An index outside the options, such as -1 or 3 of 3 texts, stays in value and empties the
    // caption.
    if (caption)
        caption->SetText(value >= 0 && size_t(value) < options.size() ? options[size_t(value)] : "");
}

void DropDown::Open()
{
    if (isOpen || !list || !row || !IsInteractable())
        return;
    isOpen = true;
    for (int32_t i = 0; size_t(i) < options.size(); i++)
        FillRow(i);
    // Rows are kept for later openings: when 5 texts become 3, rows 3 and 4 are only hidden.
    for (size_t i = options.size(); i < rows.size(); i++)
        if (rows[i])
            rows[i]->SetActive(false);
    Rect* room = row->Parent() ? row->Parent()->Find<Rect>() : nullptr;
    if (const LayoutGroup* group = room ? row->Parent()->Find<LayoutGroup>() : nullptr)
        room->SetHeight(group->PreferredSize().y);

    // Over everything else on its canvas.
    SceneObject* top = &Object();
    while (top->Parent() && !top->Find<Canvas>())
        top = top->Parent();
    list->SetParent(top, SceneObject::Keep::World);
    list->SetActive(true);
}

void DropDown::FillRow(int32_t index)
{
    const size_t place = size_t(index);
    if (place >= rows.size())
        rows.resize(place + 1);
    // The handler is added only with a new copy. Added at each opening, it would run several times
    // for one click. The captured index stays right because a row never changes its place.
    if (!rows[place])
    {
        rows[place] = Instantiate(*row, row->Parent());
        if (Button* button = rows[place]->Find<Button>())
            button->clicked.Add(UntilDestroyed([this, index] { Choose(index); })).KeepForever();
    }
    rows[place]->SetActive(true);
    if (Button* button = rows[place]->Find<Button>())
        button->SetSelected(index == value);
    for (Label* label : rows[place]->FindBelow<Label>())
        label->SetText(options[place]);
}

void DropDown::Close()
{
    // Clears the flag even without a list, and makes a second call do nothing.
    if (!std::exchange(isOpen, false) || !list)
        return;
    list->SetActive(false);
    list->SetParent(&Object(), SceneObject::Keep::World);
}

void DropDown::Choose(int32_t index)
{
    // Choosing the present value again closes the list too, but raises nothing.
    Close();
    if (index == value)
        return;
    SetValue(index);
    changed.Raise(value);
}

void DropDown::OnClick(const PointerEvent&)
{
    isOpen ? Close() : Open();
}

void DropDown::OnEnable()
{
    UiControl::OnEnable();
    ShowCaption();
}

void DropDown::OnUpdate()
{
    if (!isOpen || !list)
        return;
    // A touch beside the list closes it.
    const Rect* own = Object().Find<Rect>();
    const Rect* open = list->Find<Rect>();
    // A touch on the control's own box is left to OnClick, which toggles. Closing here as well
    // would let that click open the list again.
    for (size_t i = 0; i < Input::TouchCount(); i++)
        if (const Input::Touch& touch = Input::GetTouch(i); touch.phase == Input::Phase::Began &&
                                                            !(own && own->Contains(touch.position)) &&
                                                            !(open && open->Contains(touch.position)))
            return Close();
}
