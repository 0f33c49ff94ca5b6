#include "framework/client/logic/channels/Channel.h"

#include "engine/run/MainThread.h"
#include "framework/client/logic/ConnectManager.h"

namespace Qel::Corvane::Logic {

void Channel::Init(Network::Namespace& ns)
{
    n = &ns;
    ns.listener = this;
}

void Channel::Connect(std::optional<std::string> query, Again again, std::function<void(bool)> result)
{
    OnConnectAction = std::move(result);
    const bool isDone = n->Connect(std::move(query), again == Again::Yes);
    if (isDone && OnConnectAction)
        OnConnectAction(true);
}

void Channel::OnConnect(bool success)
{
    OnConnected(success);
    // It may connect again and bring another callback.
    if (const auto told = OnConnectAction)
        told(success);
    NetworkListener::OnConnect(success);
}

void Channel::Request(uint8_t event, ValueArray arguments, Network::Namespace::Callback callback)
{
    if (!callback)
        return n->Emit(event, std::move(arguments));
    n->Emit(event, std::move(arguments), [callback = std::move(callback)](const Result<Value>& answer) {
        if (MainThread::IsMainThread())
            callback(answer);
        else
            MainThread::Post([callback, answer] { callback(answer); });
    });
}

void Channel::Ask(uint8_t event, ValueArray arguments, std::function<void(const Value& first)> callback)
{
    Request(event, std::move(arguments), [callback = std::move(callback)](const Result<Value>& answer) {
        if (answer && answer->Size() > 0 && callback)
            callback(answer->At(0));
    });
}

Value Channel::OnEvent(uint8_t event, std::span<const Value> parameters)
{
    MainThread::Post([this, event, parameters = Value(ValueArray(parameters.begin(), parameters.end()))] {
        OnPush(event, parameters);
    });
    return {};
}

void Channel::OnError(const std::string& message)
{
    ConnectManager::OnError().Raise(message);
}

}
