#include "game/records/requests/BaseConnect.h"

#include "framework/client/logic/ConnectManager.h"
#include "framework/ui/BasePage.h"
#include "game/records/requests/ConnectDefine.h"

namespace game::Corvane {

static Qel::BasePage* scriptPage = nullptr;
static Handle scriptPageLife;

void BaseConnect::Init(Qel::Corvane::Network::Namespace& ns)
{
    if (!GetListener)
        throw std::logic_error("BaseConnect has no GetListener");
    n = &ns;
    ns.listener = GetListener();
    // Scripts run on the main thread only.
    ns.eventSync = Qel::Corvane::Network::Namespace::NeedSync::Yes;
}

void BaseConnect::Connect(Qel::BasePage* page, std::function<void(bool)> connected)
{
    if (!n || !listener)
        throw std::logic_error("BaseConnect has no namespace or no listener");
    scriptPage = page;
    scriptPageLife = page ? page->GetHandle() : Handle();
    listener->OnConnectAction = connected;
    if (n->Connect() && connected)
        connected(true);
}

Qel::BasePage* BaseConnect::Page()
{
    return scriptPageLife.IsAlive() ? scriptPage : nullptr;
}

bool BaseConnect::IsEmpty(const Value& answer)
{
    return project::core::ConnectDefine::IsEmpty(answer);
}

void BaseConnect::OnConnect(bool success)
{
    if (!listener || (scriptPage && !Page()))
        return;
    if (const auto action = listener->OnConnectAction)
        action(success);
}

void BaseConnect::OnError(const std::string& message)
{
    Qel::Corvane::Logic::ConnectManager::OnError().Raise(message);
}

}
