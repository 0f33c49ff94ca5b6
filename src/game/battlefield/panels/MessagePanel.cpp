/*
 * Passes a message to its text helper and switches the full form by zoom level.
 */
#include "game/battlefield/panels/MessagePanel.h"

#include "engine/tree/SceneObject.h"
#include "framework/ui/NodeHelper.h"

const FieldTable& MessagePanel::Fields()
{
    static const FieldTable table =
        FieldTable::Of<MessagePanel>("MessagePanel")
            .Base<OverlayItem>()
            .Add("info", &MessagePanel::info, "The full form")
            .Add("text", &MessagePanel::text, "Shows the message")
            .Add("changeLevel", &MessagePanel::changeLevel, "The last zoom level with the full form");
    return table;
}

void MessagePanel::Set(std::string_view message)
{
    text->SetValue(message);
}

void MessagePanel::SetLevel(int32_t s)
{
    // The limit is inclusive: with changeLevel at 1, levels 0 and 1 show the full form and 2 hides
    // it.
    info->SetActive(s <= changeLevel);
}
