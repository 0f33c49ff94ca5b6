/*
 * Runs the list of characters, the page of one of them and the chooser. The rows live in the
 * page's state as "unitList", and unitIndex says which one the page shows. Actions on that page
 * change the rows in place and then call RefreshRows, which computes them anew and publishes the
 * shown one as "unitInfo". Sizes and the leader are passed to the space by triggered events.
 */
#include "screens/hub/CharacterPanel.h"

#include "engine/base/Log.h"
#include "framework/ui/WidgetSound.h"
#include "game/match/ObrinConnect.h"
#include "game/records/definitions/CharacterRows.h"
#include "game/records/schema/Define.h"
#include "screens/dialogs/CommonComponent.h"
#include "screens/dialogs/ModalComponent.h"
#include "screens/hub/MainPage.h"
#include "screens/hub/MainSpace.h"

#include <algorithm>
#include <array>

namespace ObrinConnect = game::Corvane::ObrinConnect;
using game::Corvane::UserCharacterInfo;
using Qel::UIEvent;

namespace {

// The order matters: it gives the numbers from 1 that rows keep as "index", the way Next and Prev
// go round, and the size that a page opens with.
constexpr std::array<std::string_view, 3> characterSizes = {"small", "middle", "large"};

// From 1; 0 for an unknown size.
int32_t NumberOfSize(std::string_view size)
{
    const auto found = std::ranges::find(characterSizes, size);
    return found == characterSizes.end() ? 0 : int32_t(found - characterSizes.begin()) + 1;
}

std::string UnitKeyOf(const Json& character)
{
    return character["info"]["unitInfo"]["key"].ToText();
}

}

void CharacterPanel::OnInit()
{
    BindList();
    BindPage();
    BindChooser();
}

void CharacterPanel::BindList()
{
    // The same key is bound twice: without a row it loads the list and opens it, with a row it
    // opens that character's page.
    page.OnClick("showUnitListPage", [this] {
        ObrinConnect::Characters([this](const JsonArray& characters) {
            Set({{"mainPage", false}, {"unitListPage", true}, {"unitList", characters}});
        });
    });
    page.OnClick("showUnitListPage", [this](int32_t row) { OpenPage(row); });
    page.OnEvent("showUnitListPage", UIEvent::Close,
                 [this] { Set({{"unitListPage", false}, {"mainPage", true}}); });
}

void CharacterPanel::BindPage()
{
    const std::string key = "showUnitPage";
    page.OnClick(key, [this] { Set("unitPage", true); });
    page.OnEvent(key, UIEvent::Close, [this] {
        Set({{"unitPage", false}, {"unitListPage", true}});
        page.Trigger(MainSpaceEvent::Ids().HideUnit);
    });
    page.OnEvent(key, UIEvent::Buy, [this] { Buy(); });
    page.OnEvent(key, UIEvent::Select, [this] { Select(); });
    page.OnEvent(key, UIEvent::Upgrade, [this](int32_t value) {
        Log::NotAnError("SHOW_UNIT_PAGE: {0}", value);
        Upgrade();
    });
    page.OnEvent(key, UIEvent::Switch, [this](const std::string& size) { ShowSize(size); });
    page.OnEvent(key, UIEvent::Next, [this] { CycleSize(1); });
    page.OnEvent(key, UIEvent::Prev, [this] { CycleSize(-1); });
}

void CharacterPanel::BindChooser()
{
    page.OnClick("goUnit", [this] { hub.Modal->SelectUnit([](const std::vector<std::string>&) {}); });
    page.OnClick("chooseUnit", [this](int32_t row) { Set("chooseIndex", row); });
    page.OnEvent("chooseUnit", UIEvent::Confirm, [this] {
        CloseChooser(State()["unitList"][State()["chooseIndex"].ToInt()]["id"].ToText());
    });
    for (const UIEvent event : {UIEvent::Close, UIEvent::Cancel})
        page.OnEvent("chooseUnit", event, [this] { CloseChooser(""); });
}

void CharacterPanel::CloseChooser(const std::string& id)
{
    // The callback is optional. It runs before the choice is reset and stays set afterwards, so
    // the next closing calls it again unless it is replaced.
    if (selectCb)
        selectCb(id);
    Set({{"chooseIndex", -1}, {"chooseUnitModal", false}});
}

