/*
 * Shows the player's props and equipment in two lists, one for each tab, and sends the chosen item
 * to the modal component. The lists are loaded again on a tab switch, on a user refresh while the
 * page is open, and on the messages RefreshProp and RefreshEquip. All loads end in Fill, which
 * also keeps the item open in the modal in step with its list.
 */
#include "screens/hub/online/StorePanel.h"

#include "framework/ui/NodeHelper.h"
#include "game/records/requests/InfoConnect.h"
#include "screens/dialogs/ModalComponent.h"
#include "screens/hub/MainPage.h"

namespace InfoConnect = game::Corvane::InfoConnect;
using game::Component::ModalComponent;

void StorePanel::OnInit()
{
    OnOnlineClick("showStorePage", [this] { Open(); });
    BindClose("showStorePage", "storePage");
    page.OnClick("switchStoreTab", [this](const std::string& tab) {
        State().Set("storeTab", tab);
        Load();
    });
    page.OnEvent("showStorePage", Qel::UIEvent::Open, [this](int32_t row) { ShowRow(row); });
    page.Receive(MainPage::Message::Ids().RefreshProp, [this] { LoadProps(); });
    page.Receive(MainPage::Message::Ids().RefreshEquip, [this] { LoadEquips(); });
}

void StorePanel::Open()
{
    // The page opens when the props have come, not at the click. If the player has clicked
    // something else by then, the answer is dropped and the page stays closed.
    const auto isWanted = requests.UntilNextClick("store");
    if (!isWanted)
        return;
    InfoConnect::Props(0, requests.Read<JsonArray>([this, isWanted](const JsonArray& props) {
        if (!isWanted())
            return;
        Set({{"storeTab", "prop"}, {"storePage", true}});
        Fill("propList", props, "propDetail", ModalComponent::Message::Ids().ShowProp);
    }));
}

void StorePanel::OnUserRefresh()
{
    if (State()["storePage"].ToBool())
        Load();
}

void StorePanel::Load()
{
    // A tab other than "prop" counts as equipment, as it does in ShowRow.
    State()["storeTab"].TextView() == "prop" ? LoadProps() : LoadEquips();
}

void StorePanel::LoadProps()
{
    const auto ask = [](const auto& reply) { InfoConnect::Props(0, reply); };
    requests.Insist<JsonArray>("props", ask, [this](const JsonArray& props) {
        Fill("propList", props, "propDetail", ModalComponent::Message::Ids().ShowProp);
    });
}

void StorePanel::LoadEquips()
{
    const auto ask = [](const auto& reply) { InfoConnect::Equips(0, reply); };
    requests.Insist<JsonArray>("equips", ask, [this](const JsonArray& equips) {
        Fill("equipList", equips, "equipDetail", ModalComponent::Message::Ids().ShowEquip);
    });
}

// The open item follows its row, or closes with it.
void StorePanel::Fill(const char* list, const JsonArray& rows, const char* detail, Qel::SystemValue show)
{
    // The list goes into the state first, since the row sent on below is read from there. If the
    // open item moved from row 4 to row 3, row 3 is sent; if it was used up, an empty object goes
    // out instead.
    Set(list, rows);
    if (const Json open = hub.Modal->State()[detail]; open.Has("id"))
        page.Send(show, Qel::ObjectOrEmpty(State()[list][FindRow(rows, open["id"].ToText())]));
}

void StorePanel::ShowRow(int32_t row) const
{
    const ModalComponent::Message& ids = ModalComponent::Message::Ids();
    const bool isProp = State()["storeTab"].ToText() == "prop";
    // A row that holds no item sends nothing, so the modal keeps what it has.
    if (const Json item = State()[isProp ? "propList" : "equipList"][row]; item.IsObject())
        page.Send(isProp ? ids.ShowProp : ids.ShowEquip, item);
}
