#pragma once

#include "game/records/schema/Schema.h"

#include <span>

// The tables of the content that records and pages look rows up in. "config" is apart: see ConfigInfo.h.
namespace project::core::Corvane {

extern const StaticTable PropData;
extern const StaticTable EquipData;
extern const StaticTable EquipFeatData;
extern const StaticTable AccountLevelData;
extern const StaticTable RelationGroupData;
extern const StaticTable MapBuildData;
// The same rows by id. Not loaded: it would replace MapBuildData.
extern const StaticTable BuildData;
extern const StaticTable UnitData;
extern const StaticTable DirectData;
extern const StaticTable ScienceData;
extern const StaticTable PowerData;
extern const StaticTable LegionScienceData;
extern const StaticTable LegionManagerData;
extern const StaticTable GuideData;
extern const StaticTable SingleMapData;
extern const StaticTable PVEMapData;
extern const StaticTable PVPMapData;
extern const StaticTable ChallengeMapData;
extern const StaticTable EndlessMapData;
extern const StaticTable MapNoMapData;

namespace StaticTables {

enum class Presence : bool
{
    Optional,
    Required
};

struct Entry
{
    const StaticTable* table;
    Presence presence;
};

// In the order of loading: a row takes in the rows that it looks up, so their tables come first.
std::span<const Entry> All();

// The row of a map in the table of its mode; missing when there is none.
Json MapRow(int32_t mode, std::string_view id);

}

}

namespace game::Corvane {

extern const project::core::StaticTable TrickData;
extern const project::core::StaticTable CardData;
extern const project::core::StaticTable CharacterData;

}
