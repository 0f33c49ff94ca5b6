/*
 * Holds the map's changes in order and carries them out on the scene when Update is called, a
 * limited number at a time. Each push wraps a closure that shares ownership of its object, which
 * can thus outlive its entry in the cache. The closures test InScene and IsPlayer when they are
 * sent, not when they are pushed, because earlier items may change both. An object of the player
 * is not entered from here until the player loses it.
 */
#include "game/session/feed/StrategyProcessQueue.h"

#include "game/session/feed/Kinds.h"
#include "game/session/feed/StrategyRender.h"

namespace Qel::MapData::Strategy {

using Corvane::Logic::ChessData;
using Corvane::Logic::EventMessage;
using Corvane::Logic::UpdatePublicData;

namespace {

template <class F>
class FeedItem final : public QueueItem
{
public:
    explicit FeedItem(F&& send) : send(std::move(send)) {}
    void Send(MapDataOutput& output) override { send(output); }

private:
    F send;
};

const UpdateResult* ApplyQueued(DataRender& data, const UpdatePublicData& change)
{
    return Kinds::UpdateRender(data, change);
}

// Moves do not wait in the queue, so the object's position may be newer than the record's.
const UpdateResult* ApplyQueued(DataRender& data, const ChessData& record)
{
    // If the record says (3, 4) and the object has since moved to (5, 4), it stays at (5, 4).
    const std::optional<PositionInt> position = data.MapProp.Position;
    const UpdateResult* result = Kinds::CreateRender(data, record);
    data.MapProp.Position = position;
    return result;
}

void Enter(MapDataOutput& scene, const std::shared_ptr<DataRender>& data)
{
    data->InScene = true;
    Kinds::Create(scene, data);
}

void Leave(MapDataOutput& scene, const std::shared_ptr<DataRender>& data)
{
    data->InScene = false;
    Kinds::Destroy(scene, data);
}

bool IsOneShot(const std::optional<EventMessage>& message)
{
    return message && !message->Persistent;
}

}

template <class F>
void StrategyProcessQueue::Push(F send)
{
    items.push_back(std::make_unique<FeedItem<F>>(std::move(send)));
}

template <class Record>
const UpdateResult* StrategyProcessQueue::Apply(const Data& data, const Record& record) const
{
    const UpdateResult* result = ApplyQueued(*data, record);
    // A changed account or legion means other owners, so they are attached again. A refused record
    // skips this.
    if (result &&
        (result->IsChangeField(DefineType::AccountId) || result->IsChangeField(DefineType::LegionId)))
        render.AttachOwners(data);
    return result;
}

// Tells whether the scene has the object afterwards, so that callers play no message for one that
// it lacks. A refused record gives false as well.
template <class Record>
bool StrategyProcessQueue::Show(MapDataOutput& scene, const Data& data, const Record& record) const
{
    // Read before Apply, which may change the owner.
    const bool wasPlayers = data->IsPlayer();
    const UpdateResult* result = Apply(data, record);
    if (!result)
        return false;
    if (wasPlayers && !data->IsPlayer())
    {
        // The player may have won it just before, so that the scene has it already.
        if (data->InScene)
            Leave(scene, data);
        Enter(scene, data);
        Play(scene, data, data->Message);
    }
    else if (data->InScene)
        Kinds::Update(scene, data, *result);
    return data->InScene;
}

void StrategyProcessQueue::Play(MapDataOutput& scene, const Data& data,
                                const std::optional<EventMessage>& message) const
{
    // Drops a message whose range leaves out the present view level.
    if (message && render.ContainLevel(message->Range))
        Kinds::Message(scene, data, *message);
}

void StrategyProcessQueue::PushCreate(Data data, Change change)
{
    Push([this, data = std::move(data), change = std::move(change)](MapDataOutput& scene) {
        if (change)
            Apply(data, *change);
        // Tested after the change, which may have made the object the player's.
        if (data->IsPlayer())
            return;
        Enter(scene, data);
        Play(scene, data, data->Message);
    });
}

void StrategyProcessQueue::PushCreateAndUpdate(Data data, ChessData record)
{
    // Moved at once, because the cache chooses block and view by this position while the record
    // still waits.
    data->MovePosition(record.Position);
    Push([this, data = std::move(data), record = std::move(record)](MapDataOutput& scene) {
        data->Range = record.Range;
        if (Show(scene, data, record) && IsOneShot(record.Message))
            Play(scene, data, record.Message);
    });
}

void StrategyProcessQueue::PushUpdate(Data data, UpdatePublicData change)
{
    Push([this, data = std::move(data), change = std::move(change)](MapDataOutput& scene) {
        const bool wasPlayers = data->IsPlayer();
        // What the player has lost has played its lasting message as it entered.
        if (Show(scene, data, change) && (!wasPlayers || data->IsPlayer() || IsOneShot(change.Message)))
            Play(scene, data, change.Message);
    });
}

void StrategyProcessQueue::PushDestroy(Data data, Change change)
{
    Push([this, data = std::move(data), change = std::move(change)](MapDataOutput& scene) {
        // Applied even when the scene lacks the object, since a hidden one can stay in the cache
        // and be shown again.
        const bool applied = change && Kinds::UpdateRender(*data, *change);
        if (!data->InScene)
            return;
        if (applied && IsOneShot(change->Message))
            Play(scene, data, change->Message);
        Leave(scene, data);
    });
}

void StrategyProcessQueue::PushDestroy(Data data, EventMessage message)
{
    Push([this, data = std::move(data), message = std::move(message)](MapDataOutput& scene) {
        if (!data->InScene)
            return;
        // Played first, while the scene still has the object.
        Play(scene, data, message);
        Leave(scene, data);
    });
}

void StrategyProcessQueue::PushMessage(Data data, EventMessage message)
{
    Push([data = std::move(data), message = std::move(message)](MapDataOutput& scene) {
        // Kept also for an object outside the scene, so that PushCreate's item can play it on
        // entry.
        if (message.Persistent)
            data->Message = message;
        if (data->InScene)
            Kinds::Message(scene, data, message);
    });
}

void StrategyProcessQueue::PushHidden(Data data, ChessData record)
{
    Push([this, data = std::move(data), record = std::move(record)](MapDataOutput&) { Apply(data, record); });
}

void StrategyProcessQueue::PushHidden(Data data, UpdatePublicData change)
{
    Push([this, data = std::move(data), change = std::move(change)](MapDataOutput&) { Apply(data, change); });
}

void StrategyProcessQueue::PushQueueItem(std::unique_ptr<QueueItem> item)
{
    // An item sent at once overtakes those that wait and does not count in sent.
    if (!Immediately || !output)
        items.push_back(std::move(item));
    else if (item)
        item->Send(*output);
}

bool StrategyProcessQueue::Update(int32_t number)
{
    // The budget runs down to zero inclusive: a number of 2 sends up to three items, a negative
    // one sends none.
    for (int32_t budget = number; budget >= 0; budget--)
    {
        if (items.empty() || !output)
            return true;
        // Taken out and counted before Send, so that the queue is in order if Send pushes further
        // items.
        const std::unique_ptr<QueueItem> item = std::move(items.front());
        items.pop_front();
        sent++;
        if (item)
            item->Send(*output);
    }
    // Also the answer when the last item of the budget has just emptied the queue.
    return false;
}

}
