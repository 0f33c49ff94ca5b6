/*
 * Turns lines of text into calls on the room, area, sync and chat services, and turns what these
 * call back into short notes. The constructor fills a table of named commands, and Run looks each
 * one up and hands it the rest of its words. A result known at once becomes the answer, while one
 * that arrives later goes into the notes. Entering a room is a chain: "room" asks the lobby, the
 * joined event connects the game, and OnEnterRoom and OnProcessRoom move it through its stages.
 */
#include "tests/online/sync-player/SyncPlayer.h"

#include "framework/client/Client.h"
#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/client/logic/channels/ChatService.h"
#include "framework/client/logic/channels/RoomConnect.h"
#include "framework/client/logic/channels/SceneConnect.h"

#include <cmath>
#include <sstream>

namespace Qel::Corvane::Logic {

namespace {

// The first element of a room entry. Wait is received, while Confirm and Data are sent.
enum EntryCode
{
    Wait = 3,
    Confirm = 4,
    Data = 13
};

template <class T = std::string>
T Next(std::istream& words)
{
    // The braces matter: when no word is left, the extraction does not touch the variable, and the
    // caller gets 0 or an empty string.
    T word{};
    words >> word;
    return word;
}

void SendEntry(EntryCode code, Value payload)
{
    // Process takes a list of entries, so the single one is wrapped: Confirm with 9 goes out as
    // [[4, 9]].
    RoomConnect::Process(ValueArray{Value(ValueArray{int(code), std::move(payload)})});
}

std::string IdOf(const PlayerPtr& player)
{
    return player ? player->UserId() : "-";
}

}

SyncPlayer::SyncPlayer()
{
    commands["notes"] = [this](auto&) { answer = notes; };
    commands["forget"] = [this](auto&) { notes.clear(); };
    commands["link"] = [this](auto&) { answer = Client::Connected() ? "up" : "down"; };
    AddRoomCommands();
    AddAreaCommands();
    AddThingCommands();
    AddChatCommands();
}

std::string SyncPlayer::Run(const std::string& line)
{
    std::istringstream all(line);
    // The answer is cleared for each command, so only that of the last one is returned. An unknown
    // or empty name makes at() throw. The error text is then returned and the commands after it do
    // not run, while the effects of those before it stay.
    for (std::string command; std::getline(all, command, ';');)
    {
        std::istringstream words(command);
        answer.clear();
        try
        {
            commands.at(Next(words))(words);
        }
        catch (const std::exception& error)
        {
            return error.what();
        }
    }
    return answer;
}

void SyncPlayer::AddRoomCommands()
{
    SceneListener& lobby = SceneConnect::Listener();
    connections.push_back(lobby.OnJoinedRoomEvent.Add(
        [this](const std::string& token, int32_t) { RoomConnect::ConnectGame(token, this); }));
    connections.push_back(lobby.OnReconnectEvent.Add([this](bool) { Note("lobby"); }));
    commands["room"] = [](auto& words) {
        SceneConnect::JoinLobby("one", {{"people", Next<int>(words)}}, [](bool) {});
    };
    commands["stage"] = [this](auto&) { answer = NameOf(RoomConnect::Stage()); };
    commands["hail"] = [this](auto&) {
        // The parameter hides the member of the same name. The reply comes by callback, so it is
        // noted and not returned as the answer of "hail".
        RoomConnect::EmitBroadcastCallback(7, {{uint8_t(1), "hail"}}, [this](const Result<Value>& answer) {
            Note(answer ? "hailed" : answer.ErrorText());
        });
    };
    commands["score"] = [](auto& words) { SendEntry(Data, ValueArray{0, Next<int>(words), 1}); };
    commands["exit"] = [this](auto&) { RoomConnect::LeaveGame(true, [this] { Note("left"); }); };
}

void SyncPlayer::OnEnterRoom(bool first)
{
    Note(first ? "first" : "back");
    // The result of JoinGame decides whether the player reports ready first or goes straight to
    // the initialisation.
    if (RoomConnect::JoinGame(true, [this] { Note("synced"); }))
        RoomConnect::ReadyGame(this);
    else
        RoomConnect::StartInitGame(this);
}

void SyncPlayer::OnProcessRoom(const Value& entries)
{
    for (const Value& entry : entries.Items())
    {
        if (entry.At(0).ToInt32() != Wait)
            continue;
        // An entry is [code, [number, name]]. The initialisation has to begin before it can
        // finish, and a "start" that arrives in the Ready stage does both here. The confirmation
        // comes last and returns the number, so [3, [5, "start"]] is answered with [[4, 5]].
        if (RoomConnect::Stage() == GameRoomStage::Ready)
            RoomConnect::StartInitGame(this);
        if (entry.At(1).At(1).ToText() == "start")
            RoomConnect::FinishInitGame();
        SendEntry(Confirm, entry.At(1).At(0));
    }
}

void SyncPlayer::OnFinish(const Value& result)
{
    RoomConnect::LeaveGame(false, [this, result] { Note("result:{0}", result.ToInt32()); });
}

void SyncPlayer::AddAreaCommands()
{
    commands["area"] = [this](auto& words) {
        // The name is read now and kept in the capture, because the stream belongs to Run and is
        // gone when a later callback runs.
        AreaConnect::Connect("1", [this, name = Next(words)](bool success) {
            if (success)
                AreaConnect::Join(name, this);
        });
    };
    commands["bind"] = [this](auto& words) { AreaConnect::Bind(*Named(words).esse); };
    commands["edit"] = [](auto& words) { AreaConnect::Edit({4, 0, 2}, Next(words)); };
    commands["load"] = [this](auto&) {
        // Reads the place that "edit" writes, so the two commands can be used as a pair.
        AreaConnect::Load({4, 0, 2}, [this](const Value& content) {
            Note("loaded:{0}", std::string(content.BytesView().begin(), content.BytesView().end()));
        });
    };
    commands["process"] = [](auto& words) { AreaConnect::Process(ValueArray{Next(words), 1}); };
    commands["out"] = [this](auto&) { AreaConnect::Leave([this] { Note("out"); }); };
    commands["broadcast"] = [this](auto& words) {
        // OnBroadcast reads the object and then the player, so they have to be written in this
        // order.
        const Ref<SceneObject> object = &Named(words).Object();
        SyncService::Broadcast({1, 0, 2}, 7, {ToStream(object), ToStream(AuthConnect::Player())});
    };
    commands["timed"] = [](auto&) {
        // Heard by this same class, these give "timed:10-20:march:6" and "timed:30-40:build",
        // where 6 is the z of the last position.
        SyncService::TimeMove({}, 10, 20, {"march"}, std::array<Vec3f, 2>{{{1, 0, 1}, {5, 0, 6}}});
        SyncService::TimeProcess({}, 30, 40, {"build"});
    };
}

void SyncPlayer::OnBroadcast(const PlayerPtr& player, uint8_t code, Vec3f position, StreamReader& reader)
{
    // Read in a statement of its own, because the order in which function arguments are evaluated
    // is not fixed and the object comes before the player in the stream.
    const Vec3f place = reader.ReceiveNext<Ref<SceneObject>>()->Position();
    Note("broadcast:{0}:{1}:{2}:{3}:{4}", IdOf(player), code, position.z, place.x,
         IdOf(reader.ReceiveNext<PlayerPtr>()));
}

void SyncPlayer::OnTimeMove(int32_t startTime, int32_t endTime, StreamReader& reader,
                            std::span<const Vec3f> positions, int32_t, Vec3f)
{
    Note("timed:{0}-{1}:{2}:{3}", startTime, endTime, reader.ReceiveNext<std::string>(), positions.back().z);
}

void SyncPlayer::OnTimeProcess(int32_t startTime, int32_t endTime, StreamReader& reader)
{
    Note("timed:{0}-{1}:{2}", startTime, endTime, reader.ReceiveNext<std::string>());
}

Thing& SyncPlayer::Named(std::istream& words)
{
    // An index that was never made throws, and Run returns the error text.
    return *things.at(Next<int>(words));
}

std::string SyncPlayer::Describe(const std::function<std::string(Thing&)>& details)
{
    std::string text;
    for (const auto& [key, thing] : things)
        if (thing && SyncService::Get(thing->esse->Id()) == thing->esse)
            text += Format("{0}:{1} ", key, details(*thing));
    return text;
}

void SyncPlayer::AddThingCommands()
{
    constexpr uint8_t relation = 3;
    commands["make"] = [](auto& words) { SyncService::Instance(Next<int>(words), relation, {}); };
    commands["makeOwn"] = [](auto& words) { SyncService::InstanceSelf(Next<int>(words), relation, {}); };
    commands["add"] = [this](auto& words) { Named(words).Add(Next<int>(words)); };
    commands["give"] = [this](auto& words) { Named(words).esse->Owner(SyncService::GetPlayer(Next(words))); };
    commands["belong"] = [this](auto& words) {
        // Read first, so "belong 2 1" puts thing 2 under thing 1.
        Thing& thing = Named(words);
        thing.esse->Belong(&Named(words).Object());
    };
    commands["master"] = [this](auto& words) {
        const EssePtr master = Named(words).esse->GetMaster();
        answer = master ? IdOf(master->GetAgent()) : "-";
    };
    commands["destroy"] = [this](auto& words) { Named(words).esse->Destroy(); };
    commands["move"] = [this](auto& words) { Named(words).Object().SetPosition({Next<float>(words), 0, 0}); };
    commands["spin"] = [this](auto& words) {
        // The index has to be read before the count. In a single assignment the right side would
        // be evaluated first, and the two words would be swapped.
        Thing& thing = Named(words);
        thing.spinner.ticks = Next<int>(words);
    };
    commands["yaw"] = [this](auto& words) {
        answer = std::to_string(ToEuler(Named(words).Object().Rotation()).y);
    };
    commands["calls"] = [this](auto&) {
        answer = Describe([](Thing& thing) { return std::to_string(thing.calls); });
    };
    // key:agent,owner,data,x; the data is "?" until it is current.
    commands["things"] = [this](auto&) {
        answer = Describe([](Thing& thing) {
            const NetworkEsse& esse = *thing.esse;
            return Format("{0},{1},{2},{3}", IdOf(esse.GetAgent()), IdOf(esse.GetOwner()),
                          esse.Status() == SyncStatus::Success ? std::to_string(esse.GetDataInt(0)) : "?",
                          thing.Object().Position().x);
        });
    };
}

void SyncPlayer::AddChatCommands()
{
    ChatService& chat = ChatService::Listener();
    connections.push_back(chat.OnPublish.Add([this](const auto& name, const auto& text, const auto& from) {
        Note("{0}:{1}:{2}", name, from, text);
    }));
    connections.push_back(chat.OnReconnectEvent.Add([this](bool) { Note("chatBack"); }));
    commands["chat"] = [](auto&) {
        ChatService::RefreshToken(*AuthConnect::Token());
        ChatService::Join();
    };
    commands["subscribe"] = [](auto& words) {
        // Taken out first for the same reason of argument order: the topic is the first word and
        // must not be read second.
        const std::string topic = Next(words);
        ChatService::Subscribe(topic, Next(words));
    };
    commands["unsubscribe"] = [&chat](auto& words) { chat.UnSubscribe(Next(words)); };
    commands["say"] = [&chat](auto& words) {
        const std::string name = Next(words);
        chat.Publish(name, Next(words));
    };
}

}
