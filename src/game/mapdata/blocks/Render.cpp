/*
 * Keeps the blocks under a moving view window registered. Window moves and the server's map and
 * level switches lead to WatchWindow, which works out the blocks from level, position and size,
 * registers them, then unregisters those left behind. currentCenter records what is watched;
 * emptying it marks the blocks as forgotten and unregisters nothing. WatchWindow does nothing
 * until the level is known, the size is set and an awaited level has arrived.
 */
#include "game/mapdata/blocks/Render.h"

#include "engine/base/Log.h"
#include "engine/base/maths/Rounding.h"
#include "framework/client/logic/map/ChessService.h"
#include "framework/core/LogTools.h"
#include "framework/core/geometry/EngineTools.h"

#include <algorithm>
#include <utility>

namespace Qel::MapData {

namespace ChessService = Corvane::Logic::ChessService;

// `outward` is the way in which a window's corner points on this axis, or 0.
static int32_t BlockCentreOnAxis(int64_t value, int64_t half, int32_t outward)
{
    // Without a block size or a level there is no grid, and the division below would fail.
    if (half == 0)
        return 0;
    // With half 10 the centres are 10, 30, 50 and so on. 13 gives q = 1, which is odd, so the
    // centre is 10; 25 gives q = 2, so the centre is the next odd multiple away from zero, 30.
    const int64_t q = value / half;
    if (q % 2 != 0)
        return WrapInt32(q * half);
    // An exact even multiple is a border. With half 10, value 20 and outward 1, the block nearer
    // zero is the inner one, so the centre is 10; outward -1 gives 30. Negative values mirror
    // this: -20 with outward -1 gives -10.
    const bool towardsZero = value % half == 0 && value * outward > 0;
    return WrapInt32((q + (towardsZero != (value < 0) ? -1 : 1)) * half);
}

void Render::Reload(int32_t gap, Ref<MapDataNotice> notice)
{
    CacheGap = gap;
    Notice = notice;
}

void Render::OnReady(bool)
{
    currentCenter.clear();
    level = 0;
    LogTools::Info("[ Render ] onReady:{0}", currentSize);
    if (Notice)
        Notice->OnReady();
}

void Render::OnSwitchMode(int32_t newMode)
{
    LogTools::Info("[ Render ] on change mode{0}:{1}", newMode, currentSize);
    mode = newMode;
}

void Render::SwitchLevel(uint8_t newLevel)
{
    if (newLevel == level)
    {
        if (Notice)
            Notice->OnSwitchLevel(newLevel);
        return;
    }
    // The hook runs while the level and the watched blocks are still the old ones.
    OnUpdateLevelBefore();
    level = newLevel;
    LogTools::Info("[ Render ] change level{0}:{1}{2}:{3}", level, LevelBlock(), currentPosition,
                   currentSize);
    // The service forgets its blocks by itself.
    currentCenter.clear();
}

void Render::OnSwitchMap(const std::string& mapNoId)
{
    LogTools::Info("[ Render ] on change map{0}:{1}", mapNoId, currentSize);
    Clear();
    WatchWindow();
    if (Notice)
        Notice->OnSwitchMap(mapNoId);
}

void Render::OnSwitchLevel(uint8_t newLevel)
{
    // The listed centres belong to the old level's grid, so WatchWindow must not compare them with
    // the new ones.
    if (std::exchange(level, newLevel) != newLevel)
        currentCenter.clear();
    LogTools::Info("[ Render ] on change level{0}:{1}{2}:{3}", level, LevelBlock(), currentPosition,
                   currentSize);
    // Ends the wait that PreCenterSize began. This must come before WatchWindow, which returns at
    // once while preLevel is set; another level leaves the wait in place.
    if (level == preLevel)
    {
        preLevel = 0;
        LogTools::Info("[ Render ] switch level::{0}:{1}{2}:{3}", level, LevelBlock(), currentPosition,
                       currentSize);
    }
    RunGuarded("view window", [this] { WatchWindow(); });
    if (Notice)
        Notice->OnSwitchLevel(newLevel);
    OnUpdateLevelAfter();
}

void Render::PreCenterSize(Vec2i position, int32_t width, int32_t height, int32_t comingLevel)
{
    // Without a switch under way, no confirmation will come for the level that is there.
    if (comingLevel >= 1 && (comingLevel != level || preLevel != 0))
        preLevel = comingLevel;
    ListenerNode(position, width, height);
}

void Render::ListenerNode(Vec2i position, int32_t width, int32_t height)
{
    const Vec2i size{width, height};
    // An unchanged window is skipped only while blocks are listed: once a switch has emptied the
    // list, the same call must try again.
    if (!currentCenter.empty() && position == currentPosition && size == currentSize)
        return;
    currentPosition = position;
    currentSize = size;
    WatchWindow();
}

void Render::WatchWindow()
{
    if (level == 0 || preLevel != 0 || currentSize == Vec2i())
        return;
    const std::vector<Vec2i> old = std::exchange(currentCenter, WindowBlocks());
    // The copy is needed because an override may move the window and replace currentCenter. The
    // removal below therefore checks the live list, which keeps blocks that such a move has just
    // taken.
    for (const Vec2i center : std::vector(currentCenter))
        ListenerNode(center, currentPosition);
    for (const Vec2i center : old)
        if (std::ranges::count(currentCenter, center) == 0)
            RemoveNode(center);
}

std::vector<Vec2i> Render::WindowBlocks() const
{
    using enum BlockDirection;
    const Vec2i reach{currentSize.x / 2, currentSize.y / 2}, step = LevelBlock() + LevelBlock();
    const Vec2i from = ComputeBlock(currentPosition - reach, LeftBottom),
                to = ComputeBlock(currentPosition + reach, RightTop);
    std::vector<Vec2i> blocks;
    // With b = 10, a window from x = 5 to 45 has its corners in blocks 10 and 50, which gives 10,
    // 30 and 50. The corners come out swapped if the window has no extent on an axis and lies on a
    // border such as 20, hence min and max. A step of at least 1 ends the loop when the block size
    // is 0.
    for (int64_t x = std::min(from.x, to.x); x <= std::max(from.x, to.x); x += std::max(step.x, 1))
        for (int64_t y = std::min(from.y, to.y); y <= std::max(from.y, to.y); y += std::max(step.y, 1))
            blocks.push_back({int32_t(x), int32_t(y)});
    return blocks;
}

void Render::OnChangeLocation()
{
    // A copy: the calls may move the window.
    for (const Vec2i center : std::vector(currentCenter))
    {
        const auto touches = [&](RectI rect) { return EngineTools::Overlaps(rect, CenterToRect(center)); };
        // Removal goes first, so a block touched by both kinds of area ends as added.
        if (std::ranges::any_of(removeLocation, touches))
            RemoveLocation(center);
        if (std::ranges::any_of(addLocation, touches))
            AddLocation(center);
    }
    removeLocation.clear();
    addLocation.clear();
}

bool Render::ContainLevel(uint16_t range) const
{
    if (level == 0)
        return false;
    // Range 5 is binary 101 and means levels 1 and 3. The remainder keeps the shift below 32, as a
    // larger one is undefined.
    return range == 0 ? level == 1 : (uint32_t{range} >> (level - 1) % 32 & 1) != 0;
}

Vec2i Render::LevelBlock() const
{
    return {WrapInt32(int64_t{block.x} * level), WrapInt32(int64_t{block.y} * level)};
}

Vec2i Render::ComputeBlock(Vec2i position, CenterDirection direction) const
{
    const Vec2i half = LevelBlock();
    const Vec2i outward = BlockTools::StepOf(direction);
    return {BlockCentreOnAxis(position.x, half.x, outward.x),
            BlockCentreOnAxis(position.y, half.y, outward.y)};
}

void Render::ListenerNode(Vec2i center, Vec2i)
{
    ChessService::Register(center);
}

void Render::RemoveNode(Vec2i center)
{
    ChessService::UnRegister(center);
}

RectI Render::CenterToRect(Vec2i center) const
{
    const Vec2i half = LevelBlock();
    return {center.x - half.x, center.y - half.y, 2 * half.x, 2 * half.y};
}

BlockDirection Render::Direction(Vec2i center, Vec2i position, int32_t size) const
{
    const auto side = [reach = size - CacheGap](int32_t away) {
        return away <= -reach ? -1 : away >= reach ? 1 : 0;
    };
    return BlockTools::DirectionOf({side(position.x - center.x), side(position.y - center.y)});
}

Vec2i Render::ToDirection(Vec2i center, BlockDirection direction) const
{
    const Vec2i step = BlockTools::StepOf(direction);
    return Offset(center, step.x, step.y);
}

Vec2i Render::Offset(Vec2i center, int32_t x, int32_t y) const
{
    return center + Vec2i{2 * x * block.x, 2 * y * block.y};
}

void Render::PreLoadData(Vec2i center, Vec2i position)
{
    // Passing CacheGap as the size makes the reach 0, so each axis yields -1 or 1, and a position
    // exactly on the centre counts as -1. The blocks do not enter currentCenter, so WatchWindow
    // unregisters them only after the window has covered and left them.
    for (const BlockDirection side : BlockTools::BlockSimpleMap(Direction(center, position, CacheGap)))
        ChessService::Register(ToDirection(center, side));
}

}
