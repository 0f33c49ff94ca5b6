/*
 * Moves the player between maps and forwards the scene's view to the feed. A switch resets the map
 * state and sends a request, whose answer then fills in the status, the ids and InMap. Leaving
 * resets the state again and clears the account executor's objects. Both advance switchNumber,
 * which ties an answer to its request. A new view level is sent only when the last one sent has
 * been confirmed.
 */
#include "engine/base/Log.h"
#include "engine/base/maths/Rounding.h"
#include "framework/client/logic/map/CooperateConnect.h"
#include "framework/core/LogTools.h"
#include "game/mapdata/blocks/BlockManager.h"
#include "game/session/CenterManager.h"
#include "game/session/executors/Executor.h"
#include "game/session/feed/StrategyRender.h"

// Joining and leaving maps, and the view of the joined one.
namespace Qel::MapData::Strategy {

namespace CooperateConnect = Corvane::Logic::CooperateConnect;

namespace {

// A caller that passes 10 by 5 makes the feed work with a view of 60 by 30.
constexpr int32_t viewSizeFactor = 6;

Vec2i ViewCentreOf(Vec3f position)
{
    // The map lies in the world's x and z, so z becomes the second coordinate and the height is
    // dropped.
    return {TruncToInt32(position.x), TruncToInt32(position.z)};
}

}

void CenterManager::SwitchMap()
{
    const std::string mapNoId = Executor::Instance().CurrentMapNoId();
    LogTools::Process("[ CenterManager ] SwitchMap: {0}", mapNoId);
    Switch(mapNoId, false);
}

void CenterManager::JoinMap()
{
    if (tmpMapNoId)
        Switch(*tmpMapNoId, true);
}

void CenterManager::Switch(const std::string& mapNoId, bool tmp)
{
    MapStatus = Corvane::Logic::MapStatus::Empty;
    MapReady = false;
    status = Status::Join;
    // The number is raised before the request goes out, so even an immediate answer matches. The
    // map number is captured as a copy, because JoinMap passes a reference to tmpMapNoId, which
    // may change before the answer.
    const auto answered = [=, this, asked = ++switchNumber](Corvane::Logic::MapStatus result, int32_t mapId,
                                                            int32_t realId) {
        // With switches 1 and 2 under way, the answer to 1 finds switchNumber at 2 and changes
        // nothing.
        if (asked != switchNumber)
            return;
        if (!tmp)
            LogTools::Process("[ CenterManager ] SwitchMap: {0}=>{1}", mapNoId, result);
        // An error reply has no status, and the scene must not wait for one.
        MapStatus = result == Corvane::Logic::MapStatus::Empty ? Corvane::Logic::MapStatus::Fail : result;
        MapId = std::to_string(mapId);
        RealId = realId;
        InMap = result == Corvane::Logic::MapStatus::Success;
    };
    CooperateConnect::SwitchMap(mapNoId, tmp, answered);
}

void CenterManager::WaitMap(std::string mapNoId)
{
    // Leave does not touch the remembered map, so JoinMap can still use it afterwards.
    tmpMapNoId = std::move(mapNoId);
    Leave();
}

void CenterManager::Return()
{
    tmpMapNoId.reset();
    Leave();
}

void CenterManager::Leave()
{
    Log::NotAnError("[ CenterManager ] Leave");
    if (InMap)
        CooperateConnect::Leave();
    if (AccountExecutor)
        AccountExecutor->OnClear();
    InMap = MapReady = false;
    MapStatus = Corvane::Logic::MapStatus::Empty;
    // A switch that is still unanswered must not set InMap again after the player has left.
    switchNumber++;
}

bool CenterManager::Join()
{
    if (InMap)
        CooperateConnect::Join();
    return InMap;
}

void CenterManager::ChangeLevel(uint8_t l)
{
    if (std::exchange(lastLevel, l) == l)
        return;
    LogTools::Info("[ CenterManager ] change level{0}:{1}={2}", l, level, currentLevel);
    // Suppose level and currentLevel are 1. Asking for 2 sends it and makes currentLevel 2; asking
    // for 3 before the confirmation finds 1 against 2, so 3 is only kept in lastLevel.
    if (level == currentLevel)
        SendLevel();
}

void CenterManager::SendLevel()
{
    currentLevel = lastLevel;
    CooperateConnect::ChangeLevel(lastLevel);
}

void CenterManager::SetRender(StrategyRender* r)
{
    Render = r;
    if (r)
        r->BindLocation(this);
}

void CenterManager::BindMapDataNotice(Ref<MapDataOutput> output, Ref<MapDataNotice> notice)
{
    Render = &StrategyRender::Instance(output, StrategyRender::defaultGap, notice);
}

bool CenterManager::Contains(Vec2i position)
{
    constexpr int32_t blocksInView = 3;
    // This reverses ViewCentreOf: the second coordinate is the world's z, and the height is 0.
    return BlockTools::SyncManager().Contains({position.x, 0, position.y}, blocksInView);
}

void CenterManager::PreCenterSize(Vec3f position, int32_t x, int32_t y, int32_t comingLevel)
{
    if (Render)
        Render->PreCenterSize(ViewCentreOf(position), viewSizeFactor * x, viewSizeFactor * y, comingLevel);
}

void CenterManager::UpdateCenter(Vec3f position, int32_t x, int32_t y)
{
    if (Render)
        Render->ListenerNode(ViewCentreOf(position), viewSizeFactor * x, viewSizeFactor * y);
}

void CenterManager::OnAddBlock(const Block& block)
{
    if (Render)
        Render->OnAddLocation(block.ToRectInt());
}

void CenterManager::OnRemoveBlock(const Block& block)
{
    if (Render)
        Render->OnRemoveLocation(block.ToRectInt());
}

void CenterManager::OnUpdateAfter(const Block&)
{
    if (Render)
        Render->OnChangeLocation();
}

}
