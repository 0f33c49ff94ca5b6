/*
 * Loads an account's builds, units, nodes and items, and turns server notices into queued changes
 * of the scene. Load clears everything, requests one list for each kind and merges the replies
 * into Container; after the last one, LoadAndRender queues the creates. Notices find the owner by
 * account id and change that owner's Container. The flags inited, hasLoaded and CanRender decide
 * when creates are queued and whether objects are shown, and OnClear resets them together.
 */
#include "framework/client/logic/map/CooperateConnect.h"
#include "framework/core/LogTools.h"
#include "game/mapdata/fields/FieldsDefine.h"
#include "game/rules/things/Account.h"
#include "game/session/executors/AccountExecutor.h"
#include "game/session/executors/HeldObjects.h"

// Loading the account's objects, and the server's notices about them.
namespace Qel::MapData::Strategy {

using Corvane::Logic::UpdatePublicData;

namespace {

// Callers drop the notice when this gives null.
AccountExecutor* OwnerOrLog(int32_t accountId)
{
    AccountExecutor* owner = AccountExecutor::FindExecutor(accountId);
    if (!owner)
        LogTools::Error("[ Executor ] accountId: {0} is miss", accountId);
    return owner;
}

template <class T>
void LinkHeldObject(T& object, MapDataInput* input, const std::shared_ptr<Account>& owner)
{
    object.Input = input;
    // A node gets the input but no account, and TakeList does not compare its owner either.
    if (!std::same_as<T, Node>)
        object.Account = owner;
}

// The account's references name what the next load asks for.
template <class T>
void AddReference(Account& account, const T& object)
{
    if constexpr (std::same_as<T, Unit>)
    {
        // Units are named by id, builds and items by position, and nodes are not recorded. Looking
        // first keeps a repeated create from adding a second reference.
        if (std::ranges::count(account.Units, object.IdProp.Id) == 0)
            account.Units.push_back(object.IdProp.Id);
    }
    else if constexpr (!std::same_as<T, Node>)
    {
        std::vector<MapNode>& references = std::same_as<T, Build> ? account.Builds : account.Items;
        if (std::ranges::count(references, object.GetPosition(), &MapNode::Position) == 0)
            references.emplace_back(object.MapProp.MapNoId, object.GetPosition());
    }
}

// By an update the server also tells that the object is somebody else's from now on.
bool GivesAway(const UpdatePublicData& change, const DataRender& object)
{
    // The notice names fields by index, so the key of the owner field is looked up in the object's
    // own field definitions.
    const uint8_t user = object.GetFieldDefine().Find(DefineType::AccountId)->NoticeIndex;
    return std::ranges::any_of(change.Props, [&](const Corvane::Logic::UpdateProp& field) {
        // For an object of account 7, a field value of 9 gives it away, and 7 does not. Values
        // that are neither nil nor integers are ignored.
        return field.Key == user && (field.Value.IsNil() || field.Value.IsInteger()) &&
               field.Value.ToInt32() != object.GetAccountId();
    });
}

Value ReferencedIds(const Account& account, uint8_t kind)
{
    if (kind == DefineType::UnitByte)
        return Wire::Values(account.Units);
    // Items are the fallback for the remaining kind; Init asks for no others.
    const std::vector<MapNode>& references = kind == DefineType::BuildByte  ? account.Builds
                                             : kind == DefineType::NodeByte ? account.Nodes
                                                                            : account.Items;
    return Wire::Each(references,
                      [](const MapNode& node) { return StandardExecutor::NodeId(node.Position); });
}

}

bool AccountExecutor::IsShown(const DataRender& object) const
{
    // Until OnRender sets CanRender, changes are still queued, but as not shown.
    return CanRender && object.IsPlayer();
}

void AccountExecutor::Load(std::function<void()> callback)
{
    LogTools::Process("[ Executor ] load");
    Init(*this, [this, callback = std::move(callback)] {
        // LoadAndRender tests inited, so it is set first. The caller's callback comes last and
        // finds the creates already queued, if nothing else holds them back.
        inited = true;
        LoadAndRender();
        if (callback)
            callback();
    });
}

void AccountExecutor::Load(bool waitForRender)
{
    // This form requests nothing. It only sets whether the creates must wait for OnRender, and
    // then tries to queue them.
    needRender = waitForRender;
    LoadAndRender();
}

void AccountExecutor::OnRender(bool)
{
    // Set first, because LoadAndRender may be waiting for it and IsShown reads it for each object.
    CanRender = true;
    LoadAndRender();
}

void AccountExecutor::Init(AccountExecutor& executor, std::function<void()> callback)
{
    static constexpr std::array kinds = {DefineType::BuildByte, DefineType::UnitByte, DefineType::NodeByte,
                                         DefineType::ItemByte};
    // Clearing first empties the lists and cuts off replies to an earlier load, which would
    // otherwise mix with the new ones.
    OnClear();
    // In this case the callback is not called.
    if (!account)
        return LogTools::Error("[ Executor ] there is no account to load");
    // The executor may end before the lists arrive; the objects then get a null input.
    const Ref<AccountExecutor> player = &executor;
    // The four replies share this count and may come in any order. It falls from 4 to 0, and the
    // reply that brings it to 0 runs the callback.
    const auto missing = std::make_shared<size_t>(kinds.size());
    for (const uint8_t kind : kinds)
    {
        const auto listed = [this, kind, player, missing, callback](const Value& records) {
            TakeList(kind, records, player ? player->Input() : nullptr);
            if (--*missing == 0 && callback)
                callback();
        };
        Corvane::Logic::CooperateConnect::List(CurrentMapNoId(), kind, ReferencedIds(*account, kind),
                                               loading.Guard(listed));
    }
}

// What is held by now came by a notice after the request, and stays.
void AccountExecutor::TakeList(uint8_t kind, const Value& records, MapDataInput* player)
{
    Kinds::WithHeld(kind, [&]<class T>() {
        auto& list = Held::ListOf<T>(Container);
        for (const Value& record : records.Items())
        {
            const std::shared_ptr<T> object = Held::Parse<T>(record);
            // The account still names what it has lost.
            if (!object || (!std::same_as<T, Node> && object->GetAccountId() != account->OpenProp.Id))
                continue;
            LinkHeldObject(*object, player, account);
            // If unit 5 came by a notice while the list was on its way, its object is refreshed
            // and not added twice. The object itself is kept, because queued changes may share it.
            if (const auto held = Held::Find(list, Held::IdentityOf(*object)))
                held->CopyFrom(*object);
            else
                list.push_back(object);
        }
    });
}

void AccountExecutor::LoadAndRender()
{
    // Several events can complete these conditions, so each of them calls this and the last one
    // gets through. With needRender set and the lists in first, the call from Load returns here
    // and the later one from OnRender queues the creates. After that hasLoaded stops repeats until
    // the next clear.
    if (!accountNotice || !inited || (needRender && !CanRender) || hasLoaded)
        return;
    hasLoaded = true;
    Held::ForEach(Container, [this]<class T>(const std::shared_ptr<T>& object) {
        if constexpr (std::same_as<T, Unit>)
            Log::NotAnError("account unit:{0}", object->IdProp.Id);
        // One that was made while the lists were on their way may be in the scene already.
        PushCreate(*this, object, {}, IsShown(*object) && !object->InUse);
    });
}

void AccountExecutor::OnClear()
{
    Log::NotAnError("[ Executor ] OnClear");
    // The destroys are queued before the flags are reset, because IsShown reads CanRender; after
    // the reset, each object would be queued as not shown.
    Held::ForEach(Container,
                  [this](const auto& object) { PushDestroy(*this, object, {}, IsShown(*object)); });
    hasLoaded = inited = CanRender = false;
    Container = {};
    loading.Renew();
}

template <class T>
void AccountExecutor::Create(AccountExecutor& owner, const std::string& id, const Value& record)
{
    const std::shared_ptr<T> object = Held::Parse<T>(record);
    if (!object)
        return;
    // The input is that of the executor which received the notice, not the owner's, so objects of
    // other accounts are also measured against the local player. It is set before IsShown asks
    // whether the object is the player's.
    LinkHeldObject(*object, Input(), owner.Account());
    auto& list = Held::ListOf<T>(owner.Container);
    // A create for an object that is already held, for example from a list, becomes an update, so
    // the scene does not get it twice.
    if (const auto held = Held::Find(list, Held::IdentityOf(*object)))
    {
        if (std::same_as<T, Unit>)
            Log::NotAnError("Test Unit update  {0}", id);
        else if (std::same_as<T, Item>)
            Log::NotAnError("Test item update {0}", id);
        held->CopyFrom(*object);
        // The new record has been copied into the held object, so the update carries no separate
        // changes.
        return PushUpdate(owner, held, {}, IsShown(*held));
    }

    if (std::same_as<T, Unit>)
        Log::NotAnError("Test Unit create  {0} {1} {2}", id, CanRender, object->IsPlayer());
    if (account)
        AddReference(*account, *object);
    list.push_back(object);
    // If the lists are still on their way, LoadAndRender queues this object again later. A true
    // InUse then makes that second create count as not shown.
    object->InUse = IsShown(*object);
    PushCreate(owner, object, {}, object->InUse);
}

void AccountExecutor::OnCreate(int32_t accountId, uint8_t type, const Value& id, const Value& obj)
{
    const std::string idText = BaseData::IdText(id);
    Log::NotAnError("Test OnCreate {0} -> {1}", accountId, idText);
    AccountExecutor* owner = OwnerOrLog(accountId);
    if (!owner)
        return;
    LogTools::Process("[ Executor ] Create {0} ->{1}", type, idText);
    Kinds::WithHeld(type, [&]<class T>() { Create<T>(*owner, idText, obj); });
}

void AccountExecutor::OnUpdate(int32_t accountId, uint8_t type, const Value& id, const Value& obj)
{
    AccountExecutor* owner = OwnerOrLog(accountId);
    if (!owner)
        return;
    LogTools::Process("[ Executor ] Update {0} ->{1}", type, BaseData::IdText(id));
    UpdatePublicData change(obj);
    // The account is not in Container, so its change is applied at once and told to its notice
    // directly, without the queue.
    if (type == DefineType::AccountByte)
    {
        const UpdateResult* result = Kinds::UpdateNotice(*owner->account, change);
        if (result && owner->accountNotice)
            owner->accountNotice->OnUpdateAccount(owner->account, *result);
        return;
    }

    Kinds::WithHeld(type, [&]<class T>() {
        const Value identity = Kinds::IdOf(type, id);
        std::shared_ptr<T> object = Held::Find(Held::ListOf<T>(owner->Container), identity);
        // When an update moves a unit from account 7 to 9, it leaves the Container of 7 and a
        // destroy is queued instead of an update. The test comes before the change is moved into
        // the queue.
        if (object && GivesAway(change, *object))
            return OnDelete(accountId, type, id, obj);
        // A node that is not held gets a temporary object for its cell, so its update still
        // reaches the queue. It is not added to Container.
        if constexpr (std::same_as<T, Node>)
            object = object ? object : std::make_shared<Node>(identity.ToCell().value());
        if (object)
            return PushUpdate(*owner, object, std::move(change), IsShown(*object));
        const char* kind = std::same_as<T, Build> ? "build" : std::same_as<T, Unit> ? "unit" : "item";
        LogTools::Error("[ Executor ] accountId: {0}: {1}: {2}is miss", accountId, kind, identity.ToText());
    });
}

void AccountExecutor::OnDelete(int32_t accountId, uint8_t type, const Value& id, const Value& obj)
{
    AccountExecutor* owner = OwnerOrLog(accountId);
    if (!owner)
        return;
    UpdatePublicData change(obj);
    Kinds::WithHeld(type, [&]<class T>() {
        auto& list = Held::ListOf<T>(owner->Container);
        const std::shared_ptr<T> object = Held::Find(list, Kinds::IdOf(type, id));
        // An object that is not held is skipped without a log entry, unlike in OnUpdate.
        if (!object)
            return;
        // The local pointer keeps the object alive for the queued destroy. The account's
        // references are not changed here; on the next load, TakeList passes over builds, units
        // and items whose record names another owner.
        std::erase(list, object);
        PushDestroy(*owner, object, std::move(change), IsShown(*object));
    });
}

}
