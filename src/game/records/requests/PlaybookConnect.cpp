/*
 * Drives the script of a battle through one shared ConnectDefine. End and Exit use Call and always
 * report back to a callback if there is one, whereas the other requests are sent without waiting
 * for an answer. What the battle does then arrives through the pushes, each decoded by its schema
 * before the handler sees it.
 */
#include "game/records/requests/PlaybookConnect.h"

#include "game/records/maps/MapNotices.h"
#include "game/records/requests/Arguments.h"

namespace game::Corvane::PlaybookConnect {

using namespace project::core;
using namespace project::core::Corvane;

ConnectDefine& Instance()
{
    // Never destroyed, so it can still be reached while the program shuts down.
    static auto& instance = *new ConnectDefine;
    return instance;
}

void End(std::function<void(bool)> callback)
{
    // The callback is moved into the lambda, which keeps it alive until the answer comes.
    Instance().Call(PlaybookEvent::End, {}, [callback = std::move(callback)](const Result<Value>& answer) {
        // Stays false on an error, on an empty answer or when the conversion fails in the guard,
        // so the callback below gets a definite value in each case.
        bool hasEnded = false;
        if (answer && !ConnectDefine::IsEmpty(*answer))
            RunGuarded("the end of a battle", [&] { hasEnded = answer->At(0).ToBool(); });
        // An empty function is allowed; calling it unchecked would throw. The call stands outside
        // the guard, so it also happens after a failed conversion.
        if (callback)
            callback(hasEnded);
    });
}

void Exit(std::function<void()> callback)
{
    // The result is ignored, so the callback can't tell a failed exit from a successful one.
    Instance().Call(PlaybookEvent::Exit, {}, [callback = std::move(callback)](const Result<Value>&) {
        if (callback)
            callback();
    });
}

void RefreshGroup()
{
    Instance().Request(PlaybookEvent::RefreshGroup);
}

void Info()
{
    Instance().Request(PlaybookEvent::Info);
}

void Event(const std::string& key)
{
    Instance().Request(PlaybookEvent::Event, {key});
}

void Target(Vec2i position, int32_t t)
{
    // The position is packed into one value, which makes t the second.
    Instance().Request(PlaybookEvent::Target, {Arguments::Position(position), t});
}

void Ready()
{
    Instance().Request(PlaybookEvent::Ready);
}

void OnSelf(Push<Json> handler)
{
    Instance().OnObject(PlaybookEvent::OnSelf, MapSelfInfo::fields(), std::move(handler));
}

void OnText(Push<Json> handler)
{
    Instance().OnObject(PlaybookEvent::OnText, MapTextInfo::fields(), std::move(handler));
}

void OnProcess(Push<Json> handler)
{
    Instance().OnObject(PlaybookEvent::OnProcess, MapProcessInfo::fields(), std::move(handler));
}

void OnInfo(Push<Json> handler)
{
    Instance().OnObject(PlaybookEvent::OnInfo, MapCreateInfo::fields(), std::move(handler));
}

void OnEvent(Push<Json> handler)
{
    Instance().OnObject(PlaybookEvent::OnEvent, MapEventInfo::fields(), std::move(handler));
}

void OnTarget(Push<Json> handler)
{
    Instance().OnObject(PlaybookEvent::OnTarget, MapTargetInfo::fields(), std::move(handler));
}

void OnReady(Push<JsonArray> handler)
{
    // Delivers a list in one push, so it is registered with OnList and takes a JsonArray handler.
    Instance().OnList(PlaybookEvent::OnReady, MapReadyInfo::fields(), std::move(handler));
}

void OnEnd(const project::core::Schema& fields, Push<Json> handler)
{
    // The schema comes from the caller, so it must be chosen for the current map before
    // registering.
    Instance().OnObject(PlaybookEvent::OnEnd, fields, std::move(handler));
}

}
