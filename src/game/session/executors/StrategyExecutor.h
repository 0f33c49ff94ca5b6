#pragma once

#include "engine/base/Lifetime.h"
#include "framework/client/logic/map/ChessData.h"
#include "game/rules/orders/RulesExecutor.h"
#include "game/session/executors/ProcessNotice.h"

namespace Qel::MapData::Strategy {

class DataRender;
class ProcessQueueManager;

// The objects that an executor holds, in the order of their arrival.
struct NoticeDataContainer
{
    std::vector<std::shared_ptr<Build>> Builds;
    std::vector<std::shared_ptr<Unit>> Units;
    std::vector<std::shared_ptr<Item>> Items;
    std::vector<std::shared_ptr<Node>> Nodes;
};

// An executor that holds map objects, queues their changes for the scene and fetches others from the server.
// Main thread. No reply reaches an executor that is gone, and a request that fails calls no callback.
class StrategyExecutor : public RulesExecutor, public Referable
{
public:
    template <class T>
    using Reply = std::function<void(std::shared_ptr<T>)>;
    using Change = std::optional<Corvane::Logic::UpdatePublicData>;

    // One for all executors. It must live until another replaces it; without one, nothing is queued.
    static void BindProcessQueue(ProcessQueueManager* manager);
    void BindProcessNotice(Ref<ProcessNotice> notice) { Notice = notice; }
    // It must outlive the executor.
    void BindRegisterNotice(RegisterNodeNotice* notice) { registerNotice = notice; }

    // With `render`, the change also goes to the scene.
    static void PushCreate(const StrategyExecutor& owner, std::shared_ptr<DataRender> data, Change change,
                           bool render);
    static void PushUpdate(const StrategyExecutor& owner, std::shared_ptr<DataRender> data, Change change,
                           bool render);
    static void PushDestroy(const StrategyExecutor& owner, std::shared_ptr<DataRender> data, Change change,
                            bool render);

    // Watches the nodes at these positions, or ceases to.
    void RegisterNotice(std::span<const Vec2i> positions);
    void UnRegisterNotice(std::span<const Vec2i> positions);
    void OnNode(const Value& record);

    // A held unit or build is answered at once, a fetched one is held from then on. An absent or broken
    // record gives null.
    void GetUnit(const std::string& id, Reply<Unit> callback);
    void GetBuild(Vec2i position, Reply<Build> callback);
    void GetNode(Vec2i position, Reply<Node> callback);
    // An absent record gives an empty node at its position.
    void GetNodes(std::vector<Vec2i> positions,
                  std::function<void(std::vector<std::shared_ptr<Node>>)> callback);

    Ref<ProcessNotice> Notice;
    NoticeDataContainer Container;

protected:
    Lifetime life;

private:
    bool IsRegistered(Vec2i position) const;

    RegisterNodeNotice* registerNotice = nullptr;
    // None before the first registration. A position may be listed twice.
    std::optional<std::vector<Vec2i>> registerNodeList;
    std::vector<std::shared_ptr<Node>> registerNodes;
};

}
