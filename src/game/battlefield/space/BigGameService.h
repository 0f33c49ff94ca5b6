#pragma once

#include "engine/base/OrderedMap.h"
#include "framework/core/interfaces/GameServices.h"
#include "game/battlefield/space/GridInfo.h"
#include "game/mapdata/grids/XYMap.h"
#include "game/rules/things/MapDataOutput.h"

#include <unordered_map>

class Json;
class TextAsset;
class Value;

namespace Velkarn::Elements {
class AreaElement;
class CoreElement;
class FreeElement;
class ItemElement;
}

namespace Qel::MapData {
struct BaseData;
}

namespace Qel {

class Life;

// Follows the units from cell to cell. Must be Referable.
class UnitNotice
{
public:
    virtual ~UnitNotice() = default;
    virtual void JoinUnit(Vec2i cell, Velkarn::Elements::UnitElement& unit) = 0;
    virtual void LeaveUnit(Vec2i cell, Velkarn::Elements::UnitElement& unit) = 0;
    // It has passed the middle of the cell.
    virtual void ReachUnit(Vec2i cell, Velkarn::Elements::UnitElement& unit) = 0;
};

struct NodeInfo
{
    Vec2i offset;
    std::shared_ptr<MapData::Strategy::Node> node;
};

// Turns the changes of a map into elements of the scene, and knows what stands on each cell. What needs a
// cell outside the grid does nothing, and a lookup there finds nothing.
class BigGameService final : public SceneService<BigGameService>, public MapData::Strategy::MapDataOutput
{
public:
    using Grid = ::Framework::Scripts::MapData::XYMap<std::unique_ptr<GridInfo>>;
    using CoverMap = ::Framework::Scripts::MapData::XYMap<bool>;
    using NodeTable = OrderedMap<int32_t, NodeInfo>;
    using Area = MapData::Strategy::Area;
    using Build = MapData::Strategy::Build;
    using Item = MapData::Strategy::Item;
    using Node = MapData::Strategy::Node;
    using Unit = MapData::Strategy::Unit;
    using UpdateResult = MapData::UpdateResult;
    using AreaElement = Velkarn::Elements::AreaElement;
    using BuildElement = Velkarn::Elements::BuildElement;
    using CoreElement = Velkarn::Elements::CoreElement;
    using DataElement = Velkarn::Elements::DataElement;
    using FreeElement = Velkarn::Elements::FreeElement;
    using ItemElement = Velkarn::Elements::ItemElement;
    using UnitElement = Velkarn::Elements::UnitElement;

    // Cells start in view.
    bool openView = false;

    // Binds a new grid, as in Init(Grid(100, 100)). Elements keep their cells, as far as it has them.
    void Init(Grid grid);
    void Init(Grid grid, CoverMap covers);
    void Init(Grid grid, NodeTable nodes);
    // Reads the map file "a". Throws DataError for a damaged one.
    void SetRoads(const TextAsset* asset);
    void SetUnitNotice(UnitNotice* notice) { unitNotice = notice; }

    // The local player's side.
    void SetIdentity(int32_t bits) { identity = bits; }
    void SetGroup(int32_t number) { group = number; }
    void SetLegion(int32_t bits) { legion = bits; }
    bool IsShare(int32_t bits) const { return (bits & identity) > 0; }
    bool IsLegion(int32_t bits) const { return (bits & legion) > 0; }
    bool IsTeam(int32_t number) const { return number == group && group != 0; }

    // Made at its first use; none outside the grid.
    GridInfo* Get(Vec2i cell);
    // Tells the element whether the cell is in view.
    void CheckStatus(Vec2i cell, CoreElement& element);
    static void CheckStatus(const GridInfo& info, CoreElement& element);
    // Add or remove one viewer of the cells in range, if the player shares that side's view.
    void UpdateView(int32_t identityBits, int32_t groupNumber, Vec2i cell, int32_t range, bool add);
    void UpdateViewByIdentity(int32_t bits, Vec2i cell, int32_t range, bool add);
    void UpdateViewByLegion(int32_t bits, Vec2i cell, int32_t range, bool add);
    void UpdateView(bool share, Vec2i cell, int32_t range, bool add);
    void UpdateView(GridInfo* info, bool add);

