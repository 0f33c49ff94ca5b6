#pragma once

#include <array>
#include <cstdint>

// What the game does at the steps of the program's start, and at each change of scene.
namespace game::Global {

inline constexpr std::array<int32_t, 3> unitTargetList = {0, 1, 2};

// Makes it known as "game.Global", and the manager's hook as "manager.Global".
void Register();

// Binds the request wrappers, answers the client's hooks for players, teams and errors, and calls DataLoad.
void OnInit();
// Loads the static tables that records and pages look rows up in.
void DataLoad();
// Connects the namespaces "info", "map" and "rank". The page hears of each as NamespaceConnectSuccess, also
// after a reconnection.
void OnLoginSuccess();

}

namespace manager::Global {

// Binds ManagerConnect.
void OnInit();

}
