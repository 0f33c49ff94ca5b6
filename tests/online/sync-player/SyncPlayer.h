/*
 * Declares a client that is steered by text and listens to rooms, areas, broadcasts and timed
 * calls with one object. Run starts actions, and the listener methods below write what they are
 * told into a shared string of notes, which grows between the runs as well.
 */
#pragma once

#include "engine/base/calls/Signal.h"
#include "framework/client/logic/channels/AreaConnect.h"
#include "tests/online/sync-player/Thing.h"

#include <istream>

namespace Qel::Corvane::Logic {

// Plays a room or a world area by command, and notes what it hears.
class SyncPlayer final : public ThingMaker,
                         public GameBeforeListener,
                         public GameReadyListener,
                         public GameListener,
                         public GameAreaListener,
                         public BroadcastListener,
                         public TimeListener
{
public:
    SyncPlayer();

    // Commands are separated by ";". Returns the answer to the last one.
    std::string Run(const std::string& line);

private:
    using Command = std::function<void(std::istream& words)>;

    void AddRoomCommands();
    void AddAreaCommands();
    void AddThingCommands();
    void AddChatCommands();
    Thing& Named(std::istream& words);
    std::string Describe(const std::function<std::string(Thing&)>& details);
    template <class... Args>
    void Note(std::string_view pattern, const Args&... arguments)
    {
        // The space closes each note, so "first" followed by "synced" leaves "first synced "
        // behind.
        notes += Format(pattern, arguments...) + " ";
    }

    void OnEnterRoom(bool first) override;
    void OnProcessRoom(const Value& entries) override;
    void OnFinish(const Value& result) override;
    void OnFailConnect() override { Note("fail"); }
    void OnPlayerJoin(const PlayerPtr& player) override { Note("join:{0}", player->UserId()); }
    void OnPlayerRejoin(const PlayerPtr& player) override
    {
        // The second value tells whether the returning player is the one on this client.
        Note("rejoin:{0},{1}", player->UserId(), player->IsLocal);
    }
    void OnPlayerLeave(const PlayerPtr& player) override { Note("leave:{0}", player->UserId()); }
    void OnReadyAll() override { Note("readyAll"); }
    void OnInitGame() override { Note("init"); }
    void OnStart() override { Note("start"); }
    void OnSwitchArea() override { Note("switched"); }
    void OnEnterArea(GameAreaType, Vec3f position) override
    {
        // Only x and z are noted; the height is left out.
        Note("entered:{0},{1}", position.x, position.z);
    }
    void OnProcessArea(const Value& data) override { Note("process:{0}", data.MaskedText()); }
    void OnBroadcast(const PlayerPtr& player, uint8_t code, Vec3f position, StreamReader& reader) override;
    void OnTimeMove(int32_t startTime, int32_t endTime, StreamReader& reader,
                    std::span<const Vec3f> positions, int32_t index, Vec3f middlePosition) override;
    void OnTimeProcess(int32_t startTime, int32_t endTime, StreamReader& reader) override;

    // Filled in the constructor. A command receives the stream with its own name already read.
    std::map<std::string, Command> commands;
    // Held as long as the player itself, since the handlers behind them use its this pointer.
    std::vector<Connection> connections;
    // Collected over several runs until "forget" empties it.
    std::string notes;
    // A command that sets nothing leaves this empty, as Run clears it beforehand.
    std::string answer;
};

}
