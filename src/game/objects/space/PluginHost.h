#pragma once

#include "game/objects/space/GamePlugin.h"

namespace Qel {

// The listening half of a game space: logs each room event and hands it to the plugins in order of
// registration. What a plugin throws ends that event and reaches whoever delivered it. Main thread only.
class PluginHost : public RoomEventListener, public virtual Corvane::Logic::GameBeforeListener
{
public:
    using PlayerPtr = Corvane::Logic::PlayerPtr;
    using NetworkEsse = Corvane::Logic::NetworkEsse;
    using StreamReader = Corvane::Logic::StreamReader;

    void OnEnterRoom(bool first) final;
    void OnPlayerJoin(const PlayerPtr& player) final;
    void OnPlayerLeave(const PlayerPtr& player) final;
    void OnPlayerRejoin(const PlayerPtr& player) final;
    void OnFailConnect() final;
    void OnProcessRoom(const Value& data) final;
    void OnReady() final;
    void OnReadyPlayer(const PlayerPtr& player) final;
    void OnReadyAll() final;
    void OnInitGame() final;
    void OnStart() final;
    void OnFinish(const Value& result) final;
    void OnSwitchArea() final;
    void OnInstance(int32_t index, uint8_t relation, const PlayerPtr& player, Vec3f position, bool isLocal,
                    NetworkEsse* master, const Created& created) override;
    void OnDestroy(NetworkEsse* instance, const PlayerPtr& player) override;
    void OnBroadcast(const PlayerPtr& player, uint8_t code, Vec3f position, StreamReader& reader) final;
    void OnTimeMove(int32_t startTime, int32_t endTime, StreamReader& reader,
                    std::span<const Vec3f> positions, int32_t index, Vec3f middlePosition) final;
    void OnTimeProcess(int32_t startTime, int32_t endTime, StreamReader& reader) final;

protected:
    std::vector<std::shared_ptr<GamePlugin>> gamePlugins;
    // Events that come after the end are dropped.
    bool hasEnded = false;

private:
    void Announce(std::string_view line, const char* analyticsEvent = nullptr) const;
    template <class Listener, class... Parameters, class... Args>
    void FanOut(void (Listener::*event)(Parameters...), Args&... arguments);
};

}
