/*
 * Fits the server's path and stop messages to a walk that may already be under way.
 * MoveHexPosition chooses by status, move type and plan number whether to start, adopt, restart,
 * splice or just correct the speed, and StopHexPosition replaces the walk with a path of one cell.
 * Both rely on Adopt, which swaps in a whole new walk and raises walkNumber, so that a caller can
 * tell whether a listener has begun another one meanwhile.
 */
#include "engine/base/Log.h"
#include "game/objects/bases/ObjectLog.h"
#include "game/objects/parts/GridPathPart.h"

#include <algorithm>

// How GridPathPart reconciles the server's messages with the walk in progress.
namespace Qel {

namespace {

// 0 for a cell that is not among them.
int32_t IndexOfCell(Vec2i cell, std::span<const Vec2i> cells)
{
    // If a cell occurs twice, the first one counts.
    const auto found = std::ranges::find(cells, cell);
    return found == cells.end() ? 0 : int32_t(found - cells.begin());
}

}

std::span<const EnumName> NamesOf(GridPathPart::PathStatus)
{
    static constexpr EnumName names[] = {{0, "Stay"}, {1, "Wait"}, {2, "Move"}};
    return names;
}

void GridPathPart::LogCase(std::string_view name) const
{
    ObjectLog::Debug(self.Get(), "MoveHexPosition", "index->{0} Move: {1}", self->GetIndex(), name);
}

void GridPathPart::MoveHexPosition(Cells path, int32_t at, Cells plans, int32_t plan)
{
    // A negative index becomes a huge one in the cast, so this one test refuses it as well as an
    // index past the end and an empty path. The functions below rely on that.
    if (size_t(at) >= path.size())
        return;
    // A copy: the caller's lists may change during the notices.
    const Message message = {{path.begin(), path.end()}, at, {plans.begin(), plans.end()}, plan};
    mode = PathMode::Hex;
    ObjectLog::Debug(self.Get(), "MoveHexPosition", "index->{0} Move: {1} {2} {3} {4} {5}", self->GetIndex(),
                     status, index, position, pIndex, cIndex);
    // The message is already at its last cell, so there is nothing to walk and the wait goes on.
    if (status == PathStatus::Wait && size_t(at) + 1 == path.size())
        return LogCase("Wait");
    if (!IsMoving())
        self->OnMoveStart();

    // The order matters, as each case assumes that those before it did not apply. A walk not yet
    // on its last cell ignores a plan lower than pIndex, unless it is plan 1 with a different
    // path, which replaces the walk.
    if (status == PathStatus::Stay)
        StartWalk(message);
    else if (status == PathStatus::Wait)
    {
        LogCase("Wait");
        Adopt(message, at);
        if (pathNotice)
            pathNotice->UpdatePath(message.path, at, message.plans, plan);
    }
    else if (type == PathMoveType::End)
    {
        LogCase("End->Start");
        // Starts from the own cell if that lies behind the server's: with the server at 3 and the
        // own cell at 1 it starts at 1, but with the own cell at 4 it starts at 3.
        Restart(message, std::min(at, IndexOfCell(position, message.path)));
    }
    else if (plan == 1 && message.path != currentPositions)
    {
        LogCase("Change");
        Restart(message, at);
    }
    else if (plan > pIndex)
        Splice(message);
    else if (plan == pIndex)
        Reconcile(message);
}

void GridPathPart::Adopt(const Message& message, int32_t from)
{
    walkNumber++;
    positions = currentPositions = message.path;
    planPositions = message.plans;
    index = from;
    pIndex = message.plan;
    status = PathStatus::Move;
    stepIsWritten = false;
    position = positions[from];
    // The last cell has no successor, so the next position is the cell itself. In a path of 4
    // cells that is the case from index 3.
    const bool isLast = size_t(from) + 1 == positions.size();
    type = isLast ? PathMoveType::End : PathMoveType::Line;
    nextPosition = isLast ? position : positions[from + 1];
}

void GridPathPart::StartWalk(const Message& message)
{
    LogCase("Stay");
    Adopt(message, message.at);
    if (pathNotice)
        pathNotice->StartPath(message.path, message.at, message.plans, message.plan);
    if (notice)
        notice->OnStartUp();
    ChangeSpeed(0.9f);
}

void GridPathPart::Restart(const Message& message, int32_t from)
{
    Adopt(message, from);
    // Keeps the server's index, which may be ahead of the cell the walk starts from. The speed is
    // then set by the server's cell.
    cIndex = message.at;
    if (pathNotice)
        pathNotice->StartPath(message.path, from, message.plans, message.plan);
    ChangeSpeed(message.path[message.at], true);
}

void GridPathPart::Reconcile(const Message& message)
{
    const Vec2i cell = message.path[message.at];
    // Looked up by cell, since after a splice the positions have older cells in front and the
    // message's index no longer fits them.
    const int32_t serverIndex = IndexOfCell(cell, positions);
    if (serverIndex != index)
    {
        // With the walk at index 4, a server at 2 means it is too fast, and one at 6 that it is
        // too slow.
        LogCase(serverIndex < index ? "Fast" : "Slow");
        ChangeSpeed(cell, serverIndex > index);
    }
    UpdateSpeed();
}

void GridPathPart::Splice(const Message& message)
{
    LogCase("Splicing");
    const Vec2i first = message.path.front();
    int32_t offset = -1;
    for (size_t i = 0; i < currentPositions.size() && offset < 0; i++)
    {
        ::Log::Warning("index->{0} Find offset: {1} {2}", self->GetIndex(), currentPositions[i], first);
        if (currentPositions[i] == first)
            offset = int32_t(i);
    }
    ::Log::Warning("index->{0} Splicing: {1} {2} {3}", self->GetIndex(), currentPositions.size(),
                   message.path.size(), offset);

    // Keeps the old cells before the one where the new path begins: A B C D and C D E F give an
    // offset of 2 and A B C D E F. If it is not found, only the new path remains.
    std::vector<Vec2i> spliced(currentPositions.begin(), currentPositions.begin() + std::max(offset, 0));
    spliced.insert(spliced.end(), message.path.begin(), message.path.end());
    // Must come before the positions are replaced, as it finds the present cell in the old ones.
    index = IndexOfCell(positions[index], spliced);
    positions = spliced;
    // Holds just the latest message's path, against which the next message is compared.
    currentPositions = message.path;
    planPositions = message.plans;
    cIndex = message.at;
    pIndex = message.plan;
    if (pathNotice)
        pathNotice->RefreshPath(spliced, index, message.plans, message.plan);
}

void GridPathPart::StopHexPosition(Vec2i cell)
{
    mode = PathMode::Hex;
    ObjectLog::Debug(self.Get(), "StopHexPosition", "index->{0} Stop: {1} {2}", self->GetIndex(), cell,
                     status);
    // A walk that was adopted in this frame does not move yet, and must be stopped all the same.
    if (!IsMoving() && status != PathStatus::Move && lastPosition == cell)
        return;
    Adopt({{cell}, 0, {cell}, 0}, 0);
    cIndex = 0;
    // OnReach or Stop may lead to a new walk. The number then differs, and the rest of this stop
    // must not touch that walk.
    const uint32_t walk = walkNumber;
    if (notice)
        notice->OnReach(cell);
    if (pathNotice && walk == walkNumber)
        pathNotice->Stop(cell);
    if (walk == walkNumber)
        ChangeSpeed(cell, true);
    Step();
}

}
