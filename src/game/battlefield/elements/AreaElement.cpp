/*
 * Answers a zone's messages and switches its effects. Attack messages go on to Attack, whose casts
 * take the element's own skin as their source.
 */
#include "game/battlefield/elements/AreaElement.h"

#include "engine/base/fields/FieldTable.h"
#include "framework/client/logic/map/EventMessage.h"
#include "game/rules/payloads/MessageEvent.h"
#include "game/rules/payloads/Messages.h"
#include "game/skills/effects/DefaultEffect.h"

namespace Velkarn::Elements {

const FieldTable& AreaElement::Fields()
{
    static const FieldTable table = FieldTable::Of<AreaElement>("AreaElement")
                                        .Base<DataElement>()
                                        .Add("effects", &AreaElement::effects, "They show while it lasts");
    return table;
}

void AreaElement::OnMessage(const EventMessage& message)
{
    LogMessage(message);
    // Every message is logged, but one that arrives while `show` is unset starts no cast.
    if (show && message.Event == Qel::MapData::Strategy::MessageEvent::Attack)
        Attack(ReadSkillMessage(message.Content));
}

void AreaElement::Show()
{
    for (const auto& effect : effects)
        effect->Show();
}

void AreaElement::Hide()
{
    for (const auto& effect : effects)
        effect->Hide();
}

Qel::CastSkin* AreaElement::GetCastObject() const
{
    // The skin is a mutable member, so this const method can hand it out; it lives as long as the
    // element.
    return &ownSkin;
}

}
