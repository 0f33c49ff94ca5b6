/*
 * Shows a prop or a piece of equipment from page state and sends the requests to sell, use,
 * dismantle or strengthen it. A reply object is fetched just before sending, after the question if
 * there is one, and without it no request goes out. AwaitRewards handles the answers that bring
 * rewards: it clears the item, tells the page to reload and shows the rewards. Strengthening only
 * causes the reload.
 */
#include "screens/dialogs/ModalComponent.h"

#include "game/records/common/Conditions.h"
#include "game/records/definitions/ConfigInfo.h"
#include "game/records/requests/InfoConnect.h"
#include "game/records/schema/Define.h"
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
            // Fetched inside the callback and not at the click, so a number that is never
            // confirmed leaves no request marked as pending.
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
    const auto ask = [this](const char* eventKey, auto question) {
        // The id is read at the click and handed on, so the request concerns the piece that was
        // open when the question was asked.
        page.OnClick(eventKey, [this, question] { (this->*question)(state["equipDetail"]["id"].ToInt()); });
    };
    ask("sellEquip", &ModalComponent::AskToSellEquip);
    // Decomposing asks the same question and sends the same DismantleEquip request as selling.
    ask("decomposeEquip", &ModalComponent::AskToSellEquip);
    ask("strengthenEquip", &ModalComponent::AskToStrengthenEquip);
}

void ModalComponent::AskToSellEquip(int32_t id)
{
    common.Modal("gearSellTitle", "gearSellDesc", life.Guard([this, id](bool yes) {
        if (!yes)
            return;
        if (const auto reply = AwaitRewards("equipDetail", MainPageMessage::Ids().RefreshEquip))
            InfoConnect::DismantleEquip(id, *reply);
    }));
}

void ModalComponent::AskToStrengthenEquip(int32_t id)
{
    using namespace project::core::Corvane;
    const auto strengthen = [this, id](bool yes) {
        const auto reload = [this] { page.Send(MainPageMessage::Ids().RefreshEquip); };
        // After a refusal Deed is not called at all. Nothing here clears "equipDetail", so the
        // piece stays open after it was strengthened.
        if (const auto reply = yes ? requests.Deed("equipDetail", reload) : std::nullopt)
            InfoConnect::IntensifyEquip(id, *reply);
    };
    // If the configuration has no object here, the question is still asked, only without a price.
    const Json price = common.State()["config"][ConfigInfo::StrengthenEquip]["value"][0];
    if (price.IsObject())
        common.Modal("gearStrengthenTitle", "gearStrengthenDesc",
                     project::core::Define::Refresh(DataRelationReachInfo::fields(), price),
                     life.Guard(strengthen));
    else
        common.Modal("gearStrengthenTitle", "gearStrengthenDesc", life.Guard(strengthen));
}

std::optional<project::core::Reply<JsonArray>> ModalComponent::AwaitRewards(const std::string& detail,
                                                                            Qel::SystemValue reload)
{
    const int32_t id = state[detail]["id"].ToInt();
    return requests.Once<JsonArray>(detail, [this, detail, id, reload](const JsonArray& rewards) {
        // He may have opened another one meanwhile.
        if (state[detail]["id"].ToInt() == id)
            Set(detail, nullptr);
        // Sent even if another item is open by now, because the first one has been spent all the
        // same.
        page.Send(reload);
        ShowReceive(rewards);
    });
}

}
