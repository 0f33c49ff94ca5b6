/*
 * Gives each kind of object event a one-byte code that sender and receiver agree on. The codes run
 * without a gap from 0 to 27 and go on from 125 to 137. Being inline constants in a header, they
 * have one definition however many files include it. A code is matched by its number alone, so
 * changing one changes which event a received byte means.
 */
#pragma once

#include <cstdint>

namespace Qel::MapData::Strategy {

// What has happened to an object, with the record that the event's content holds, if any. They are plain
// bytes, since the server may send others.
namespace MessageEvent {

inline constexpr uint8_t None = 0;
inline constexpr uint8_t Move = 1;
inline constexpr uint8_t Wait = 2;
inline constexpr uint8_t Arrive = 3; // TouchMessage
inline constexpr uint8_t Attack = 4; // SkillMessage
inline constexpr uint8_t Build = 5;
inline constexpr uint8_t Destroy = 6;
inline constexpr uint8_t ReadyBehavior = 7; // ReadyMessage
inline constexpr uint8_t BreakBehavior = 8;
inline constexpr uint8_t HoldBase = 9;
inline constexpr uint8_t DestroyBase = 10;
inline constexpr uint8_t BreakBase = 11;
inline constexpr uint8_t Teleport = 12;
inline constexpr uint8_t SpeedTeleport = 13;
inline constexpr uint8_t TeleportIn = 14;
inline constexpr uint8_t TeleportOut = 15;
inline constexpr uint8_t Upgrade = 16;
inline constexpr uint8_t PutUnit = 17;
inline constexpr uint8_t DownUnit = 18;
inline constexpr uint8_t DataChange = 19;
inline constexpr uint8_t Buff = 20; // BuffMessage
inline constexpr uint8_t ReturnUnit = 21;
inline constexpr uint8_t DieUnit = 22;
inline constexpr uint8_t ReviveUnit = 23;
inline constexpr uint8_t PickUp = 24;
inline constexpr uint8_t Win = 25;  // TouchMessage
inline constexpr uint8_t Lose = 26; // TouchMessage
inline constexpr uint8_t Find = 27;
// The codes jump from 27 to 125 here. From 128 on they no longer fit a signed byte: read as
// int8_t, 128 would become -128 and match nothing, so keep them in uint8_t.
inline constexpr uint8_t OnBuild = 125;
inline constexpr uint8_t OnHoldBase = 126;
inline constexpr uint8_t OnDestroyBase = 127;
inline constexpr uint8_t OnRecovery = 128;
inline constexpr uint8_t OnUpgrade = 129;
inline constexpr uint8_t OnRemove = 130;
inline constexpr uint8_t OnUnRemove = 131;
inline constexpr uint8_t OnOpen = 132;
inline constexpr uint8_t OnClose = 133;
inline constexpr uint8_t OnStart = 134;
inline constexpr uint8_t OnEnd = 135;
inline constexpr uint8_t OnTextMessage = 136;
inline constexpr uint8_t OnAreaDestroy = 137;

}

}
