#pragma once

#include "engine/base/Ref.h"
#include "framework/client/logic/map/CooperateListeners.h"
#include "framework/core/interfaces/GameServices.h"
#include "game/mapdata/blocks/Block.h"
#include "game/mapdata/blocks/MapDataNotice.h"
#include "game/session/CenterSystemMessage.h"
#include "game/session/executors/ProcessNotice.h"

namespace Global {

// Registers the map session with the root object; later calls do nothing.
void Init();

}

namespace Qel::MapData::Strategy {

class Executor;
class MapDataOutput;
class StrategyRender;

// Drives the session with the map server, one step a frame: loads the design tables, waits for the player's
// account, joins the map and keeps the view level. It also passes the scene's view on to the feed. Main
// thread. What a scene binds here must be Referable, and counts as not bound once it is gone.
class CenterManager final : public GameManager, public MapDataLocation, public RegisterNodeNotice
{
public:
    enum class Status
    {
        Empty,
        LoadResource,
        Connect,
        WaitAccount,
        Account,
        Join,
        Finish
    };

    // Lives for the process.
    static CenterManager& single();

    void OnInit() override {}
    Task<void> OnUpdate() override;
    // Stops the task worker and waits for its running tasks.
    void OnDestroy() override;
    void OnPage(BasePage* current) override;

    bool Contains(Vec2i position) override;
    void OnRegisterNode(const std::shared_ptr<Node>&) override {}

    // Runs by itself once the namespaces "info" and "map" are up.
    void Connect();
    // Makes the account of a new player, on side 1, 2 or 3.
    void Register(int32_t identity);
    void Logout();

    // Switches to the map of the player's account. MapStatus gets the answer.
    void SwitchMap();
    // The same for the map that WaitMap has remembered; does nothing without one.
    void JoinMap();
    // Leave the map, and remember or forget the one to join.
    void WaitMap(std::string mapNoId);
    void Return();
    void Leave();
    // The scene has built the map, so its objects may come.
    void Ready() { MapReady = true; }
    // Joins the map-block service; false when the player is in no map.
    bool Join();

    // Level 0 stops the map data. While a change is unconfirmed, the next one waits.
    void ChangeLevel(uint8_t l);
    void InitLevel(uint8_t l) { ChangeLevel(l); }
    void OnSwitchLevel(uint8_t l) { level = l; }
    void OnSwitchMap(const std::string& /*mapNoId*/) {}

    void SetRender(StrategyRender* r);
    void SetExecutor(Executor* e);
    void BindAccountNotice(Ref<AccountNotice> notice, bool needRender);
    void BindMapDataNotice(Ref<MapDataOutput> output, Ref<MapDataNotice> notice);

    // The view: its centre in the world, and a sixth of its size. These do nothing without a feed.
    void PreCenterSize(Vec3f position, int32_t x, int32_t y, int32_t comingLevel);
    void UpdateCenter(Vec3f position, int32_t x, int32_t y);
    void OnAddBlock(const Block& block);
    void OnRemoveBlock(const Block& block);
    void OnUpdateAfter(const Block& block);

    Status GetStatus() const { return status; }

    // Null until the session connects or a scene binds its output.
    StrategyRender* Render = nullptr;
    // Null until the server has said whether the player has an account, and after a logout or a lost line.
    Executor* AccountExecutor = nullptr;
    std::shared_ptr<Strategy::Account> Account;

    // The view level that the scene last asked for, that the server confirmed, and that was last sent.
    uint8_t lastLevel = 0;
    uint8_t level = 0;
    uint8_t currentLevel = 0;

    // The result of the last switch.
    Corvane::Logic::MapStatus MapStatus = Corvane::Logic::MapStatus::Empty;
    std::string MapId;
    int32_t RealId = 0;
    bool InMap = false;
    bool MapReady = false;
    std::optional<std::string> tmpMapNoId;

    bool InManager = false; // the namespace "manager" has connected
    bool IsManager = false; // Connect offers this client as a map manager

private:
    CenterManager() = default;

    void Step();
    void TakeAccount();
    void StepJoin();
    void SendLevel();
    void Send(SystemValue message);
    void OnNamespace(const std::string& name);
    void OnExecutorReady(Executor& executor);
    void OnConnected(bool success, bool needTask);
    void Switch(const std::string& mapNoId, bool tmp);
    void DropAccount();

    Status status = Status::Empty;
    BasePage* page = nullptr;
    Handle pageHandle;
    bool hasInfo = false; // the namespaces that have connected
    bool hasMap = false;
    bool isInited = false;
    // Counts switches and leaves, so that a late answer to an earlier switch is dropped.
    uint32_t switchNumber = 0;
};

}
