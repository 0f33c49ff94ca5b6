/*
 * Keeps the registry of objects by id, and applies the server's records about destruction,
 * ownership and roles to it. Each removal passes through RemoveInstantiated, apart from a leave or
 * orphan clean-up, which drop entries directly. Destroyed ids are collected and sent in batches,
 * so SendDestroys must be called for a batch that has not filled up.
 */
#include "framework/client/logic/sync/SyncObjects.h"

#include "engine/base/Log.h"
#include "framework/client/logic/sync/SyncState.h"

// The registry, roles and destruction.
namespace Qel::Corvane::Logic {

EssePtr SyncObjects::Get(uint32_t id) const
{
    const auto found = esseList.find(id);
    return found == esseList.end() ? nullptr : found->second;
}

// Walks the whole registry, so its cost grows with the number of objects.
EssePtr SyncObjects::Find(const SceneObject* sceneObject) const
{
    for (const auto& [id, esse] : esseList)
        if (sceneObject && esse->GetSceneObject() == sceneObject)
            return esse;
    return nullptr;
}

std::vector<EssePtr> SyncObjects::All() const
{
    std::vector<EssePtr> all;
    all.reserve(esseList.size());
    for (const auto& [id, esse] : esseList)
        all.push_back(esse);
    return all;
}

void SyncObjects::ForgetSentInfo()
{
    for (const auto& [id, esse] : esseList)
        esse->lastSentInfo = {};
}

void SyncObjects::DropOrphans()
{
    for (auto entry = esseList.begin(); entry != esseList.end();)
        entry = entry->second->initbehaviour ? std::next(entry) : esseList.erase(entry);
}

void SyncObjects::RemoveInstantiated(EssePtr esse, bool localOnly)
{
    constexpr size_t maxDestroy = 40;
    // Set before the handlers run, so a handler that destroys the same object again returns here
    // at once.
    if (std::exchange(esse->isDestroyed, true))
        return;
    if (service.syncListener)
        RunGuarded("sync listener", [&] { service.syncListener->OnDestroy(esse.get(), esse->owner); });
    RunGuarded("networked object", [&] { esse->OnDestroyed(); });
    // The id of a dropped object may belong to another one by now.
    if (!IsRegistered(*esse))
        return;
    if (!localOnly && service.online)
        bufferDestroy.push_back(esse->Id());
    // The 40th id sends the batch immediately; a smaller one waits for the next call of
    // SendDestroys.
    if (bufferDestroy.size() >= maxDestroy)
        SendDestroys();
    esseList.erase(esse->Id());
    if (service.IsRunning())
        ::Log::Info("Remove Esse: {0}", esse->Id());
    if (ConnectManager::IsDebug())
        ::Log::Info("Network destroy Instantiated : {0}", esse->Id());
}

void SyncObjects::SendDestroys()
{
    if (!bufferDestroy.empty())
        service.Send(SyncEvent::Destroy, std::exchange(bufferDestroy, {}));
}

// Own objects go through the full removal, so the game and the server hear of it. The rest are
// dropped without OnDestroyed. bufferDestroy is kept, as its ids may still have to be sent.
void SyncObjects::DestroyAllWhenLeave()
{
    // All returns a copy, which is needed because RemoveInstantiated erases from the registry
    // during the walk.
    for (const EssePtr& esse : All())
        if (esse->isOwner)
            RemoveInstantiated(esse, false);
    esseList.clear();
    toInstance.clear();
    unsent.clear();
    lastLocalId = 0;
    // Makes creation callbacks that are still held from the old area do nothing.
    areaNumber++;
}

void SyncObjects::OnDestroy(const Value& record)
{
    const EssePtr esse = Get(FromStream<uint32_t>(record.At(0)));
    if (!esse)
        return;
    // Its last calls ran on their sender, and may still wait for their turn here.
    service.tick.ApplyAll(*esse);
    RemoveInstantiated(esse, true);
}

// Slot 2 depends on the type: a user id for Owner, the id of the master object for Belong. Other
// types and unknown objects are ignored.
void SyncObjects::OnApply(const Value& record)
{
    const EssePtr esse = Get(FromStream<uint32_t>(record.At(0)));
    const auto type = FromStream<ApplyType>(record.At(1));
    if (esse && type == ApplyType::Owner)
        esse->OnOwnership(SyncService::GetPlayer(record.At(2).ToText()));
    else if (esse && type == ApplyType::Belong)
        esse->belong = Get(FromStream<uint32_t>(record.At(2)));
}

void SyncObjects::OnAssign(const Value& record)
{
    const auto role = FromStream<AssignType>(record.At(0));
    if (role != AssignType::Agent && role != AssignType::Observe)
        throw DataError("an unknown role is assigned");
    const PlayerPtr player = SyncService::GetPlayer(record.At(2).ToText());
    // Guarded one by one, so that a bad id does not keep the others from their new role.
    for (const Value& id : record.At(1).Items())
        RunGuarded("sync assignment", [&] {
            const EssePtr esse = Get(FromStream<uint32_t>(id));
            if (!esse)
                return;
            // This client observed the object and another player takes over. isObserve has to be
            // read before OnTakeover assigns the role.
            if (role == AssignType::Observe && esse->isObserve && !service.IsLocal(player))
                AskForData(*esse);
            esse->OnTakeover(role, player);
        });
}

void SyncObjects::AskForData(NetworkEsse& esse)
{
    esse.syncStatus = SyncStatus::PreProcess;
    service.Send(SyncEvent::Setting, {ToStream(SettingType::Data), esse.Id()});
}

}
