/*
 * Names the attributes by their text keys and gives typed read access to them. ShowAttr holds only
 * a pointer to a vector owned elsewhere, and its getters go through Get, which looks the key up
 * anew on each call. A change in the vector therefore shows at the next read, without an Update.
 */
#pragma once

#include "framework/attributes/ObjectAttr.h"

#include <string_view>

// The keys of the attributes that code reads.
namespace GAME_OBJECT_ATTR {

// The most health a body can have, and the health it has now.
inline constexpr std::string_view HEALTH = "allHealth";
// RuntimeContainer finds its battle index through this key, and GenerateBuilder sends a gain of it
// together with the maximum.
inline constexpr std::string_view RUNTIME_HEALTH = "health";
// Followed by its index, the field of one member of a squad.
inline constexpr std::string_view RUNTIME_HEALTH_PREFIX = "health_";
// Lookups go by the text, so altering a string reads another attribute, while renaming a constant
// does not.
inline constexpr std::string_view Visible = "visible";
inline constexpr std::string_view Direction = "direction";
inline constexpr std::string_view Distance = "distance";
inline constexpr std::string_view Attack = "attack";
inline constexpr std::string_view Defense = "defense";
inline constexpr std::string_view Readying = "readying";
inline constexpr std::string_view Crossed = "crossed";
inline constexpr std::string_view BeCross = "beCross";
inline constexpr std::string_view AttackDistance = "attackDistance";
inline constexpr std::string_view LevelUpdate = "levelUpdate";
inline constexpr std::string_view DefendDistance = "defendDistance";
inline constexpr std::string_view AttackSpeed = "attackSpeed";
inline constexpr std::string_view Speed = "speed";
inline constexpr std::string_view SpeedChange = "speedChange";
inline constexpr std::string_view Pace = "pace";
inline constexpr std::string_view View = "view";
inline constexpr std::string_view TargetType = "targetType";
inline constexpr std::string_view OffsetDistance = "offsetDistance";
inline constexpr std::string_view UnitNumber = "unitNumber";
inline constexpr std::string_view UnitAliveNumber = "unitAliveNumber";
// SceneObjectAttr sets this one and Account from the snapshot's own fields, over whatever its
// attribute list held.
inline constexpr std::string_view Identity = "identity";
// The text differs from the name: data and logs show this attribute as "user".
inline constexpr std::string_view Account = "user";
inline constexpr std::string_view RecoveryValue = "recoveryValue";
inline constexpr std::string_view RecoverySpeed = "recoverySpeed";
inline constexpr std::string_view Need = "need";

}

// A read-only view of an attribute vector, which must outlive it. Without a vector all values are 0.
class ShowAttr
{
public:
    ShowAttr() = default;
    explicit ShowAttr(const Qel::ObjectAttr& attr) : attr(&attr) {}
    // A temporary would be gone after the statement and leave the pointer dangling, so it is
    // refused at compile time.
    explicit ShowAttr(Qel::ObjectAttr&&) = delete;

    // Only points the view at another vector; no values are copied.
    void Update(const Qel::ObjectAttr& other) { attr = &other; }

    // This is the present health and AllHealth the maximum, whereas SceneObjectAttr::Health()
    // returns the maximum. Mind the difference when moving code between the two.
    int32_t Health() const { return Get(GAME_OBJECT_ATTR::RUNTIME_HEALTH); }
    int32_t AllHealth() const { return Get(GAME_OBJECT_ATTR::HEALTH); }
    int32_t Attack() const { return Get(GAME_OBJECT_ATTR::Attack); }
    int32_t Defense() const { return Get(GAME_OBJECT_ATTR::Defense); }
    int32_t AttackSpeed() const { return Get(GAME_OBJECT_ATTR::AttackSpeed); }
    int32_t AttackDistance() const { return Get(GAME_OBJECT_ATTR::AttackDistance); }
    int32_t Speed() const { return Get(GAME_OBJECT_ATTR::Speed); }
    int32_t SpeedChange() const { return Get(GAME_OBJECT_ATTR::SpeedChange); }
    // By how many percent a buff changes the speed that all else gives.
    int32_t Pace() const { return Get(GAME_OBJECT_ATTR::Pace); }
    int32_t View() const { return Get(GAME_OBJECT_ATTR::View); }
    int32_t DefendDistance() const { return Get(GAME_OBJECT_ATTR::DefendDistance); }
    int32_t RecoveryValue() const { return Get(GAME_OBJECT_ATTR::RecoveryValue); }
    int32_t RecoverySpeed() const { return Get(GAME_OBJECT_ATTR::RecoverySpeed); }
    int32_t LevelUpdate() const { return Get(GAME_OBJECT_ATTR::LevelUpdate); }
    int32_t Need() const { return Get(GAME_OBJECT_ATTR::Need); }

private:
    // A result of 0 does not tell a missing vector from an attribute that is really 0.
    int32_t Get(std::string_view key) const { return attr ? attr->Get(key) : 0; }

    // Not owned. Copies of a view share the same vector, and an Update on one leaves the others
    // where they were.
    const Qel::ObjectAttr* attr = nullptr;
};
