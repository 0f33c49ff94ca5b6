/*
 * Leads the client through a visit to an area, with one shared state behind all calls. Connect
 * moves the status to Wait and, on success, to Ready; Join sends the request, and the server's
 * OnJoin push brings the rights and sets In. The sync service is joined after that push, and the
 * listener hears of the entry last. Leave goes back to Ready at once but closes the connection
 * only when its request has been answered.
 */
#include "framework/client/logic/channels/AreaConnect.h"

#include "engine/base/Log.h"
#include "framework/client/logic/ConnectManager.h"
#include "framework/client/logic/channels/AuthConnect.h"
#include "framework/client/logic/streams/Packed.h"
#include "framework/client/logic/sync/SyncService.h"

namespace Qel::Corvane::Logic {

namespace {

namespace AreaEvent {

enum Code : uint8_t
{
    // Sent and received as numbers, so the order must not change.
    Join,
    Leave,
    Auth,
    Load,
    Edit,
    Process,
    OnJoin
};

}

struct AreaState final : Channel
{
    void OnPush(uint8_t event, const Value& parameters) override;
    void Enter(const Value& parameters);

    Ref<GameAreaListener> listener;
    GameAreaStatus status = GameAreaStatus::None;
    bool needSync = false;
    bool canEdit = false;
    bool updateLocation = false;
    // Shared ownership keeps the bound object alive until Leave has read its position.
    EssePtr core;
    uint32_t visit = 0; // grows with each entry, so that a late answer to a leaving spares the next visit
};

AreaState& WorldArea()
{
    // Never destroyed: the network thread may still hand over work.
    static AreaState& state = *new AreaState;
    return state;
}

// The pattern takes the present status.
void RequireOfArea(bool holds, std::string_view pattern)
{
    if (!holds)
        throw std::logic_error(Format(pattern, AreaConnect::Status()));
}

void AreaState::OnPush(uint8_t event, const Value& parameters)
{
    // The server can replace the sync token during a visit; it goes straight to the sync service.
    if (event == AreaEvent::Auth)
        SyncService::RefreshToken(parameters.At(0).ToText());
    else if (event == AreaEvent::OnJoin)
        Enter(parameters);
    else if (event != AreaEvent::Process)
        ::Log::Info("AreaEvent is error:{0}", event);
    else if (listener)
        RunGuarded("area process", [&] { listener->OnProcessArea(parameters); });
}

void AreaState::Enter(const Value& parameters)
{
    const auto type = FromStream<GameAreaType>(parameters.At(0));
    const auto config = parameters.At(4).BytesView();
    // Parameter 3 does two jobs: it tells that the area keeps positions, and that parameter 5
    // holds one to start from.
    const Vec3f position = parameters.At(3).ToBool() ? FromStream<Vec3f>(parameters.At(5)) : Vec3f();
    canEdit = parameters.At(1).ToBool();
    needSync = parameters.At(2).ToBool();
    updateLocation = parameters.At(3).ToBool();
    // Set before the sync service has answered, so Process and Leave are already allowed while it
    // is joining.
    status = GameAreaStatus::In;
    SyncService::Join(
        AuthConnect::Factory(), needSync,
        [this, type, position, config = std::vector(config.begin(), config.end())](bool success) {
            if (!success)
                return ReportConnect(false);
            // The area is switched before the listener hears of the entry, so its handler already
            // works with the new one.
            SyncService::SwitchArea(config);
            if (listener)
                listener->OnEnterArea(type, position);
        });
}

}

std::span<const EnumName> NamesOf(GameAreaStatus)
{
    // The numbers must follow GameAreaStatus; the names appear in the status errors.
    static constexpr EnumName names[] = {{0, "None"}, {1, "Wait"}, {2, "Ready"}, {3, "In"}};
    return names;
}

void AreaConnect::Init(Network::Namespace& ns)
{
    WorldArea().Init(ns);
}

GameAreaStatus AreaConnect::Status()
{
    return WorldArea().status;
}

bool AreaConnect::NeedSync()
{
    return WorldArea().needSync;
}

bool AreaConnect::CanEdit()
{
    return WorldArea().canEdit;
}

bool AreaConnect::UpdateLocation()
{
    return WorldArea().updateLocation;
}

void AreaConnect::Connect(const std::string& versionToken, std::function<void(bool)> a)
{
    AreaState& area = WorldArea();
    area.visit++;
    area.status = GameAreaStatus::Wait;
    // The rights of the last area must not hold until the next OnJoin push brings new ones.
    area.needSync = area.canEdit = area.updateLocation = false;
    area.Connect("token=" + versionToken, Channel::Again::No, [&area, a = std::move(a)](bool success) {
        // Moves on only from Wait, so a result that comes late cannot undo a status reached since.
        if (success && area.status == GameAreaStatus::Wait)
            area.status = GameAreaStatus::Ready;
        if (a)
            a(success);
    });
}

void AreaConnect::Join(const std::string& token, GameAreaListener* listener)
{
    // Offline there is no connection to wait for, so any status will do.
    RequireOfArea(ConnectManager::IsOffline() || Status() == GameAreaStatus::Ready,
                  "[ Area ] status need Ready， now:{0}");
    WorldArea().visit++;
    // With null the listener of an earlier visit stays in place.
    if (listener)
        WorldArea().listener = listener;
    // Started before the request goes out, so that it is under way when the server answers.
    SyncService::StartInit(listener);
    WorldArea().Request(AreaEvent::Join, {token});
}

void AreaConnect::Load(Vec3f position, std::function<void(const Value& content)> callback)
{
    WorldArea().Ask(AreaEvent::Load, {PositionSerializeFormatter().Serialize(position)}, std::move(callback));
}

void AreaConnect::Edit(Vec3f position, std::string_view content)
{
    if (CanEdit())
        WorldArea().Request(AreaEvent::Edit,
                            {PositionSerializeFormatter().Serialize(position), Value::Bytes(content)});
}

void AreaConnect::Bind(NetworkEsse& esse)
{
    // The object must already be owned by a shared pointer, or shared_from_this throws.
    WorldArea().core = esse.shared_from_this();
    SyncService::Bind(esse);
}

void AreaConnect::Process(const Value& data)
{
    RequireOfArea(Status() == GameAreaStatus::In, "[ Area ] status need in, now:{0}");
    WorldArea().Request(AreaEvent::Process, {Packed::Write(data)});
}

void AreaConnect::Leave(std::function<void()> callback)
{
    AreaState& area = WorldArea();
    RequireOfArea(Status() == GameAreaStatus::In, "[ Area ] not in");
    // Changed at once, so a second Leave throws instead of sending another request.
    area.status = GameAreaStatus::Ready;
    if (area.updateLocation && !area.core)
        return ::Log::Error("[ Area ] need update location, but not bind esse");
    // Read before the object is released and the sync service left.
    const Vec3f position = area.updateLocation ? area.core->position : Vec3f();
    area.core.reset();
    SyncService::Leave(true);
    area.Call(AreaEvent::Leave, {PositionSerializeFormatter().Serialize(position)},
              [&area, visit = area.visit, callback = std::move(callback)](const Result<Value>&) {
                  // The first Connect makes the count 1 and Join makes it 2, which Leave
                  // remembers. If a new Connect has made it 3 before the answer comes, the new
                  // connection stays open. The result itself is ignored, so a failed request ends
                  // the visit too.
                  if (area.visit == visit)
                      area.Ns().Disconnect();
                  if (callback)
                      callback();
              });
}

}
