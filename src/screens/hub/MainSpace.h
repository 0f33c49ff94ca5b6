#pragma once

#include "framework/core/messages/SystemValue.h"
#include "framework/startup/scenes/BaseUISpace.h"
#include "game/objects/space/BaseGameSpace.h"

class Banner;
class Raffle;
class ShowCharacter;
class ShowUnit;

// What the hub's page asks of its stage. Behind each id stands what it carries.
struct MainSpaceEvent
{
    static const MainSpaceEvent& Ids();

    Qel::NewId ShowCharacter; // string: key of the character's unit
    Qel::NewId ShowUnit;      // string: name of a model, "spear-small"
    Qel::NewId HideUnit;      // none
};

// The hub's game space. It holds the offline profile, and stays idle online.
class CenterGameSpace final : public Qel::BaseGameSpace
{
public:
    static const FieldTable& Fields();

protected:
    void OnInit() override;
};

// The UI space of the hub. It ties the page to the stage, and notifies it when the servers are back.
class MainSpace final : public Qel::BaseUISpace
{
public:
    static const FieldTable& Fields();

    void OnUpdate() override;
    void OnConnect() override;
    void OnReconnect() override;

protected:
    void InitBefore() override;
    void InitAfter() override;

private:
    void BindStage();
    void WatchServers();

    Ref<CenterGameSpace> centerGameSpace;
    Ref<::ShowCharacter> ShowCharacter;
    Ref<::ShowUnit> ShowUnit;
    std::string onlineSquad;
    Ref<Raffle> raffle;
    Ref<Banner> banner;

    bool isWatchingServers = false;
    bool wereServersReady = false;
    double nextNotice = 0; // when the page is told that it has to wait
};
