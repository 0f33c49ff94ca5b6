/*
 * Keeps the subscription to a map's blocks in one shared ChessState, which the service functions
 * change and the proxy calls back. Join stores the map and starts the proxy; OnSessionBegin asks
 * for map and level, and the confirmations reach OnStatus, which clears what is owed and tells the
 * status listener. A timer repeats unanswered requests until Leave cancels it. Notices are decoded
 * on arrival and raised later through Deliver.
 */
#include "framework/client/logic/map/ChessService.h"

#include "engine/run/TimedCalls.h"
#include "framework/client/logic/ConnectManager.h"
#include "framework/client/logic/map/ChessBatch.h"
#include "framework/client/logic/streams/SerializeInt.h"
#include "framework/client/network/Lumbrel.h"
#include "framework/core/LogTools.h"

#include <algorithm>

namespace Qel::Corvane::Logic {

namespace {

namespace ChessEvent {

// The values go over the wire. The last three must stay adjacent and in this order, because
// OnAcceptAsync tests them as a range and OnStatus uses their distance from OnSwitchMap as an
// index.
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
    void OnSessionBegin() override;
    bool OnAcceptAsync(uint8_t event, Network::MessageReader& message) override;
    void OnStatus(uint8_t event, const std::string& body);

    void SendLevel();
    void SendBlock(ChessEvent::Code event, Vec2i centre)
    {
        proxy->SendObject(event, ValueArray{SerializeInt::Vector2Byte(centre)});
    }
    void AskAgain();

