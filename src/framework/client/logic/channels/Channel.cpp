/*
 * Ties one namespace to its owner, sending requests out and handing pushes and connection results
 * in. Init must come before Connect and Ns, which use the namespace untested; the sending methods
 * cope without one. They differ in what the caller hears when nothing can be sent: Request is
 * silent, while RequestNow and Call report "no connect".
 */
#include "framework/client/logic/channels/Channel.h"

#include "framework/client/logic/ConnectManager.h"

#include <algorithm>

namespace Qel::Corvane::Logic {

// A channel that has no namespace yet is not connected.
static void FailUnbound(const Network::Namespace::Callback& callback)
{
    if (callback)
        callback(Error{"no connect"});
}

void Channel::Init(Network::Namespace& ns)
{
    n = &ns;
    // The namespace keeps a plain pointer to this channel, which therefore has to outlive its use
    // there.
    ns.listener = this;
    ns.eventSync = Network::Namespace::NeedSync::Yes;
}

void Channel::Connect(std::optional<std::string> query, Again again, std::function<void(bool)> result)
{
    // Stored before the connect starts, so that OnConnect finds it however soon the result comes.
    OnConnectAction = std::move(result);
    const bool isDone = n->Connect(std::move(query), again == Again::Yes);
    // While it is on its way, its answer reports it.
    if (isDone && n->IsConnected() && OnConnectAction)
        OnConnectAction(true);
}

void Channel::ReportConnect(bool success)
{
    // A copy, since it may connect again and bring another callback.
    if (const auto callback = OnConnectAction)
        callback(success);
}

void Channel::OnConnect(bool success)
{
    // The derived class goes first, so its state is up to date when the callback of Connect runs.
    OnConnected(success);
    ReportConnect(success);
    NetworkListener::OnConnect(success);
}

void Channel::Request(uint8_t event, ValueArray arguments, Network::Namespace::Callback callback)
{
    if (n)
        n->Emit(event, std::move(arguments), std::move(callback), Network::Namespace::NeedSync::Yes);
}

void Channel::RequestNow(uint8_t event, ValueArray arguments, Network::Namespace::Callback callback)
{
    if (!n)
        return FailUnbound(callback);
    n->EmitImmediate(event, std::move(arguments), std::move(callback), Network::Namespace::NeedSync::Yes);
}

void Channel::Call(uint8_t event, ValueArray arguments, Network::Namespace::Callback callback)
{
    if (!n)
        return FailUnbound(callback);
    n->Call(event, std::move(arguments), std::move(callback));
}

void Channel::Ask(uint8_t event, ValueArray arguments, std::function<void(const Value& first)> callback,
                  std::function<void(const std::string& error)> failed)
{
    // Read before `failed` is moved into the lambda, after which it could no longer be asked.
    const bool hearsFailure = failed != nullptr;
    auto answered = [callback = std::move(callback),
                     failed = std::move(failed)](const Result<Value>& answer) {
        const bool hasValue = answer && answer->Size() > 0;
        if (hasValue && callback)
            callback(answer->At(0));
        else if (!hasValue && failed)
            failed(answer ? "the answer is empty" : answer.ErrorText());
    };
    // A caller who wants to hear of failures needs Call, since Request drops the callback on a
    // channel that is not connected.
    if (hearsFailure)
        Call(event, std::move(arguments), std::move(answered));
    else
        Request(event, std::move(arguments), std::move(answered));
}

void Channel::AskOrReport(uint8_t event, ValueArray arguments,
                          std::function<void(const Value& first)> callback)
{
    // The handler holds this channel, which must still exist when the answer comes.
    Ask(event, std::move(arguments), std::move(callback),
        [this](const std::string& error) { OnError(error); });
}

Value Channel::OnEvent(uint8_t event, std::span<const Value> parameters)
{
    // Only the handles are copied: texts, bytes and lists stay shared.
    Value list = Value::Array(parameters.size());
    std::ranges::copy(parameters, list.EditItems().begin());
    OnPush(event, list);
    return {};
}

void Channel::OnError(const std::string& message)
{
    ConnectManager::OnError().Raise(message);
}

}
