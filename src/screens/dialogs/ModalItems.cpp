#include "screens/dialogs/ModalComponent.h"

#include "game/records/requests/InfoConnect.h"
#include "screens/PanelMessages.h"
#include "screens/dialogs/CommonComponent.h"

// The open prop or piece of equipment.
namespace game::Component {

using Qel::UIEvent;
namespace InfoConnect = Corvane::InfoConnect;

void ModalComponent::BindItems()
{
    page.Receive(Message::Ids().ShowProp, [this](const Json& prop) { Set("propDetail", prop); });
    page.OnEvent("showPropDetail", UIEvent::Close, [this] { Set("propDetail", Json::Object()); });
    const auto propSpent = [this] { return AwaitRewards("propDetail", MainPageMessage::Ids().RefreshProp); };
    page.OnClick("sellProp", [this, propSpent] {
        const Json prop = state["propDetail"];
        common.Number(1, 1, prop["number"].ToInt(), [prop, propSpent](int32_t number) {
            if (const auto reply = propSpent())
                InfoConnect::SellProp(prop["id"].ToInt(), number, *reply);
        });
    });
    page.OnClick("userProp", [this, propSpent] {
        if (const auto reply = propSpent())
            InfoConnect::UseProp(state["propDetail"]["id"].ToInt(), 0, int32_t(0), *reply);
    });

    page.Receive(Message::Ids().ShowEquip, [this](const Json& equip) { Set("equipDetail", equip); });
    page.OnEvent("showEquipDetail", UIEvent::Close, [this] { Set("equipDetail", Json::Object()); });
    for (const char* eventKey : {"sellEquip", "decomposeEquip"})
        page.OnClick(eventKey, [this] {
            if (const auto reply = AwaitRewards("equipDetail", MainPageMessage::Ids().RefreshEquip))
                InfoConnect::DismantleEquip(state["equipDetail"]["id"].ToInt(), *reply);
        });
    page.OnClick("strengthenEquip", [this] {
        const auto reload = [this] { page.Send(MainPageMessage::Ids().RefreshEquip); };
        if (const auto reply = requests.Deed("equipDetail", reload))
            InfoConnect::IntensifyEquip(state["equipDetail"]["id"].ToInt(), *reply);
    });
}

std::optional<project::core::Reply<JsonArray>> ModalComponent::AwaitRewards(const std::string& detail,
                                                                            Qel::SystemValue reload)
{
    return requests.Once<JsonArray>(detail, [this, detail, reload](const JsonArray& rewards) {
        Set(detail, nullptr);
        page.Send(reload);
        ShowReceive(rewards);
    });
}

}
