/*
 * Passes each room event on in two steps: Announce writes a log line and, for a few events, an
 * analytics event, then FanOut calls the matching method on the plugins in the order of
 * gamePlugins. Both steps test hasEnded, so an event after the end is neither logged nor
 * delivered. When the flag is set while an event is being handed out, the plugins further back
 * don't get that event.
 */
#include "game/objects/space/PluginHost.h"

#include "engine/base/Log.h"
#include "framework/shell/device/AnalyticsManager.h"

namespace Qel {

// A null analyticsEvent means the event is only logged. The flag is tested here as well as in
// FanOut, or the log would show events that no plugin received.
void PluginHost::Announce(std::string_view line, const char* analyticsEvent) const
{
    if (hasEnded)
        return;
    Log::Info(line);
    if (analyticsEvent)
        AnalyticsManager::Event(analyticsEvent);
}

// Listener is deduced from the member pointer and may be a base of GamePlugin. The arguments stay
// lvalues and are not forwarded, because a move for the first plugin would leave the next one an
// emptied object. Size and flag are read again at each step: with three plugins, one that the
// second adds at the end still gets this event, and if the second ends the game the third is
// skipped.
template <class Listener, class... Parameters, class... Args>
void PluginHost::FanOut(void (Listener::*event)(Parameters...), Args&... arguments)
{
    // By index: a plugin may register another one.
    for (size_t i = 0; i < gamePlugins.size() && !hasEnded; i++)
        (*gamePlugins[i].*event)(arguments...);
}

void PluginHost::OnEnterRoom(bool first)
{
    // Announce takes no event parameters, so this handler logs and reports the value of first
    // itself and needs its own test of the flag.
    if (hasEnded)
        return;
    Log::Info("OnEnter:{0}", first);
    AnalyticsManager::Event("enterRoom", {{"first", first}});
    FanOut(&GamePlugin::OnEnterRoom, first);
}

void PluginHost::OnPlayerJoin(const PlayerPtr& player)
{
    Announce("OnPlayerJoin");
    FanOut(&GamePlugin::OnPlayerJoin, player);
}

void PluginHost::OnPlayerLeave(const PlayerPtr& player)
{
    Announce("OnPlayerLeave");
    FanOut(&GamePlugin::OnPlayerLeave, player);
}

void PluginHost::OnPlayerRejoin(const PlayerPtr& player)
{
    Announce("OnPlayerRejoin");
    FanOut(&GamePlugin::OnPlayerRejoin, player);
}

void PluginHost::OnFailConnect()
{
    Announce("OnFailConnect");
    FanOut(&GamePlugin::OnFailConnect);
}

void PluginHost::OnProcessRoom(const Value& data)
{
    Announce("OnProcess");
    FanOut(&GamePlugin::OnProcessRoom, data);
}

void PluginHost::OnReady()
{
    Announce("OnReady");
    FanOut(&GamePlugin::OnReady);
}

void PluginHost::OnReadyPlayer(const PlayerPtr& player)
{
    Announce("OnReadyPlayer");
    FanOut(&GamePlugin::OnReadyPlayer, player);
}

void PluginHost::OnReadyAll()
{
    Announce("OnReadyAll", "readyAllGame");
    FanOut(&GamePlugin::OnReadyAll);
}

void PluginHost::OnInitGame()
{
    Announce("OnInitGame", "initGame");
    FanOut(&GamePlugin::OnInitGame);
}

void PluginHost::OnStart()
{
    Announce("OnStart", "startGame");
    FanOut(&GamePlugin::OnStart);
}

void PluginHost::OnFinish(const Value& result)
{
    Announce("OnFinish", "finishGame");
    FanOut(&GamePlugin::OnFinish, result);
}

void PluginHost::OnSwitchArea()
{
    Announce("OnSwitchArea");
    FanOut(&GamePlugin::OnSwitchArea);
}

// This one and OnDestroy are not final. A derived class that overrides them must call them here,
// or the plugins hear nothing.
void PluginHost::OnInstance(int32_t index, uint8_t relation, const PlayerPtr& player, Vec3f position,
                            bool isLocal, NetworkEsse* master, const Created& created)
{
    Announce("OnInstance");
    FanOut(&GamePlugin::OnInstance, index, relation, player, position, isLocal, master, created);
}

void PluginHost::OnDestroy(NetworkEsse* instance, const PlayerPtr& player)
{
    Announce("OnDestroyInstance");
    // The pointer names SyncListener, a base of GamePlugin, so FanOut deduces that base as its
    // Listener.
    FanOut(&SyncListener::OnDestroy, instance, player);
}

// The same reader goes to the plugins in turn, and nothing here rewinds it between them.
void PluginHost::OnBroadcast(const PlayerPtr& player, uint8_t code, Vec3f position, StreamReader& reader)
{
    Announce("OnBroadcast");
    FanOut(&GamePlugin::OnBroadcast, player, code, position, reader);
}

void PluginHost::OnTimeMove(int32_t startTime, int32_t endTime, StreamReader& reader,
                            std::span<const Vec3f> positions, int32_t index, Vec3f middlePosition)
{
    Announce("OnTimeMove");
    FanOut(&GamePlugin::OnTimeMove, startTime, endTime, reader, positions, index, middlePosition);
}

void PluginHost::OnTimeProcess(int32_t startTime, int32_t endTime, StreamReader& reader)
{
    Announce("OnTimeProcess");
    FanOut(&GamePlugin::OnTimeProcess, startTime, endTime, reader);
}

}
