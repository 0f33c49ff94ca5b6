#pragma once

#include "framework/client/network/Namespace.h"

namespace Qel {
class BasePage;
}

namespace game::Corvane {

// Holds the one namespace whose listener is written in a script. The script's adapter derives from this
// class, and sets GetListener and listener before Init and Connect.
class BaseConnect
{
public:
    virtual ~BaseConnect() = default;

    static inline std::function<Qel::Corvane::Network::NamespaceListener*()> GetListener;
    static inline BaseConnect* listener = nullptr;
    static inline Qel::Corvane::Network::Namespace* n = nullptr;

    static void Init(Qel::Corvane::Network::Namespace& ns);
    // `connected` gets true at once when the namespace was already asked to connect.
    static void Connect(Qel::BasePage* page, std::function<void(bool)> connected);
    // The page of the last Connect; none once it is gone.
    static Qel::BasePage* Page();
    static bool IsEmpty(const Value& answer);

    // What the script's listener inherits.
    virtual void OnConnect(bool success);
    virtual void OnError(const std::string& message);
    virtual Value OnEvent(uint8_t /*event*/, std::span<const Value> /*parameters*/) { return {}; }
    virtual void OnReconnecting() {}
    virtual void OnReconnect(bool /*success*/) {}
    virtual void OnDisconnect() {}

    std::function<void(bool)> OnConnectAction;
};

}
