#pragma once

#include "engine/base/calls/Signal.h"
#include "game/session/executors/AccountExecutor.h"

namespace Qel::MapData::Strategy {

// The executor of the local player's own account.
class Executor final : public AccountExecutor, public Corvane::Logic::CooperateAccountListener
{
public:
    // Lives for the process.
    static Executor& Instance();

    bool NeedRegister() const { return needRegister && !Account(); }
    // The handler runs each time the server sends the account, or says that there is none.
    void BindReady(std::function<void(Executor&)> handler);

    void OnRegister() override;
    void OnAccount(const Value& objects) override;
    // The callback runs once the new account is set, and not at all after an error.
    void Register(int32_t identityNumber, std::function<void()> callback);
    // Forgets the account and its map, so that the next player starts without them.
    void Logout();

private:
    bool TakeAccount(const Value& record);

    Signal<Executor&> onReadyEvent;
    bool needRegister = false;
};

}
