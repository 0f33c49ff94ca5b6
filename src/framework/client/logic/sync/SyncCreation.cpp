/*
 * An object made by this client is written into a record, waits for a free local id and is
 * registered when the server's answer returns that id. A record that matches no waiting object is
 * offered to the sync listener, whose callback builds the object from the record. Offline the
 * server's answer is made up on the spot. All three ways meet in Register, which puts the object
 * in the registry before it tells the game, and then end with finishInit.
 */
#include "engine/base/Log.h"
#include "framework/client/logic/map/Slots.h"
#include "framework/client/logic/sync/SyncState.h"

// How an object comes to be: on the client that asks for it, and on the others.
namespace Qel::Corvane::Logic {

// The server's creation record.
struct SyncObjects::Creation
{
    // Slots 1 to 7 have the same order as the record that Instantiate sends, so a change to one
    // side must be made in the other. Slot 0 is different: it carries the local id on the way out
    // and the server's id on the way back, where the local id has moved to slot 11.
    static Creation Read(const Value& record)
    {
        // Find returns null for a slot that the record does not have, and the field then stays an
        // empty Value.
        const auto list = [&](size_t slot) {
            const Value* value = record.Find(slot);
            return value ? Slots::ArrayOrNil(*value) : Value();
        };
        return {.id = FromStream<uint32_t>(record.At(0)),
                .position = FromStream<Vec3f>(record.At(1)),
                .level = record.At(2).ToByte(),
                .meta = list(3),
                .info = list(4),
                .data = list(5),
                .owner = record.At(6).ToText(),
                .masterId = FromStream<uint32_t>(record.At(7)),
                .version = record.At(8).ToByte(),
                .agent = record.At(9).ToText(),
                .observer = record.At(10).ToText(),
                .localId = record.At(11).ToByte(),
                .extensionIndexes = list(12),
                .extensionValues = list(13)};
    }

