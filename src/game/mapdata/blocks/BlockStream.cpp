/*
 * Works out which ground blocks enter and leave the area round a moving point, as events for a
 * manager to raise. TakePoint and TakeGaps store the input and name the job; a Pass runs Follow or
 * Resize to fill its events, and Next names the job after it. currentSet holds the positions of
 * the present blocks. waitUpdate is set while an update's events are being raised, so that input
 * from a handler is stored but starts no second update inside the first.
 */
#include "game/mapdata/blocks/BlockStream.h"

#include "engine/base/maths/Rounding.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace Qel {

void BlockStream::Init(int32_t xGap, int32_t zGap, int32_t xWrap, int32_t zWrap, BlockNotice* receiver)
{
    notice = receiver;
    SetGaps(xGap, zGap, xWrap, zWrap);
    Middle = At({});
    if (style == Style::Sync)
    {
        init = false;
        currentSet.clear();
    }
}

void BlockStream::SetGaps(int32_t xGap, int32_t zGap, int32_t xWrap, int32_t zWrap)
{
    Gap = {xGap, zGap};
    GapWrap = {xGap + xWrap, zGap + zWrap};
}

bool BlockStream::Contains(Vec3i point, int32_t number) const
{
    return center.Contain({static_cast<float>(point.x), 0, static_cast<float>(point.z)}, number);
}

Block BlockStream::At(Vec2i blockPosition) const
{
    Block block{{}, {}, Gap, GapWrap};
    block.UpdatePosition(blockPosition);
    return block;
}

Block BlockStream::Center(Vec3f location) const
{
    const auto even = [](float value, int32_t gap) {
        // The limit keeps the neighbours of a point that is far off, or no number, within the integers.
        const int32_t limit = INT32_MAX / 4 / std::abs(gap);
        const int32_t q = std::clamp(TruncToInt32(RoundEven(value / static_cast<float>(gap))), -limit, limit);
        // With gap 10, x = 14 gives 1.4, rounds to 1 and moves away from 0 to position 2, whose
        // centre is 20.
        return q % 2 == 0 ? q : q + (value >= 0 ? 1 : -1);
    };
    return Gap.x == 0 || Gap.y == 0 ? Block() : At({even(location.x, Gap.x), even(location.z, Gap.y)});
}

Block BlockStream::Center(Vec2i location) const
{
    const auto odd = [](int32_t value, int32_t gap) {
        const int32_t q = value / gap;
        // Integer division cuts towards 0: with gap 10, 25 gives 2 and then 3, and -5 gives 0 and
        // then -1.
        return q % 2 != 0 ? q : q + (value >= 0 ? 1 : -1);
    };
    return Gap.x == 0 || Gap.y == 0 ? Block() : At({odd(location.x, Gap.x), odd(location.y, Gap.y)});
}

Block BlockStream::Location(int32_t x, int32_t z) const
{
    return At({2 * x + (x >= 1 ? -1 : 1), 2 * z + (z >= 1 ? -1 : 1)});
}

BlockStream::Job BlockStream::TakePoint(Vec3f point, Job job)
{
    currentPosition = point;
    return init || HasGaps() ? job : Job::None;
}

BlockStream::Job BlockStream::TakeGaps(int32_t xGap, int32_t zGap, int32_t xWrap, int32_t zWrap)
{
    if (!init && style == Style::Stepped)
        return Job::None;
    SetGaps(xGap, zGap, xWrap, zWrap);
    // Before the first point there are no blocks, and Middle can take the new size at once. Later
    // it keeps the old size, which Resize needs for the blocks it removes.
    if (!init)
        Middle = At({});
    else if (waitUpdate)
        updateInit = true;
    return init && !waitUpdate ? Job::Resize : Job::None;
}

std::optional<Routine> BlockStream::Notify(const Event& event) const
{
    static constexpr std::array calls = {&BlockNotice::OnKeep, &BlockNotice::OnUpdateBefore,
                                         &BlockNotice::OnAddBlock, &BlockNotice::OnRemoveBlock,
                                         &BlockNotice::OnUpdateAfter};
    if (!notice)
        return std::nullopt;
    return (notice->*calls[static_cast<size_t>(event.kind)])(event.block);
}

BlockStream::Pass::Pass(BlockStream& stream, Job job) : stream(stream), job(job)
{
    if (job == Job::Resize)
        stream.Resize(events);
    updates = job == Job::Resize || stream.Follow(job, events);
    if (updates)
        stream.waitUpdate = true;
}

BlockStream::Pass::~Pass()
{
    // A pass begun by a handler inside an update has `updates` false and must leave the outer
    // pass's flag set.
    if (updates)
        stream.waitUpdate = false;
}

