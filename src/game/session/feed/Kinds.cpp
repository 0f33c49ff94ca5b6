/*
 * Connects session code that does not know an object's class with the operations that need it. The
 * four scene operations pick the output's method by the object's data type. The three record
 * operations go through the object's own field schema, and a refused record ends as a log line and
 * a null result. IdOf brings wire ids into the form that the objects use.
 */
#include "game/session/feed/Kinds.h"

#include "engine/base/Log.h"
#include "framework/client/logic/streams/SerializeInt.h"
#include "game/mapdata/fields/FieldsDefine.h"

namespace Qel::MapData::Strategy::Kinds {

namespace {

// Calls the one of the operations whose first parameter is the object's class.
template <auto... operations>
void CallForKind(MapDataOutput& output, const std::shared_ptr<DataRender>& data, const auto&... rest)
{
    // Builds the exact method type for the class and finds it in the tuple by that type. The order
    // of the operations is therefore free, but a missing or doubled class does not compile. The
    // cast is unchecked: the data type must match the object's real class.
    WithShown(data->GetDataType().Value(), [&]<class T>() {
        using Operation = void (MapDataOutput::*)(const std::shared_ptr<T>&, decltype(rest)...);
        (output.*std::get<Operation>(std::tuple(operations...)))(std::static_pointer_cast<T>(data), rest...);
    });
}

template <class Record>
const UpdateResult* ApplyOrLog(StrategyObject& data, const Record& record,
                               UpdateResult& (FieldsDefine::*apply)(DataInfo&, const Record&) const)
{
    const FieldsDefine& schema = data.GetFieldDefine();
    // Only a DataError counts as a broken record; other exceptions pass on to the caller.
    try
    {
        return &(schema.*apply)(data, record);
    }
    catch (const DataError& error)
    {
        Log::Error("A record for {0} {1} is refused: {2}", schema.DataKey, BaseData::IdText(data.GetId()),
                   error.what());
        return nullptr;
    }
}

using Output = MapDataOutput;

}

void Create(MapDataOutput& output, const std::shared_ptr<DataRender>& data)
{
    CallForKind<&Output::CreateNode, &Output::CreateUnit, &Output::CreateBuild, &Output::CreateItem,
                &Output::CreateArea>(output, data);
}

void Update(MapDataOutput& output, const std::shared_ptr<DataRender>& data, const UpdateResult& result)
{
    CallForKind<&Output::UpdateNode, &Output::UpdateUnit, &Output::UpdateBuild, &Output::UpdateItem,
                &Output::UpdateArea>(output, data, result);
}

void Message(MapDataOutput& output, const std::shared_ptr<DataRender>& data,
             const Corvane::Logic::EventMessage& message)
{
    CallForKind<&Output::MessageNode, &Output::MessageUnit, &Output::MessageBuild, &Output::MessageItem,
                &Output::MessageArea>(output, data, message);
}

void Destroy(MapDataOutput& output, const std::shared_ptr<DataRender>& data)
{
    CallForKind<&Output::DestroyNode, &Output::DestroyUnit, &Output::DestroyBuild, &Output::DestroyItem,
                &Output::DestroyArea>(output, data);
}

const UpdateResult* CreateRender(StrategyObject& data, const Corvane::Logic::ChessData& record)
{
    return ApplyOrLog(data, record, &FieldsDefine::CreateRender);
}

const UpdateResult* UpdateRender(StrategyObject& data, const Corvane::Logic::UpdatePublicData& record)
{
    return ApplyOrLog(data, record, &FieldsDefine::UpdateRender);
}

const UpdateResult* UpdateNotice(StrategyObject& data, const Corvane::Logic::UpdatePublicData& record)
{
    return ApplyOrLog(data, record, &FieldsDefine::UpdateNotice);
}

// An id that is a text already passes unchanged for units and areas. The other kinds need the cell
// form, which DataModule::Make reads with ToCell.
Value IdOf(uint8_t kind, const Value& wireId)
{
    if (kind == DefineType::UnitByte || kind == DefineType::AreaByte)
        return wireId.IsText() ? wireId : Value(wireId.ToText());
    return Corvane::Logic::SerializeInt::Byte2Vector(wireId);
}

}
