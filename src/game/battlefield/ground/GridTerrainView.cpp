/*
 * Ties the camera's zoom to the streaming level of the base class and to the level that the server
 * is told. UpdateProcess steps the zoom level and ChangeLevel picks the view level for it. A new
 * one is noted in chosenLevel even while syncing is closed, so that the open calls can take it up.
 * While closeDataSync is set, ChangeLevel opens no server view; closeSync holds back the streaming
 * as well.
 */
#include "game/battlefield/ground/GridTerrain.h"

#include "framework/core/LogTools.h"
#include "framework/core/messages/SystemInput.h"
#include "game/mapdata/blocks/BlockManager.h"
#include "game/session/CenterManager.h"
#include "game/terrain/looks/HexShape.h"

#include <algorithm>
#include <cmath>

using Qel::MapData::Strategy::CenterManager;

namespace {

Vec3f CentreOfBlock(const Qel::Block& block)
{
    return {float(block.Center.x), float(block.Center.y), float(block.Center.z)};
}

}

void GridTerrain::AnnounceView(uint8_t viewLevel) const
{
    if (!local)
        CenterManager::single().PreCenterSize(CentreOfBlock(Qel::BlockTools::SyncManager().center),
                                              xg * viewLevel, zg * viewLevel, viewLevel);
}

void GridTerrain::SetServerLevel(uint8_t viewLevel) const
{
    if (!local)
        CenterManager::single().ChangeLevel(viewLevel);
}

void GridTerrain::OnUpdate()
{
    // One step a frame: the centre is set in the first, and the notice goes out in the next.
    if (status == TerrainStatus::Generate)
    {
        status = TerrainStatus::Finish;
        InitCenter(Qel::SystemInput::Get().center);
        AnnounceView(level);
    }
    else if (status == TerrainStatus::Finish)
    {
        status = TerrainStatus::Update;
        if (notice)
            notice->TerrainFinish();
    }
}

void GridTerrain::UpdateProcess(float zoom)
{
    // A zoom of 2.3 asks for level 3; from lastLevel 1 that takes two calls, first to 2 and then
    // to 3. The clamp keeps the value within a uint8_t.
    const int32_t wanted = std::clamp(TruncToInt32(std::ceil(zoom)), 1, 255);
    if (wanted != lastLevel)
        ChangeLevel(wanted > lastLevel ? ++lastLevel : --lastLevel);
}

void GridTerrain::ChangeLevel(uint8_t l)
{
    Qel::SystemInput::Get().level = l;
    // With levels 1, 3 and 6 a zoom level of 4 gives 3; one below the first still gets the first.
    uint8_t chosen = levels.empty() ? 1 : levels.front();
    for (size_t i = 1; i < levels.size() && l >= levels[i]; i++)
        chosen = levels[i];
    if (chosen == level)
        return;
    Qel::LogTools::Info("[ Render ] Switch level: {0}", int32_t(chosen));
    chosenLevel = chosen;
    if (closeSync)
        return;
    if (chosen >= closeLevel)
        SetServerLevel(0);
    else if (!closeDataSync)
    {
        AnnounceView(chosen);
        SetServerLevel(chosen);
    }
    TerrainBase::ChangeLevel(chosen);
}

void GridTerrain::CloseDataSync()
{
    SetServerLevel(0);
    closeDataSync = true;
}

void GridTerrain::OpenDataSync()
{
    AnnounceView(chosenLevel);
    SetServerLevel(chosenLevel);
    closeDataSync = false;
}

void GridTerrain::CloseSync()
{
    // The base's method, so that chosenLevel keeps its value for OpenSync.
    TerrainBase::ChangeLevel(0);
    SetServerLevel(0);
    closeSync = true;
}

void GridTerrain::OpenSync()
{
    closeSync = closeDataSync = false;
    // The flags must be down first, or ChangeLevel would only note the level. A view level passed
    // as a zoom level gives itself: with 1, 3 and 6, 3 stays 3.
    ChangeLevel(chosenLevel);
}

void GridTerrain::OnAddBlock(const Qel::Block& block)
{
    if (!local)
        CenterManager::single().OnAddBlock(block);
}

void GridTerrain::OnRemoveBlock(const Qel::Block& block)
{
    if (!local)
        CenterManager::single().OnRemoveBlock(block);
}

void GridTerrain::OnUpdateAfter(const Qel::Block& block)
{
    if (!local)
    {
        CenterManager& session = CenterManager::single();
        session.OnUpdateAfter(block);
        session.UpdateCenter(CentreOfBlock(block), xg * level, zg * level);
    }
    const Vec3f middle = HexShape::Centre({block.Center.x, block.Center.z});
    if (notice)
        notice->TerrainUpdate({middle.x, middle.z});
}
