#pragma once

#include "engine/base/OrderedMap.h"
#include "framework/client/logic/sync/NetworkEsse.h"

namespace Qel::Corvane::Logic {

class SyncState;

// The registry of the sync service: creation, roles and destruction of its objects.
class SyncObjects
{
public:
    explicit SyncObjects(SyncState& service) : service(service) {}

    EssePtr Get(uint32_t id) const;
    EssePtr Find(const SceneObject* sceneObject) const;
    // A copy, in the order of registration. Whoever walks it skips what IsRegistered no longer.
    std::vector<EssePtr> All() const;
    bool IsRegistered(const NetworkEsse& esse) const { return Get(esse.Id()).get() == &esse; }

    struct Request
    {
        int32_t index;
        uint8_t relation;
        Vec3f position;
        bool isOwner;
        uint32_t masterId;
    };
    // The game has made its side of an object that this client asked for.
    void Instantiate(const Request& request, InitSyncListener* listener);
    void RemoveInstantiated(EssePtr esse, bool localOnly);
    void SendDestroys();
    void DestroyAllWhenLeave();
    // Offline nobody else knows of the objects whose scene has ended.
    void DropOrphans();
    // The next info of each object is sent whole.
    void ForgetSentInfo();

    // Records of the server. They throw DataError.
    void OnInstance(const Value& record);
    void OnDestroy(const Value& record);
    void OnApply(const Value& record);
    void OnAssign(const Value& record);

private:
    struct Creation;
    struct Waiting
    {
        EssePtr esse;
        Value record;
    };

    std::optional<uint8_t> NextLocalId();
    void SendCreations();
    void ConfirmOffline(const EssePtr& esse, const Request& request);
    void Register(const EssePtr& esse, const Creation& creation);
    void CreateRemote(const Creation& creation, InitSyncListener* listener);
    void AskForData(NetworkEsse& esse);

    SyncState& service;
    OrderedMap<uint32_t, EssePtr> esseList;
    std::map<uint8_t, EssePtr> toInstance; // sent to the server, by local id
    std::deque<Waiting> unsent;            // wait for a free local id
    uint8_t lastLocalId = 0;
    ValueArray bufferDestroy;
    uint32_t areaNumber = 0; // grows with each leave
};

}
