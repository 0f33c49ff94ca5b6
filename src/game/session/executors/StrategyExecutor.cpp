/*
 * Queues changes of held objects for later delivery, keeps the watched positions and fetches
 * objects from the server. The Push methods wrap a change as a notice and put it in the current
 * queue of one manager that all executors share. Watching uses two lists: registerNodeList holds
 * the positions asked for, registerNodes the nodes that have arrived, and OnNode takes a node only
 * if its position is in the first. Nodes fetched by GetNode and GetNodes go to the callback and
 * are not kept.
 */
#include "game/session/executors/StrategyExecutor.h"

#include "framework/client/logic/map/CooperateConnect.h"
#include "game/session/executors/HeldObjects.h"
#include "game/session/executors/QueueNotices.h"

namespace Qel::MapData::Strategy {

namespace CooperateConnect = Corvane::Logic::CooperateConnect;

namespace {

// Not owned. Until it is bound, changes are dropped; afterwards it has to outlive the notices made
// here, which keep a reference to it.
ProcessQueueManager* processQueueManager = nullptr;

template <class Notice>
void PushQueueNotice(const StrategyExecutor& owner, std::shared_ptr<DataRender> data,
                     StrategyExecutor::Change change, bool render)
{
    // Areas are not queued. The notice takes owner.Notice as it is now, so a later rebinding does
    // not reach items already queued.
    if (processQueueManager && data->GetDataType() != DefineType::Area)
        processQueueManager->CurrentQueue().PushQueueItem(std::make_unique<Notice>(
            std::move(data), std::move(change), render, owner.Notice, *processQueueManager));
}

template <class T>
void HoldFetched(std::vector<std::shared_ptr<T>>& list, const std::shared_ptr<T>& fetched)
{
    if (!fetched)
        return;
    // The object may have come in while the request was under way, so an entry with the same id is
    // replaced instead of doubled.
    if (const auto held = Held::Find(list, fetched->GetId()))
        *std::ranges::find(list, held) = fetched;
    else
        list.push_back(fetched);
}

}

void StrategyExecutor::BindProcessQueue(ProcessQueueManager* manager)
{
    processQueueManager = manager;
}

void StrategyExecutor::PushCreate(const StrategyExecutor& owner, std::shared_ptr<DataRender> data,
                                  Change change, bool render)
{
    PushQueueNotice<QueueNoticeCreate>(owner, std::move(data), std::move(change), render);
}

void StrategyExecutor::PushUpdate(const StrategyExecutor& owner, std::shared_ptr<DataRender> data,
                                  Change change, bool render)
{
    PushQueueNotice<QueueNoticeUpdate>(owner, std::move(data), std::move(change), render);
}

void StrategyExecutor::PushDestroy(const StrategyExecutor& owner, std::shared_ptr<DataRender> data,
                                   Change change, bool render)
{
    PushQueueNotice<QueueNoticeDestroy>(owner, std::move(data), std::move(change), render);
}

bool StrategyExecutor::IsRegistered(Vec2i position) const
{
    return registerNodeList && std::ranges::count(*registerNodeList, position) > 0;
}

void StrategyExecutor::RegisterNotice(std::span<const Vec2i> positions)
{
    if (positions.empty())
        return;
    std::vector<Vec2i> added(positions.begin(), positions.end());
    // Filtered before the insertion below, after which all of them would count as registered. With
    // (1,1) registered, a call for (1,1) and (2,1) sends the server (2,1) alone.
    std::erase_if(added, [this](Vec2i position) { return IsRegistered(position); });
    if (!registerNodeList)
        registerNodeList.emplace();
    registerNodeList->insert(registerNodeList->end(), added.begin(), added.end());
    CooperateConnect::Register(NodeIds(added));

    // Repeats all nodes that have arrived, not just those of this call, so a handler must cope
    // with repeats. The loop runs on a copy, because a handler that registers or unregisters can
    // change the list.
    if (registerNotice)
        for (const std::shared_ptr<Node>& node : std::vector(registerNodes))
            registerNotice->OnRegisterNode(node);
}

void StrategyExecutor::UnRegisterNotice(std::span<const Vec2i> positions)
{
    if (positions.empty() || !registerNodeList)
        return;
    std::vector<Vec2i> taken(positions.begin(), positions.end());
    std::erase_if(taken, [this](Vec2i position) { return !IsRegistered(position); });
    // Checked again for each one, because the caller may name a position twice: once it is erased,
    // find would give the end, which erase must not get.
    for (const Vec2i position : taken)
        if (IsRegistered(position))
            registerNodeList->erase(std::ranges::find(*registerNodeList, position));
    CooperateConnect::UnRegister(NodeIds(taken));
    std::erase_if(registerNodes, [this](const auto& node) { return !IsRegistered(node->GetPosition()); });
}

void StrategyExecutor::OnNode(const Value& record)
{
    const std::shared_ptr<Node> node = Held::Parse<Node>(record);
    // A record can still arrive after its position was unregistered.
    if (!node || !IsRegistered(node->GetPosition()))
        return;
    const std::shared_ptr<Node> held = Held::Find(registerNodes, node->GetPosition());
    // Copied into the node already held, so that pointers handed out earlier show the new state.
    if (held)
        held->CopyFrom(*node);
    else
        registerNodes.push_back(node);
    if (registerNotice)
        registerNotice->OnRegisterNode(held ? held : node);
}

void StrategyExecutor::GetUnit(const std::string& id, Reply<Unit> callback)
{
    // A held unit is answered within this call, without a request.
    if (const auto held = Held::Find(Container.Units, id))
        return callback(held);
    CooperateConnect::Get(CurrentMapNoId(), DefineType::UnitByte, id,
                          life.Guard([this, callback = std::move(callback)](const Value& record) {
                              const auto unit = Held::Parse<Unit>(record);
                              HoldFetched(Container.Units, unit);
                              callback(unit);
                          }));
}

void StrategyExecutor::GetBuild(Vec2i position, Reply<Build> callback)
{
    if (const auto held = Held::Find(Container.Builds, position))
        return callback(held);
    CooperateConnect::Get(CurrentMapNoId(), DefineType::BuildByte, NodeId(position),
                          life.Guard([this, callback = std::move(callback)](const Value& record) {
                              const auto build = Held::Parse<Build>(record);
                              HoldFetched(Container.Builds, build);
                              callback(build ? std::make_shared<Build>(record) : nullptr);
                          }));
}

void StrategyExecutor::GetNode(Vec2i position, Reply<Node> callback)
{
    CooperateConnect::Get(CurrentMapNoId(), DefineType::NodeByte, NodeId(position),
                          life.Guard([callback = std::move(callback)](const Value& record) {
                              callback(Held::Parse<Node>(record));
                          }));
}

void StrategyExecutor::GetNodes(std::vector<Vec2i> positions,
                                std::function<void(std::vector<std::shared_ptr<Node>>)> callback)
{
    // No callback follows for an empty list, so a caller must not wait for one.
    if (positions.empty())
        return;
    const auto listed = [positions, callback = std::move(callback)](const Value& records) {
        std::vector<std::shared_ptr<Node>> nodes;
        for (size_t i = 0; i < records.Size(); i++)
        {
            // Records are matched to positions by index: for (1,1) and (2,1) with a nil second
            // record, the second entry becomes a new node at (2,1). GetNode gives null in that
            // case.
            nodes.push_back(Held::Parse<Node>(records.At(i)));
            if (!nodes.back() && i < positions.size())
                nodes.back() = std::make_shared<Node>(positions[i]);
        }
        callback(std::move(nodes));
    };
    CooperateConnect::List(CurrentMapNoId(), DefineType::NodeByte, NodeIds(positions), life.Guard(listed));
}

}
