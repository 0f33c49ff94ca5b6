#pragma once

#include "engine/base/maths/Vectors.h"
#include "engine/base/text/EnumNames.h"
#include "framework/attributes/Change.h"

#include <atomic>

namespace Qel::MapData::Strategy {
class Account;
class Build;
class Unit;
struct ChangeInfo;
}

// What an object is to the player.
enum class Relation
{
    None = 0,
    Self = 1,
    Partner = 2,
    Enemy = 3
};

enum class Group
{
    None = 0,
    Royal = 1,
    Dark = 2,
    Red = 3,
    Blue = 4
};

enum class Identity
{
    None = 0,
    Red = 1,
    Green = 2,
    Blue = 3
};

std::span<const EnumName> NamesOf(Relation);
std::span<const EnumName> NamesOf(Identity);

// Helpers that the scenes and screens of the strategy game share. Write ::Global inside namespace game.
namespace Global {

inline constexpr int32_t timeRatio = 60;

// Who the player is; set on the main thread when the account is known.
struct Player
{
    std::atomic<::Identity> Identity = ::Identity::None;
    // The identity bits.
    std::atomic<int32_t> identity = 0;
    // Main thread only.
    std::shared_ptr<Qel::MapData::Strategy::Account> IdentityData;
};
Player& player();

Relation GetRelation(const Qel::MapData::Strategy::Account& account);
// None for a neutral one.
Relation GetRelation(const Qel::MapData::Strategy::Build& build);
Relation GetRelation(const Qel::MapData::Strategy::Unit& unit);

// The identity bit of side 1, 2 or 3; else 0.
int32_t GetIdentityType(int32_t side);
// The first side among the bits; None for all three.
::Identity GetIdentity(int32_t bits);
std::string GetIdentityString(int32_t bits);
::Group GetGroup(int32_t number);

std::string FormatLanguage(std::string_view key);
// The title of a faction, as a reference to a text.
std::string GetName(::Identity identity, ::Group group);

Qel::LifeChange MessageToLifeChange(Ref<Qel::Life> target,
                                    const std::vector<Qel::MapData::Strategy::ChangeInfo>& changes);
// From cells to the world.
std::vector<Vec3f> MessageToPositions(std::span<const Vec2i> cells);

// The local time of day.
int32_t CurrentHour();
int32_t CurrentMinutes();

}

// The kinds of text that rise above an object.
namespace OVERLAY_TEXT_TYPE {

inline constexpr std::string_view LEVEL_UP = "LevelUp";
inline constexpr std::string_view INJURED = "Injured";
inline constexpr std::string_view MISS = "Miss";
inline constexpr std::string_view FIRE = "Fire";
inline constexpr std::string_view BOMB = "Bomb";
inline constexpr std::string_view PIERCE = "Pierce";
inline constexpr std::string_view SHRAPNEL = "Shrapnel";
inline constexpr std::string_view SHELL = "Shell";
inline constexpr std::string_view BULLET = "Bullet";
inline constexpr std::string_view IGNORE = "Ignore";
inline constexpr std::string_view CURE = "Cure";
inline constexpr std::string_view REWARD = "Reward";
inline constexpr std::string_view POWER = "Power";
inline constexpr std::string_view TEXT = "Text";

// From a special code of a change, or from the first of them.
std::string_view Convert(int32_t type);
std::string_view Convert(std::span<const int32_t> specials);
// A miss shows even without a value.
constexpr bool CheckShow(int32_t type, int32_t value)
{
    return value != 0 || type == 1;
}

}

struct HitInfo
{
    Ref<Qel::Life> target;
    Qel::Change::Holder change;
};
