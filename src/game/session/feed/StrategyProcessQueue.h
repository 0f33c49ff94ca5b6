#pragma once

#include "engine/base/Ref.h"
#include "framework/client/logic/map/ChessData.h"
#include "game/session/feed/ProcessQueue.h"

#include <deque>

namespace Qel::MapData {
class UpdateResult;
}

namespace Qel::MapData::Strategy {

class DataRender;
class StrategyRender;

// Holds the changes of the map until the scene takes them, a few in each frame. An item's record is applied
// to its object when it is sent, so the scene sees each state in turn. The player's own objects get their
// records too, but no calls: the account executor shows them. One that he loses is created. Main thread.
class StrategyProcessQueue final : public ProcessQueue
{
public:
    using Data = std::shared_ptr<DataRender>;
    using Change = std::optional<Corvane::Logic::UpdatePublicData>;

    // The feed answers the level tests of messages, and finds the new owners.
    explicit StrategyProcessQueue(StrategyRender& render) : render(render) {}
    void BindOutput(Ref<MapDataOutput> scene) { output = scene; }

    void PushCreate(Data data, Change change = {});
    // A shown object gets a full record again. It takes the position at once.
    void PushCreateAndUpdate(Data data, Corvane::Logic::ChessData record);
    void PushUpdate(Data data, Corvane::Logic::UpdatePublicData change);
    void PushDestroy(Data data, Change change = {});
    void PushDestroy(Data data, Corvane::Logic::EventMessage message);
    void PushMessage(Data data, Corvane::Logic::EventMessage message);
    // Apply a record in its turn, without any call.
    void PushHidden(Data data, Corvane::Logic::ChessData record);
    void PushHidden(Data data, Corvane::Logic::UpdatePublicData change);
    // Null takes its turn like any item.
    void PushQueueItem(std::unique_ptr<QueueItem> item) override;

    // Sends up to `number` + 1 items, and returns false when it has sent that many. Without an output the
    // items wait. An exception of the output passes through and leaves the later items queued.
    bool Update(int32_t number);
    size_t Length() const { return items.size(); }

    // A mark for all that is queued now, and whether any of that still waits.
    uint64_t Mark() const { return sent + items.size(); }
    bool IsWaiting(uint64_t mark) const { return mark > sent; }

    // PushQueueItem sends at once while an output is bound.
    bool Immediately = false;

private:
    template <class F>
    void Push(F send);
    // Applies a record, and looks up the new owners of an object that changes hands. Null for a broken one.
    template <class Record>
    const UpdateResult* Apply(const Data& data, const Record& record) const;
    // Does so and tells the scene. Returns false for what the scene does not hear of.
    template <class Record>
    bool Show(MapDataOutput& scene, const Data& data, const Record& record) const;
    void Play(MapDataOutput& scene, const Data& data,
              const std::optional<Corvane::Logic::EventMessage>& message) const;

    StrategyRender& render;
    Ref<MapDataOutput> output;
    std::deque<std::unique_ptr<QueueItem>> items;
    uint64_t sent = 0;
};

}
