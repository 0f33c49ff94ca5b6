#pragma once

#include "game/mapdata/wire/GOD.h"
#include "game/rules/abilities/StrategyEffect.h"
#include "game/rules/battle/ShowAttr.h"
#include "game/rules/props/DefineType.h"

// The rows that say what the objects on a map are. An object starts with the fields named in DefineKeys and
// NoticeKeys, each at the default of the same position.
namespace Qel::MapData::Strategy {

// The row for a level; the first one for a level that the list does not have. Throws DataError for no rows.
template <class Level>
const Level& LevelRow(const std::vector<Level>& levels, int32_t level)
{
    if (levels.empty())
        throw DataError("the row has no levels");
    return levels[static_cast<size_t>(level) < levels.size() ? static_cast<size_t>(level) : 0];
}

struct DefineBuildLevel
{
    explicit DefineBuildLevel(const Value& cells);

    ShowAttr Attr() const { return ShowAttr(Effect.Attrs); }

    Value Show;
    bool CanDefense = false;
    uint8_t DefendRange = 0;
    // Seconds.
    int32_t RecoverTime = 0;
    int32_t BuildTime = 0;
    int32_t RemoveTime = 0;
    int32_t Level = 0;
    std::vector<int32_t> DefineDefault;
    std::vector<int32_t> NoticeDefault;
    StrategyEffect Effect;
};

struct DefineBuildMode
{
    explicit DefineBuildMode(const Value& cells);

    uint8_t Mode = 0;
    uint8_t Type = 0;
};

// The key lists give the place of a field in the object's "define" and "notice" lists.
struct KeyedRow
{
    GOD Define() const { return GOD(DefineKeys); }
    GOD Notice() const { return GOD(NoticeKeys); }

    int32_t Id = 0;
    std::string Key;
    uint8_t Type = 0;
    uint16_t Range = 0;
    std::vector<std::string> DefineKeys;
    std::vector<std::string> NoticeKeys;
};

struct DefineBuild : KeyedRow
{
    explicit DefineBuild(const Value& cells);

    TargetModeDefine TargetMode{0};
    int32_t FixRange = 0;
    bool CanDestroy = false;
    std::vector<DefineBuildLevel> Levels;
    std::string Name;
    std::string Desc;
    int32_t LogicRange = 0;
    std::vector<DefineBuildMode> Modes;
    uint8_t BuildingType = 0;
};

struct DefineUnitLevel
{
    explicit DefineUnitLevel(const Value& cells);

    ShowAttr Attr() const { return ShowAttr(Effect.Attrs); }

    Value Show;
    int32_t ReviveTime = 0;
    int32_t PowerPoint = 0;
    int32_t Level = 0;
    std::vector<int32_t> DefineDefault;
    std::vector<int32_t> NoticeDefault;
    // Each member's share of the whole health, in percent.
    std::vector<int32_t> Healths;
    bool CanDefense = false;
    StrategyEffect Effect;
};

struct DefineUnit : KeyedRow
{
    explicit DefineUnit(const Value& cells);

    int32_t Category = 0;
    TargetModeDefine TargetMode{0};
    bool CanDestroy = false;
    // Offered to computer players.
    bool CanAi = false;
    std::vector<DefineUnitLevel> Levels;
    std::string Name;
    std::string Desc;
    std::vector<int32_t> Healths;
    std::string DimensionScore;
};

// The kinds without levels have their defaults in the row itself.
struct PlainRow : KeyedRow
{
    std::vector<int32_t> DefineDefault;
    std::vector<int32_t> NoticeDefault;
};

struct DefineArea : PlainRow
{
    explicit DefineArea(const Value& cells);

    int32_t LogicRange = 0;
    bool NeedManager = false;
};

struct DefineNode : PlainRow
{
    explicit DefineNode(const Value& cells);

    Value Show;
    int32_t LogicRange = 0;
};

struct DefineItem : PlainRow
{
    explicit DefineItem(const Value& cells);

    bool CanDefense = false;
    uint8_t DefendRange = 0;
    Value Show;
    bool SelfDestroy = false;
    Value Effect;
    std::string Name;
    std::string Desc;
};

}
