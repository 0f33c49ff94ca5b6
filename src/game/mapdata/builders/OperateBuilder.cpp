/*
 * Collects operations into one batch. Whole-object operations go into Operates at once, whereas
 * field changes wait in Changes until CloseUpdate joins them with the open update in Current. A
 * batch ends by being sent through Operate, or by being taken as data, as content or as an event,
 * and each of these closes the open update first.
 */
#include "game/mapdata/builders/OperateBuilder.h"

#include "framework/core/LogTools.h"
#include "game/mapdata/builders/StandardExecutor.h"

#include <algorithm>
#include <utility>

namespace Qel::MapData {

void OperateState::Clear()
{
    // Assigns only the base part, which resets the binding; the members of this state are then
    // cleared one by one.
    static_cast<BuilderBinding&>(*this) = {};
    From = Target = nullptr;
    Message.reset();
    Operates.clear();
    Current.reset();
    Changes.clear();
}

OperateBuilder& OperateBuilder::From(DataRef from)
{
    Edit().From = std::move(from);
    return *this;
}

OperateBuilder& OperateBuilder::Target(DataRef target)
{
    Edit().Target = std::move(target);
    return *this;
}

OperateBuilder& OperateBuilder::SendMessage(const DataRef&, uint8_t event, Value position, SubmitRef content,
                                            Value params)
{
    OperateMessage& message = Edit().Message.emplace();
    message.Message = DataMessage(event, std::move(content), std::move(params));
    message.Position = std::move(position);
    return *this;
}

OperateBuilder& OperateBuilder::Create(DataRef from, DataType type, Value id,
                                       std::optional<PositionInt> position, const SubmitKeyData* extends,
                                       const SubmitKeyData& infos, std::vector<DependItem> dependents,
                                       std::vector<EventItem> events)
{
    CreateOperateData create;
    create.From = std::move(from);
    create.Data = BaseData(type, std::move(id));
    create.Position = position;
    // The keys are sent beside the record they belong to. Without `extends`, both extension
    // members keep their defaults.
    create.InfoKey = Wire::Values(infos.Keys());
    create.Infos = infos.Object();
    if (extends)
    {
        create.ExtendKey = Wire::Values(extends->Keys());
        create.Extends = extends->Object();
    }
    create.Dependents = std::move(dependents);
    create.Events = std::move(events);
    // The qualification is needed: inside this class, plain Operate means the member function.
    return Add(MapData::Operate::Create, std::move(create));
}

OperateBuilder& OperateBuilder::Reset(DataRef from, DataType type, Value id, const SubmitKeyData* infos,
                                      std::vector<DependItem> dependents, std::vector<EventItem> events,
                                      std::string_view scene)
{
    ResetOperateData reset;
    reset.From = std::move(from);
    reset.Data = BaseData(type, std::move(id));
    if (infos)
    {
        reset.InfoKey = Wire::Values(infos->Keys());
        reset.Infos = infos->Object();
    }
    reset.Dependents = std::move(dependents);
    reset.Events = std::move(events);
    reset.Scene = scene;
    return Add(MapData::Operate::Reset, std::move(reset));
}

OperateBuilder& OperateBuilder::Delete(DataRef from, DataType type, Value id)
{
    DeleteOperateData removal;
    removal.From = std::move(from);
    removal.DataType = type;
    removal.Id = std::move(id);
    return Add(MapData::Operate::Delete, std::move(removal));
}

OperateBuilder& OperateBuilder::Delete(const DataRef& data, CheckBuilder check)
{
    DeleteOperateData removal;
    // The object is read at once for its type and id, so the reference must not be null.
    removal.DataType = data->GetDataType();
    removal.Id = data->GetId();
    removal.Checks = check.Data();
    return Add(MapData::Operate::Delete, std::move(removal));
}

OperateBuilder& OperateBuilder::Event(DataRef data, EventBuilder event)
{
    EventOperateData binding = event.ToOperate();
    binding.Data = std::move(data);
    return Add(MapData::Operate::Event, std::move(binding));
}

OperateBuilder& OperateBuilder::Append(OperateBuilder other)
{
    // Data closes the other builder's open update, so its pending changes come along. Its From,
    // Target and message do not. The open update here stays open and lands behind the appended
    // operations.
    std::ranges::move(other.Data(), std::back_inserter(Edit().Operates));
    return *this;
}

OperateBuilder& OperateBuilder::Update(DataRef data, DataRef from, CheckBuilder check)
{
    // The previous update must be closed before emplace overwrites it. Field changes made before
    // the first Update stay in Changes and go into the update opened here.
    CloseUpdate();
    UpdateOperateData& update = Edit().Current.emplace();
    update.Data = std::move(data);
    update.From = std::move(from);
    update.Checks = check.Data();
    return *this;
}

OperateBuilder& OperateBuilder::UpdateMessage(uint8_t event, SubmitRef content, Value params)
{
    std::optional<UpdateOperateData>& update = Edit().Current;
    if (!update)
        throw std::logic_error("UpdateMessage needs an open update");
    // Replaces an earlier message. The message alone does not keep the update: without field
    // changes, CloseUpdate adds nothing.
    update->Message.emplace(event, std::move(content), std::move(params));
    return *this;
}

void OperateBuilder::Operate(int64_t delay, CheckBuilder check)
{
    CloseUpdate();
    // An empty map id is logged, and the batch still goes to the sender.
    if (MapNoId().empty())
        LogTools::Error("map empty");
    Built().Sender().Operate(*this, std::move(check), delay);
    // The release comes last because the sender is handed the builder itself.
    Release(*this);
}

OperateContent OperateBuilder::Content()
{
    OperateContent content;
    // These are copied before Data, which finishes the builder. Target does not go into the
    // content.
    content.From = Built().From;
    content.MapNoId = MapNoId();
    content.Message = Built().Message;
    content.Operates = Data();
    return content;
}

std::vector<OperateData> OperateBuilder::Data()
{
    CloseUpdate();
    return Finish(Built().Operates);
}

EventBuilder OperateBuilder::ToEvent()
{
    // The event takes the content at once, so operations added later are not part of it.
    return Built().Sender().E().Operate(*this);
}

OperateBuilder& OperateBuilder::Add(MapData::Operate kind, SubmitRef record)
{
    Edit().Operates.emplace_back(kind, std::move(record));
    return *this;
}

// An update gets its place in the batch here, not when it was opened. Update(A), a field change,
// Delete(B) and then Data give the deletion of B first and the update of A second.
void OperateBuilder::CloseUpdate()
{
    OperateState& state = Edit();
    if (state.Changes.empty() || !state.Current)
        return;
    UpdateOperateData update = *state.Current;
    // The exchange leaves Changes empty, so the next update does not repeat these changes.
    update.Operates = std::exchange(state.Changes, {});
    Add(MapData::Operate::BatchUpdate, std::move(update));
}

}
