/*
 * Routes the map's events to one module per kind of object and resolves the accounts and legions
 * that own those objects. An event names its kind by a byte: the handler finds the module,
 * converts the wire id with Kinds::IdOf and passes the rest on, while events of other kinds are
 * dropped. Changes of the watched blocks go to all modules instead. Owner lookups may be answered
 * later, so callbacks wait in the cached owner record, and an object in use then goes through the
 * queue once more.
 */
#include "game/session/feed/StrategyRender.h"

#include "framework/core/LogTools.h"
#include "game/rules/things/Account.h"
#include "game/session/feed/Kinds.h"

#include <algorithm>

namespace Qel::MapData::Strategy {

// ModuleOf searches this list. OnMoveData and OnSingleNode use its result without a null test, so
// the unit, build and node entries must stay. The modules receive the feed while it is still being
// built: the queue exists by then, but the owner caches do not.
StrategyRender::StrategyRender(int32_t gap, Ref<MapDataNotice> notice)
    : Render(gap, notice), modules{{{DefineType::UnitByte, *this},
                                    {DefineType::BuildByte, *this},
                                    {DefineType::ItemByte, *this},
                                    {DefineType::NodeByte, *this},
                                    {DefineType::AreaByte, *this}}}
{
}

StrategyRender& StrategyRender::Instance()
{
    // Allocated and never deleted, so no destructor runs at exit while others may still hold the
    // reference.
    static StrategyRender& feed = *new StrategyRender(defaultGap, nullptr);
    return feed;
}

StrategyRender& StrategyRender::Instance(Ref<MapDataOutput> output, int32_t gap, Ref<MapDataNotice> notice)
{
    // Reuses the one feed, so references handed out earlier stay valid.
    StrategyRender& feed = Instance();
    feed.Reload(gap, notice);
    feed.queue.BindOutput(output);
    return feed;
}

// Until the answer comes, the cache holds a record without a name, on which the callbacks wait.
template <class Owner, class Ask>
void StrategyRender::LookUp(OwnerCache<Owner>& cache, int32_t id,
                            std::function<void(const std::shared_ptr<Owner>&)> callback, Ask ask,
                            const char* failure)
{
    // Nothing is cached here, so an id asked for before an input was bound can be asked for again
    // later.
    if (id == 0 || !input)
        return;
    std::shared_ptr<Owner> owner;
    // A record with a name runs the callback at once, before LookUp returns. One without a name is
    // still waiting, so the callback joins its list and no second request goes out.
    if (cache.Get(id, owner))
        return owner->Name ? callback(owner) : owner->CallQueue.push_back(std::move(callback));

    owner = std::make_shared<Owner>();
    if constexpr (std::same_as<Owner, Account>)
        owner->Input = input;
    // The callback and the record must be in place before the request, since an answer may arrive
    // within the call itself.
    owner->CallQueue.push_back(std::move(callback));
    cache.Add(id, owner);
    (input->*ask)(id, life.Guard([owner, id, failure](std::shared_ptr<Owner> answer) {
        if (!answer)
            return LogTools::Error("{0}{1}", failure, id);
        // Fills the shared record instead of replacing it, so all who hold it see the data, even
        // if the cache has dropped it meanwhile.
        owner->CopyFromSimple(*answer);
        // The list is emptied before the callbacks run, so one that looks up an owner again cannot
        // change the list being walked.
        for (const auto& waiting : std::exchange(owner->CallQueue, {}))
            waiting(owner);
    }));
}

void StrategyRender::GetAccount(int32_t accountId,
                                std::function<void(const std::shared_ptr<Account>&)> callback)
{
    LookUp<Account>(*accounts, accountId, std::move(callback), &MapDataInput::GetAccountSimple,
                    "[ Render ] GetAccount is err:");
}

void StrategyRender::GetLegion(int32_t legionId, std::function<void(const std::shared_ptr<Legion>&)> callback)
{
    LookUp<Legion>(legions, legionId, std::move(callback), &MapDataInput::GetLegionSimple,
                   "[ Render ] GetLegion is err:");
}

void StrategyRender::AttachOwners(const std::shared_ptr<DataRender>& data)
{
    const auto attach = [&](auto member, auto idOf, auto lookUp) {
        const int32_t id = ((*data).*idOf)();
        // Compares the owner held with the id in the object's record. If the account goes from 7
        // to 0, the old one is cleared below and LookUp returns without a callback, so the member
        // stays null.
        if (const auto& known = (*data).*member; known && known->OpenProp.Id == id)
            return;
        (*data).*member = nullptr;
        (this->*lookUp)(id, [=, this, weak = std::weak_ptr(data)](const auto& owner) {
            // The lookup holds the object weakly, so a slow answer does not keep a removed object
            // alive.
            const std::shared_ptr<DataRender> owned = weak.lock();
            // It may have changed hands while the answer was on its way.
            if (!owned || ((*owned).*idOf)() != id)
                return;
            (*owned).*member = owner;
            // An object not in use just keeps the owner for when it is shown.
            if (owned->InUse)
                queue.PushUpdate(owned, {});
        });
    };
    attach(&DataRender::Account, &DataRender::GetAccountId, &StrategyRender::GetAccount);
    attach(&DataRender::Legion, &DataRender::GetLegionId, &StrategyRender::GetLegion);
}

std::shared_ptr<DataRender> StrategyRender::Find(DataType kind, const Value& id)
{
    const DataModule* module = ModuleOf(kind.Value());
    return module ? module->Find(id) : nullptr;
}

DataModule* StrategyRender::ModuleOf(uint8_t kind)
{
    // The pointer leads into the feed's own array, so it stays valid as long as the feed.
    const auto found = std::ranges::find(modules, kind, &DataModule::Kind);
    return found == modules.end() ? nullptr : &*found;
}

void StrategyRender::OnReady(bool reconnect)
{
    LogTools::Process("[ Render ] onReady: reconnect:{0}", reconnect);
    // A new session starts with an empty account cache, while a reconnect keeps it; legions are
    // kept in both cases. The swap precedes the base call, so any lookup made from there uses the
    // new cache.
    if (!reconnect)
        accounts.emplace(cachedOwners);
    Render::OnReady(reconnect);
}

void StrategyRender::OnMoveData(const Corvane::Logic::MoveData& data)
{
    // Move data carries no kind, as it is taken to be about units.
    ModuleOf(DefineType::UnitByte)->OnMoveData(Kinds::IdOf(DefineType::UnitByte, data.Id), data);
}

void StrategyRender::OnUpdateData(const Corvane::Logic::UpdateData& data)
{
    if (DataModule* module = ModuleOf(data.DataType))
        module->OnUpdateData(Kinds::IdOf(data.DataType, data.Id), data.Time, data.Data);
}

void StrategyRender::OnDestroyData(const Corvane::Logic::DestroyData& data)
{
    if (DataModule* module = ModuleOf(data.DataType))
        module->OnDestroyData(Kinds::IdOf(data.DataType, data.Id), data.Message);
}

void StrategyRender::OnCreateData(const Corvane::Logic::ChessSingleData& data)
{
    if (DataModule* module = ModuleOf(data.DataType))
        module->OnCreateData(Kinds::IdOf(data.DataType, data.Id), data.Time, data.Data);
}

void StrategyRender::OnSingleNode(const Corvane::Logic::UpdateNode& node)
{
    // The node's id is used as it comes, without Kinds::IdOf, and the time is passed as 0. Kinds
    // other than node and build are ignored.
    if (node.DataType == DefineType::NodeByte || node.DataType == DefineType::BuildByte)
        ModuleOf(node.DataType)->OnUpdateData(node.Id, 0, node.Data);
}

void StrategyRender::OnMessage(const Corvane::Logic::ReceiveMessage& message)
{
    if (DataModule* module = ModuleOf(message.DataType))
        module->OnMessage(Kinds::IdOf(message.DataType, message.Id), message.Message);
}

void StrategyRender::Clear()
{
    for (DataModule& module : modules)
        module.Clear();
}

void StrategyRender::OnUpdateLevelAfter()
{
    for (DataModule& module : modules)
        module.OnUpdateLevel();
}

void StrategyRender::AddLocation(Vec2i center)
{
    for (DataModule& module : modules)
        module.AddLocation(center);
}

void StrategyRender::RemoveLocation(Vec2i center)
{
    for (DataModule& module : modules)
        module.RemoveLocation(center);
}

void StrategyRender::ListenerNode(Vec2i center, Vec2i position)
{
    Render::ListenerNode(center, position);
    for (DataModule& module : modules)
        module.ListenNode(center);
}

void StrategyRender::RemoveNode(Vec2i center)
{
    constexpr int32_t firstDroppingMode = 2;
    Render::RemoveNode(center);
    // The base forgets the node in every mode, but the modules are told only from mode 2 on; in
    // mode 1 they keep what they hold.
    if (mode >= firstDroppingMode)
        for (DataModule& module : modules)
            module.RemoveNode(center);
}

}
