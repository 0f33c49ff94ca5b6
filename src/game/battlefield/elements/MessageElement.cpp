/*
 * Shows a text over a point of the map on a panel from the overlay service. Every use of the panel
 * goes through OpenPanel, which opens it once until OnRecovery closes it.
 */
#include "game/battlefield/elements/MessageElement.h"

#include "engine/base/fields/FieldTable.h"
#include "framework/ui/overlays/OverlayService.h"
#include "game/battlefield/panels/MessagePanel.h"

namespace Velkarn::Elements {

const FieldTable& MessageElement::Fields()
{
    static const FieldTable table = FieldTable::Of<MessageElement>("MessageElement").Base<BaseElement>();
    return table;
}

bool MessageElement::OpenPanel()
{
    // The flag is set even if opening fails, so there is one attempt per use, and callers go by
    // the result.
    if (!std::exchange(isOpen, true))
        Qel::OverlayService::single()->OpenOverlayItem("MessagePanel", Panel, this);
    return bool(Panel);
}

void MessageElement::Message(const std::string& text, Vec3f position)
{
    if (OpenPanel())
        Panel->Set(text);
    // The element moves even if there is no panel for the text.
    SetPosition(position);
    UpdatePosition(position);
}

void MessageElement::Show()
{
    if (OpenPanel())
        Qel::OverlayService::single()->Show(Panel.Get());
}

void MessageElement::Hide()
{
    if (OpenPanel())
        Qel::OverlayService::single()->Hide(Panel.Get());
}

void MessageElement::OnRecovery()
{
    // Lets the next use open a panel again.
    isOpen = false;
    Qel::OverlayService::single()->CloseOverlayItem(Panel.Get());
}

}
