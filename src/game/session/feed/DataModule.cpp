/*
 * Keeps the objects of one kind by id, lists them per block, and turns the feed's records into
 * queue items for the scene. InUse is decided here when a record arrives, and the queue carries
 * the decision out later. Records for shown objects are therefore queued, while a hidden object
 * takes them at once unless older ones still wait, which its queued mark tells. The blocks hold
 * plain pointers into the map, so an entry must leave its block before it is erased.
 */
#include "game/session/feed/DataModule.h"

#include "game/session/feed/Kinds.h"
#include "game/session/feed/StrategyRender.h"

#include <algorithm>

namespace Qel::MapData::Strategy {

using Corvane::Logic::ChessData;
using Corvane::Logic::EventMessage;
using Corvane::Logic::UpdatePublicData;

// An object that stays shown gets the record through the queue. Otherwise the record is applied at
// once, and the object is then hidden, kept hidden or entered anew. A refused record for an
// unknown id leaves no entry behind.
void DataModule::OnCreateData(const Value& id, int64_t time, const ChessData& record)
{
    Entry* entry = EntryOf(id);
    const bool inView = render.IsInView(record.Position);
    const bool staysShown = entry && entry->data->InUse && inView;
    const std::shared_ptr<DataRender> data = entry ? entry->data : Make(id);
    if (!staysShown && !Kinds::CreateRender(*data, record))
        return;
    if (!entry)
    {
        data->Range = record.Range;
        data->Input = render.Input();
        // The blocks can point at entries because an unordered_map does not move its elements when
        // it grows.
        entry = &(all[id] = {.id = id, .data = data, .arrival = ++arrivals});
    }
    data->Time = time;
    Place(*entry, &blocks[render.ComputeBlock(record.Position)]);

    if (staysShown)
        Queue().PushCreateAndUpdate(data, record);
    else if (Queue().IsWaiting(entry->queued))
        Queue().PushHidden(data, record); // or the older records that still wait would undo it
    if (staysShown || Queue().IsWaiting(entry->queued))
        entry->queued = Queue().Mark();

    if (!inView)
        return Hide(*entry, {});
    if (staysShown)
        return;
    render.AttachOwners(data);
    data->InUse = true;
    // Needs no change, as the record has been applied already. The queue plays the object's
    // lasting message on entry, so only a one-shot message is pushed separately.
    Queue().PushCreate(data);
    if (record.Message && !record.Message->Persistent)
        Queue().PushMessage(data, *record.Message);
}

void DataModule::OnUpdateData(const Value& id, int64_t time, const UpdatePublicData& change)
{
    if (Entry* entry = EntryOf(id))
    {
        entry->data->Time = time;
        Apply(*entry, change);
    }
}

void DataModule::OnDestroyData(const Value& id, const std::optional<EventMessage>& message)
{
    Entry* entry = EntryOf(id);
    if (!entry)
        return;
    // Clearing InUse here makes the Hide below do nothing, so that the scene gets a single
    // destroy.
    if (message && std::exchange(entry->data->InUse, false))
        Queue().PushDestroy(entry->data, *message);
    Hide(*entry, {});
    Forget(*entry);
}

void DataModule::OnMessage(const Value& id, const EventMessage& message)
{
    if (const Entry* entry = EntryOf(id); entry && entry->data->InUse)
        Queue().PushMessage(entry->data, message);
}

void DataModule::OnMoveData(const Value& id, const Corvane::Logic::MoveData& move)
{
    Entry* entry = EntryOf(id);
    if (!entry || move.Time < entry->data->Time)
        return;
    DataRender& unit = *entry->data;
    unit.Time = move.Time;
    // Asked before MovePosition, which changes the answer.
    const bool wasWatched = BlockOf(unit.GetPosition()) != nullptr;
    unit.MovePosition(move.Current);

    DataContainer* block = BlockOf(move.Current);
    // Crossing the edge of the watched blocks ends the caching: the object needs a new create
    // record to come back.
    if (!wasWatched || !block)
    {
        Hide(*entry, wasWatched ? std::optional(move.Data) : std::nullopt);
        return Forget(*entry);
    }
    Place(*entry, block);
    if (render.IsInView(move.Current) == unit.InUse)
        Apply(*entry, move.Data);
    else if (unit.InUse)
        Hide(*entry, move.Data);
    else
        Show(*entry, move.Data);
}

void DataModule::RemoveNode(Vec2i center)
{
    const auto dropped = blocks.extract(center);
    if (!dropped)
        return;
    for (Entry* entry : dropped.mapped())
    {
        // Otherwise Forget would erase from the list that this loop walks.
        entry->container = nullptr;
        if (!entry->data->InUse)
            Forget(*entry);
    }
}

void DataModule::AddLocation(Vec2i center)
{
    // Show does not change the block's list, so the loop may call it.
    if (const DataContainer* block = BlockAt(center))
        for (Entry* entry : *block)
            if (const DataRender& data = *entry->data;
                !data.InUse && render.ContainLevel(data.Range) && render.IsInView(data.GetPosition()))
                Show(*entry, {});
}

void DataModule::RemoveLocation(Vec2i center)
{
    if (const DataContainer* block = BlockAt(center))
        for (Entry* entry : *block)
            if (entry->data->InUse && !render.IsInView(entry->data->GetPosition()))
                Hide(*entry, {});
}

void DataModule::OnUpdateLevel()
{
    for (Entry* entry : Shown())
        if (!render.ContainLevel(entry->data->Range))
        {
            Hide(*entry, {});
            // An object that stayed shown after its block was dropped joins that block again if it
            // is watched anew.
            if (DataContainer* block = BlockOf(entry->data->GetPosition()))
                Place(*entry, block);
        }
}

void DataModule::Clear()
{
    for (Entry* entry : Shown())
        Hide(*entry, {});
    blocks.clear();
    all.clear();
}

std::shared_ptr<DataRender> DataModule::Find(const Value& id) const
{
    const auto found = all.find(id);
    return found == all.end() ? nullptr : found->second.data;
}

DataModule::Entry* DataModule::EntryOf(const Value& id)
{
    const auto found = all.find(id);
    return found == all.end() ? nullptr : &found->second;
}

DataModule::DataContainer* DataModule::BlockAt(Vec2i center)
{
    const auto found = blocks.find(center);
    return found == blocks.end() ? nullptr : &found->second;
}

DataModule::DataContainer* DataModule::BlockOf(Vec2i position)
{
    return BlockAt(render.ComputeBlock(position));
}

std::vector<DataModule::Entry*> DataModule::Shown()
{
    std::vector<Entry*> shown;
    for (auto& [id, entry] : all)
        if (entry.data->InUse)
            shown.push_back(&entry);
    // The map has no order of its own, and the callers hide the objects in the order of this list.
    std::ranges::sort(shown, {}, &Entry::arrival);
    return shown;
}

std::shared_ptr<DataRender> DataModule::Make(const Value& id) const
{
    std::shared_ptr<DataRender> data;
    // Units and areas are named by a text, the others by a cell. For those, an id that gives no
    // cell throws. A kind that is not shown gives null.
    Kinds::WithShown(kind, [&]<class T>() {
        if constexpr (std::same_as<T, Unit> || std::same_as<T, Area>)
        {
            const auto named = std::make_shared<T>();
            named->IdProp.Id = id.ToText();
            data = named;
        }
        else
            data = std::make_shared<T>(id.ToCell().value());
    });
    return data;
}

// Does nothing when the block stays the same, so the object keeps its place in the list. A null
// container only takes it out.
void DataModule::Place(Entry& entry, DataContainer* container)
{
    if (entry.container == container)
        return;
    if (entry.container)
        std::erase(*entry.container, &entry);
    if (container)
        container->push_back(&entry);
    entry.container = container;
}

void DataModule::Forget(Entry& entry)
{
    Place(entry, nullptr);
    // Erased by iterator, as entry.id dies with the element. The entry is gone afterwards, so
    // callers must not touch it again.
    all.erase(all.find(entry.id));
}

void DataModule::Show(Entry& entry, std::optional<UpdatePublicData> change)
{
    const bool hasRecord = change.has_value();
    // Before it counts as shown, so that a known owner causes no update.
    render.AttachOwners(entry.data);
    entry.data->InUse = true;
    Queue().PushCreate(entry.data, std::move(change));
    // Without a record there is nothing new that later ones could overtake, so the old mark stays.
    if (hasRecord)
        entry.queued = Queue().Mark();
}

void DataModule::Hide(Entry& entry, std::optional<UpdatePublicData> change)
{
    // For an object that is already hidden the change is dropped, not applied.
    if (!std::exchange(entry.data->InUse, false))
        return;
    const bool hasRecord = change.has_value();
    Queue().PushDestroy(entry.data, std::move(change));
    if (hasRecord)
        entry.queued = Queue().Mark();
}

void DataModule::Apply(Entry& entry, const UpdatePublicData& change)
{
    if (entry.data->InUse)
        Queue().PushUpdate(entry.data, change);
    else if (Queue().IsWaiting(entry.queued))
        Queue().PushHidden(entry.data, change); // it must not overtake the older records that still wait
    else
        return void(Kinds::UpdateRender(*entry.data, change));
    entry.queued = Queue().Mark();
}

StrategyProcessQueue& DataModule::Queue() const
{
    return render.CurrentQueue();
}

}
