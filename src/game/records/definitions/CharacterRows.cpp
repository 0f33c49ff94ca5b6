/*
 * Describes characters, tricks and cards as schemas and works out the values that the rows don't
 * carry themselves. A player's character finds its CharacterInfo row through cId, and the Custom
 * functions then derive level, levelIndex and attr from the player's data and that row. SetData
 * writes the level to the entry of data that CharacterLevel reads, and both take its key from
 * CharacterLevelId, so the two stay in step.
 */
#include "game/records/definitions/CharacterRows.h"

#include "engine/base/text/Format.h"
#include "game/records/common/Conditions.h"
#include "game/records/common/ShowTexts.h"
#include "game/records/definitions/BuildRows.h"
#include "game/records/definitions/ConfigInfo.h"
#include "game/records/definitions/StaticTables.h"
#include "game/records/definitions/UnitRows.h"
#include "game/records/schema/FieldKinds.h"
#include "game/rules/tables/DefineManager.h"

namespace game::Corvane {

using namespace project::core;
using namespace project::core::Corvane;

namespace {

Json CardTypeIcon(const Json& card)
{
    // Type "hero" with icon "3" gives "hero-3".
    return Format("{0}-{1}", card["type"].ToText(), card["icon"].ToText());
}

std::string CharacterLevelId()
{
    // The keys of data are text, so the numeric id is spelled out: an id of 7 selects data["7"].
    return std::to_string(
        Qel::MapData::Strategy::DefineManager::single().GetRelationGroupId("character", "level"));
}

Json CharacterLevel(const Json& character)
{
    return character["data"][CharacterLevelId()];
}

Json CharacterLevelIndex(const Json& character)
{
    // Levels count from 1 and indexes from 0, so level 1 gives 0. This reads the derived level, so
    // level has to be worked out first.
    return int64_t(character["level"].ToInt()) - 1;
}

Json SizeAttributes(const Json& character)
{
    const std::string size = character["type"].ToText();
    // The type is used below as a field name of CharacterInfo, so these words must match its lists
    // small, middle and large. With any other type, an empty one included, attr is null.
    if (size != "small" && size != "middle" && size != "large")
        return nullptr;
    return UserCharacterInfo::GetAttr(character["info"][size]);
}

}

Json UserCharacterInfo::GetAttr(const Json& effects)
{
    // Only the list of each effect is read, not its relation, so effects on different targets end
    // up in the same object. Without effects the result is an empty object, not null.
    const Json attributes = Json::Object();
    for (size_t i = 0; i < effects.Count(); i++)
        EffectInfo::AddAttributes(effects[i]["list"], attributes);
    return attributes;
}

Json UserCharacterInfo::SetData(const Json& character, std::string_view /*key*/, int32_t value)
{
    // Only data changes here: level and levelIndex keep their earlier values until they are
    // derived again.
    character["data"].Set(CharacterLevelId(), value);
    return character;
}

// clang-format off
const Schema& EffectItemRelation::fields()
{
    static const Schema schema("EffectItemRelation", "效果目标信息", {
        String("type", "类型"),
        List("ids", "IDs", Field::Int),
    });
    return schema;
}

const Schema& EffectItemListItem::fields()
{
    static const Schema schema("EffectItemListItem", "效果列表信息", {
        String("type", "类型"),
        Int("key", "KEY"),
        Int("value", "VALUE"),
    });
    return schema;
}

const Schema& EffectItem::fields()
{
    static const Schema schema("EffectItem", "效果信息", {
        Struct("relation", "关系", EffectItemRelation::fields),
        List("list", "列表", EffectItemListItem::fields),
    });
    return schema;
}

const Schema& TrickInfo::fields()
{
    static const Schema schema("TrickInfo", "特技信息", {
        Int("id", "id"),
        String("name", "标题"),
        String("desc", "描述"),
        String("key", "key"),
        String("icon", "图标"),
        Int("quality", "品级"),
        List("effect", "效果", ShowAttrTextInfo::fields).Ignore(),
    });
    return schema;
}

const Schema& TrickSetting::fields()
{
    // The trick is looked up by the id of this row, so id must be that of a row in the trick
    // table.
    static const Schema schema("TrickSetting", "特技配置", {
        Int("id", "id"),
        String("level", "key"),
        Struct("info", "Info", TrickInfo::fields).Referer(TrickData.type, "id"),
    });
    return schema;
}

const Schema& CharacterInfo::fields()
{
    // directInfo and unitInfo are found through ids in this row. levelInfo is instead the fixed
    // row "character_consume" of the config table, so every character gets the same price list.
    static const Schema schema("CharacterInfo", "角色信息", {
        String("id", "Id"),
        String("name", "名称"),
        String("desc", "描述"),
        String("key", "Key"),
        String("icon", "Icon"),
        Int("level", "level"),
        String("directId", "DirectId"),
        String("effect", "Effect").Ignore(),
        List("tricks", "特技配置列表", TrickSetting::fields),
        String("unitId", "模型Id"),
        List("consume", "升级消耗", DataRelationReachInfo::fields),
        String("directDesc", "指令描述"),
        List("small", "小", EffectItem::fields),
        List("middle", "中", EffectItem::fields),
        List("large", "大", EffectItem::fields),
        Struct("directInfo", "指令Info", DirectInfo::fields).Referer(DirectData.type, "directId"),
        Struct("unitInfo", "模型Info", UnitInfo::fields).Referer(UnitData.type, "unitId"),
        Struct("levelInfo", "等级信息", ConfigData::LevelConsumeFields)
            .RefererRow(ConfigData::type, ConfigData::characterConsumeKey)
            .Refreshed(),
    });
    return schema;
}

const Schema& CardInfo::fields()
{
    static const Schema schema("CardInfo", "卡片信息", {
        String("id", "ID"),
        String("name", "名称"),
        String("desc", "描述"),
        String("icon", "图标"),
        Int("quility", "质量"),
        String("type", "类型"),
        String("typeIcon", "类型图标").Custom(CardTypeIcon),
    });
    return schema;
}

const Schema& UserCharacterInfo::fields()
{
    // The derived fields build on others: levelIndex needs level, and attr needs both info and
    // type. Keep them after the fields that they read.
    static const Schema schema("UserCharacterInfo", "玩家角色详情", {
        String("id", "Id"),
        String("cId", "CharacterId"),
        Map("data", "数据", Field::Int),
        Boolean("buy", "购买"),
        Boolean("select", "选择"),
        Struct("info", "角色信息", CharacterInfo::fields).Referer(CharacterData.type, "cId").Refreshed(),
        Int("level", "level").Custom(CharacterLevel),
        Int("levelIndex", "levelIndex").Custom(CharacterLevelIndex),
        String("type", "Type").Ignore(),
        Int("index", "Index").Ignore(),
        Map("attr", "属性").Custom(SizeAttributes),
    });
    return schema;
}
// clang-format on

}
