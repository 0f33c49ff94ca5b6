/*
 * Defines the lookup tables that tie a name and a key field to the schema of the rows, lists those
 * to load, and finds map rows by mode. The tables hold the fields functions themselves rather than
 * their results, so a schema is built when it is first asked for. That also lets schemas name
 * tables here while the tables name the schemas: CharacterInfo refers to TrickData, and TrickData
 * to TrickInfo.
 */
#include "game/records/definitions/StaticTables.h"

#include "game/records/definitions/AccountRows.h"
#include "game/records/definitions/BuildRows.h"
#include "game/records/definitions/CharacterRows.h"
#include "game/records/definitions/ItemRows.h"
#include "game/records/definitions/ScienceRows.h"
#include "game/records/definitions/UnitRows.h"
#include "game/records/legions/Legions.h"
#include "game/records/maps/MapAreas.h"
#include "game/records/maps/MapRows.h"
#include "game/records/schema/RecordStores.h"

namespace game::Corvane {

// The key field says which value of a row identifies it. Lookups by reference must supply that
// same value, as TrickSetting does with its id.
const project::core::StaticTable TrickData = {"trick", "id", TrickInfo::fields};
const project::core::StaticTable CardData = {"card", "id", CardInfo::fields};
const project::core::StaticTable CharacterData = {"character", "id", CharacterInfo::fields};

}

namespace project::core::Corvane {

const StaticTable PropData = {"prop", "id", PropInfo::fields};
const StaticTable EquipData = {"equip", "id", EquipInfo::fields};
const StaticTable EquipFeatData = {"equipFeat", "id", EquipFeatInfo::fields};
const StaticTable AccountLevelData = {"accountLevel", "level", AccountLevel::fields};
const StaticTable RelationGroupData = {"relationGroup", "id", RelationGroupInfo::fields};
// Both build tables share one name and differ only in their key field, so only one of them may be
// in the list below.
const StaticTable MapBuildData = {"build", "key", BuildInfo::fields};
const StaticTable BuildData = {"build", "id", BuildInfo::fields};
const StaticTable UnitData = {"unit", "id", UnitInfo::fields};
const StaticTable DirectData = {"direct", "id", DirectInfo::fields};
// Rows are identified by key here, although ScienceInfo reads the player's level by id.
const StaticTable ScienceData = {"science", "key", ScienceInfo::fields};
const StaticTable PowerData = {"power", "key", PowerInfo::fields, "unitId"};
const StaticTable LegionScienceData = {"legionScience", "key", LegionScienceInfo::fields};
const StaticTable LegionManagerData = {"legionManager", "key", LegionManagerInfo::fields};
const StaticTable GuideData = {"guide", "key", GuideInfo::fields};
const StaticTable SingleMapData = {"mapSingle", "id", MapSingleInfo::fields};
const StaticTable PVEMapData = {"mapPve", "id", MapPVEInfo::fields};
const StaticTable PVPMapData = {"mapPvp", "id", MapPVPInfo::fields};
const StaticTable ChallengeMapData = {"mapChallenge", "id", MapChallengeInfo::fields};
const StaticTable EndlessMapData = {"mapEndless", "id", MapEndlessInfo::fields};
const StaticTable MapNoMapData = {"mapNo", "id", MapNoInfo::fields};

std::span<const StaticTables::Entry> StaticTables::All()
{
    using enum Presence;
    // CharacterInfo looks up tricks, units and commands, so trick, unit and direct must stay ahead
    // of character. Put a new table after those that its rows refer to.
    static constexpr Entry all[] = {
        {&PropData, Optional},
        {&EquipData, Optional},
        {&EquipFeatData, Optional},
        {&AccountLevelData, Required},
        {&RelationGroupData, Required},
        {&game::Corvane::TrickData, Required},
        {&MapBuildData, Required},
        {&UnitData, Required},
        {&DirectData, Required},
        {&game::Corvane::CardData, Required},
        {&game::Corvane::CharacterData, Required},
        {&ChallengeMapData, Required},
        {&ScienceData, Optional},
        {&PowerData, Optional},
        {&LegionScienceData, Optional},
        {&LegionManagerData, Optional},
        {&GuideData, Optional},
        {&SingleMapData, Optional},
        {&PVEMapData, Optional},
        {&PVPMapData, Optional},
        {&EndlessMapData, Optional},
        {&MapNoMapData, Optional},
    };
    // The array is static, so the returned span stays valid after the call.
    return all;
}

Json StaticTables::MapRow(int32_t mode, std::string_view id)
{
    // Mode 5, for example, leads to "mapChallenge". MapNoMapData has no mode here, so its rows
    // can't be reached through this function.
    static constexpr std::pair<int32_t, const StaticTable*> byMode[] = {{2, &SingleMapData},
                                                                        {3, &PVEMapData},
                                                                        {4, &PVPMapData},
                                                                        {5, &ChallengeMapData},
                                                                        {6, &EndlessMapData}};
    for (const auto& [tableMode, table] : byMode)
        if (tableMode == mode)
            return RecordStores::GetRefererData(table->type, id);
    // A mode outside 2 to 6 ends here without any lookup.
    return {};
}

}
