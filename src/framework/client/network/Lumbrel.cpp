#include "framework/client/network/Lumbrel.h"

#include "engine/base/Log.h"
#include "framework/core/LogTools.h"

#include <stdexcept>

namespace Qel::Corvane::Network {

namespace {

enum LumbrelType : uint8_t
{
    Open,
    Reopen,
    Close,
    Ping,
    Pong,
    Application,
    Auth,
    Protocol,
    Error,
    AuthError,
    FirstService = 16 // from here on: service number x 16 + event
};

}

LumbrelProxy& Lumbrel::Register(uint8_t number, ServiceListener& service)
{
    if (number == 0 || number >= services.size())
        throw std::logic_error("no number of a service: " + std::to_string(number));
    services[number] = std::make_unique<LumbrelProxy>(*this, number, service);
    return *services[number];
}

template <class Step>
void Lumbrel::EachJoined(Step step)
{
    for (const auto& proxy : services)
        if (proxy && proxy->join)
            RunGuarded("service", [&] { step(*proxy); });
}

void Lumbrel::SwitchConnect(const std::string& address)
{
    if (!IsRuning())
    {
        url = address;
        return;
    }
    Disconnect(Force::Yes);
    if (StartConnect())
        WebSocket(address);
}

void Lumbrel::Connect()
{
    LogTools::Process("[ LUMBREL ] connect");
    WaitAuth = true;
    if (StartConnect())
        WebSocket(url);
}

void Lumbrel::Disconnect(Force force)
{
    LogTools::Process("[ LUMBREL ] disconnect");
    bool isJoined = false;
    EachJoined([&](LumbrelProxy&) { isJoined = true; });
    if (isJoined && force == Force::No)
        return;
    if (ProtocolConn* conn = AvailableConn(); conn && IsConnected())
        Send(*conn, LumbrelType::Close);
    CloseConnect();
    OnDisconnect();
}

void Lumbrel::ReadQueue()
{
    if (IsConnected())
        for (const auto& proxy : services)
            if (proxy)
                proxy->InQueue();
}

void Lumbrel::WriteQueue()
{
    if (IsConnected() && AvailableConn())
        for (const auto& proxy : services)
            if (proxy)
                proxy->OutQueue();
}

bool Lumbrel::NeedReadContinue(ProtocolType type, uint8_t code) const
{
    return code != LumbrelType::Close && (code != LumbrelType::Pong || type == ProtocolType::Safe);
}

void Lumbrel::OnConnConnect(ProtocolConn& conn)
{
    const bool isNew = sid.empty();
    LogTools::Info(isNew ? "[ LUMBREL ] send open" : "[ LUMBREL ] send reopen");
    Send(conn, isNew ? LumbrelType::Open : LumbrelType::Reopen, sid);
}

void Lumbrel::OnSession(ProtocolConn& conn)
{
    Send(conn, LumbrelType::Application, App());
    if (!std::exchange(WaitAuth, false))
        return;
    EachJoined([&](LumbrelProxy& proxy) {
        if (!proxy.token)
            return;
        LogTools::Info("onAuth send auth:{0}", proxy.no);
        Send(conn, LumbrelType::Auth, static_cast<char>(proxy.no) + *proxy.token);
    });
}

void Lumbrel::OnPingHandle()
{
    if (!IsConnected())
        return;
    LogTools::Process("[ LUMBREL ] send ping");
    for (const auto type : {ProtocolType::Default, ProtocolType::Speed, ProtocolType::Safe})
        if (ProtocolConn* conn = Conn(type); conn && conn->Connected())
            Send(*conn, LumbrelType::Ping);
}

void Lumbrel::OnConnect(bool success)
{
    LogTools::Process("lumbrel connect {0}", success);
    EachJoined([&](LumbrelProxy& proxy) {
        proxy.listener.OnConnect(success);
        // The server takes a token twice as well as once.
        if (proxy.token)
            SetAuth(*proxy.token, proxy.no);
    });
}

void Lumbrel::OnReconnecting()
{
    WaitAuth = true;
    EachJoined([](LumbrelProxy& proxy) {
        proxy.listener.OnReconnecting();
        if (proxy.token)
            proxy.WaitForAuth();
    });
}

void Lumbrel::OnReconnect(bool success)
{
    EachJoined([&](LumbrelProxy& proxy) { proxy.listener.OnReconnect(success); });
}

void Lumbrel::OnDisconnect()
{
    EachJoined([](LumbrelProxy& proxy) { proxy.listener.OnDisconnect(); });
}

void Lumbrel::SetAuth(const std::string& token, uint8_t number)
{
    if (token.empty() || !IsConnected())
        return;
    LogTools::Info("setAuth send auth:{0}=>{1}", number, "");
    if (ProtocolConn* conn = SelectConn(ProtocolType::Default))
        Send(*conn, LumbrelType::Auth, static_cast<char>(number) + token);
}

void Lumbrel::SendEvent(const LumbrelProxy& proxy, uint8_t event, std::string_view body,
                        CompressType compress)
{
    if (ProtocolConn* conn = SelectConn(proxy.protocolType))
        Send(*conn, static_cast<uint8_t>(event | proxy.no << 4), body, compress);
}

ProtocolConn* Lumbrel::SelectConn(ProtocolType type)
{
    if (ProtocolConn* wanted = Conn(type); wanted && wanted->Available && wanted->Connected())
        return wanted;
    ProtocolConn* other = AvailableConn();
    if (other)
        Protocol(*other, type);
    return other;
}

void Lumbrel::Protocol(ProtocolConn& over, ProtocolType type)
{
    // Where the server has named the address, the client opens the transport by itself.
    const bool isKnown =
        type == ProtocolType::Safe || !(type == ProtocolType::Speed ? mUdp : mTcp).host.empty();
    if (isKnown || std::exchange(acceptConn[size_t(type)], true))
        return;
    const std::string_view name = Extensions::Protocol(type);
    LogTools::Info("[ LUMBREL ] send protocol:{0}", name);
    Send(over, LumbrelType::Protocol, name);
}

bool Lumbrel::OnAcceptAsync(MessageReader& message)
{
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
        const ProtocolType type = conn.type;
        Drop(type);
        Reconnect(type);
        return;
    }
    case LumbrelType::Pong:
        LogTools::Process("[ LUMBREL ] accept pong:{0}", conn.type);
        if (conn.type != ProtocolType::Safe)
            return;
        OnPong(body, time);
        return Send(conn, LumbrelType::Pong);
    case LumbrelType::Auth:
        LogTools::Process("[ LUMBREL ] accept auth:{0}", conn.type);
        return OnAuth(body);
    case LumbrelType::Protocol:
        return OnProtocol(body);
    case LumbrelType::Error:
        return LogTools::Error("Client accept error:{0}", body);
    case LumbrelType::AuthError:
        return OnAuthError(body);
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
    const uint8_t number = body.empty() ? 0 : uint8_t(body[0]);
    if (number < services.size() && services[number])
        return services[number].get();
    LogTools::Error("lumbrel auth no({0}) is error:", number);
    return nullptr;
}

void Lumbrel::OnAuth(std::string_view body)
{
    LumbrelProxy* proxy = ProxyOf(body);
    if (!proxy)
        return;
    LogTools::Info("onAuth success auth:{0}", proxy->no);
    if (proxy->plugin)
        proxy->plugin->OnAuthSuccess();
}

void Lumbrel::OnAuthError(std::string_view body)
{
    LumbrelProxy* proxy = ProxyOf(body);
    if (!proxy)
        return;
    LogTools::Info("onAuth refresh auth:{0}", proxy->no);
    if (proxy->plugin)
        proxy->plugin->OnAuthRefresh(std::string(body.substr(1)));
}

}
