/*
 * Hands each UiKey payload to the page as a ServiceMessage without reading it, one message per
 * entry, so its layout matters only to the page; entries with other codes are passed over.
 */
#include "game/objects/plugins/UiPlugin.h"

#include "framework/core/messages/SystemMessage.h"
#include "framework/ui/BasePage.h"
#include "framework/ui/overlays/MiniMapService.h"
#include "framework/ui/overlays/OverlayService.h"
#include "game/objects/services/DataService.h"
#include "game/objects/space/InfoKey.h"

namespace Qel {

GamePlugin::ServiceList UiPlugin::GetRequireService() const
{
    return {DataService::single(), OverlayService::single(), MiniMapService::single()};
}

void UiPlugin::OnProcessRoom(const Value& data)
{
    ForEachProcessEntry(data, [this](InfoKey code, const Value& payload) {
        if (code == InfoKey::UiKey)
            Page().Send(SystemMessage::Ids().ServiceMessage, payload);
    });
}

}
