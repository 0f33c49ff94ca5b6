#pragma once

#include "framework/client/logic/map/CooperateListeners.h"
#include "game/session/executors/StrategyExecutor.h"

namespace Qel::MapData::Strategy {

class ManagerExecutor;

// A notice about an object of a managed map. Manager is the object that manages it.
template <class Content>
struct ManagerRecord
{
    BaseData Manager;
    MapData::DataType DataType;
    Value Id;
    Content Data;
};
using ManagerCreate = ManagerRecord<Value>;
struct ManagerUpdate : ManagerRecord<Corvane::Logic::UpdatePublicData>
{
};
struct ManagerDelete : ManagerRecord<Corvane::Logic::UpdatePublicData>
{
};

// Takes the notices of one managed map. It must be Referable.
class ManagerProcess
{
public:
    virtual ~ManagerProcess() = default;

    virtual void OnCreateData(const ManagerCreate& data) = 0;
    virtual void OnUpdateData(const ManagerUpdate& data) = 0;
    virtual void OnDeleteData(const ManagerDelete& data) = 0;
};

// Hears which maps the server gives this client to manage. It must be Referable.
class OnManagerNotice
{
public:
    virtual ~OnManagerNotice() = default;

    virtual void OnReleaseManager(const std::string& mapNoId) = 0;
    virtual void OnSwitchManager(const std::string& node) = 0;
    virtual void OnAllocManager(const std::shared_ptr<ManagerExecutor>& me) = 0;
};

// The executor of a map whose computer side this client runs. One shared instance listens on the channel, and
// passes each notice to the executor of its map.
class ManagerExecutor final : public StrategyExecutor,
                              public Corvane::Logic::CooperateManagerNoticeListener,
                              public Corvane::Logic::CooperateManagerListener
{
public:
    static ManagerExecutor& Instance();
    static void BindOnNotice(Ref<Strategy::OnManagerNotice> onNotice);
    // The executors of the allocated maps.
    static std::shared_ptr<ManagerExecutor> FindExecutor(const std::string& mapNoId);
    static void Clear();

    void BindManagerProcess(Ref<ManagerProcess> consumer);

    // Asks to become a manager. A refusal is logged, and the callback does not run.
    void ApplyManager(int32_t second, std::function<void(bool)> callback);
    // The callback gets the node that the server names, or none after a time-out. Other failures are logged.
    void IdleManager(std::function<void(const std::optional<std::string>& node)> callback);

    void OnManagerCreate(const std::string& mapNoId, uint8_t managerType, const Value& managerId,
                         uint8_t type, const Value& id, const Value& obj) override;
    void OnManagerUpdate(const std::string& mapNoId, uint8_t managerType, const Value& managerId,
                         uint8_t type, const Value& id, const Value& obj) override;
    void OnManagerDelete(const std::string& mapNoId, uint8_t managerType, const Value& managerId,
                         uint8_t type, const Value& id, const Value& obj) override;
    void OnManagerRelease(const std::string& mapNoId) override;
    void OnSwitchManager(const std::string& node) override;
    // The id is bare, or "id/mode/map/number/content". Any other is logged and ignored.
    void OnAllocManager(const std::string& mapNoId) override;

    int32_t Mode = 0;
    int32_t MapId = 0;
    int32_t No = 0;
    std::string Content;

private:
    static Ref<ManagerProcess> ProcessOf(const std::string& mapNoId);

    Ref<ManagerProcess> process;
};

}
