/*
 * Tracks which roles this client has for a replicated object and guards what each role may do.
 * OnOwnership and OnTakeover set the role flags, mirror them as tags on the entity and tell the
 * listener about the agent role. Owner, Belong, Bind and Destroy change no field here: they check
 * the role and pass the request on to SyncState or SyncService. Slot writes go through WriteSlot
 * into DataSlots, where they wait to be sent.
 */
#include "framework/client/logic/sync/NetworkEsse.h"

#include "engine/tree/SceneObject.h"
#include "engine/tree/entities/EntityWorld.h"
#include "framework/client/logic/sync/SyncState.h"

// Set-up, roles and data slots.
namespace Qel::Corvane::Logic {

void NetworkEsse::Sync(Synchronization mode, Referable* object, SceneObject* sceneObject,
                       const MessageCache* messages)
{
    syncMode = mode;
    syncObject = object;
    syncSceneObject = sceneObject;
    messageCache = messages;
}

void NetworkEsse::InitSync()
{
    // The flag is set before the call, so the listener is set up once even if it leads back here.
    if (!std::exchange(isInitSync, true) && initbehaviour)
        initbehaviour->InitSync(*this);
}

// Does nothing without a living entity, as the world or the entity may be gone before the object
// is.
template <class Tag>
void NetworkEsse::SetTag(bool on)
{
    EntityWorld* world = SyncService::EntityManager();
    if (!syncEntity || !world || !world->Exists(*syncEntity))
        return;
    if (on)
        world->Set<Tag>(*syncEntity);
    else if (world->Has<Tag>(*syncEntity))
        world->Remove<Tag>(*syncEntity);
}

void NetworkEsse::finishInit()
{
    if (EntityWorld* world = SyncService::EntityManager(); syncEntity && world && world->Exists(*syncEntity))
        world->Set(*syncEntity, SyncNetworkIdentity{hash, Level});
}

void NetworkEsse::OnDestroyed()
{
    // The game's object may go back to a pool: nothing of this use may reach the next.
    const Ref<InitSyncListener> listener = std::exchange(initbehaviour, {});
    if (listener)
        listener->OnDestroyed();
    ObservedComponents.clear();
    bufferMessage.clear();
    syncEntity.reset();
}

bool NetworkEsse::isExcuter(MessageExcuter me) const
{
    switch (me)
    {
    case MessageExcuter::Owner:
        return isOwner;
    case MessageExcuter::Agent:
        return isAgent;
    case MessageExcuter::Observe:
        return isObserve;
    }
    // A value that names none of the three roles lets every client call.
    return true;
}

void NetworkEsse::OnOwnership(PlayerPtr player)
{
    owner = std::move(player);
    isOwner = SyncState::Get().IsLocal(owner);
    SetTag<OwnExcuter>(isOwner);
}

void NetworkEsse::OnTakeover(AssignType at, PlayerPtr player)
{
    const bool isLocal = SyncState::Get().IsLocal(player);
    if (at == AssignType::Observe)
    {
        // Observing has no player field and no listener call, so this case ends before the agent
        // is touched.
        isObserve = isLocal;
        return SetTag<ObserveExcuter>(isLocal);
    }
    agent = std::move(player);
    // The old state is needed below: OnRelieved is only for a client that was the agent, while
    // OnAgent comes with each assignment to this client, even a repeated one. Flag and tag are
    // already up to date when the listener runs.
    const bool wasAgent = std::exchange(isAgent, isLocal);
    SetTag<AgentExcuter>(isAgent);
    // Another client sends from now on, so what this one sent last is no base for a later turn.
    if (!isAgent)
        lastSentInfo = {};
    if (isAgent && initbehaviour)
        initbehaviour->OnAgent();
    else if (wasAgent && initbehaviour)
        initbehaviour->OnRelieved();
}

bool NetworkEsse::IsBind() const
{
    return SyncState::Get().bindEsse.lock().get() == this;
}

void NetworkEsse::Bind()
{
    if (isOwner)
        SyncService::Bind(*this);
}

void NetworkEsse::Owner(const PlayerPtr& player)
{
    // Players are compared by value, not by pointer, so asking for the present owner again sends
    // no request.
    if (isAgent && player && !(owner && *owner == *player))
        SyncState::Get().Apply(*this, ApplyType::Owner, player->UserId());
}

void NetworkEsse::Belong(SceneObject* master)
{
    const EssePtr wanted = SyncService::Find(master);
    // A master that is not a synchronized object is not found, and the request is dropped.
    if (isAgent && wanted && wanted != belong.lock())
        SyncState::Get().Apply(*this, ApplyType::Belong, int64_t(wanted->Id()));
}

void NetworkEsse::Destroy()
{
    if (isAgent)
        SyncService::Destroy(*this);
}

void NetworkEsse::WriteSlot(uint16_t index, Value value, bool format)
{
    // UpdateData and ChangeData still return the new value when the write is dropped here.
    if (syncStatus != SyncStatus::Success)
        return;
    const bool isCustom = value.GetKind() == Value::Kind::Object;
    slots.Write(index, format && isCustom ? value.WireForm() : std::move(value));
}

const Value& NetworkEsse::ReadSlot(uint16_t index) const
{
    if (const Value* slot = slots.Find(index))
        return *slot;
    throw DataError(ToString() + " has no data slot " + std::to_string(index));
}

const Value& NetworkEsse::SlotOrNil(uint16_t index) const
{
    // Static, because the caller gets a reference that must outlive this call.
    static const Value nil;
    const Value* slot = slots.Find(index);
    return slot ? *slot : nil;
}

int32_t NetworkEsse::ChangeData(uint16_t index, int32_t r)
{
    // The sum is made in 64 bits and then wraps: 2147483647 + 1 is stored as -2147483648.
    return UpdateData(index, int32_t(int64_t(SlotOrNil(index).ToInt32()) + r));
}

uint8_t NetworkEsse::ChangeData(uint16_t index, uint8_t r)
{
    // Wraps at 256: 250 + 10 is stored as 4.
    return UpdateData(index, uint8_t(SlotOrNil(index).ToByte() + r));
}

float NetworkEsse::ChangeData(uint16_t index, float r)
{
    return UpdateData(index, SlotOrNil(index).ToFloat() + r);
}

}
