/*
 * Gives the rows of the config table their schemas. Such a row pairs a key with a list, and the
 * key decides what the list holds: plain numbers, prices by level, or a single price. GetFields
 * makes that choice for one row, while ConfigInfo::fields describes three of the keys together as
 * members of one structure.
 */
#include "game/records/definitions/ConfigInfo.h"

#include "game/records/common/Conditions.h"
#include "game/records/schema/FieldKinds.h"

namespace project::core::Corvane {

const Schema& ConfigItemInfo::XPFields()
{
    static const Schema schema("XPFields", "",
                               {
                                   String("key", "Key"),
                                   List("value", "Value", Field::Int),
                               });
    return schema;
}

const Schema& ConfigItemInfo::LevelConsumeFields()
{
    // Each element of the list is a LevelConsume, which pairs a level with its own list of costs;
    // ConsumeFields holds such a list of costs directly.
    static const Schema schema("LevelConsumeFields", "",
                               {
                                   String("key", "Key"),
                                   List("value", "Value", LevelConsume::fields),
                               });
    return schema;
}

const Schema& ConfigItemInfo::ConsumeFields()
{
    static const Schema schema("ConsumeFields", "",
                               {
                                   String("key", "Key"),
                                   List("value", "Value", DataRelationReachInfo::fields),
                               });
    return schema;
}

const Schema& ConfigInfo::GetFields(std::string_view key)
{
    // A new key needs a branch here as well as its constant, or its rows get the empty schema. For
    // example, "reset_power_consume" passes the first two tests and gets ConsumeFields.
    if (key == AccountXP || key == GameXP || key == UnitXP || key == LegionXP)
        return ConfigItemInfo::XPFields();
    if (key == CharacterConsume)
        return ConfigItemInfo::LevelConsumeFields();
    if (key == LegionCreate || key == ResetPower || key == StrengthenEquip)
        return ConfigItemInfo::ConsumeFields();
    return Schema::Empty();
}

// clang-format off
const Schema& LevelConsume::fields()
{
    // The level is text here, not a number, so compare it as such.
    static const Schema schema("LevelConsume", "等级消耗", {
        String("level", "等级"),
        List("consume", "消耗", DataRelationReachInfo::fields),
    });
    return schema;
}

const Schema& ConfigInfo::fields()
{
    static const Schema schema("ConfigInfo", "配置信息", {
        Struct("account_xp", "账号经验", ConfigItemInfo::XPFields),
        Struct("character_consume", "角色消耗", ConfigItemInfo::LevelConsumeFields),
        Struct("game_xp", "游戏经验", ConfigItemInfo::XPFields),
    });
    return schema;
}
// clang-format on

}
