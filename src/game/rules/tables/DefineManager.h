#pragma once

#include "game/rules/tables/DefineSetting.h"
#include "game/rules/tables/DesignTable.h"
#include "game/rules/tables/Direct.h"
#include "game/rules/tables/ObjectRows.h"
#include "game/rules/tables/ProgressRows.h"
#include "game/rules/tables/TemplateRows.h"

namespace Qel::MapData::Strategy {

// Holds the design tables of the strategy game. They load once, on the main thread; after that any thread may
// read them. A table that is not loaded has no rows, and every Get throws DataError for a row that is not
// there.
class DefineManager
{
public:
    static DefineManager& single();

    // From the data zip, or without one from the packaged assets. Only the first call does anything, also
    // when it fails. A broken table throws DataError that names table, row and slot; it is not installed, and
    // the tables after it are not read.
    void LoadResources();
    void LoadResourcesInAsset();
    // One table from its MessagePack bytes, or from its rows. Unknown names are ignored.
    void LoadResource(std::string_view name, std::string_view data);
    void SetTable(std::string_view name, const Value& rows);
    // The directs, as rows that are built already.
    void SetDirect(std::vector<Direct> rows) { directs.Install(std::move(rows)); }
    // The names of all tables, in an order in which they can be loaded, and the asset that holds each.
    static std::vector<std::string_view> TableNames();
    static std::string_view AssetOf(std::string_view table);

    const DesignTable<DefineBuild>& Builds() const { return builds; }
    const DesignTable<DefineUnit>& Units() const { return units; }
    const DesignTable<DefineUnitTemplate>& UnitTemplates() const { return unitTemplates; }
    const DesignTable<DefineArea>& Areas() const { return areas; }
    const DesignTable<Direct>& Directs() const { return directs; }
    const DesignTable<Card>& Cards() const { return cards; }
    const DesignTable<Trick>& Tricks() const { return tricks; }

    // By id, or by a key such as an object's MapProp.Key.
    const DefineBuild& GetBuild(const auto& idOrKey) const { return builds.Get(idOrKey); }
    const DefineUnit& GetUnit(const auto& idOrKey) const { return units.Get(idOrKey); }
    const DefineItem& GetItem(const auto& idOrKey) const { return items.Get(idOrKey); }
    const DefineArea& GetArea(const auto& idOrKey) const { return areas.Get(idOrKey); }
    const DefineNode& GetNode(int32_t id) const { return nodes.Get(id); }
    const DefineNode& GetNode(std::string_view key) const;
    const DefineBuildTemplate& GetBuildTemplate(const auto& idOrKey) const
    {
        return buildTemplates.Get(idOrKey);
    }

    const Direct& GetDirect(int32_t id) const { return directs.Get(id); }
    // Null for an unknown id.
    const Direct* FindDirect(int32_t id) const { return directs.Find(id); }
    const Strategy::Config& GetConfig() const { return config; }
    const Card& GetCard(int32_t id) const { return cards.Get(id); }
    const std::vector<Card>& GetCardList() const { return cards.Rows(); }
    const Trick& GetTrick(int32_t id) const { return tricks.Get(id); }
    const std::vector<Trick>& GetTrickList() const { return tricks.Rows(); }
    const Character& GetCharacter(int32_t id) const { return characters.Get(id); }
    const std::vector<Character>& GetCharacterList() const { return characters.Rows(); }
    const ChallengeMap& GetChallengeMap(int32_t id) const { return challengeMaps.Get(id); }
    const std::vector<ChallengeMap>& GetChallengeMapList() const { return challengeMaps.Rows(); }
    const RelationGroup& GetRelationGroup(int32_t id) const { return relationGroups.Get(id); }
    const RelationGroup& GetRelationGroup(std::string_view type, std::string_view key) const;
    int32_t GetRelationGroupId(std::string_view type, std::string_view key) const;
    const std::vector<RelationGroup>& GetRelationGroupList() const { return relationGroups.Rows(); }
    // The keys of the units that computer players may use.
    std::vector<std::string> AiUnit() const;

    // The id and the row of a build, a unit or an area. Other kinds have the id 0 and no row.
    int32_t TargetId(DataType dataType, std::string_view key) const;
    const KeyedRow* FindTarget(DataType dataType, int32_t id) const;

    // A new setting for one object.
    DefineSetting GetBuildSetting(const auto& idOrKey, int32_t level) const
    {
        return {GetBuild(idOrKey), level};
    }
    DefineSetting GetUnitSetting(const auto& idOrKey, int32_t level) const
    {
        return {GetUnit(idOrKey), level};
    }
    DefineSetting GetItemSetting(const auto& idOrKey) const { return DefineSetting(GetItem(idOrKey)); }
    DefineSetting GetNodeSetting(const auto& idOrKey) const { return DefineSetting(GetNode(idOrKey)); }
    DefineSetting GetBuildTemplateSetting(const DefineBuildTemplate& row) const;
    DefineSetting GetUnitTemplateSetting(const DefineUnitTemplate& row) const;
    // Of a template drawn at random, and that template. The clock is the seed: within one millisecond it is
    // the same one.
    std::pair<const DefineUnitTemplate&, DefineSetting> RandomUnitTemplateSetting() const;
    DefineSetting GetDefaultSetting(DataType dataType, std::string_view key) const;
    std::vector<UnitSetting> UnitSettingWithTemplateGroup(int32_t groupId) const;

    // The directs that can be released: those of mode Main, the last one first, then those of mode Release.
    std::vector<const Direct*> ProcessDirect(std::span<const int32_t> directIds) const;
    // The directs without a Define, then the strongest of each Define.
    std::vector<int32_t> DistinctDirect(std::span<const int32_t> directIds) const;
    // No buff needs ordering as directs do, so this collects none.
    std::vector<std::shared_ptr<const Qel::Buff>> ProcessBuff(const BattleBuff&) const { return {}; }

private:
    bool loaded = false;
    DesignTable<DefineBuild> builds{"build"};
    DesignTable<DefineBuildTemplate> buildTemplates{"buildTemplate"};
    DesignTable<DefineUnit> units{"unit"};
    DesignTable<DefineUnitTemplate> unitTemplates{"unitTemplate"};
    DesignTable<DefineUnitTemplateGroup> unitTemplateGroups{"unitTemplateGroup"};
    DesignTable<DefineNode> nodes{"node"};
    DesignTable<DefineItem> items{"item"};
    DesignTable<DefineArea> areas{"area"};
    DesignTable<Direct> directs{"direct"};
    DesignTable<RelationGroup> relationGroups{"relationGroup"};
    DesignTable<Card> cards{"card"};
    DesignTable<Trick> tricks{"trick"};
    DesignTable<Character> characters{"character"};
    DesignTable<ChallengeMap> challengeMaps{"mapChallenge"};
    Strategy::Config config;

    friend struct TableLoaders;
};

}
