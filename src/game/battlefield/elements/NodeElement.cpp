/*
 * Shows a map node by switching its skin on and off with its visibility. It reports to the map
 * service when its record arrives, and it only logs messages.
 */
#include "game/battlefield/elements/NodeElement.h"

#include "engine/base/Log.h"
#include "engine/base/fields/FieldTable.h"
#include "framework/client/logic/map/EventMessage.h"
#include "game/battlefield/skins/LightSkins.h"
#include "game/battlefield/space/BigGameService.h"
#include "game/rules/things/Node.h"

namespace Velkarn::Elements {

const FieldTable& NodeElement::Fields()
{
    static const FieldTable table = FieldTable::Of<NodeElement>("NodeElement").Base<CoreElement>();
    return table;
}

NodeSkin* NodeElement::NodeSkin() const
{
    // Searched anew on each call, so it follows a change of skin; none without a skin.
    return skin ? skin->Find<::NodeSkin>() : nullptr;
}

void NodeElement::InitData(const std::shared_ptr<Node>& node)
{
    // Stored first, as the service is handed this element.
    data = node;
    Qel::BigGameService::single()->CheckStatus(node->GetPosition(), *this);
}

void NodeElement::OnMessage(const EventMessage& message)
{
    ::Log::Info("info message{0}", EventName(message.Event));
}

void NodeElement::Show()
{
    if (skin)
        skin->SetActive(true);
    CoreElement::Show();
}

void NodeElement::Hide()
{
    if (skin)
        skin->SetActive(false);
    CoreElement::Hide();
}

}
