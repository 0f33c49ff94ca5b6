/*
 * Runs two pop-ups from page state: a choice of units, whose ids go to a stored callback, and a
 * choice of a build that leads on to placing it, with a mode and a direction for walls. The unit
 * list carries the picks itself, as a "select" flag on its entries, so that counting and
 * confirming read the same data. Leaving either build view goes through ResetPlacing, which gives
 * the next placing the same start.
 */
#include "screens/dialogs/ModalComponent.h"

#include "game/records/requests/InfoConnect.h"
#include "screens/dialogs/CommonComponent.h"

// The choice of units, and of a build with its wall.
namespace game::Component {

using Qel::UIEvent;

namespace {

constexpr int32_t wallDirections = 6;

}

void ModalComponent::BindUnits()
{
    page.OnClick("selectUnit", [this](int32_t index) { ToggleUnit(index); });
    // CloseUnits leaves the list in place, so the picks can still be read after it. The callback
    // is copied first because it may call SelectUnit, which replaces selectUnitCb while the
    // function is still running.
    page.OnEvent("selectUnit", UIEvent::Confirm, [this] {
        CloseUnits();
        if (const UnitsCallback callback = selectUnitCb)
            callback(SelectedUnits());
    });
    OnEvents("selectUnit", {UIEvent::Cancel, UIEvent::Close}, [this] { CloseUnits(); });
}

void ModalComponent::SelectUnit(UnitsCallback callback)
{
    selectUnitCb = std::move(callback);
    Corvane::InfoConnect::Units(0, life.Guard([this](const JsonArray& units) {
        Set({{"selectUnitModal", true}, {"selectUnitList", units}});
    }));
}

void ModalComponent::ToggleUnit(int32_t index)
{
    const Json unit = state["selectUnitList"][index];
    if (!unit.IsObject())
        return;
    // A unit whose status type is above 0 cannot be picked; its status text is shown and the
    // selection stays as it was.
    if (unit["status"]["type"].ToInt() > 0)
        return common.Toast(unit["status"]["text"].ToText());
    unit.Set("select", !unit["select"].ToBool());
    Set("chooseNumber", SelectedUnits().size());
}

std::vector<std::string> ModalComponent::SelectedUnits() const
{
    const Json units = state["selectUnitList"];
    std::vector<std::string> ids;
    for (size_t i = 0; i < units.Count(); i++)
        if (units[i]["select"].ToBool())
            ids.push_back(units[i]["id"].ToText());
    return ids;
}

void ModalComponent::CloseUnits()
{
    Set({{"selectUnitModal", false}, {"chooseNumber", 0}});
}

void ModalComponent::BindBuilds()
{
    page.Receive(Message::Ids().CreateBuild, [this](const JsonArray& list) { CreateBuild(list); });
    page.OnClick("createBuild", [this] { Set({{"createBuildModal", true}, {"chooseIndex", -1}}); });
    page.OnClick("createBuild", [this](int32_t index) { Set({{"chooseIndex", index}, {"createUI", true}}); });
    OnEvents("createBuild", {UIEvent::Close, UIEvent::Confirm, UIEvent::Cancel}, [this] {
        ResetPlacing();
        Set({{"createUI", false}, {"createBuildModal", false}});
    });
    page.OnEvent("showWallMenu", UIEvent::Close, [this] {
        ResetPlacing();
        Set("createUI", false);
    });
    page.OnClick("switchWall", [this](const std::string& mode) { Set("wallMode", mode); });
    page.OnClick("changeDirection", [this](const std::string& turn) {
        // A turn to the left adds 5 instead of taking 1 away, which keeps the remainder from going
        // negative: from 0 it gives (0 + 5) % 6 = 5.
        const int32_t step = turn == "left" ? wallDirections - 1 : 1;
        Set("wallDirection", (state["wallDirection"].ToInt() + step) % wallDirections);
    });
}

void ModalComponent::CreateBuild(const JsonArray& list)
{
    Set({{"createBuildList", list}, {"createBuildModal", true}});
}

void ModalComponent::ResetPlacing()
{
    Set({{"chooseIndex", -1},
         {"wallMenu", nullptr},
         {"wallMode", "mode1"},
         {"wallDirection", wallDirections - 1}});
}

}
