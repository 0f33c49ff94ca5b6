#pragma once

#include "engine/tree/entities/Entity.h"
#include "framework/client/logic/GamePlayer.h"
#include "framework/client/logic/sync/DataSlots.h"
#include "framework/client/logic/sync/SyncListeners.h"
#include "framework/client/logic/sync/SyncTypes.h"

#include <deque>

namespace Qel::Corvane::Logic {

class MessageCache;
class NetworkEsse;
using EssePtr = std::shared_ptr<NetworkEsse>;

// One replicated object. Its agent acts for it and sends its info stream, its observer sends its data, and
// its owner takes it along on leaving. The sync service makes it; the game may keep an EssePtr, which stays
// safe to use after the service has destroyed or dropped the object. Main thread.
class NetworkEsse final : public std::enable_shared_from_this<NetworkEsse>
{
public:
    explicit NetworkEsse(InitSyncListener* listener) : initbehaviour(listener) { messageInfo.esse = this; }
    NetworkEsse(const NetworkEsse&) = delete;
    NetworkEsse& operator=(const NetworkEsse&) = delete;

    // 0 until the server has given one.
    uint32_t Id() const { return hash; }
    std::string ToString() const { return "Sync Id " + std::to_string(hash); }
    uint8_t Level = 0;
    Vec3f position;

    // Set-up, from the listener's InitSync. The object takes the remote calls that its Messages() lists.
    template <class T>
    void Sync(Synchronization mode, T* object, SceneObject* sceneObject)
    {
        const MessageCache* messages = nullptr;
        if constexpr (requires { object->Messages(); })
            messages = &object->Messages();
        Sync(mode, object, sceneObject, messages);
    }
    void Sync(Synchronization mode, Referable* object, SceneObject* sceneObject,
              const MessageCache* messages);
    void SyncEntity(Entity entity) { syncEntity = entity; }
    // A change of these slots leaves with the next record; others wait for a forced tick.
    void SetRealtimeData(std::vector<uint16_t> indexs) { slots.realtime = std::move(indexs); }
    void AttachObservable(Ref<GameObservable> observable) { ObservedComponents.push_back(observable); }
    Ref<MessageSyncListener> messagebehaviour;

    Synchronization Mode() const { return syncMode; }
    SyncStatus Status() const { return syncStatus; }
    Referable* GetSyncObject() const { return syncObject.Get(); }
    SceneObject* GetSceneObject() const { return syncSceneObject.Get(); }
    std::optional<Entity> GetEntity() const { return syncEntity; }

    // Roles. A player that is not known is none.
    const PlayerPtr& GetOwner() const { return owner; }
    const PlayerPtr& GetAgent() const { return agent; }
    EssePtr GetMaster() const { return belong.lock(); }
    bool IsOwner() const { return isOwner; }
    bool IsAgent() const { return isAgent; }
    bool IsObserve() const { return isObserve; }
    bool isExcuter(MessageExcuter me) const;
    bool IsBind() const;

    // Requests of the agent; on other clients they do nothing.
    void Owner(const PlayerPtr& player);
    void Belong(SceneObject* master);
    void Destroy();
    // A request of the owner.
    void Bind();

    // Data slots. Writes are ignored unless the status is Success. `format` stores the codec's bytes.
    template <class T>
    T UpdateData(uint16_t index, T r, bool format = false)
    {
        WriteSlot(index, ToStream(r), format);
        return r;
    }
    // Adds to a slot, which counts as 0 when it is empty or missing. Returns the sum.
    int32_t ChangeData(uint16_t index, int32_t r);
    uint8_t ChangeData(uint16_t index, uint8_t r);
    float ChangeData(uint16_t index, float r);
    // Throws DataError for an extension slot that does not exist.
    template <class T>
    T GetData(uint16_t index) const
    {
        return FromStream<T>(ReadSlot(index));
    }
    int32_t GetDataInt(uint16_t index) const { return ReadSlot(index).ToInt32(); }
    float GetDataFloat(uint16_t index) const { return ReadSlot(index).ToFloat(); }
    uint8_t GetDataByte(uint16_t index) const { return ReadSlot(index).ToByte(); }
    std::vector<uint16_t> GetDataExtIndex() const { return slots.ExtensionIndexes(); }

    // The first line of a remote method. False: the call is queued, or not allowed, and the method returns.
    // True: the call has come back and the method does its work. ToStream wraps arguments that have a codec.
    bool Message(std::string_view method, ValueArray vs = {});

    // Replaces the values that have a codec by their bytes.
    static Value SerializeStream(Value data);

private:
    friend class SyncObjects;
    friend class SyncTick;

    // The records that one frame number of the sender has brought.
    struct ReceivedFrame
    {
        uint8_t number;
        ValueArray records;
    };

    void InitSync();
    void OnOwnership(PlayerPtr player);
    void OnTakeover(AssignType at, PlayerPtr player);
    void OnDestroyed();
    void finishInit();
    template <class Tag>
    void SetTag(bool on);

    void WriteSlot(uint16_t index, Value value, bool format);
    const Value& ReadSlot(uint16_t index) const;
    const Value& SlotOrNil(uint16_t index) const;

    // The parts of a record. A write returns nil when there is nothing to send; a read throws DataError.
    Value SendInfo();
    Value OnInfoWrite(bool force);
    void OnInfoRead(const Value& data);
    Value OnMessageWrite();
    void OnMessageRead(uint8_t code, const Value& data);
    Value OnDataWrite(bool force);
    void OnDataRead(const Value& indexList, const Value& dataList);

    uint32_t hash = 0;
    Ref<InitSyncListener> initbehaviour;
    bool isInitSync = false;
    bool isDestroyed = false;
    Synchronization syncMode = Synchronization::Off;
    Ref<Referable> syncObject;
    Ref<SceneObject> syncSceneObject;
    std::optional<Entity> syncEntity;

    PlayerPtr owner;
    PlayerPtr agent;
    std::weak_ptr<NetworkEsse> belong;
    bool isOwner = false;
    bool isAgent = false;
    bool isObserve = false;

    DataSlots slots;
    SyncStatus syncStatus = SyncStatus::PreProcess;
    uint8_t version = 0; // the sender's frame number of the last data sent or received

    std::vector<Ref<GameObservable>> ObservedComponents;
    MessageInfo messageInfo;
    Value lastSentInfo;
    Value lastReceivedInfo;
    Vec3f lastPosition;

    const MessageCache* messageCache = nullptr;
    std::deque<std::pair<uint8_t, Value>> bufferMessage; // code and arguments; one leaves with each tick
    bool syncing = false;                                // a received call is running

    std::deque<ReceivedFrame> bufferQueue;
    int64_t nextTime = 0; // when the next of them is applied
    uint8_t laterFrameNo = 0;
    uint8_t laterLocalFrameNo = 0;
};

}