void CharacterPanel::OpenPage(int32_t row)
{
    if (!State()["unitList"][row].IsObject())
        return;
    // Row() reads this index, so it must be set before ShowSize, which writes to the row.
    unitIndex = row;
    Set({{"unitListPage", false}, {"unitPage", true}});
    ShowSize(characterSizes.front());
}

void CharacterPanel::ShowSize(std::string_view size)
{
    if (!Row().IsObject())
        return;
    // Row() hands out a Json that shares its content with the list, so these writes land in
    // "unitList" itself.
    Row().Set("type", size);
    // An unknown size has number 0 and leaves the old "index" as it is.
    if (const int32_t number = NumberOfSize(size))
        Row().Set("index", number);
    RefreshRows();
    page.Trigger(MainSpaceEvent::Ids().ShowUnit, Format("{0}-{1}", UnitKeyOf(Row()), size));
}

void CharacterPanel::CycleSize(int32_t step)
{
    const std::string size = Row()["type"].ToText();
    const int32_t number = NumberOfSize(size);
    const auto count = int32_t(characterSizes.size());
    // Adding count keeps the sum from going below zero. From "large" a step of 1 gives (3 - 1 + 1
    // + 3) % 3 = 0, "small"; from "small" a step of -1 gives (1 - 1 - 1 + 3) % 3 = 2, "large". A
    // size that isn't in the table is shown again unchanged.
    ShowSize(number == 0 ? size : characterSizes[size_t((number - 1 + step + count) % count)]);
}

void CharacterPanel::Buy()
{
    if (!Row().IsObject())
        return;
    ObrinConnect::BuyCharacter(Row()["id"].ToInt(), [this](bool) {
        Row().Set("buy", true);
        RefreshRows();
        Qel::PlaySound(Qel::SoundType::Success, {});
        Common().Achieved("购买成功！");
    });
}

void CharacterPanel::Select()
{
    Log::NotAnError("SHOW_UNIT_PAGE");
    if (!Row().IsObject())
        return;
    ObrinConnect::SelectCharacter(Row()["id"].ToInt(), [this](bool) {
        Log::NotAnError("{0}", Row()["id"].ToText());
        const Json rows = State()["unitList"];
        // Every row is written, not just the chosen one, so that the one selected before loses its
        // mark.
        for (size_t i = 0; i < rows.Count(); i++)
            rows[i].Set("select", int32_t(i) == unitIndex);
        RefreshRows();
        ShowLeader();
    });
}

void CharacterPanel::Upgrade()
{
    if (!Row().IsObject())
        return;
    // Once may give no reply object, and then no request is sent.
    const auto reply = requests.Once<bool>("raise", [this](bool) {
        // The answer carries no new level, so the row is counted up here before the refresh
        // computes the rest from it.
        UserCharacterInfo::SetData(Row(), "level", Row()["level"].ToInt() + 1);
        RefreshRows();
        // The raised character may be the leader, whose data is kept apart from the list.
        LoadLeader();
        Common().Achieved("升级成功！");
    });
    if (reply)
        ObrinConnect::UpgradeCharacter(Row()["id"].ToInt(), *reply);
}

// All rows, since spending gold on one character changes what the player can afford of the others.
void CharacterPanel::RefreshRows()
{
    const Json rows = State()["unitList"];
    for (size_t i = 0; i < rows.Count(); i++)
        rows.SetAt(i, project::core::Define::Refresh(UserCharacterInfo::fields(), rows[i]));
    // The loop puts new values into the list, so the shown row has to be read again after it.
    Set("unitInfo", Row());
}

void CharacterPanel::LoadLeader()
{
    ObrinConnect::CurrentCharacter([this](const Json& leader) { Set("currentUnitInfo", leader); });
}

void CharacterPanel::ShowLeader()
{
    LoadLeader();
    // Without a leader in the state nothing is triggered.
    if (const Json leader = State()["currentUnitInfo"]; leader.IsObject())
        page.Trigger(MainSpaceEvent::Ids().ShowCharacter, UnitKeyOf(leader));
}
