#pragma once

#include "framework/client/logic/map/CooperateListeners.h"
#include "game/session/executors/StrategyExecutor.h"

namespace Qel::MapData::Strategy {

// Keeps the copy of what one account owns, and turns the server's notices about it into queued changes of the
// scene. The executor that the channel calls routes each notice to the executor of its account.
//
// The objects are queued as creates once after each clear: when their lists have arrived, an account notice
// is bound and, if the scene asked to wait for it, rendering may begin.
class AccountExecutor : public StrategyExecutor, public Corvane::Logic::CooperateNoticeListener
{
public:
    explicit AccountExecutor(std::shared_ptr<Strategy::Account> owner = nullptr);
    ~AccountExecutor() override;

    // The table of all executors that have an account.
    static AccountExecutor* FindExecutor(int32_t accountId);
    static void Clear();

    const std::shared_ptr<Strategy::Account>& Account() const { return account; }
    // Enters the executor in the table, and makes its commands carry the account's id.
    void SetAccount(std::shared_ptr<Strategy::Account> next);
    void BindAccountNotice(Ref<AccountNotice> notice) { accountNotice = notice; }

    // What map objects ask about the local player: `unit->Input = executor.Input()`. It ends with the
    // executor.
    MapDataInput* Input() { return &input; }
    // All are 0 without an account.
    int32_t GetAccountId() const;
    int32_t GetIdentity() const;
    int32_t GetLegionId() const;
    int32_t GetGroup() const;

    // An absent or broken record gives null.
    void GetAccountSimple(int32_t id, Reply<Strategy::Account> callback);
    void GetLegionSimple(int32_t id, Reply<Legion> callback);
    // The executor's own account is replaced by the fetched one.
    void GetAccount(int32_t id, Reply<Strategy::Account> callback);
    // Asks for a new account on that map. The callback gets its executor to keep, or null.
    void Apply(const std::string& mapNoId, int32_t identity, Reply<AccountExecutor> callback);

    // Withdraws what is held, and fetches the account's objects.
    void Load(std::function<void()> callback);
    void Load(bool waitForRender);
    // The four lists have arrived, so what Container lacks is gone.
    bool IsLoaded() const { return inited; }
    // The fetching part of Load. The objects get `executor` as their input.
    void Init(AccountExecutor& executor, std::function<void()> callback);
    void LoadAndRender();
    // Queues a destroy for everything held. Lists that are still on their way will be dropped.
    void OnClear();

    void OnCreate(int32_t accountId, uint8_t type, const Value& id, const Value& obj) override;
    void OnUpdate(int32_t accountId, uint8_t type, const Value& id, const Value& obj) override;
    void OnDelete(int32_t accountId, uint8_t type, const Value& id, const Value& obj) override;
    void OnRender(bool reconnect) override;

    // The map is joined, and the scene may be fed.
    bool CanRender = false;
    // Input answers -1, so that no object counts as the player's.
    bool CloseInput = false;

private:
    class PlayerInput final : public MapDataInput
    {
    public:
        explicit PlayerInput(AccountExecutor& executor) : executor(executor) {}

        int32_t GetAccountId() const override { return Unless(executor.GetAccountId()); }
        int32_t GetIdentity() const override { return Unless(executor.GetIdentity()); }
        int32_t GetLegionId() const override { return Unless(executor.GetLegionId()); }
        int32_t GetGroup() const override { return Unless(executor.GetGroup()); }
        void GetAccountSimple(int32_t id, Reply<Strategy::Account> callback) override
        {
            executor.GetAccountSimple(id, std::move(callback));
        }
        void GetLegionSimple(int32_t id, Reply<Legion> callback) override
        {
            executor.GetLegionSimple(id, std::move(callback));
        }

    private:
        int32_t Unless(int32_t answer) const { return executor.CloseInput ? -1 : answer; }

        AccountExecutor& executor;
    };

    template <class T>
    void Create(AccountExecutor& owner, const std::string& id, const Value& record);
    void TakeList(uint8_t kind, const Value& records, MapDataInput* player);
    bool IsShown(const DataRender& object) const;

    PlayerInput input{*this};
    std::shared_ptr<Strategy::Account> account;
    Ref<AccountNotice> accountNotice;
    bool needRender = false;
    bool inited = false;
    bool hasLoaded = false; // the held objects have been queued
    Lifetime loading;       // renewed by each clear
};

}
