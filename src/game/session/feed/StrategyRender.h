#pragma once

#include "engine/base/Lifetime.h"
#include "framework/core/stores/LFUCache.h"
#include "game/mapdata/blocks/Render.h"
#include "game/mapdata/wire/Codes.h"
#include "game/rules/things/MapDataOutput.h"
#include "game/session/feed/DataModule.h"
#include "game/session/feed/StrategyProcessQueue.h"

namespace Qel::MapData::Strategy {

// The feed of the scene: caches the objects of the watched blocks, and queues a change for the scene whenever
// one that is in view appears, changes or goes. Main thread.
class StrategyRender final : public Render,
                             public ProcessQueueManager,
                             public Corvane::Logic::ChessDataListener
{
public:
    StrategyRender(int32_t gap, Ref<MapDataNotice> notice);

    // The session's feed, which lives for the process. The second form also binds a scene, or none.
    static StrategyRender& Instance();
    static StrategyRender& Instance(Ref<MapDataOutput> output, int32_t gap, Ref<MapDataNotice> notice);
    static constexpr int32_t defaultGap = 3;

    // It must outlive the feed.
    void BindInput(MapDataInput* player) { input = player; }
    MapDataInput* Input() const { return input; }

    StrategyProcessQueue& CurrentQueue() override { return queue; }
    bool ContainLevel(uint16_t range) const override { return Render::ContainLevel(range); }
    // Without a location everything is.
    bool IsInView(Vec2i position) const { return !Location || Location->Contains(position); }
    void Update(int32_t number) { queue.Update(number); }

    // Owners are asked for once and then cached. The callback does not run for id 0 or after a failure.
    void GetAccount(int32_t accountId, std::function<void(const std::shared_ptr<Account>&)> callback);
    void GetLegion(int32_t legionId, std::function<void(const std::shared_ptr<Legion>&)> callback);
    // Looks up those whom the object lacks, or who have lost it. A shown one then gets an update with an
    // empty change set.
    void AttachOwners(const std::shared_ptr<DataRender>& data);
    // The cached object with that text or cell as its id, or null.
    std::shared_ptr<DataRender> Find(DataType kind, const Value& id);

    using Render::ListenerNode;
    void OnReady(bool reconnect) override;

    void OnMoveData(const Corvane::Logic::MoveData& data) override;
    void OnUpdateData(const Corvane::Logic::UpdateData& data) override;
    void OnDestroyData(const Corvane::Logic::DestroyData& data) override;
    void OnCreateData(const Corvane::Logic::ChessSingleData& data) override;
    void OnSingleNode(const Corvane::Logic::UpdateNode& node) override;
    void OnMessage(const Corvane::Logic::ReceiveMessage& message) override;

private:
    template <class Owner>
    using OwnerCache = Cache::LFUCache<int32_t, std::shared_ptr<Owner>>;
    static constexpr int32_t cachedOwners = 200;

    void Clear() override;
    void OnUpdateLevelAfter() override;
    void AddLocation(Vec2i center) override;
    void RemoveLocation(Vec2i center) override;
    void ListenerNode(Vec2i center, Vec2i position) override;
    void RemoveNode(Vec2i center) override;

    // Null for a kind that the feed does not show.
    DataModule* ModuleOf(uint8_t kind);
    template <class Owner, class Ask>
    void LookUp(OwnerCache<Owner>& cache, int32_t id,
                std::function<void(const std::shared_ptr<Owner>&)> callback, Ask ask, const char* failure);

    MapDataInput* input = nullptr;
    StrategyProcessQueue queue{*this};
    std::array<DataModule, 5> modules;
    std::optional<OwnerCache<Account>> accounts{cachedOwners};
    OwnerCache<Legion> legions{cachedOwners};
    Lifetime life;
};

}