    // OnInstance ignores a record with 0 here, so 0 never becomes a key of the registry.
    uint32_t id = 0;
    Vec3f position;
    uint8_t level = 0;
    // Starts with the template index and the relation; what InitMeta wrote comes after them.
    Value meta = {};
    Value info = {};
    Value data = {};
    std::string owner;
    // 0 stands for no master: nothing is registered under it, so Get returns null.
    uint32_t masterId = 0;
    uint8_t version = 0;
    std::string agent;
    std::string observer;
    // Means something only to the client named as agent, since each client counts its own local
    // ids.
    uint8_t localId = 0;
    // Slot numbers that pair up with extensionValues by position, so both lists must have the same
    // size.
    Value extensionIndexes = {};
    Value extensionValues = {};
};

// Runs once the game has made its side. The streams are written here, but the object enters the
// registry only in Register, so until then Get and Find do not return it.
void SyncObjects::Instantiate(const Request& request, InitSyncListener* listener)
{
    if (!listener)
        return;
    const auto esse = std::make_shared<NetworkEsse>(listener);
    esse->position = request.position;
    esse->InitSync();

    const StreamWriter::Holder writer = StreamWriter::Get(UINT8_MAX);
    writer->Serialize(request.index);
    writer->Serialize(request.relation);
    listener->InitMeta(*writer);
    const Value meta = writer->ToArray();
    // The same writer collects the data slots next, so the meta values are taken out before it is
    // cleared.
    writer->Clear();
    listener->InitData(*writer);
    esse->slots.Reset(writer->ToArray());
    // Info and position as the creation record carries them are kept as the last ones sent.
    esse->lastSentInfo = esse->SendInfo();
    esse->lastPosition = esse->position;

    if (!service.online)
        return ConfirmOffline(esse, request);
    // The 0 in front holds the place of the local id, which SendCreations fills in when one is
    // free.
    unsent.push_back({esse, ValueArray{0, PositionSerializeFormatter().Serialize(esse->position), esse->Level,
                                       NetworkEsse::SerializeStream(meta),
                                       NetworkEsse::SerializeStream(esse->lastSentInfo), esse->slots.All(),
                                       request.isOwner ? service.LocalId() : "", int64_t(request.masterId)}});
    SendCreations();
}

// 0 means "none" in the server's records.
std::optional<uint8_t> SyncObjects::NextLocalId()
{
    // The ids 1 to 255 are then all waiting for an answer, and the loop below would never end.
    if (toInstance.size() == UINT8_MAX)
        return std::nullopt;
    // The counter wraps by overflow: after 255 comes 0, which is skipped, then 1, unless 1 still
    // waits. The id is not reserved here; that happens when the caller enters it in toInstance.
    do
        lastLocalId++;
    while (lastLocalId == 0 || toInstance.contains(lastLocalId));
    return lastLocalId;
}

// Sends in the order of the requests until the queue is empty or no local id is free. What stays
// in the queue is taken up when OnInstance frees an id and calls this again.
void SyncObjects::SendCreations()
{
    while (!unsent.empty())
    {
        // Asked for before the queue is touched, so that running out of ids loses no request.
        const std::optional<uint8_t> localId = NextLocalId();
        if (!localId)
            return;
        auto [esse, record] = std::move(unsent.front());
        unsent.pop_front();
        record.EditItems()[0] = *localId;
        // Entered before the next round, so that NextLocalId sees the id as taken.
        toInstance[*localId] = std::move(esse);
        service.Send(SyncEvent::Instance, {std::move(record)});
    }
}

void SyncObjects::ConfirmOffline(const EssePtr& esse, const Request& request)
{
    // NextLocalId moves on with each call, so two objects made at the same timestamp start from
    // different numbers: at 5000 the first may try 5001 and the second 5002. The loop settles what
    // still clashes, and skips 0.
    auto id = uint32_t(ConnectManager::LocalTimestamp() + NextLocalId().value_or(0));
    while (id == 0 || esseList.contains(id))
        id++;
    const std::string self = service.LocalId();
    esse->syncStatus = SyncStatus::Success;
    // Fills in what the server would have answered: this client is both agent and observer.
    Register(esse, {.id = id,
                    .position = esse->position,
                    .level = esse->Level,
                    .owner = request.isOwner ? self : "",
                    .masterId = request.masterId,
                    .version = service.tick.FrameNo(),
                    .agent = self,
                    .observer = self});
    esse->finishInit();
}

void SyncObjects::OnInstance(const Value& record)
{
    const Creation creation = Creation::Read(record);
    if (creation.id == 0)
        return ::Log::Info("Esse register is ignored, because id is 0. No id assigned yet to: Sync Id 0");
    const bool isLocal = creation.agent == service.LocalId();
    // Extracting frees the local id at once, so SendCreations can use it for the next request in
    // the queue. The node keeps the object alive meanwhile. It is empty for another client's
    // object, and also for an own one that is no longer waiting, as after a leave; both go on
    // below.
    if (const auto waiting =
            isLocal ? toInstance.extract(creation.localId) : decltype(toInstance)::node_type())
    {
        SendCreations();
        const EssePtr& esse = waiting.mapped();
        esse->syncStatus = SyncStatus::Success;
        Register(esse, creation);
        return esse->finishInit();
    }
    const int32_t index = creation.meta.At(0).ToInt32();
    const uint8_t relation = creation.meta.At(1).ToByte();
    if (creation.extensionIndexes.Size() != creation.extensionValues.Size())
        throw DataError("extension slots and their values are not equally many");
    if (!service.syncListener)
        return;
    // The listener may call back later, so the callback owns a copy of the record and remembers
    // the area. If the area has been left by then, areaNumber differs and nothing is created. The
    // flag is shared because copies of the callback must count as one. A call with null does not
    // use it up.
    service.syncListener->OnInstance(
        index, relation, SyncService::GetPlayer(creation.owner), creation.position, isLocal,
        Get(creation.masterId).get(),
        [this, creation, area = areaNumber, isMade = std::make_shared<bool>()](InitSyncListener* listener) {
            if (!listener || area != areaNumber)
                return;
            if (std::exchange(*isMade, true))
                throw std::logic_error("OnInstance already callback, only callback once");
            CreateRemote(creation, listener);
        });
}

void SyncObjects::CreateRemote(const Creation& creation, InitSyncListener* listener)
{
    const auto esse = std::make_shared<NetworkEsse>(listener);
    esse->slots.Reset(creation.data);
    Register(esse, creation);
    // Register runs the game's handlers, and one of them may have destroyed the object already.
    if (esse->isDestroyed)
        return;
    // The object exists for everyone, so it stays, and asks for its data, even if a stream does not fit.
    RunGuarded("sync creation", [&] {
        StreamReader meta(creation.meta);
        esse->initbehaviour->OnInitMeta(meta);
        esse->OnDataRead(creation.extensionIndexes, creation.extensionValues);
        esse->OnInfoRead(creation.info);
    });
    // Without synchronization there is nothing to wait for. Otherwise AskForData only sends the
    // request, and finishInit follows without the answer.
    if (esse->syncMode == Synchronization::Off)
        esse->syncStatus = SyncStatus::Success;
    else
        AskForData(*esse);
    esse->finishInit();
}

void SyncObjects::Register(const EssePtr& esse, const Creation& creation)
{
    esse->hash = creation.id;
    esse->position = creation.position;
    esse->Level = creation.level;
    // Null if the master is not registered at this moment; it is not looked up again here.
    esse->belong = Get(creation.masterId);
    esse->version = creation.version;
    esse->InitSync();
    if (const EssePtr old = Get(creation.id))
    {
        ::Log::Error("Esse ID duplicate found: {0}. New: {1} old: {2}!", creation.id, esse->ToString(),
                     old->ToString());
        // Goes before the new entry is made, since removal erases by id. It is local only: a
        // destruction sent to the server would name the id that now belongs to the new object.
        RemoveInstantiated(old, true);
    }
    // From here on Get finds the object, so the handlers below can already look it up by id.
    esseList[creation.id] = esse;
    if (ConnectManager::IsDebug())
        ::Log::Info("Registered Esse: {0}", creation.id);
    if (esse->initbehaviour)
        esse->initbehaviour->OnRegister(*esse);
    esse->OnTakeover(AssignType::Agent, SyncService::GetPlayer(creation.agent));
    esse->OnTakeover(AssignType::Observe, SyncService::GetPlayer(creation.observer));
    esse->OnOwnership(SyncService::GetPlayer(creation.owner));
}

}
