#pragma once

#include "game/objects/plugins/PagePlugin.h"
#include "game/session/executors/ProcessNotice.h"

namespace Qel {

// The services of a battle on the map server.
GamePlugin::ServiceList OnlineBattleServices();

// The account side of an online battle: waits for the player's account, lets the session show his own
// objects, and gives the scene his side. The battle opens on his keep; without one, on his first building or
// squad. Its space must be a CoreGameSpace with a page.
class AccountPlugin final : public PagePlugin, public MapData::Strategy::AccountNotice
{
public:
    enum class Status
    {
        Empty,
        WaitAccount,
        Render
    };

    void OnInit(BaseGameSpace& gameSpace) override;
    ServiceList GetRequireService() const override { return OnlineBattleServices(); }
    void OnUpdate() override;
    void OnAddBuild(const std::shared_ptr<MapData::Strategy::Build>&) override { LookAtOwn(); }
    void OnAddUnit(const std::shared_ptr<MapData::Strategy::Unit>&) override { LookAtOwn(); }

private:
    void RegisterAccount();
    void LookAtOwn();

    Status status = Status::Empty;
    bool hasLooked = false;
};

}
