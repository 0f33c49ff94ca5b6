#pragma once

#include "game/records/schema/Schema.h"

// The table "config". Each row is a key and a value, whose form depends on the key.
namespace project::core::Corvane {

struct ConfigItemInfo
{
    static const Schema& XPFields();
    static const Schema& LevelConsumeFields();
    static const Schema& ConsumeFields();
};

// The price of one level.
struct LevelConsume
{
    static const Schema& fields();
};

// Describes the loaded table as reference data.
struct ConfigInfo
{
    static const Schema& fields();
    // The schema of a row; an empty one for an unknown key.
    static const Schema& GetFields(std::string_view key);

    static constexpr std::string_view AccountXP = "account_xp";
    static constexpr std::string_view CharacterConsume = "character_consume";
    static constexpr std::string_view GameXP = "game_xp";
    static constexpr std::string_view LegionXP = "legion_xp";
    static constexpr std::string_view UnitXP = "unit_xp";
    static constexpr std::string_view LegionCreate = "legion_create";
    static constexpr std::string_view ResetPower = "reset_power_consume";
    static constexpr std::string_view StrengthenEquip = "strengthen_equip_consume";
};

namespace ConfigData {

inline constexpr std::string_view type = "config";
inline constexpr std::string_view legionXPKey = ConfigInfo::LegionXP;
inline constexpr std::string_view accountXPKey = ConfigInfo::AccountXP;
inline constexpr std::string_view characterConsumeKey = ConfigInfo::CharacterConsume;
inline constexpr std::string_view unitXPKey = ConfigInfo::UnitXP;
inline constexpr std::string_view legionCreate = ConfigInfo::LegionCreate;
inline constexpr std::string_view resetPower = ConfigInfo::ResetPower;

inline constexpr SchemaOf XPFields = ConfigItemInfo::XPFields;
inline constexpr SchemaOf LevelConsumeFields = ConfigItemInfo::LevelConsumeFields;
inline constexpr SchemaOf legionCreateFields = ConfigItemInfo::ConsumeFields;
inline constexpr SchemaOf resetPowerFields = ConfigItemInfo::ConsumeFields;

}

}
