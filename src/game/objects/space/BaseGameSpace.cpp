/*
 * Runs the plugins and services of a scene through one life cycle. A plugin is initialised first,
 * then the services it requires, and only then does it join the list that is ticked. Late updates
 * tick plugins before services, and the end of the space reaches them in the same order.
 */
#include "game/objects/space/BaseGameSpace.h"

#include "framework/startup/scenes/BaseUISpace.h"

#include <algorithm>

namespace Qel {

const FieldTable& BaseGameSpace::Fields()
{
    static const FieldTable table =
        FieldTable::Of<BaseGameSpace>("BaseGameSpace")
            .Add("UiSpace", &BaseGameSpace::UiSpace, "The scene's UI space, whose page the plugins talk to");
    return table;
}

void BaseGameSpace::RegisterPlugin(std::shared_ptr<GamePlugin> plugin)
{
    // Compares pointers, so a second instance of the same plugin class is accepted.
    if (std::ranges::count(gamePlugins, plugin) > 0)
        return;
    plugin->OnInit(*this);
    for (auto& service : plugin->GetRequireService())
        RegisterService(std::move(service));
    gamePlugins.push_back(std::move(plugin));
}

void BaseGameSpace::RegisterService(std::shared_ptr<GameService> service)
{
    if (std::ranges::count(gameServices, service) > 0)
        return;
    service->OnInit();
    gameServices.push_back(std::move(service));
}

void BaseGameSpace::OnLateUpdate()
{
    // By index: a plugin may start the space, which registers more.
    for (size_t i = 0; i < gamePlugins.size() && !hasEnded; i++)
        gamePlugins[i]->OnUpdate();
    for (size_t i = 0; i < gameServices.size() && !hasEnded; i++)
        gameServices[i]->OnUpdate();
}

void BaseGameSpace::OnDestroy()
{
    // Set before the callbacks, so that if an update destroys the space, both loops in
    // OnLateUpdate stop after that call.
    hasEnded = true;
    // One that fails must not keep the others from cleaning up.
    for (const auto& plugin : gamePlugins)
        RunGuarded("OnDestroy", [&] { plugin->OnDestroy(); });
    for (const auto& service : gameServices)
        RunGuarded("OnDestroy", [&] { service->OnDestroy(); });
}

}
