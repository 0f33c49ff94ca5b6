#pragma once

#include "framework/client/logic/ConnectManager.h"
#include "framework/client/logic/sync/NetworkEsse.h"

namespace Qel::Corvane::Logic {

class SyncState;

// The work of the sync service in each frame. Once a tick it sends a record for each object that has
// something to say, runs this client's own calls, and applies the records of the others at their pace.
//
// A record is [id, kind bits, frame number, parts...], with the parts in the order info, call, data.
class SyncTick final : public FrameDispatch
{
public:
    explicit SyncTick(SyncState& service) : service(service) {}

    void BeforeFrame(int64_t time) override;
    void UpdateFrame() override;
    void AfterFrame(int64_t time) override;

    uint8_t FrameNo() const { return localFrameNo; }
    // From now on it ticks in every frame until it has caught up with the clock.
    void Start() { nextTime = 0; }
    void Reset();
    // Sends what is pending. A forced tick also sends what otherwise waits.
    void UpdateAll(bool force);
    // Keeps a received record until its turn. Throws DataError.
    void OnRecord(const Value& record);
    // Applies all that has been kept for an object.
    void ApplyAll(NetworkEsse& esse);

private:
    Value WriteRecord(const EssePtr& esse, bool force);
    void ApplyFrame(NetworkEsse& esse, uint8_t number, const ValueArray& records);
    static void ApplyRecord(NetworkEsse& esse, const Value& record);
    static void OnMessage(NetworkEsse& esse, const Value& part);
    static void OnUpdateData(NetworkEsse& esse, const Value& part, uint8_t version);

    SyncState& service;
    int64_t nextTime = 0;
    uint8_t localFrameNo = 0;
    int lastSyncDataFrameStep = 0;                   // ticks since the last forced one
    std::vector<std::pair<EssePtr, Value>> ownCalls; // sent, and not yet run here
};

}
