/*
 * Turns view, camera and zoom into calls of Show, Hide, ShowPanel, HidePanel and SetLevel.
 * OnLateUpdate lets a shown element take its step and then calls Refresh, which works out both
 * states and passes them to the setters. These remember the last value and act only on a
 * difference; OnInit empties that memory.
 */
#include "game/battlefield/elements/CoreElement.h"

#include "engine/base/fields/FieldTable.h"
#include "framework/client/logic/map/EventMessage.h"
#include "framework/core/messages/SystemInput.h"
#include "game/rules/payloads/MessageEvent.h"

namespace Velkarn::Elements {

const FieldTable& CoreElement::Fields()
{
    static const FieldTable table = FieldTable::Of<CoreElement>("CoreElement")
                                        .Base<BaseElement>()
                                        .Add("panelShowLevel", &CoreElement::panelShowLevel,
                                             "The last zoom level at which its panel shows");
    return table;
}

void CoreElement::OnInit()
{
    // Empty equals neither true nor false, so the first refresh calls Show or Hide in either case.
    visible.reset();
    panelVisible.reset();
}

void CoreElement::OnRecovery()
{
    // Called directly and not through the setters, so both run even if the element is hidden
    // already; overrides must bear that.
    Hide();
    HidePanel();
}

void CoreElement::OnLateUpdate()
{
    if (exist && show)
        Step();
    // Its step may have been its end.
    Refresh();
}

void CoreElement::Refresh()
{
    if (!exist)
        return;
    const Qel::SystemInput& input = Qel::SystemInput::Get();
    inArea = input.CheckInArea(GetPosition());
    const bool shown = GetVisible(inView, inArea, input.level);
    // The element goes before its panel, so Show has run by the time ShowPanel does.
    SetVisible(shown);
    SetPanelVisible(GetPanelVisible(shown, inView, inArea, input.level));
    // While hidden, level is left alone. Appearing sets it to -1, so SetLevel follows in the same
    // refresh even if the zoom has not moved.
    if (shown && std::exchange(level, input.level) != input.level)
        SetLevel(level);
}

void CoreElement::SetVisible(bool value)
{
    if (std::exchange(visible, value) == value)
        return;
    if (!value)
        return Hide();
    level = -1;
    Show();
}

void CoreElement::SetPanelVisible(bool value)
{
    if (std::exchange(panelVisible, value) == value)
        return;
    if (!value)
        return HidePanel();
    level = -1;
    ShowPanel();
}

void CoreElement::LogMessage(const EventMessage& message) const
{
    Log("OnMessage", "message->{0}", EventName(message.Event));
}

std::string CoreElement::EventName(uint8_t event)
{
    static constexpr std::string_view fromNone[] = {
        "None",     "Move",          "Wait",          "Arrive",      "Attack",      "Build",
        "Destroy",  "ReadyBehavior", "BreakBehavior", "HoldBase",    "DestroyBase", "BreakBase",
        "Teleport", "SpeedTeleport", "TeleportIn",    "TeleportOut", "Upgrade",     "PutUnit",
        "DownUnit", "DataChange",    "Buff",          "ReturnUnit",  "DieUnit",     "ReviveUnit",
        "PickUp",   "Win",           "Lose",          "Find"};
    static constexpr std::string_view fromOnBuild[] = {
        "OnBuild", "OnHoldBase", "OnDestroyBase", "OnRecovery", "OnUpgrade",     "OnRemove",     "OnUnRemove",
        "OnOpen",  "OnClose",    "OnStart",       "OnEnd",      "OnTextMessage", "OnAreaDestroy"};
    // The names stand in the order of the event numbers: 3 gives "Arrive" and 27 "Find". A new
    // event needs its name at the same place.
    if (event < std::size(fromNone))
        return std::string(fromNone[event]);
    // A number between the two tables makes the difference negative, which as size_t is huge, so
    // it fails the test below and is printed as a number.
    const auto later = size_t(event - Qel::MapData::Strategy::MessageEvent::OnBuild);
    return later < std::size(fromOnBuild) ? std::string(fromOnBuild[later]) : std::to_string(event);
}

}
