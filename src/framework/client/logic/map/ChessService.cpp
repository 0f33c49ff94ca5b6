#include "framework/client/logic/map/ChessService.h"

#include "engine/base/Clock.h"
#include "framework/client/logic/ConnectManager.h"
#include "framework/client/logic/map/ChessBatch.h"
#include "framework/client/logic/streams/SerializeInt.h"
#include "framework/client/network/Lumbrel.h"
#include "framework/core/LogTools.h"

#include <algorithm>

namespace Qel::Corvane::Logic {

namespace {

namespace ChessEvent {

enum Code : uint8_t
{
    Register = 1,
    UnRegister,
    SwitchMap,
    SwitchLevel,
    OnNotice,
    OnSwitchMap,
    OnSwitchLevel,
    OnSwitchMode
};

}

struct ChessState final : Network::ServiceListener
{
    void OnConnect(bool success) override
    {
        if (const auto callback = OnConnectAction)
            callback(success);
    }
    void OnReconnect(bool success) override
    {
        ForgetBlocks();
        OnConnect(success);
    }
    void OnSessionBegin() override { SendBlocks(); }
    bool OnAcceptAsync(uint8_t event, Network::MessageReader& message) override;
    void OnStatus(uint8_t event, const std::string& body);

    void ForgetBlocks()
    {
        RegisterList.clear();
        sent.clear();
    }
    void SendBlocks();
    void SendBlock(ChessEvent::Code event, Vec2i centre)
    {
        proxy->SendObject(event, ValueArray{SerializeInt::Vector2Byte(centre)});
    }
    void SendLevel()
    {
        isLevelOwed = true;
        owed.Restart();
        proxy->SendObject(ChessEvent::SwitchLevel, ValueArray{level});
        if (status)
            status->SwitchLevel(level);
    }

    Network::LumbrelProxy* proxy = nullptr;
    ChessDataListener* data = nullptr;
    ChessStatusListener* status = nullptr;
    std::function<void(bool)> OnConnectAction;
    std::string MapId;
    Vec2i block;
    uint8_t level = 0;
    std::vector<Vec2i> RegisterList;
    std::vector<Vec2i> sent; // the centres that the server has been given
    bool isMapOwed = false;
    bool isLevelOwed = false;
    Stopwatch owed; // since the last switch
};

ChessState& Chess()
{
    // Never destroyed: the network thread may still hand over work.
    static ChessState& state = *new ChessState;
    return state;
}

bool ChessState::OnAcceptAsync(uint8_t event, Network::MessageReader& message)
{
    const std::string_view body = message.ReadBytes().value_or("");
    if (event == ChessEvent::OnNotice && !body.empty())
    {
        ChessBatch batch(body, [this](std::string_view packed) { return proxy->Decode(packed); });
        proxy->Deliver([this, batch = std::move(batch)] {
            if (data)
                batch.Raise(*data);
        });
    }
    else if (event >= ChessEvent::OnSwitchMap && event <= ChessEvent::OnSwitchMode)
        proxy->Deliver([this, event, body = std::string(body)] { OnStatus(event, body); }, body.size());
    return true;
}

void ChessState::OnStatus(uint8_t event, const std::string& body)
{
    static constexpr std::string_view names[] = {"map", "level", "mode"};
    LogTools::Process("[ Chess ] on switch {0}", names[event - ChessEvent::OnSwitchMap]);
    isMapOwed = isMapOwed && event != ChessEvent::OnSwitchMap;
    isLevelOwed = isLevelOwed && event != ChessEvent::OnSwitchLevel;
    if (!status)
        return;
    if (event == ChessEvent::OnSwitchMap)
        status->OnSwitchMap(body);
    else if (event == ChessEvent::OnSwitchLevel)
        status->OnSwitchLevel(uint8_t(body.at(0)));
    else
        status->OnSwitchMode(uint8_t(body.at(0)));
}

// Brings the server's list in line with the wanted one.
void ChessState::SendBlocks()
{
    if (!proxy->HasSession())
        return;
    for (const Vec2i centre : sent)
        if (std::ranges::count(RegisterList, centre) == 0)
        {
            LogTools::Info("[ Chess ] unregister:{0}", centre);
            SendBlock(ChessEvent::UnRegister, centre);
        }
    for (const Vec2i centre : RegisterList)
        if (std::ranges::count(sent, centre) == 0)
        {
            LogTools::Info("[ Chess ] register:{0}", centre);
            SendBlock(ChessEvent::Register, centre);
        }
    sent = RegisterList;
}

}

void ChessService::Register(Network::Lumbrel& center, uint8_t no)
{
    Chess().proxy = &center.Register(no, Chess());
}

void ChessService::Plugin(Network::ServicePlugin* plugin)
{
    Chess().proxy->plugin = plugin;
}

void ChessService::RefreshToken(std::string token)
{
    Chess().proxy->Auth(std::move(token));
}

bool ChessService::IsConnect()
{
    return Chess().proxy && Chess().proxy->IsConnected();
}

const std::string& ChessService::MapId()
{
    return Chess().MapId;
}

int64_t ChessService::OwedFor()
{
    const ChessState& chess = Chess();
    return IsConnect() && (chess.isMapOwed || chess.isLevelOwed) ? chess.owed.Milliseconds() : 0;
}

void ChessService::Join(const std::string& mapNoId, Vec2i block, ChessDataListener* cListener,
                        std::function<void(bool)> callback)
{
    ChessState& chess = Chess();
    chess.ForgetBlocks();
    if (mapNoId != chess.MapId || !chess.proxy->IsRuning())
    {
        chess.MapId = mapNoId;
        chess.block = block;
        chess.data = cListener;
    }
    chess.OnConnectAction = std::move(callback);
    if (ConnectManager::IsOffline())
        return chess.OnConnect(true);
    chess.proxy->Join();
}

void ChessService::Switch(ChessStatusListener* cListener)
{
    ChessState& chess = Chess();
    LogTools::Process("[ Chess ] switch {0}", chess.RegisterList.size());
    if (!IsConnect())
        return;
    chess.status = cListener;
    chess.isMapOwed = true;
    chess.proxy->SendObject(ChessEvent::SwitchMap,
                            ValueArray{chess.MapId, SerializeInt::Vector2Byte(chess.block)});
    if (chess.status)
        chess.status->SwitchMap(chess.MapId);
    chess.SendLevel();
}

void ChessService::Level(uint8_t level)
{
    ChessState& chess = Chess();
    if (std::exchange(chess.level, level) == level)
        return;
    LogTools::Process("[ Chess ] level {0}", level);
    if (!IsConnect())
        return;
    chess.ForgetBlocks();
    chess.SendLevel();
}

void ChessService::Leave()
{
    ChessState& chess = Chess();
    chess.proxy->Leave();
    chess.isMapOwed = chess.isLevelOwed = false;
    chess.ForgetBlocks();
    if (chess.status)
        chess.status->Leave();
}

void ChessService::Register(Vec2i position)
{
    ChessState& chess = Chess();
    if (std::ranges::count(chess.RegisterList, position) > 0)
        return;
    chess.RegisterList.push_back(position);
    chess.SendBlocks();
}

void ChessService::UnRegister(Vec2i position)
{
    if (std::erase(Chess().RegisterList, position) > 0)
        Chess().SendBlocks();
}

void ChessService::RegisterInit()
{
    for (const Vec2i centre : Chess().RegisterList)
    {
        LogTools::Info("[ Chess ] register{0}", centre);
        Chess().SendBlock(ChessEvent::Register, centre);
    }
    Chess().sent = Chess().RegisterList;
}

}
