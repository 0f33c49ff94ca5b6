/*
 * Draws the way ahead of a unit as one line, with a marker at its end. A path is a plan of
 * positions, each reached by a leg of cells: UpdatePath sets the plan and one leg, AddPath appends
 * later legs in order. Known legs become points in list, the rest of the plan goes to pList.
 * Change sets the two indices, from which OnUpdate finds the points already passed; it then joins
 * the unit's place, what is left of list, and pList.
 */
#include "game/battlefield/ground/MoveNode.h"

#include "engine/base/Clock.h"
#include "framework/core/geometry/MathTools.h"
#include "game/battlefield/ground/PathCurves.h"
#include "game/objects/bases/BaseElement.h"
#include "game/rules/battle/Global.h"
#include "game/terrain/looks/HexShape.h"

#include <algorithm>
#include <utility>

const FieldTable& MoveNode::Fields()
{
    static const FieldTable table =
        FieldTable::Of<MoveNode>("MoveNode")
            .Add("line", &MoveNode::line, "Draws the way; on an object of its own")
            .Add("end", &MoveNode::end, "The marker of the destination")
            .Add("offset", &MoveNode::offset, "Added to every point and to the marker")
            .Add("green", &MoveNode::green, "The colour of the player's way")
            .Add("blue", &MoveNode::blue, "That of an ally's")
            .Add("red", &MoveNode::red, "That of an enemy's");
    return table;
}

void MoveNode::Init(Qel::BaseElement& u)
{
    unit = &u;
}

void MoveNode::Init(Qel::BaseElement& u, Qel::GridPathPart& g)
{
    Init(u);
    pathPart = &g;
    g.SetPathNotice(this);
}

void MoveNode::OnStart()
{
    if (!end)
        return;
    // Free of its parent, the marker stays at the destination while this object moves.
    end->SetParent(nullptr, SceneObject::Keep::World);
    end->SetRotation(Quat());
}

void MoveNode::OnDestroy()
{
    // It is no child any more.
    if (end)
        end->Destroy();
}

void MoveNode::SetRelation(Relation r)
{
    if (r != Relation::None)
        ChangeColor(r == Relation::Self ? green : r == Relation::Partner ? blue : red);
}

void MoveNode::ChangeColor(Color c)
{
    line->OwnMaterial()->SetColor("Color", c);
    line->OwnMaterial()->SetColor("Color2", c);
}

Vec3f MoveNode::UnitPosition() const
{
    return unit ? unit->GetPosition() : Object().Position();
}

void MoveNode::SetActive(bool active)
{
    line->Object().SetActive(active);
    if (end)
        end->SetActive(active);
}

void MoveNode::StartPath(Cells ps, int32_t i, Cells pps, int32_t pi)
{
    isMove = true;
    UpdatePath(ps, i, pps, pi);
    // After UpdatePath, which sets it to true; false lets UpdateTo grow the line from its start.
    endTo = false;
}

void MoveNode::UpdatePath(Cells ps, int32_t i, Cells pps, int32_t pi)
{
    // A refused path leaves the old one as it was. Two cells are the least, as the plan's corner
    // needs the last but one.
    if (ps.size() < 2 || pi < 0 || size_t(pi) >= pps.size())
        return;
    planPositions.assign(pps.begin(), pps.end());
    legs.assign(pps.size(), {});
    legs[size_t(pi)].cells.assign(ps.begin(), ps.end());
    Change(i, pi);
    list.clear();
    // The start must have a cell after it: with 5 cells an i of 4 becomes 3, and -1 becomes 0.
    MakeLine(std::min(size_t(std::max(i, 0)), ps.size() - 2), size_t(pi), false);
    MakePlanLine(size_t(pi), ps[ps.size() - 2]);

    status = Status::Moving;
    fromIndex = toIndex = 0;
    toTime = Clock::GameTime();
    endTo = true;
    if (end)
        end->SetPosition(HexShape::Centre(pps.back()) + offset);
    SetActive(true);
}

void MoveNode::AddPath(Cells ps, int32_t pi)
{
    // The leg before must be known, because the joint is drawn from its last cell but one.
    if (ps.size() < 2 || pi < 1 || size_t(pi) >= legs.size() || legs[size_t(pi) - 1].cells.empty())
        return;
    legs[size_t(pi)].cells.assign(ps.begin(), ps.end());
    MakeLine(0, size_t(pi), true);
    MakePlanLine(size_t(pi), ps[ps.size() - 2]);
}

void MoveNode::Change(int32_t i, int32_t pi)
{
    index = i;
    pIndex = pi;
}

void MoveNode::Arrive()
{
    isMove = false;
    status = Status::Idle;
    line->points.clear();
    SetActive(false);
}

void MoveNode::Stop(Vec2i p)
{
    status = Status::Stopped;
    if (end)
        end->SetPosition(HexShape::Centre(p) + offset);
}

void MoveNode::ShowPath(Cells ps)
{
    if (ps.size() < 2)
        return;
    isMove = true;
    endTo = false;
    legs = {{{ps.begin(), ps.end()}, {}}};
    list.clear();
    MakeLine(0, 0, false);
    // Drawn once, from where the unit stands now: the status is left alone, and while it is Idle
    // OnUpdate draws nothing. The marker is not switched on.
    Draw(list);
    line->Object().SetActive(true);
}

