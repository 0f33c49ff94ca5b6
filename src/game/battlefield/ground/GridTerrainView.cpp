#include "game/battlefield/ground/GridTerrain.h"

#include "framework/core/LogTools.h"
#include "framework/core/messages/SystemInput.h"
#include "game/mapdata/blocks/BlockManager.h"
#include "game/terrain/looks/HexShape.h"

#include <algorithm>
#include <cmath>

void GridTerrain::OnUpdate()
{
    if (status == TerrainStatus::Generate)
    {
        status = TerrainStatus::Finish;
        InitCenter(Qel::SystemInput::Get().center);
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
    const int32_t wanted = std::clamp(TruncToInt32(std::ceil(zoom)), 1, 255);
    if (wanted != lastLevel)
        ChangeLevel(wanted > lastLevel ? ++lastLevel : --lastLevel);
}

void GridTerrain::ChangeLevel(uint8_t l)
{
    Qel::SystemInput::Get().level = l;
    uint8_t chosen = levels.empty() ? 1 : levels.front();
    for (size_t i = 1; i < levels.size() && l >= levels[i]; i++)
        chosen = levels[i];
    if (chosen == level)
        return;
    Qel::LogTools::Info("[ Render ] Switch level: {0}", int32_t(chosen));
    chosenLevel = chosen;
    if (closeSync)
        return;
    TerrainBase::ChangeLevel(chosen);
}

void GridTerrain::CloseDataSync()
{
    closeDataSync = true;
}

void GridTerrain::OpenDataSync()
{
    closeDataSync = false;
}

void GridTerrain::CloseSync()
{
    TerrainBase::ChangeLevel(0);
    closeSync = true;
}

void GridTerrain::OpenSync()
{
    closeSync = closeDataSync = false;
    ChangeLevel(chosenLevel);
}

void GridTerrain::OnAddBlock(const Qel::Block&)
{
}

void GridTerrain::OnRemoveBlock(const Qel::Block&)
{
}

void GridTerrain::OnUpdateAfter(const Qel::Block& block)
{
    const Vec3f middle = HexShape::Centre({block.Center.x, block.Center.z});
    if (notice)
        notice->TerrainUpdate({middle.x, middle.z});
}
