#pragma once

#include "engine/tree/Component.h"
#include "game/objects/space/PluginHost.h"

class FieldTable;

namespace Qel {

class BaseUISpace;

// The start of a component and the start of a game share the name OnStart, and one override would catch both.
// A space therefore gets the former as OnFirstFrame.
class SpaceComponent : public Component
{
public:
    void OnStart() final { OnFirstFrame(); }

protected:
    virtual void OnFirstFrame() {}
};

// Hosts the game logic of a scene: its plugins and the services that they require. It hands each plugin every
// room event, and ticks them late in each frame.
//
// What the services make keeps its place in an entity. Its parts write records on that entity, MoveSystem
// applies them, and the owner calls the part's Step() to notice what came of it.
class BaseGameSpace : public SpaceComponent, public PluginHost
{
public:
    static const FieldTable& Fields();

    Ref<BaseUISpace> UiSpace;

    // Call it once, after the UI space is ready.
    void Init() { OnInit(); }
    // Ignores one that is registered already.
    void RegisterPlugin(std::shared_ptr<GamePlugin> plugin);

    // Ticks the plugins, then the services. An override calls this first.
    void OnLateUpdate() override;
    // Ends the plugins, then the services. An override calls this too.
    void OnDestroy() override;
    using PluginHost::OnDestroy;

protected:
    // Where a derived space registers its plugins.
    virtual void OnInit() {}

    // Ignores one that is registered already.
    void RegisterService(std::shared_ptr<GameService> service);

private:
    GamePlugin::ServiceList gameServices;
};

}