void MoveNode::Cancel()
{
    line->points.clear();
    if (isMove)
        SetActive(true);
}

void MoveNode::Clear()
{
    if (status != Status::Idle)
        Arrive();
}

int32_t MoveNode::ComputeLine(Cells l, int32_t i)
{
    std::vector<Vec3f> rest;
    PathCurves::AddRest(rest, l.subspan(std::min(size_t(std::max(i, 0)), l.size())));
    return 4 + int32_t(rest.size());
}

void MoveNode::MakeLine(size_t from, size_t leg, bool add)
{
    const std::vector<Vec2i>& cells = legs[leg].cells;
    std::vector<int32_t>& counts = legs[leg].listIndex;
    // For each cell, how many points list has once that cell's own are added; cells before the
    // start stay at 0.
    counts.assign(cells.size(), 0);
    if (add)
    {
        Leg& before = legs[leg - 1];
        // The leg before ended at the centre of its last cell. Now that the way goes on, a turn
        // takes that point's place, and the cell's count is set anew.
        list.pop_back();
        PathCurves::AddLine(list, before.cells[before.cells.size() - 2], cells[0], cells[1]);
        before.listIndex.back() = int32_t(list.size());
    }
    else
        PathCurves::AddLine(list, UnitPosition(), HexShape::Centre(cells[from]),
                            HexShape::Centre(cells[from + 1]));
    counts[from] = int32_t(list.size());
    for (size_t k = from + 1; k < cells.size(); k++)
    {
        if (k + 1 < cells.size())
            PathCurves::AddLine(list, cells[k - 1], cells[k], cells[k + 1]);
        else
            list.push_back(HexShape::Centre(cells[k]));
        counts[k] = int32_t(list.size());
    }
}

void MoveNode::MakePlanLine(size_t leg, Vec2i previous)
{
    using HexShape::Centre;
    pList.clear();
    // Each round turns at one position and leaves it as the previous one for the next. With the
    // plan A, B, C, leg 0 and previous P, it makes the corners P-A-B and A-B-C and then ends at C.
    // For the last leg only the end is added.
    for (size_t j = leg; j + 1 < planPositions.size(); j++)
        PathCurves::AddCorner(pList, Centre(std::exchange(previous, planPositions[j])),
                              Centre(planPositions[j]), Centre(planPositions[j + 1]));
    pList.push_back(Centre(planPositions.back()));
}

void MoveNode::MakePlanLine(int32_t pi)
{
    for (size_t k = size_t(std::max(pi, 0)); k < planPositions.size(); k++)
        pList.push_back(HexShape::Centre(planPositions[k]));
}

void MoveNode::UpdateForm()
{
    // A negative index becomes a huge number in the cast, so it is stopped here too.
    if (fromIndex + 1 == list.size() || size_t(pIndex) >= legs.size() ||
        size_t(index) >= legs[size_t(pIndex)].listIndex.size())
        return;
    // A turn has four points, which go one by one.
    const float progress = pathPart && pathPart->IsTurn() ? pathPart->GetProgress() : 1;
    const int32_t ahead = progress > 0.75f ? 1 : progress > 0.5f ? 2 : progress > 0.25f ? 3 : 4;
    // With a count of 9, a turn at progress 0.6 has 2 points left, so fromIndex is 7; without a
    // turn it is 8.
    fromIndex = size_t(std::max(legs[size_t(pIndex)].listIndex[size_t(index)] - ahead, 0));
}

void MoveNode::OnUpdate()
{
    if (status == Status::Stopped && end)
        Draw({UnitPosition(), end->Position()});
    if (status != Status::Moving)
        return;
    UpdateForm();
    std::vector<Vec3f> points = {UnitPosition()};
    // The plan's rounded corner takes the place of the last two.
    for (size_t k = fromIndex; k + 2 < list.size(); k++)
        points.push_back(list[k]);
    points.insert(points.end(), pList.begin(), pList.end());
    Draw(std::move(points));
}

void MoveNode::UpdateTo()
{
    constexpr float toSpeed = 10;
    if (list.empty())
        return;
    std::vector<Vec3f> way(list.begin(), list.end() - 1);
    way.insert(way.end(), pList.begin(), pList.end());
    if (toIndex + 1 >= way.size() || endTo)
    {
        endTo = true;
        if (end)
            end->SetActive(true);
        return;
    }
    const Vec3f from = way[toIndex], to = way[toIndex + 1];
    // A stretch of 5 with 2 positions in the plan takes 5 / 10 * 2 = 1. One without length counts
    // as done, which avoids a division by zero.
    const float duration = Distance(from, to) / toSpeed * float(planPositions.size());
    const float part = duration > 0 ? float(Clock::GameTime() - toTime) / duration : 1;
    std::vector<Vec3f> points = {UnitPosition()};
    for (size_t k = fromIndex; k <= toIndex; k++)
        points.push_back(way[k]);
    points.push_back(Lerp(from, to, part));
    Draw(std::move(points));
    if (part < 1)
        return;
    toTime = Clock::GameTime();
    toIndex++;
}

void MoveNode::Draw(std::vector<Vec3f> points)
{
    // The line's points get the offset only here, on a copy, so list and pList can be drawn again
    // without it adding up.
    for (Vec3f& point : points)
        point += offset;
    line->points = std::move(points);
}
