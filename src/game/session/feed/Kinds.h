#pragma once

#include "framework/client/logic/map/ChessData.h"
#include "game/rules/things/Area.h"
#include "game/rules/things/Build.h"
#include "game/rules/things/Item.h"
#include "game/rules/things/Node.h"
#include "game/rules/things/Unit.h"

// Lets the session treat the five kinds of shown objects alike.
namespace Qel::MapData::Strategy::Kinds {

// Call `visit.operator()<T>()` with the class of the kind, and do nothing for another kind. An account holds
// no areas.
void WithHeld(uint8_t kind, auto visit)
{
    switch (kind)
    {
    case DefineType::NodeByte:
        return visit.template operator()<Node>();
    case DefineType::BuildByte:
        return visit.template operator()<Build>();
    case DefineType::UnitByte:
        return visit.template operator()<Unit>();
    case DefineType::ItemByte:
        return visit.template operator()<Item>();
    default:
        return;
    }
}
void WithShown(uint8_t kind, auto visit)
{
    if (kind == DefineType::AreaByte)
        return visit.template operator()<Area>();
    WithHeld(kind, visit);
}

// The output's operation for the object's kind.
void Create(MapDataOutput& output, const std::shared_ptr<DataRender>& data);
void Update(MapDataOutput& output, const std::shared_ptr<DataRender>& data, const UpdateResult& result);
void Message(MapDataOutput& output, const std::shared_ptr<DataRender>& data,
             const Corvane::Logic::EventMessage& message);
void Destroy(MapDataOutput& output, const std::shared_ptr<DataRender>& data);

// Apply a record and return the object's change set. A broken record is logged, changes nothing and gives
// null.
const UpdateResult* CreateRender(StrategyObject& data, const Corvane::Logic::ChessData& record);
const UpdateResult* UpdateRender(StrategyObject& data, const Corvane::Logic::UpdatePublicData& record);
const UpdateResult* UpdateNotice(StrategyObject& data, const Corvane::Logic::UpdatePublicData& record);

// An id as the wire has it, in the form that the objects of that kind give: a text or a cell.
Value IdOf(uint8_t kind, const Value& wireId);

}
