/*
 * Registers handlers for events that arrive without a request. Each function ties an event to the
 * form of its payload: a list or object with its fields, an integer, a text, or a bare signal.
 * Handlers are taken by value and moved on to the shared Instance(). OnUserChange alone has a
 * second source, the local service used when the project runs in single mode.
 */
#include "game/records/requests/InfoConnect.h"

#include "framework/startup/Project.h"
#include "game/records/SingleService.h"
#include "game/records/common/ShowDataInfo.h"
#include "game/records/common/ShowTexts.h"
#include "game/records/legions/LegionBattles.h"
#include "game/records/players/OwnedUnits.h"
#include "game/records/players/Tasks.h"
#include "game/records/players/Users.h"
#include "game/records/schema/Define.h"

namespace game::Corvane::InfoConnect {

using namespace project::core;
using namespace project::core::Corvane;

void OnQueueNotice(Push<JsonArray> handler)
{
    Instance().OnList(InfoEvent::OnQueueNotice, ShowTextListInfo::fields(), std::move(handler));
}

void OnUserBase(Push<int32_t> handler)
{
    Instance().OnInt(InfoEvent::OnUserBase, std::move(handler));
}

void OnReceive(Push<JsonArray> handler)
{
    Instance().OnList(InfoEvent::OnReceive, ShowDataInfo::fields(), std::move(handler));
}

void OnUnitChange(Push<Json> handler)
{
    // Delivers one unit, whereas OnUnitsChange delivers a list; both use the same fields, so one
    // update routine can serve the two.
    Instance().OnObject(InfoEvent::OnUnitChange, UserUnitInfo::fields(), std::move(handler));
}

void OnUnitsChange(Push<JsonArray> handler)
{
    Instance().OnList(InfoEvent::OnUnitsChange, UserUnitInfo::fields(), std::move(handler));
}

void OnError(Push<std::string> handler)
{
    Instance().OnText(InfoEvent::OnError, std::move(handler));
}

void OnJoinLegion(Push<int32_t> handler)
{
    Instance().OnInt(InfoEvent::OnJoinLegion, std::move(handler));
}

void OnLeaveLegion(std::function<void()> handler)
{
    // A signal has no payload, which is why the handler takes no argument.
    Instance().OnSignal(InfoEvent::OnLeaveLegion, std::move(handler));
}

void OnInviteLegion(Push<int32_t> handler)
{
    Instance().OnInt(InfoEvent::OnInviteLegion, std::move(handler));
}

void OnTaskChange(Push<Json> handler)
{
    Instance().OnObject(InfoEvent::OnTaskChange, TaskProcessInfo::fields(), std::move(handler));
}

void OnUserChange(Push<Json> handler)
{
    // Returning here matters: the handler has been moved away and must not be used again below.
    if (!Qel::Project::Single())
        return Instance().OnObject(InfoEvent::OnUserChange, UserExtend::fields(), std::move(handler));
    // The handler now belongs to the registered callback, so whatever it captures must live as
    // long as that registration, or be guarded. It is called unchecked and so must not be empty.
    Qel::SingleService::single()->RegisterUserChange([handler = std::move(handler)](const Value& self) {
        // The service hands over the whole user record, so only its "extend" part is passed on, to
        // match what the server event delivers.
        handler(Define::Parse(UserInfo::fields(), self)["extend"]);
    });
}

void OnLegionMessage(Push<Json> handler)
{
    Instance().OnObject(InfoEvent::OnLegionMessage, UserExtend::fields(), std::move(handler));
}

void OnLegionCommand(Push<Json> handler)
{
    Instance().OnObject(InfoEvent::OnLegionCommand, LegionCommandNotice::fields(), std::move(handler));
}

}
