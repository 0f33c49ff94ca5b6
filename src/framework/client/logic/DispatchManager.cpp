/*
 * Pumps the game and center clients from one component that outlives scene changes. A frame reads
 * what has arrived, runs the registered frame dispatches around the sync tick and then writes,
 * while a routine handles pings and the background limit at a slower pace. Pausing starts a
 * stopwatch for that slower step to check, and resuming reconnects both clients. Offline, the
 * dispatches and the tick still run, but no queue is read or written.
 */
#include "framework/client/logic/DispatchManager.h"

#include "engine/tree/SceneObject.h"
#include "framework/client/logic/ConnectManager.h"
#include "framework/client/network/Lumbrel.h"
#include "framework/client/network/Quorrin.h"

namespace Qel::Corvane::Logic {

namespace {

Ref<DispatchManager> current;

}

void DispatchManager::Start()
{
    if (current)
        return;
    SceneObject* back = SceneObject::New("CorvaneBack");
    back->KeepAcrossScenes();
    back->Add<DispatchManager>();
}

void DispatchManager::OnCreate()
{
    // The newer instance wins: the older one's object goes at once, so two never pump the same
    // queues.
    if (current && current.Get() != this)
        current->Object().DestroyNow();
    current = this;
    StartRoutine(Background());
}

Routine DispatchManager::Background()
{
    while (true)
    {
        co_yield Wait::RealSeconds(1);
        BackgroundStep();
    }
}

void DispatchManager::OnUpdate()
{
    constexpr int packetsATurn = 10;
    const int64_t time = Clock::RealMilliseconds();
    Network::Quorrin& game = ConnectManager::GameClient();
    Network::Lumbrel& center = ConnectManager::CenterClient();
    const bool isOffline = ConnectManager::IsOffline();
    if (!isOffline)
    {
        game.Refresh();
        center.Refresh();
        // Without the game connection the rest of the frame is skipped, dispatches and the
        // center's queues included.
        if (!game.IsConnected())
            return;
        // The time is checked after a batch, so even a slow frame reads one batch of up to 10.
        for (const Stopwatch spent;
             game.ReadQueue(packetsATurn) && spent.Milliseconds() < Network::Client::patienceInFrame;)
        {
        }
        center.ReadQueue();
    }
    for (FrameDispatch* dispatch : ConnectManager::Frames())
        dispatch->BeforeFrame(time);
    Frame(time);
    for (FrameDispatch* dispatch : ConnectManager::Frames())
        dispatch->AfterFrame(time);
    if (isOffline)
        return;
    while (game.WriteQueue(packetsATurn))
    {
    }
    center.WriteQueue();
    // Counted from the present time, so a long gap gives one line of statistics and no backlog.
    if (time >= nextStat)
    {
        ConnectManager::Stat();
        nextStat = time + statInterval;
    }
}

// One tick a frame at most, also while it is behind.
void DispatchManager::Frame(int64_t time)
{
    if (time < nextFrameTime)
        return;
    for (FrameDispatch* dispatch : ConnectManager::Frames())
        dispatch->UpdateFrame();
    // Advances from the old deadline, not from the present time, so a late tick is made up. With
    // an interval of 50 and a deadline of 100, a frame at 130 ticks and sets 150, and a frame at
    // 150 ticks again.
    nextFrameTime += ConnectManager::frameInterval;
}

void DispatchManager::OnPause(bool paused)
{
    // Resuming leaves no stopwatch, so the next background step cannot rest connections that are
    // in use again.
    background.reset();
    if (paused)
    {
        background.emplace();
        return;
    }
    ConnectManager::GameClient().Reconnect();
    ConnectManager::CenterClient().Reconnect();
}

void DispatchManager::OnQuit()
{
    ConnectManager::Close();
}

void DispatchManager::BackgroundStep()
{
    if (ConnectManager::IsOffline())
        return;
    Network::Quorrin& game = ConnectManager::GameClient();
    Network::Lumbrel& center = ConnectManager::CenterClient();
    if (background && background->Milliseconds() > backgroundTimeout)
    {
        // Dropping the stopwatch makes the rest happen once for each pause.
        background.reset();
        game.Rest();
        center.Rest();
        return;
    }
    game.AskAgain();
    center.AskAgain();
    const int64_t now = game.LocalTimestamp();
    if (game.IsConnected() && now - game.LastPingTimestamp > pingInterval)
    {
        game.Ping(Network::Client::Force::No);
        game.OnTimeout();
    }
    if (center.IsConnected() && now - center.LastPingTimestamp > pingInterval)
        center.Ping(Network::Client::Force::No);
}

}