    // Only builds and units can be targets.
    Life* FindTarget(const MapData::BaseData& target);
    static bool IsBuild(const MapData::BaseData& target);
    static bool IsUnit(const MapData::BaseData& target);
    BuildElement* FindBuild(Vec2i cell);
    // By a cell in any of its forms.
    BuildElement* FindBuild(const Value& id);
    // Also finds one whose destruction is pending.
    UnitElement* FindUnit(const std::string& id) const;
    UnitElement* FindUnit(const Value& id) const;
    bool IsCoverNode(Vec2i cell) const;
    void SetCover(Vec2i cell, bool covered);
    bool IsExistNode(Vec2i cell);
    // Taken by a build, a node or an enemy unit.
    bool IsCover(Vec2i cell);
    // The nearest node of that side or, without `equal`, of any other.
    std::shared_ptr<Node> GetLateNode(Vec2i cell, int32_t side, bool equal) const;

    // For UnitElement.
    void UnitJoin(Vec2i cell, UnitElement& unit);
    void UnitLeave(Vec2i cell, UnitElement& unit);
    void UnitReach(Vec2i cell, UnitElement& unit);

    void SetRoad(const std::shared_ptr<Road>& road);
    static void ShowRoad(const GridInfo& info);
    static void HideRoad(const GridInfo& info);

    // Items, areas and free elements are filed on their cell by a type and an id. These only file and unfile.
    DataElement* GetDataNode(Vec2i cell, std::string_view type, const Value& id);
    void CreateDataNode(Vec2i cell, std::string_view type, const Value& id, DataElement& element);
    void DestoryDataNode(Vec2i cell, std::string_view type, const Value& id);
    void DestoryDataNode(Vec2i cell, DataElement& element);
    void CreateItem(const Item& item, ItemElement& element);
    void DestoryItem(const Item& item, ItemElement& element);
    void CreateArea(const Area& area, AreaElement& element);
    void DestoryArea(const Area& area, AreaElement& element);
    void CreateFree(const Json& obj, FreeElement& element, std::string_view type);
    void DestoryFree(const Json& obj, FreeElement& element, std::string_view type);
    ItemElement* GetItem(const Item& item);
    AreaElement* GetArea(const Area& area);

    // An element from "Elements/Data/{type}" for an object with "Id" and "position" ("x,y").
    FreeElement* GetFree(const Json& obj, std::string_view type);
    void CreateFree(const Json& obj, std::string_view type);
    void UpdateFree(const Json& obj, std::string_view type);
    void DestoryFree(const Json& obj, std::string_view type);

    void CreateNode(const std::shared_ptr<Node>& node) override;
    void CreateUnit(const std::shared_ptr<Unit>& unit) override;
    void CreateBuild(const std::shared_ptr<Build>& build) override;
    void CreateItem(const std::shared_ptr<Item>& item) override;
    void CreateArea(const std::shared_ptr<Area>& area) override;
    void UpdateNode(const std::shared_ptr<Node>& node, const UpdateResult& result) override;
    void UpdateUnit(const std::shared_ptr<Unit>& unit, const UpdateResult& result) override;
    void UpdateBuild(const std::shared_ptr<Build>& build, const UpdateResult& result) override;
    void UpdateItem(const std::shared_ptr<Item>& item, const UpdateResult& result) override;
    void UpdateArea(const std::shared_ptr<Area>& area, const UpdateResult& result) override;
    void MessageNode(const std::shared_ptr<Node>& node, const EventMessage& message) override;
    void MessageUnit(const std::shared_ptr<Unit>& unit, const EventMessage& message) override;
    void MessageBuild(const std::shared_ptr<Build>& build, const EventMessage& message) override;
    void MessageItem(const std::shared_ptr<Item>& item, const EventMessage& message) override;
    void MessageArea(const std::shared_ptr<Area>& area, const EventMessage& message) override;
    void DestroyNode(const std::shared_ptr<Node>& node) override;
    // An element with `willDestroy` stays, and calls this again when it is done.
    void DestroyUnit(const std::shared_ptr<Unit>& unit) override;
    void DestroyBuild(const std::shared_ptr<Build>& build) override;
    void DestroyItem(const std::shared_ptr<Item>& item) override;
    // Areas with the key "region" stay.
    void DestroyArea(const std::shared_ptr<Area>& area) override;

    // The tables are usable from the start, and may be filled before a space registers the service.
    void OnInit() override { init = true; }
    void OnUpdate() override;

private:
    template <class Kind>
    Kind* MakeDataElement(std::string_view folder, std::string_view name, Vec2i cell);

    Grid xyInfoMap;
    CoverMap coverMap;
    NodeTable nodeInfoMap;
    Ref<UnitNotice> unitNotice;
    std::unordered_map<std::string, Ref<UnitElement>> unitElements;
    std::vector<Vec2i> changeList;
    int32_t identity = 0;
    int32_t legion = 0;
    int32_t group = 0;
    bool init = false;
};

}
