#pragma once

#include "game/rules/abilities/StrategyEffect.h"

namespace Qel::MapData::Strategy {

// A build as it stands on a map at the start.
struct DefineBuildTemplate
{
    explicit DefineBuildTemplate(const Value& cells);

    int32_t Id = 0;
    std::string Key;
    std::string Name;
    int32_t Level = 0;
    int32_t BuildId = 0;
    StrategyEffect Effect;
    int32_t Health = 0;
    int32_t CharacterId = 0;
    int32_t CharacterLevel = 0;
};

struct DefineUnitTemplate
{
    explicit DefineUnitTemplate(const Value& cells);

    int32_t Id = 0;
    std::string Key;
    std::string Name;
    int32_t Level = 0;
    int32_t UnitId = 0;
    StrategyEffect Effect;
};

// So many units of one template.
struct TemplateSetting
{
    explicit TemplateSetting(const Value& cells);

    int32_t Id = 0;
    int32_t Number = 0;
};

struct DefineUnitTemplateGroup
{
    explicit DefineUnitTemplateGroup(const Value& cells);

    int32_t Id = 0;
    std::vector<TemplateSetting> List;
};

// Has no table yet.
struct LegionLevel
{
};

// A unit to be made: by its key and level, or from a template.
struct UnitSetting
{
    // The name to show. Throws DataError for an unknown template.
    std::string Union() const;

    std::string Key;
    int32_t Level = 0;
    std::string Name;
    std::string Template;
};

}
