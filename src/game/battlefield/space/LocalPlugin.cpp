/*
 * Starts an offline game in steps, driven by a status that OnUpdate advances by at most one per
 * call. A successful join begins the space's init; once that has finished, the map "Base" is
 * requested, and when mapEnd is set, play starts and the controls are made. The status then
 * returns to None, so none of this repeats.
 */
#include "game/battlefield/space/LocalPlugin.h"

#include "engine/base/maths/Random.h"
#include "framework/client/logic/channels/RoomConnect.h"
#include "framework/client/logic/sync/SyncService.h"
#include "framework/core/messages/SystemMessage.h"
#include "framework/core/texts/DateTools.h"
#include "framework/startup/StartupFlow.h"
#include "framework/startup/scenes/BaseUISpace.h"
#include "framework/ui/BasePage.h"
#include "framework/ui/overlays/MiniMapService.h"
#include "game/objects/services/ControlService.h"
#include "game/objects/space/InfoKey.h"
#include "game/objects/space/StatusService.h"

namespace Qel {

void LocalPlugin::OnInit(BaseGameSpace& gameSpace)
{
    namespace Logic = Corvane::Logic;
    // Leaving before the base class runs keeps the status at None, which makes OnUpdate idle as
    // well.
    if (Logic::RoomConnect::inRoom())
        return;
    PagePlugin::OnInit(gameSpace);
    // Offline the answer comes at once.
    Logic::SyncService::Join(Logic::RoomConnect::factory(), false, [this](bool joined) {
        // After a failed join the status stays None and no map is opened.
        if (!joined)
            return;
        Logic::SyncService::StartInit(space.Get());
        status = LocalStatus::Init;
    });
}

GamePlugin::ServiceList LocalPlugin::GetRequireService() const
{
    return {MiniMapService::single()};
}

void LocalPlugin::OnUpdate()
{
    if (status == LocalStatus::Init && Project::FinishInit())
        status = LocalStatus::Wait;
    else if (status == LocalStatus::Wait)
    {
        // Advanced before the calls below, so the map is requested once even though mapEnd may
        // take many updates to arrive.
        status = LocalStatus::Start;
        Page().Send(SystemMessage::Ids().Init);
        space->OnProcessRoom(ValueArray(1, ProcessEntry(InfoKey::OpenMapKey, "Base")));
    }
    else if (status == LocalStatus::Start && StatusService::single()->mapEnd)
    {
        status = LocalStatus::None;
        Page().Send(SystemMessage::Ids().Start);
        space->UiSpace->StartPlay();
        Populate();
        Page().Send(SystemMessage::Ids().StartTime, DateTools::GetNowTime());
    }
}

void LocalPlugin::Populate()
{
    const auto controls = ControlService::single();
    for (int32_t animal = 0; animal < 10; animal++)
    {
        // Whole-number places around the origin at height 0. They are drawn independently, so two
        // animals can get the same one.
        const Vec3f place{float(Random::Range(-5, 5)), 0, float(Random::Range(-5, 5))};
        controls->MakeControl("Animal", ObjectControl::Ai, place, Quat());
    }
    controls->MakeControl("Player", ObjectControl::Player, Vec3f(), Quat());
}

}
