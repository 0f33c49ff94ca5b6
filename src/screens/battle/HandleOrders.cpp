/*
 * Turns what the map and the panel's widgets report into orders for the local match. A click on an
 * own build opens the menu, which remembers the cell and follows its troops each round until it is
 * closed. A skill starts at its button: the press stores currentDirect and triggers the aiming,
 * and the message that names a target is then carried out with that id. The skill list is rebuilt
 * from the match, so the ends of cool-downs live apart in coolTimeMap and are written into the
 * list afterwards.
 */
#include "screens/battle/HandleComponent.h"

#include "framework/core/geometry/MathTools.h"
#include "framework/core/texts/DateTools.h"
#include "framework/ui/WidgetSound.h"
#include "game/match/ObrinConnect.h"
#include "game/match/TestService.h"
#include "game/records/definitions/StaticTables.h"
#include "game/records/schema/RecordStores.h"
#include "game/rules/props/DefineType.h"
#include "game/rules/tables/DefineManager.h"
#include "game/rules/things/Build.h"
#include "screens/CoreSystemEvent.h"
#include "screens/CoreSystemMessage.h"

// The player's orders: troops, the build menu and skills.
namespace project::core::Component {

namespace ObrinConnect = game::Corvane::ObrinConnect;
using Qel::SoundType;
using Qel::UIEvent;

namespace {

constexpr int32_t highestBuildLevel = 3;
const std::string menuRound = "buildMenu";

// In troops. A level's entry holds the price of leaving it, entry 0 that of changing to the kind.
ShowAttr PricesOf(std::string_view kind, int32_t level)
{
    using namespace Qel::MapData::Strategy;
    return LevelRow(DefineManager::single().GetBuild(kind).Levels, level).Attr();
}

Json FindSkill(const Json& skills, const Json& row)
{
    for (size_t i = 0; i < skills.Count(); i++)
        if (skills[i]["id"].ToInt() == row["id"].ToInt())
            return skills[i];
    return {};
}

// New skills come last, so that no button moves away from where the player's hand knows it.
Json SkillsInOrder(const Json& rows, const Json& shown)
{
    // With [7, 3] shown and [3, 5, 7] from the match the result is [7, 3, 5]. Rows are taken from
    // the match even for shown skills, so one that it no longer lists drops out, and coolTimeEnd
    // has to be set again.
    const Json skills = Json::Array();
    for (const Json& list : {shown, rows})
        for (size_t i = 0; i < list.Count(); i++)
            if (const Json row = FindSkill(rows, list[i]);
                row.IsObject() && FindSkill(skills, row).IsMissing())
                // A copy, or the next match would find these cool-downs in the table.
                skills.Append(row.Clone());
    return skills;
}

}

void HandleComponent::BindTroops()
{
    const CoreSystemMessage& ids = CoreSystemMessage::Ids();
    page.Receive(ids.Click, [] { Qel::PlaySound(SoundType::Click, {}); });
    // Receiving this message is also what permits a drag of troops: ClassifyPress asks the page
    // for it.
    page.Receive(ids.GoTo, [](const Json& order) {
        Qel::PlaySound(SoundType::Cast, {});
        ObrinConnect::Move(order["aKey"].ToText(), order["bKey"].ToText(), 1);
    });
    page.Receive(ids.CancelSelectBuild, [this] { attack = false; });
    page.Receive(ids.SelectBuild, [this](const std::string& /*relation*/) {
        // Steps over a build repeat the message, so the flag lets the sound play on entry only.
        // CancelSelectBuild, sent when no build is aimed at, rearms it.
        if (!std::exchange(attack, true))
            Qel::PlaySound(SoundType::Select, {});
    });
}

void HandleComponent::BindMenu()
{
    page.Receive(CoreSystemMessage::Ids().DragStart, [this] { CloseMenu(); });
    page.Receive(CoreSystemMessage::Ids().PressBeside, [this] { CloseMenu(); });
    page.Receive(CoreSystemMessage::Ids().ClickBuild, [this](const Json& build) { OpenMenu(build); });
    page.OnClick("menuAction", [this](const std::string& action) { MenuAction(action); });
}

void HandleComponent::OpenMenu(const Json& build)
{
    // Ends the round of an earlier menu before buildKey changes.
    CloseMenu();
    buildKey = build["key"].ToText();
    const std::string type = build["type"].ToText();
    const int32_t level = build["level"].ToInt();
    const bool canRise = level < highestBuildLevel;
    // A train at level 2 gets trainUpdateShow and the price in entry 2; at level 3 it gets
    // neither, and maxShow instead.
    for (const std::string kind : {"base", "train", "tower", "fort"})
    {
        state.Set(kind + "UpdateShow", canRise && type == kind);
        if (canRise && type == kind)
            state.Set("updateNumber", PricesOf(kind, level).LevelUpdate());
    }
    for (const std::string kind : {"train", "tower", "fort"})
    {
        // A base is offered no other kind, and no build is offered its own: a tower gets train and
        // fort.
        state.Set(kind + "Show", type != "base" && type != kind);
        if (state[kind + "Show"].ToBool())
            state.Set(kind + "Number", PricesOf(kind, 0).Need());
    }
    Set({{"maxShow", !canRise},
         {"updateShow", canRise && (type == "base" || type == "train" || type == "tower")},
         {"menuShow", true}});
    page.Round(menuRound, [this] { FollowTroops(); });
    // Fills in what can be paid at once instead of a round later. It has to follow the Set of
    // menuShow, since CloseMenu does nothing while that is false.
    FollowTroops();
}

void HandleComponent::CloseMenu()
{
    // Each press on the map sends DragStart and so comes here; without an open menu it triggers no
    // CancelSelect.
    if (!state["menuShow"].ToBool())
        return;
    page.CancelRound(menuRound);
    page.Trigger(CoreSystemEvent::Ids().CancelSelect);
    Set({{"menuShow", false}, {"updateShow", false}, {"trainShow", false}, {"towerShow", false}});
}

// What can be paid changes with every squad that comes or goes, and the build may be lost.
void HandleComponent::FollowTroops()
{
    const auto build = Qel::TestService::single()->BuildAt(Qel::MathTools::ToVector2(buildKey));
    if (!build || !build->IsPlayer())
        return CloseMenu();
    // The upgrade price was fixed by OpenMenu from the build's level; the other three are the same
    // for any build.
    const std::pair<const char*, int32_t> prices[] = {{"updateOk", state["updateNumber"].ToInt()},
                                                      {"trainOk", PricesOf("train", 0).Need()},
                                                      {"towerOk", PricesOf("tower", 0).Need()},
                                                      {"fortOk", PricesOf("fort", 0).Need()}};
    // Set is called only when an answer changes. Troops equal to the price are enough: 20 can pay
    // 20.
    for (const auto& [key, price] : prices)
        if (const bool canPay = build->BattleProp.Health >= price; state[key].ToBool() != canPay)
            Set(key, canPay);
}

void HandleComponent::MenuAction(const std::string& action)
{
    // buildKey survives the closing and is used below. An action that is not listed merely closes
    // the menu.
    CloseMenu();
    if (action == "train" || action == "tower" || action == "fort")
        ObrinConnect::ChangeBuild(buildKey, action);
    else if (action == "baseUpdate" || action == "trainUpdate" || action == "towerUpdate" ||
             action == "fortUpdate")
        ObrinConnect::UpdateLevel(buildKey);
}

void HandleComponent::BindSkills()
{
    namespace DefineType = Qel::MapData::Strategy::DefineType;
    const CoreSystemMessage& ids = CoreSystemMessage::Ids();
    page.Receive(ids.HandleSelectTarget, [] { Qel::PlaySound(SoundType::Select, {}); });
    page.Receive(ids.HandleSelectBuild,
                 [this](const Value& id) { ExecuteDirect(DefineType::BuildByte, id); });
    page.Receive(ids.HandleSelectUnit, [this](const Value& id) { ExecuteDirect(DefineType::UnitByte, id); });
    page.Receive(ids.HandleSelectNode,
                 [this](const Value& cell) { ExecuteDirect(DefineType::NodeByte, cell); });

    page.OnEvent("skillDrag", UIEvent::Down, [this](int32_t index) {
        // Kept for ExecuteDirect, because the messages that come back name the target but not the
        // skill.
        currentDirect = state["skillList"][index]["id"].ToInt();
        page.Trigger(CoreSystemEvent::Ids().SelectTarget, currentDirect);
        Set("arrowShow", true);
    });
    page.OnEvent("skillDrag", UIEvent::Drag,
                 [this](int32_t) { page.Trigger(CoreSystemEvent::Ids().SelectTarget); });
    page.OnEvent("skillDrag", UIEvent::Up, [this](int32_t) {
        page.Trigger(CoreSystemEvent::Ids().CancelTarget);
        Set("arrowShow", false);
    });
    page.OnEvent("skillCooling", UIEvent::Down, [](int32_t) { Qel::PlaySound(SoundType::Fail, {}); });
    page.OnEvent("coolTimeOut", UIEvent::TimeOut, [this](int32_t) { Refresh(); });
}

void HandleComponent::LoadSkills()
{
    ObrinConnect::GetDirectList([this](const Json& rows) {
        state.Set("skillList", SkillsInOrder(rows, state["skillList"]));
        RefreshCoolTime();
    });
}

void HandleComponent::ExecuteDirect(uint8_t dataType, const Value& param)
{
    ObrinConnect::ExecuteDirect(currentDirect, dataType, param, [this](bool) {
        const Json row =
            RecordStores::GetRefererData(Corvane::DirectData.type, std::to_string(currentDirect));
        // Counted from the answer of the match: at 1000 with a coolTime of 30 the end is 1030.
        coolTimeMap[currentDirect] = Qel::DateTools::GetNowTime() + row["coolTime"].ToInt();
        RefreshCoolTime();
        Qel::PlaySound(SoundType::Cast, {});
    });
}

void HandleComponent::RefreshCoolTime()
{
    const Json skills = state["skillList"];
    // A direct that was not cast yet enters the map with 0, an end long past.
    for (size_t i = 0; i < skills.Count(); i++)
        skills[i].Set("coolTimeEnd", coolTimeMap[skills[i]["id"].ToInt()]);
    Refresh();
}

}
