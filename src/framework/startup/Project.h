#pragma once

#include "engine/base/calls/Payload.h"
#include "engine/run/Task.h"
#include "framework/core/messages/SystemValue.h"
#include "framework/shell/device/ChannelSettings.h"
#include "framework/startup/LocalSettings.h"

#include <optional>
#include <string>
#include <string_view>

namespace Qel {

class BasePage;

// The program as a whole: what it was started with, and the page that is on. Main thread.
namespace Project {

// What comes before the first page: the files beside the program, the root object, the distribution channel.
// Each scene awaits it; only the first call does anything.
Task<> Init();

// None when there is no such file.
const std::optional<EnvironmentSetting>& Environment();
const std::optional<UserSetting>& User();
const ChannelInfo& Channel();
// Of the game, without any server.
bool Single();
bool Debug();
void SetDebug(bool value);

// The page gets the program's messages from now on, and the managers learn of it.
void SetPage(BasePage& page);
// Makes the page's logic: the class "game.Page.MainPage" for the scene "Main", when there is one.
void CreatePage(BasePage& page, std::string_view project = "");
// Before the page goes.
void LeavePage(const BasePage& page);
BasePage* CurrentPage();
// At once; nothing without a page. What fails there is logged and does not stop the program's own steps.
void Tell(SystemValue message, const Payload& payload = {});

}

}
