/*
 * Keeps the local player's account and current map in step with the server's records. A record
 * comes through OnAccount or as the answer to Register, and both go through TakeAccount; the first
 * raises the ready event, the second runs its callback instead.
 */
#include "game/session/executors/Executor.h"

#include "framework/client/logic/map/CooperateConnect.h"
#include "game/rules/things/Account.h"
#include "game/session/executors/HeldObjects.h"

namespace Qel::MapData::Strategy {

Executor& Executor::Instance()
{
    static Executor& executor = *new Executor;
    return executor;
}

void Executor::BindReady(std::function<void(Executor&)> handler)
{
    onReadyEvent.Add(std::move(handler)).KeepForever();
}

void Executor::OnRegister()
{
    OnClear();
    Logout();
    // Set before the event, so that a handler that asks NeedRegister gets true: the account is
    // already null.
    needRegister = true;
    onReadyEvent.Raise(*this);
}

void Executor::OnAccount(const Value& objects)
{
    if (TakeAccount(objects))
        onReadyEvent.Raise(*this);
}

void Executor::Register(int32_t identityNumber, std::function<void()> callback)
{
    const auto registered = [this, callback = std::move(callback)](const Value& record) {
        if (!TakeAccount(record))
            return;
        Container = {};
        if (callback)
            callback();
    };
    Corvane::Logic::CooperateConnect::RegisterAccount(identityNumber, life.Guard(registered));
}

void Executor::Logout()
{
    SetAccount(nullptr);
    SetCurrentMapNoId({});
}

bool Executor::TakeAccount(const Value& record)
{
    // An absent or broken record gives null, and the account set before stays in place.
    const auto own = Held::Parse<Strategy::Account>(record);
    if (!own)
        return false;
    own->Input = Input();
    SetAccount(own);
    SetCurrentMapNoId(own->MapProp.MapNoId);
    return true;
}

}