    Network::LumbrelProxy* proxy = nullptr;
    ChessDataListener* data = nullptr;
    ChessStatusListener* status = nullptr;
    std::string MapId;
    Vec2i block;
    uint8_t level = 0;
    // Centres wanted by the listener, without duplicates. They are kept without a session too, so
    // a centre in here need not have been sent.
    std::vector<Vec2i> RegisterList;
    bool isMapOwed = false;
    bool isLevelOwed = false;
    Network::Patience patience; // with what is owed
    Lifetime life;
};

ChessState& Chess()
{
    // Never destroyed: the network thread may still hand over work.
    static ChessState& state = *new ChessState;
    return state;
}

bool ChessState::OnAcceptAsync(uint8_t event, Network::MessageReader& message)
{
    // A body that can't be read counts as empty: a notice is then dropped, while a status is still
    // delivered.
    const std::string_view body = message.ReadBytes().value_or("");
    if (event == ChessEvent::OnNotice && !body.empty())
    {
        ChessBatch batch(body, [this](std::string_view packed) { return proxy->Decode(packed); });
        proxy->Deliver([this, batch = std::move(batch)] {
            // Tested when the work runs, not when the notice arrives, so the listener set by then
            // gets it.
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
    // OnSwitchLevel is 7 and OnSwitchMap 6, so index 1 gives "level".
    LogTools::Process("[ Chess ] on switch {0}", names[event - ChessEvent::OnSwitchMap]);
    // Cleared before the test for a listener, so the switch also ends when nobody listens, and a
    // listener that calls IsSwitching sees the new state.
    isMapOwed = isMapOwed && event != ChessEvent::OnSwitchMap;
    isLevelOwed = isLevelOwed && event != ChessEvent::OnSwitchLevel;
    // Who hears of the map shows it anew, and asks for its blocks.
    if (event == ChessEvent::OnSwitchMap)
        RegisterList.clear();
    if (!status)
        return;
    if (event == ChessEvent::OnSwitchMap)
        status->OnSwitchMap(body);
    else if (event == ChessEvent::OnSwitchLevel)
        status->OnSwitchLevel(uint8_t(body.at(0)));
    else
        status->OnSwitchMode(uint8_t(body.at(0)));
}

// Also called by AskAgain, so map and level are both asked for again even if only one of them is
// owed.
void ChessState::OnSessionBegin()
{
    LogTools::Process("[ Chess ] switch {0}", RegisterList.size());
    isMapOwed = true;
    proxy->SendObject(ChessEvent::SwitchMap, ValueArray{MapId, SerializeInt::Vector2Byte(block)});
    if (status)
        status->SwitchMap(MapId);
    SendLevel();
}

void ChessState::SendLevel()
{
    constexpr int64_t timeToAnswer = 7000;
    isLevelOwed = true;
    // One wait covers both requests, since the level is sent right after the map. A change of
    // level alone starts it anew.
    patience.OnAsked(ConnectManager::CenterClient().LocalTimestamp(), timeToAnswer);
    proxy->SendObject(ChessEvent::SwitchLevel, ValueArray{level});
    if (status)
        status->SwitchLevel(level);
}

// Without the server's word the map stays empty. Without a token the first switch leaves here too, since only
// its refusal fetches one.
void ChessState::AskAgain()
{
    const int64_t now = ConnectManager::CenterClient().LocalTimestamp();
    if (!ChessService::IsSwitching() || !proxy->CanSend() || !patience.IsOver(now))
        return;
    // The failure is recorded before the requests go out, because SendLevel starts the next wait
    // on the same patience.
    patience.OnFailed(now);
    OnSessionBegin();
}

}

// Must come before Plugin, RefreshToken, Join and Leave, which use the proxy without a null test.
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

void ChessService::SetMapId(std::string mapNoId)
{
    Chess().MapId = std::move(mapNoId);
}

bool ChessService::HasSession()
{
    return Chess().proxy && Chess().proxy->HasSession();
}

bool ChessService::IsSwitching()
{
    return Chess().isMapOwed || Chess().isLevelOwed;
}

void ChessService::Join(const std::string& mapNoId, Vec2i block, ChessDataListener* cListener)
{
    ChessState& chess = Chess();
    chess.RegisterList.clear();
    // Joining the same map while the proxy runs keeps the earlier block and listener; the new
    // arguments are then ignored.
    if (mapNoId != chess.MapId || !chess.proxy->IsRuning())
    {
        chess.MapId = mapNoId;
        chess.block = block;
        chess.data = cListener;
    }
    // Offline, the map, block and listener are still stored, but no timer starts and nothing
    // becomes owed.
    if (ConnectManager::IsOffline())
        return;
    // Owed from the call on, not from the first request, so that IsSwitching is true at once and
    // AskAgain can act before a session exists.
    chess.isMapOwed = chess.isLevelOwed = true;
    chess.patience = {};
    // Cancelling first keeps a single timer however often Join is called.
    TimedCalls::CancelAll(chess.life);
    TimedCalls::Repeat(chess.life, "AskAgain", 1, 1, [&chess] { chess.AskAgain(); });
    chess.proxy->Join();
}

void ChessService::Switch(ChessStatusListener* cListener)
{
    Chess().status = cListener;
}

void ChessService::Level(uint8_t level)
{
    ChessState& chess = Chess();
    // Going from 2 to 2 ends here with the blocks kept; going from 2 to 3 forgets them. Without a
    // session the level is only stored, and OnSessionBegin sends it.
    if (std::exchange(chess.level, level) == level)
        return;
    LogTools::Process("[ Chess ] level {0}", level);
    chess.RegisterList.clear();
    if (HasSession())
        chess.SendLevel();
}

void ChessService::Leave()
{
    ChessState& chess = Chess();
    TimedCalls::CancelAll(chess.life);
    chess.proxy->Leave();
    // No answer is awaited any more, so IsSwitching must not stay true. MapId, block and level are
    // kept.
    chess.isMapOwed = chess.isLevelOwed = false;
    chess.RegisterList.clear();
    if (chess.status)
        chess.status->Leave();
}

void ChessService::Register(Vec2i position)
{
    ChessState& chess = Chess();
    // A centre that is already listed is not sent again; RegisterInit is the way to repeat it.
    if (std::ranges::count(chess.RegisterList, position) > 0)
        return;
    chess.RegisterList.push_back(position);
    if (!HasSession())
        return;
    LogTools::Info("[ Chess ] register:{0}", position);
    chess.SendBlock(ChessEvent::Register, position);
}

void ChessService::UnRegister(Vec2i position)
{
    // The erase runs first, so the centre is forgotten even without a session. One that was not
    // listed sends nothing.
    if (std::erase(Chess().RegisterList, position) == 0 || !HasSession())
        return;
    LogTools::Info("[ Chess ] unregister:{0}", position);
    Chess().SendBlock(ChessEvent::UnRegister, position);
}

void ChessService::RegisterInit()
{
    for (const Vec2i centre : Chess().RegisterList)
    {
        LogTools::Info("[ Chess ] register{0}", centre);
        Chess().SendBlock(ChessEvent::Register, centre);
    }
}

}
