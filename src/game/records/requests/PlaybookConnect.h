#pragma once

#include "game/records/requests/ConnectDefine.h"

namespace game::Corvane {

namespace PlaybookEvent {

enum : uint8_t
{
    End = 10,
    Exit = 11,
    RefreshGroup = 12,
    Info = 13,
    Event = 14,
    Target = 15,
    Ready = 16,
    OnSelf = 153,
    OnText = 154,
    OnProcess = 155,
    OnEnd = 156,
    OnInfo = 157,
    OnEvent = 158,
    OnTarget = 159,
    OnReady = 160,
};

}

// The script of a running battle, namespace 50. Its page connects it with the query "map=" and the map's id.
// The requests log nothing and raise no error event.
namespace PlaybookConnect {

using project::core::Push;

project::core::ConnectDefine& Instance();

// Both call back whatever happens, at once while the namespace is not connected. End answers false on any
// failure.
void End(std::function<void(bool)> callback);
void Exit(std::function<void()> callback);

void RefreshGroup();
void Info();
void Event(const std::string& key);
void Target(Vec2i position, int32_t t);
void Ready();

// Pushed events. Their handlers last until the scene changes.
void OnSelf(Push<Json> handler);
void OnText(Push<Json> handler);
void OnProcess(Push<Json> handler);
void OnInfo(Push<Json> handler);
void OnEvent(Push<Json> handler);
void OnTarget(Push<Json> handler);
void OnReady(Push<JsonArray> handler);
// The form of the result depends on the mode of the map.
void OnEnd(const project::core::Schema& fields, Push<Json> handler);

}

}
