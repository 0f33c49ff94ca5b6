/*
 * Sorts the center server's frames by code, in two stages. On the network thread, OnAcceptAsync
 * hands token answers and service events to the service concerned. It leaves the session's own
 * frames unread, and these reach OnAccept on the main thread, where they open, close or extend the
 * line.
 */
#include "engine/base/Log.h"
#include "framework/client/network/Lumbrel.h"
#include "framework/client/network/LumbrelType.h"
#include "framework/core/LogTools.h"

// What the center server sends.
namespace Qel::Corvane::Network {

bool Lumbrel::OnAcceptAsync(ProtocolType type, MessageReader& message)
{
    if (message.Code() == LumbrelType::Auth || message.Code() == LumbrelType::AuthError)
    {
        // The body is read here, so the result must be true even when no service matches the
        // answer.
        OnAuthAnswer(type, message.Code(), message.ReadBytes().value_or(""));
        return true;
    }
    if (message.Code() < LumbrelType::FirstService)
        return false;
    const uint8_t number = message.Code() >> 4;
    if (const auto& proxy = services[number])
        proxy->OnAccept(message.Code() & 15, message);
    else
        ::Log::Error("Client accept service :{0}", number);
    return true;
}

void Lumbrel::OnAccept(ProtocolConn& conn, uint8_t code, const std::string& body, int64_t time)
{
    switch (code)
    {
    case LumbrelType::Open:
    case LumbrelType::Reopen:
        return OnOpen(conn, body);
    case LumbrelType::Close:
    {
        LogTools::Process("[ LUMBREL ] accept close");
        // Copied because conn may be gone after OnConnEnding: the services run their handlers
        // there, and one of them may end the connection. That is also why IsRuning is asked again.
        const ProtocolType type = conn.type;
        OnConnEnding();
        if (!IsRuning())
            return;
        // Has to come before Reconnect, which does nothing while a transport of the kind exists.
        Drop(type);
        EndSessions();
        Reconnect(type);
        return;
    }
    case LumbrelType::Pong:
        LogTools::Process("[ LUMBREL ] accept pong:{0}", conn.type);
        // On the other transports a pong has no body, so there is no time to read.
        if (conn.type != ProtocolType::Safe)
            return;
        OnPong(body, time);
        return Send(conn, LumbrelType::Pong);
    case LumbrelType::Protocol:
        return OnProtocol(body);
    case LumbrelType::Error:
        return LogTools::Error("Client accept error:{0}", body);
    default:
        LogTools::Error("Client accept error type:{0}", code);
    }
}

void Lumbrel::OnProtocol(const std::string& text)
{
    LogTools::Process("[ LUMBREL ] protocol:{0}", text);
    const auto address = Uri::Parse(text);
    if (!address || address->scheme == "websocket")
        LogTools::Error("[ LUMBREL ] accept protocol is error");
    else if (address->scheme == "udp")
        Udp(address->host, address->port);
    else
        Tcp(address->host, address->port);
}

LumbrelProxy* Lumbrel::ProxyOf(std::string_view body) const
{
    // The cast keeps bytes above 127 from turning negative: 200 stays 200 and fails the size test.
    const uint8_t number = body.empty() ? 0 : uint8_t(body[0]);
    if (number < services.size() && services[number])
        return services[number].get();
    LogTools::Error("lumbrel auth no({0}) is error:", number);
    return nullptr;
}

// The answer takes the service's own queue: the events that the server sent after it must not overtake it.
void Lumbrel::OnAuthAnswer(ProtocolType type, uint8_t code, std::string_view body)
{
    LumbrelProxy* proxy = ProxyOf(body);
    constexpr size_t stepSize = 256;
    if (!proxy || !backlog.Add(stepSize + body.size()))
        return;
    if (code == LumbrelType::Auth)
        return proxy->inQueue.Push([proxy, type] {
            LogTools::Process("[ LUMBREL ] accept auth:{0}", type);
            LogTools::Info("onAuth success auth:{0}", proxy->no);
            proxy->OnAuthSuccess();
        });
    // The reason is copied, as the view ends with the message. ProxyOf has turned away an empty
    // body, so skipping the number byte cannot throw.
    proxy->inQueue.Push([proxy, reason = std::string(body.substr(1))] {
        LogTools::Info("onAuth refresh auth:{0}", proxy->no);
        proxy->OnAuthRefresh(reason);
    });
}

}
