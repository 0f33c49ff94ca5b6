/*
 * Fills a drop-down with texts from the data and passes the choice both ways as an integer.
 * OnStart subscribes to the control, so a choice goes out through Change; SetData fills the
 * options first, then lets the base bind the value, which reaches the control through BindInt.
 */
#include "framework/ui/inputs/DropdownHelper.h"

#include "engine/view/ui/controls/DropDown.h"
#include "framework/ui/Beside.h"
#include "framework/ui/texts/LocalText.h"

namespace Qel {

const FieldTable& DropdownHelper::Fields()
{
    static const FieldTable table =
        FieldTable::Of<DropdownHelper>("DropdownHelper")
            .Base<NodeHelper>()
            .Add("online", &DropdownHelper::online, "Look the texts up in the current language")
            .Add("local", &DropdownHelper::local, "They are keys of the group \"language\"")
            .Add("dropdown", &DropdownHelper::dropdown, "The drop-down")
            .Add("select", &DropdownHelper::select, "Path of the list of texts");
    return table;
}

void DropdownHelper::OnStart()
{
    changed =
        Required(dropdown, "dropdown").changed.Add(UntilDestroyed([this](int32_t value) { Change(value); }));
}

std::string DropdownHelper::GetText(const std::string& text) const
{
    // An empty text is not looked up; local only matters while online is set.
    return online && !text.empty() ? LookUp(text, local ? TextGroup::Language : TextGroup::InKey) : text;
}

void DropdownHelper::SetData(const Json& object)
{
    if (!select.IsEmpty())
    {
        const Json texts = select.Get(DataFor(object));
        std::vector<std::string> options;
        // Anything but an array yields no options, which empties the drop-down.
        for (size_t i = 0; texts.IsArray() && i < texts.Count(); i++)
            options.push_back(GetText(texts.At(i).ToText()));
        // Unchanged options are left alone, so rebinding the same data does not rebuild the list.
        if (::DropDown& shown = Required(dropdown, "dropdown"); shown.Options() != options)
            shown.SetOptions(std::move(options));
    }
    NodeHelper::SetData(object);
}

void DropdownHelper::BindInt(int32_t value)
{
    if (::DropDown& shown = Required(dropdown, "dropdown"); shown.Value() != value)
        shown.SetValue(value);
}

}
