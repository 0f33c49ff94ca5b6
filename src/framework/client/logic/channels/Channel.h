#pragma once

#include "framework/client/network/Namespace.h"
#include "framework/client/network/NetworkListener.h"

namespace Qel::Corvane::Logic {

// A channel of the game server: the owner of one namespace. Its pushes, answers and connection events all
// come on the main thread, in the order in which they arrived. Requests may be sent from any thread.
class Channel : public Network::NetworkListener, public Network::NamespaceListener
{
public:
    Channel() = default;
    Channel(const Channel&) = delete;
    Channel& operator=(const Channel&) = delete;

    void Init(Network::Namespace& ns);
    bool IsConnected() const { return n && n->IsConnected(); }
    // Connected, or about to be.
    bool IsWanted() const { return n && n->NeedConnect(); }
    Network::Namespace& Ns() const { return *n; }

    enum class Again : bool
    {
        No, // nothing to do when it is connected: the result is true at once
        Yes
    };
    // The callback also hears of each later connection.
    void Connect(std::optional<std::string> query, Again again, std::function<void(bool)> result);

    // Dropped, with its callback, while the channel is not connected.
    void Request(uint8_t event, ValueArray arguments = {}, Network::Namespace::Callback callback = {});
    // Leaves at once. While the channel is not connected the callback gets the error "no connect".
    void RequestNow(uint8_t event, ValueArray arguments = {}, Network::Namespace::Callback callback = {});
    // The callback runs exactly once: with the answer, the server's error, "timeout", or "no connect" when
    // the request cannot be sent (then before Call returns) or is lost in a disconnect or a cut.
    void Call(uint8_t event, ValueArray arguments, Network::Namespace::Callback callback);
    // For answers of one value. `failed` runs on every error of Call, and for an answer without a value.
    void Ask(uint8_t event, ValueArray arguments, std::function<void(const Value& first)> callback,
             std::function<void(const std::string& error)> failed = {});

    // The same, with the errors told to ConnectManager::OnError.
    void AskOrReport(uint8_t event, ValueArray arguments, std::function<void(const Value& first)> callback);

protected:
    // What the server pushes. Missing or unfit parameters may throw.
    virtual void OnPush(uint8_t event, const Value& parameters) = 0;
    // Before the caller of Connect hears of it.
    virtual void OnConnected(bool /*success*/) {}
    // Runs the callback of Connect.
    void ReportConnect(bool success);

private:
    void OnConnect(bool success) final;
    void OnError(const std::string& message) final;
    Value OnEvent(uint8_t event, std::span<const Value> parameters) final;

    Network::Namespace* n = nullptr;
    std::function<void(bool)> OnConnectAction;
};

}
