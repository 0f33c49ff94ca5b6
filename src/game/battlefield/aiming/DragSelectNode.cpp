/*
 * Previews a drag's order. Ready stores the dragged element and its cell, one of the Select
 * methods runs for what lies under the pointer, and Cancel ends the drag. Each Select method goes
 * through Begin first, which checks that the element still exists and records the status and type
 * that the Is methods answer from. Some of them compare with the last target, so that a route or
 * an arc is not worked out again while the pointer stays on it.
 */
#include "game/battlefield/aiming/DragSelectNode.h"

#include "engine/view/renderers/ArrowRenderer.h"
#include "framework/attributes/definitions/Skill.h"
#include "framework/core/geometry/ModelTools.h"
#include "game/battlefield/elements/BuildElement.h"
#include "game/battlefield/elements/UnitElement.h"
#include "game/battlefield/ground/RoadService.h"
#include "game/battlefield/markers/Marker.h"
#include "game/rules/battle/Global.h"
#include "game/rules/things/Build.h"
#include "game/rules/things/Unit.h"
#include "game/skills/shots/Ballistics.h"

#include <cmath>

namespace {

// A straight line if there is no such throw.
std::vector<Vec3f> ThrowArc(Vec3f from, Vec3f to, float speed, int32_t segments)
{
    // The result has at least two points, which SelectThrow relies on. With a distance of 10, a
    // speed of 5 and 4 segments, the time is 2 s, the samples lie at 0.5, 1 and 1.5 s, and both
    // ends make it 5 points.
    std::vector<Vec3f> points = {from};
    if (const float time = speed > 0 ? Distance(from, to) / speed : 0; time > 0)
    {
        const auto [angle, force] = Qel::Ballistics::GetAngleAndForceWithTime(from, to, time);
        // Without a finite throw no sample is added, and the two ends alone form the line.
        for (int32_t i = 1; i < segments && std::isfinite(angle + force); i++)
            points.push_back(Qel::Ballistics::GetPositionAtTime(from, Normalised(to - from), force, angle,
                                                                float(i) * time / float(segments)));
    }
    points.push_back(to);
    return points;
}

}

const FieldTable& DragSelectNode::Fields()
{
    using Node = DragSelectNode;
    static const FieldTable table =
        FieldTable::Of<Node>("DragSelectNode")
            .Add("moveLine", &Node::moveLine, "To a cell or a friendly unit")
            .Add("disabledLine", &Node::disabledLine, "To a refused cell")
            .Add("attackLine", &Node::attackLine, "To a hostile unit")
            .Add("throwLine", &Node::throwLine, "The arc of a throw")
            .Add("arrowRenderer", &Node::arrowRenderer, "To a build, or to the pointer")
            .Add("arrowRendererItem", &Node::arrowRendererItem, "Copied for arrows to several builds")
            .Add("end", &Node::end, "Placed on the target cell")
            .Add("arrow", &Node::arrow, "The head of a throw's arc")
            .Add("point", &Node::point, "Shown for a move or a throw")
            .Add("cover", &Node::cover, "Shown for a refused cell")
            .Add("tag", &Node::tag, "Shown above the target build")
            .Add("tagOffset", &Node::tagOffset, "From the top of the build")
            .Add("ring", &Node::ring, "Lies round the target build")
            .Add("green", &Node::green, "The colour for the player's build")
            .Add("blue", &Node::blue, "For an ally's")
            .Add("red", &Node::red, "For any other")
            .Add("none", &Node::none, "Without a target")
            .Add("material", &Node::material, "Takes the colour, for all that is drawn with it")
            .Add("offset", &Node::offset, "Added to the ends of lines and to their markers")
            .Add("throwTimes", &Node::throwTimes, "Segments of a throw's arc")
            .Add("roadShow", &Node::roadShow, "The route to the target build");
    return table;
}

void DragSelectNode::Ready(Qel::HexCube hex, Qel::Element& unit)
{
    startHex = hex;
    // Forgetting the last cell and build makes the new drag draw its throw or route afresh, even
    // onto the same target, since it may start elsewhere.
    endHex = {};
    open = true;
    selfElement = &unit;
    targetBuildElement = nullptr;
}

// The dragged element is kept, and Begin does not look at the open flag, so a Select call after
// this would show the preview again.
void DragSelectNode::Cancel()
{
    open = false;
    ClearLines();
    Hide();
}

void DragSelectNode::Show()
{
    if (!std::exchange(show, true))
        Object().SetActive(true);
}

void DragSelectNode::Hide()
{
    if (std::exchange(show, false))
        Object().SetActive(false);
}

bool DragSelectNode::Begin(Status newStatus, Type newType)
{
    // The status and type stay as they were, and the caller has to return, since it would go on to
    // read the element's position.
    if (!selfElement)
    {
        Hide();
        return false;
    }
    Show();
    status = newStatus;
    type = newType;
    return true;
}

void DragSelectNode::SelectNone(Vec3f p)
{
    if (!Begin(Status::Disabled, Type::Cover))
        return;
    ShowTag(false);
    ChangeColor(none);
    targetBuildElement = nullptr;
    // No roads give an empty path, which takes the last route away.
    ShowRoads({});
    arrowRenderer->Set(selfElement->GetPosition(), p);
}

void DragSelectNode::SelectDisabled(Qel::HexCube hex)
{
    // Read before Begin, which overwrites the type.
    const bool wasCover = type == Type::Cover;
    if (!Begin(Status::Disabled, Type::Cover))
        return;
    if (!wasCover)
        ShowMarkers(false, false, true);
    DrawLine(*disabledLine, EndAt(hex));
}

void DragSelectNode::SelectNode(Qel::HexCube hex)
{
    if (!Begin(Status::Node, Type::Node))
        return;
    ShowMarkers(true, false, false);
    DrawLine(*moveLine, EndAt(hex));
}

