/*
 * Keeps a process-wide table from account id to executor, and requests accounts and legions from
 * the server. SetAccount changes the held account, the table entry and the id used for commands
 * together, so notices can find their executor by id. The table holds plain pointers, which the
 * destructor removes along with the Input pointers that lead back to the executor. Replies are
 * parsed first and then handed to the caller's callback, as null when parsing fails.
 */
#include "game/session/executors/AccountExecutor.h"

#include "framework/client/logic/map/CooperateConnect.h"
#include "framework/core/LogTools.h"
#include "game/rules/things/Account.h"
#include "game/session/executors/HeldObjects.h"

// The account, its table, and the requests for other accounts.
namespace Qel::MapData::Strategy {

namespace CooperateConnect = Corvane::Logic::CooperateConnect;

namespace {

std::unordered_map<int32_t, AccountExecutor*>& AccountTable()
{
    // Never destroyed: executors may end after the statics do.
    static auto& table = *new std::unordered_map<int32_t, AccountExecutor*>;
    return table;
}

// The reply is meant to hold just the named fields, so each caller parses it with the parser of
// the short form.
void GetShortRecord(uint8_t kind, int32_t id, ValueArray fields, CooperateConnect::RecordCallback callback)
{
    CooperateConnect::GetPart("", kind, id, ValueArray{DefineType::OpenPropType, DefineType::MapPropType},
                              std::move(fields), std::move(callback));
}

}

AccountExecutor::AccountExecutor(std::shared_ptr<Strategy::Account> owner)
{
    SetAccount(std::move(owner));
}

AccountExecutor::~AccountExecutor()
{
    // The search goes by executor and not by id, because another executor may have taken over the
    // entry of the same account, and that entry must stay.
    std::erase_if(AccountTable(), [this](const auto& entry) { return entry.second == this; });
    // Queued notices and callers may keep these longer.
    const auto detach = [this](const auto& object) {
        // Init can give held objects the input of another executor, so only pointers to this one
        // are cut.
        if (object && object->Input == &input)
            object->Input = nullptr;
    };
    detach(account);
    Held::ForEach(Container, detach);
}

AccountExecutor* AccountExecutor::FindExecutor(int32_t accountId)
{
    const auto found = AccountTable().find(accountId);
    return found == AccountTable().end() ? nullptr : found->second;
}

void AccountExecutor::Clear()
{
    // The table does not own the executors; they live on but can no longer be found by id.
    AccountTable().clear();
}

void AccountExecutor::SetAccount(std::shared_ptr<Strategy::Account> next)
{
    // GetAccountId reads the held account, so the old entry has to go before the account is
    // replaced. A new entry overwrites that of another executor with the same id.
    if (account)
        AccountTable().erase(GetAccountId());
    account = std::move(next);
    if (account)
        AccountTable()[GetAccountId()] = this;
    Query().BindAccount(GetAccountId());
}

int32_t AccountExecutor::GetAccountId() const
{
    return account ? account->OpenProp.Id : 0;
}

int32_t AccountExecutor::GetIdentity() const
{
    return account ? account->GetIdentity() : 0;
}

int32_t AccountExecutor::GetLegionId() const
{
    return account ? account->LegionId : 0;
}

int32_t AccountExecutor::GetGroup() const
{
    return account ? account->GetGroup() : 0;
}

void AccountExecutor::GetAccountSimple(int32_t id, Reply<Strategy::Account> callback)
{
    GetShortRecord(DefineType::AccountByte, id,
                   {DefineType::LegionId, DefineType::Name, DefineType::LegionName},
                   life.Guard([this, callback = std::move(callback)](const Value& record) {
                       const auto other = Held::Parse(record, Strategy::Account::AccountSimple);
                       // Set before the callback, so that the receiver can already ask the account
                       // about the local player.
                       if (other)
                           other->Input = Input();
                       callback(other);
                   }));
}

void AccountExecutor::GetLegionSimple(int32_t id, Reply<Legion> callback)
{
    GetShortRecord(DefineType::LegionByte, id, {DefineType::Name, "isOffice"},
                   life.Guard([callback = std::move(callback)](const Value& record) {
                       callback(Held::Parse(record, Legion::LegionSimple));
                   }));
}

void AccountExecutor::GetAccount(int32_t id, Reply<Strategy::Account> callback)
{
    CooperateConnect::Get(CurrentMapNoId(), DefineType::AccountByte, id,
                          life.Guard([this, id, callback = std::move(callback)](const Value& record) {
                              const auto fetched = Held::Parse<Strategy::Account>(record);
                              if (fetched)
                                  fetched->Input = Input();
                              // The id is compared when the reply arrives, not when the request is
                              // made. If the own account is 7 and 7 was fetched, the table and the
                              // held account are renewed before the callback runs; a failed fetch
                              // keeps the old account.
                              if (fetched && id == GetAccountId())
                                  SetAccount(fetched);
                              callback(fetched);
                          }));
}

void AccountExecutor::Apply(const std::string& mapNoId, int32_t identity, Reply<AccountExecutor> callback)
{
    // Applying takes two replies: the first gives the new account's id, the second its record. An
    // id of 0 means that no account was made.
    const auto applied = [this, callback = std::move(callback)](int32_t id) {
        if (id == 0)
        {
            LogTools::Error("[ Executor ] Apply account fail");
            return callback(nullptr);
        }
        const auto blank = std::make_shared<Strategy::Account>();
        blank->OpenProp.Id = id;
        // The constructor enters the blank account in the table by its id, so notices that come
        // before the record already find their owner.
        const auto executor = std::make_shared<AccountExecutor>(blank);
        blank->Input = executor->Input();
        executor->SetCurrentMapNoId(OwnMapNoId());
        CooperateConnect::Get(CurrentMapNoId(), DefineType::AccountByte, id,
                              life.Guard([executor, callback](const Value& record) {
                                  const auto fetched = Held::Parse<Strategy::Account>(record);
                                  // The record is copied into the blank account instead of
                                  // replacing it, so the table entry and the Input set above stay
                                  // valid.
                                  if (fetched)
                                      executor->Account()->CopyFrom(*fetched);
                                  callback(fetched ? executor : nullptr);
                              }));
    };
    CooperateConnect::Apply(mapNoId, identity, life.Guard(applied));
}

}
