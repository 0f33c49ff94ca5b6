/*
 * Declares the event numbers spoken with the map server and the single object that keeps the state
 * of the cooperation channel. Its public fields are filled in before Join; pushes and session
 * changes then enter through the private overrides and leave through the listener pointers.
 */
#pragma once

#include "framework/client/logic/channels/Channel.h"
#include "framework/client/logic/map/CooperateConnect.h"
#include "framework/client/network/LumbrelProxy.h"

namespace Qel::Corvane::Logic {

// The events of the map server's namespace.
namespace CooperateEvent {

// These are the numbers on the wire. A name without a value counts on from the one before, so a
// new one in the middle would shift those after it: OnReleaseManager is 20 and IdleManager 21.
// Create, update and delete must stay consecutive, because their handlers are found by
// subtraction.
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
    std::optional<std::string> MapNoId() const;
    void SetMapNoId(std::optional<std::string> id);

    // Plain pointers, null while nobody listens. A listener must be unset here before it is
    // destroyed.
    CooperateAccountListener* account = nullptr;
    CooperateRenderListener* render = nullptr;
    CooperateNoticeListener* notice = nullptr;
    CooperateManagerNoticeListener* manager = nullptr;
    CooperateTaskListener* tasks = nullptr;
    ChessDataListener* chess = nullptr;
    Vec2i block;
    bool reconnect = false; // the last switch named the same map as the one before
    bool hasLeft = false;   // that map

private:
    void OnPush(uint8_t event, const Value& parameters) override;
    void OnSessionBegin() override { hasSession = true; }
    void OnSessionEnd() override;
    void OnReconnect(bool success) override;
    void OnAuthRefresh(const std::string& reason) override;
    void OnAuthSuccess() override;

    void OnAccount(const Value& record);
    void OnNotice(uint8_t event, const Value& parameters);
    void OnManagerNotice(uint8_t event, const Value& parameters);
    void OnTasks(const Value& list);

    // True from OnSessionBegin until OnSessionEnd, which uses it to decide whether the end is
    // reported.
    bool hasSession = false;
    Network::Patience patience; // with refused tokens
    mutable std::mutex mutex;   // guards mapNoId
    std::optional<std::string> mapNoId;
};

}
