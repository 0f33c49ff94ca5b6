#pragma once

#include "game/rules/things/DataRender.h"

// Small helpers that the files of TestService share.
namespace Qel::MatchTools {

inline constexpr std::string_view baseKind = "base";
// Bits of a transmit's TriggerAction.
inline constexpr int32_t triggersOnLeaving = 1;
inline constexpr int32_t triggersOnReaching = 2;

// Game time in seconds.
float Now();
// Whether a period, given in milliseconds and counted in whole seconds, has passed. One below 1 never has.
bool IsDue(float last, int32_t period);

// A change set of these fields with their present values as the former ones. Take it before the change.
MapData::UpdateResult Changing(const MapData::Strategy::StrategyObject& object,
                               std::initializer_list<std::string_view> fields);
Corvane::Logic::EventMessage Event(uint8_t event);
// Starts a unit at the first cell of its positions.
Corvane::Logic::EventMessage MoveEvent();
// The direct that the object's transmit releases on one of these triggers.
std::optional<int32_t> TransmitDirect(const MapData::Strategy::StrategyObject& object, int32_t triggers);

// Tells the objects of a match who the local player is. It outlives them all.
MapData::Strategy::MapDataInput& LocalInput();

}
