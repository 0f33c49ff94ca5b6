#pragma once

#include <string>

// The connections to the game and the center server, which the page sees as one. Main thread.
namespace Qel::Project {

// Once, before the first connection.
void BindGameServerEvent();
// Servers are reached where the address service says; after one was given up, at another of its addresses.
void UseAddressService();

// The first connection, tried once; its result ends the connect step.
void AutoIp();
// After that one failed, or a lost one was given up. An attempt that is under way is left alone.
void ConnectAgain();
// Lost connections are tried again at once.
void Reconnect();
void SwitchServer();
// Language and time zone of the player, for the server.
void ChangeLocation();

}