void DragSelectNode::SelectUnit(UnitElement& unit)
{
    if (!Begin(Status::Target, Type::Unit))
        return;
    targetUnitElement = &unit;
    ShowMarkers(false, false, false);
    // A friendly unit gets the line of a move, any other the line of an attack.
    DrawLine(unit.Data()->IsPartner() ? *moveLine : *attackLine, unit.GetPosition() + offset);
}

void DragSelectNode::SelectBuild(BuildElement& build)
{
    if (!Begin(Status::Target, Type::Build))
        return;
    const Vec3f position = build.GetPosition();
    // The tag is placed on every call, even for the same build, so it follows a change of position
    // or height.
    tag->SetPosition(position + Vec3f{0, build.GetHeight(), 0} + tagOffset);
    ShowTag(true);
    // The rest, with its search for a route, runs only when the target changes. SelectNone forgets
    // the build, so coming back to it draws everything again.
    if (targetBuildElement.Get() == &build)
        return;
    targetBuildElement = &build;
    if (ring)
        ring->SetPosition(Markers::OnGround(position));
    ShowRoads(Qel::RoadService::single()->FindRoads(startHex.ToOffset(), build.Data()->GetPosition()));
    SetRelation(Global::GetRelation(*build.Data()));
    arrowRenderer->Set(selfElement->GetPosition(), position);
}

void DragSelectNode::SelectThrow(Qel::HexCube hex, const Qel::Skill& skill)
{
    // Has to be worked out before Begin and EndAt, which overwrite the status and the cell. Begin
    // still runs for an arc already drawn, so that a lost element hides the preview. After another
    // kind of preview the status differs, and the arc is drawn again even for the same cell.
    const bool isDrawn = status == Status::Throw && endHex.IsExist() && endHex.ToOffset() == hex.ToOffset();
    if (!Begin(Status::Throw, Type::Node) || isDrawn)
        return;
    ShowMarkers(true, true, false);
    // This empties the throw line too, so it has to come before the arc is filled.
    ClearLines();
    const Vec3f target = EndAt(hex);
    std::vector<Vec3f>& arc = throwLine->points;
    arc = ThrowArc(selfElement->GetPosition() + offset, target, float(skill.speed), throwTimes);
    // The head points along the last segment of the arc, from the last point but one to the
    // target.
    arrow->SetPlace(target, LookRotation(target - arc[arc.size() - 2]));
}

void DragSelectNode::ShowMarkers(bool withPoint, bool withArrow, bool withCover) const
{
    point->SetActive(withPoint);
    arrow->SetActive(withArrow);
    cover->SetActive(withCover);
}

void DragSelectNode::ShowTag(bool on) const
{
    tag->SetActive(on);
    if (ring)
        ring->SetActive(on);
}

void DragSelectNode::ClearLines() const
{
    for (const Ref<LineRenderer>& line : {moveLine, disabledLine, attackLine, throwLine})
        line->points.clear();
}

void DragSelectNode::DrawLine(LineRenderer& line, Vec3f to) const
{
    // Clears the given line as well, so its points are set afterwards.
    ClearLines();
    line.points = {selfElement->GetPosition() + offset, to};
}

// Records the cell that SelectThrow compares with, and returns the point where the line is to end,
// offset included.
Vec3f DragSelectNode::EndAt(Qel::HexCube hex)
{
    endHex = hex;
    const Vec3f position = hex.ToPosition() + offset;
    end->SetPosition(position);
    return position;
}

void DragSelectNode::ShowRoads(std::span<const std::vector<Vec2i>> roads) const
{
    std::vector<Vec2i> cells;
    for (const std::vector<Vec2i>& leg : roads)
        if (!leg.empty())
            cells.insert(cells.end(), leg.begin() + (cells.empty() ? 0 : 1), leg.end());
    roadShow->SetPath(cells);
}

void DragSelectNode::SetRelation(Relation r) const
{
    // Within this range a relation without a colour of its own gets red. Outside it the colour
    // stays, but the route is still told.
    if (r >= Relation::None && r <= Relation::Enemy)
        ChangeColor(Markers::ByRelation(r, green, blue, red).value_or(red));
    roadShow->SetRelation(r);
}

void DragSelectNode::ChangeColor(Color c) const
{
    // The material colours everything drawn with it; the ring is tinted separately.
    material->SetColor(c);
    if (ring)
        Markers::Tint(*ring, c);
}

void DragSelectNode::SetBuilds(std::span<const std::shared_ptr<Build>> builds)
{
    // With no builds, the loop below hides every arrow and never reads the missing element.
    if (!selfElement)
        builds = {};
    // Arrows are created when needed and then kept for reuse. After 3 builds, a call with 1 moves
    // the first arrow and hides the other two.
    while (arrowRendererList.size() < builds.size())
        arrowRendererList.emplace_back(
            Qel::ModelTools::Create(*arrowRendererItem, &Object())->Find<ArrowRenderer>());
    for (size_t i = 0; i < arrowRendererList.size(); i++)
    {
        arrowRendererList[i]->Object().SetActive(i < builds.size());
        if (i < builds.size())
            arrowRendererList[i]->Set(selfElement->GetPosition(),
                                      Qel::HexCube::FromOffset(builds[i]->GetPosition()).ToPosition());
    }
}

bool DragSelectNode::IsPartner() const
{
    // The type decides which target counts, as the reference to an earlier unit or build may still
    // be set. A target that is gone is no partner.
    if (IsTarget() && IsBuild())
        return targetBuildElement && targetBuildElement->Data()->IsPartner();
    return IsTarget() && IsUnit() && targetUnitElement && targetUnitElement->Data()->IsPartner();
}
