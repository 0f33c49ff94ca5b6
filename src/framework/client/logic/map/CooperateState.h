#pragma once

#include "engine/base/Lifetime.h"
#include "framework/client/logic/channels/Channel.h"
#include "framework/client/logic/map/CooperateConnect.h"
#include "framework/client/network/LumbrelProxy.h"

namespace Qel::Corvane::Logic {

// The events of the map server's namespace.
namespace CooperateEvent {

enum Code : uint8_t
{
    RegisterAccount,
    ApplyAccount,
    SwitchMap,
    OperateData,
    GetData,
    ListData,
    PartData,
    Register,
    UnRegister,
    AddSchedule,
    TaskDistttp,
    GetTasks,
    FinishTask,
    AddTask,
    PathFinding,
    DataPathFinding,
    QueryPathFinding,
    QueryMap,
    RefreshAuth,
    ApplyManager,
    OnReleaseManager,
    IdleManager,
    OnSwitchManager,
    OnAllocManager,
    OnNoticeNode = 120,
    OnAccount,
    OnAuth,
    OnNoticeCreate = 126,
    OnNoticeUpdate,
    OnNoticeDelete,
    OnManagerCreate,
    OnManagerUpdate,
    OnManagerDelete,
    OnTask = 140
};

}

// The channel behind CooperateConnect.
class CooperateState final : public Channel, public Network::ServicePlugin
{
public:
    // Never destroyed: the network thread may still hand over work.
    static CooperateState& Get();

    void Join();
    void Leave();
    std::optional<std::string> MapNoId() const;
    void SetMapNoId(std::optional<std::string> id);

    CooperateAccountListener* account = nullptr;
    CooperateRenderListener* render = nullptr;
    CooperateNoticeListener* notice = nullptr;
    CooperateManagerNoticeListener* manager = nullptr;
    CooperateTaskListener* tasks = nullptr;
    ChessDataListener* chess = nullptr;
    Vec2i block;
    bool reconnect = false; // the last switch named the same map as the one before

private:
    void OnPush(uint8_t event, const Value& parameters) override;
    void OnSessionEnd() override;
    void OnReconnect(bool success) override;
    void OnAuthRefresh(const std::string& reason) override;
    void OnAuthSuccess() override;
    void OnAuthWait() override { isAuth = false; }

    void OnAccount(const Value& record);
    void OnNotice(uint8_t event, const Value& parameters);
    void OnManagerNotice(uint8_t event, const Value& parameters);
    void OnTasks(const Value& list);
    void OnJoined(bool success);
    void Watch();
    // Once for each join, when the token is accepted too.
    void AnnounceReady(std::string_view reason);

    bool isAuth = false;
    bool waitReady = false;
    static constexpr int64_t firstPatience = 8000;
    int64_t patience = firstPatience; // milliseconds for which the server may owe its word
    Lifetime life;
    mutable std::mutex mutex; // guards mapNoId
    std::optional<std::string> mapNoId;
};

}
