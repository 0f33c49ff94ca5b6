#pragma once

#include "engine/run/Task.h"
#include "framework/startup/StartupFlow.h"

#include <string_view>

// The four steps of the flow, each begun once by it.
namespace Qel::Project {

struct StartupSteps
{
    LoadProcess app = LoadProcess::None;
    LoadProcess project = LoadProcess::None;
    LoadProcess social = LoadProcess::None;
    LoadProcess connect = LoadProcess::None;
    int32_t count = 0; // of what is over; the content counts twice
    bool hasScripts = false;

    static StartupSteps& Get();
};

Task<> InitApp();
Task<> InitProject();
Task<> InitSocial();
void InitConnect();

void TellKey(std::string_view key);
void TellCount();

// For the steps: one is over.
void Continue();
// Looks at the network now and then, until a connection is good.
void StartNetworkLoop();

}
