#pragma once

#include "framework/client/logic/map/ChessNotices.h"

#include <unordered_map>

namespace Qel::MapData::Strategy {

class DataRender;
class StrategyProcessQueue;
class StrategyRender;

// The feed's cache of one kind of object. It decides which of them the scene shows, and queues the changes.
// Only a create record enters an object; all other records for an unknown id are ignored. An id is a text or
// a cell, as the objects give it.
class DataModule
{
public:
    DataModule(uint8_t kind, StrategyRender& render) : kind(kind), render(render) {}

    void OnCreateData(const Value& id, int64_t time, const Corvane::Logic::ChessData& record);
    void OnUpdateData(const Value& id, int64_t time, const Corvane::Logic::UpdatePublicData& change);
    void OnDestroyData(const Value& id, const std::optional<Corvane::Logic::EventMessage>& message);
    void OnMessage(const Value& id, const Corvane::Logic::EventMessage& message);
    void OnMoveData(const Value& id, const Corvane::Logic::MoveData& move);

    // The blocks, by their centres: one is watched, or no longer; a part of one came into view, or left it.
    void ListenNode(Vec2i center) { blocks[center]; }
    void RemoveNode(Vec2i center);
    void AddLocation(Vec2i center);
    void RemoveLocation(Vec2i center);
    // Hides what the new level does not show.
    void OnUpdateLevel();
    // Withdraws all that is shown from the scene, and forgets everything.
    void Clear();

    uint8_t Kind() const { return kind; }
    // Null when it is not cached.
    std::shared_ptr<DataRender> Find(const Value& id) const;

private:
    struct Entry;
    // The objects of one block, in the order in which they entered it. Their InUse says which are shown.
    using DataContainer = std::vector<Entry*>;
    struct Entry
    {
        Value id;
        std::shared_ptr<DataRender> data;
        // None for an object that stayed shown when its block was dropped.
        DataContainer* container = nullptr;
        uint64_t arrival = 0;
        uint64_t queued = 0; // the queue's mark after its last record
    };

    Entry* EntryOf(const Value& id);
    DataContainer* BlockAt(Vec2i center);
    DataContainer* BlockOf(Vec2i position);
    // The shown ones, in the order of their arrival.
    std::vector<Entry*> Shown();
    std::shared_ptr<DataRender> Make(const Value& id) const;
    static void Place(Entry& entry, DataContainer* container);
    void Forget(Entry& entry);
    void Show(Entry& entry, std::optional<Corvane::Logic::UpdatePublicData> change);
    void Hide(Entry& entry, std::optional<Corvane::Logic::UpdatePublicData> change);
    void Apply(Entry& entry, const Corvane::Logic::UpdatePublicData& change);
    StrategyProcessQueue& Queue() const;

    const uint8_t kind;
    StrategyRender& render;
    std::unordered_map<Vec2i, DataContainer> blocks;
    std::unordered_map<Value, Entry, std::hash<Value>, SameValues> all;
    uint64_t arrivals = 0;
};

}