BlockStream::Job BlockStream::Pass::Next() const
{
    if (!updates)
        return Job::None;
    if (stream.updateInit)
        return Job::Resize;
    // Resize computes the centre from `position`, so a point job follows to take up
    // currentPosition.
    if (job == Job::Resize)
        return stream.updateCenter ? Job::Center : stream.updateSimple ? Job::Simple : Job::None;
    if (stream.style == Style::Sync)
        return Job::None;

    // The point may have moved meanwhile. One that lies outside its own centre block would repeat for ever.
    const Vec3f point = stream.currentPosition;
    // With gap 10 and wrap 1, x = 8 rounds to 1 and moves to position 2, whose block with its
    // margin spans 9 to 31. A further pass would find position 2 again, so the loop ends here.
    const bool repeats =
        !stream.center.Contain(point, true) && stream.Center(point).Position == stream.center.Position;
    return repeats ? Job::None : job;
}

bool BlockStream::Follow(Job job, std::vector<Event>& events)
{
    // The first point is never inside, as `center` has not been computed yet.
    const bool inside = std::exchange(init, true) && center.Contain(currentPosition, true);
    if (waitUpdate)
        return false;
    if (inside && (job == Job::Center || KeepsGroup()))
    {
        events.push_back({Kind::Keep, center});
        return false;
    }

    if (!inside)
    {
        position = currentPosition;
        center = Center(position);
    }
    (job == Job::Center ? updateCenter : updateSimple) = true;
    if (!CanReport())
        return true;

    if (job == Job::Simple)
        direction = center.Direction(currentPosition, 0, 0);
    events.push_back({Kind::UpdateBefore, center});
    Replace(job == Job::Simple ? BlockTools::BlockSimpleMap(direction) : BlockTools::BlockList, At({}),
            events);
    events.push_back({Kind::UpdateAfter, center});
    return true;
}

bool BlockStream::KeepsGroup() const
{
    const Vec2i margin = GapWrap - Gap;
    // The group changes only when the point is past the centre by the margin on both axes, towards
    // another corner. With centre 20 and wrap 2, x = 19 is on neither side and keeps the group,
    // while 18 counts as left.
    const BlockDirection side =
        center.Direction(currentPosition, std::max(margin.x, 0), std::max(margin.y, 0));
    return side == direction || BlockTools::BlockSimpleMap(side).empty();
}

void BlockStream::Resize(std::vector<Event>& events)
{
    const Block old = std::exchange(center, Center(position));
    updateInit = false;
    events.push_back({Kind::UpdateBefore, center});
    if (CanReport())
    {
        // Replace runs here only to renew currentSet. Its single blocks are dropped, because Diff
        // reports the change as strips between the two 3 x 3 areas.
        std::vector<Event> unreported;
        Replace(BlockTools::BlockList, Middle, unreported);
        Diff(old.ToRectInt(3), center.ToRectInt(3), events);
    }
    else
        Replace({}, Middle, events);
    Middle = At({});
    events.push_back({Kind::UpdateAfter, center});
}

// Makes the group round the centre the set. Blocks that leave it are reported with the gaps of `size`.
void BlockStream::Replace(std::span<const BlockDirection> group, Block size, std::vector<Event>& events)
{
    std::vector<Vec2i> next;
    for (const BlockDirection side : group)
    {
        const Block block = center.ToDirection(side);
        next.push_back(block.Position);
        // A block found in the old set is taken out without an event, so what remains for the loop
        // below has left the group. A 3 x 3 group that moves one block along x adds three, removes
        // three and says nothing of the other six.
        if (std::erase(currentSet, block.Position) == 0)
            events.push_back({Kind::Add, block});
    }
    for (const Vec2i dropped : std::exchange(currentSet, std::move(next)))
    {
        size.UpdatePosition(dropped);
        events.push_back({Kind::Remove, size});
    }
}

void BlockStream::Diff(RectI before, RectI after, std::vector<Event>& events)
{
    // `a` is the area that reaches further out on the side, and `corners` gives the strip as x, z to x, z.
    const auto side = [&](int32_t growth, auto corners) {
        if (growth == 0)
            return;
        const auto [from, to] = growth > 0 ? corners(after, before) : corners(before, after);
        Block strip;
        strip.FromRect({from.x, from.y, to.x - from.x, to.y - from.y});
        events.push_back({growth > 0 ? Kind::Add : Kind::Remove, strip});
    };
    using Corners = std::pair<Vec2i, Vec2i>;
    // If -30 to 30 grows to -60 to 60 on both axes, this strip is x -60 to -30 and z -60 to 30.
    // Each side takes one corner in this way, so the four strips fill the ring without
    // overlapping.
    side(before.MinX() - after.MinX(), [](RectI a, RectI b) {
        return Corners({a.MinX(), a.MinY()}, {b.MinX(), std::min(a.MaxY(), b.MaxY())});
    });
    side(after.MaxY() - before.MaxY(), [](RectI a, RectI b) {
        return Corners({a.MinX(), b.MaxY()}, {std::min(a.MaxX(), b.MaxX()), a.MaxY()});
    });
    side(after.MaxX() - before.MaxX(), [](RectI a, RectI b) {
        return Corners({b.MaxX(), std::max(a.MinY(), b.MinY())}, {a.MaxX(), a.MaxY()});
    });
    side(before.MinY() - after.MinY(), [](RectI a, RectI b) {
        return Corners({std::max(a.MinX(), b.MinX()), a.MinY()}, {a.MaxX(), b.MinY()});
    });
}

}
