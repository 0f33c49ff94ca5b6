/*
 * Links the items of a graph by lines and runs an arrow along the lines that are active. Items and
 * lines know each other: an item lists the lines that touch it, and a line refers to its start and
 * end, so clearing either has to undo both sides. A line counts as running as long as it owns an
 * entity, whose animated position the arrow copies. Moving an item does not redraw its lines;
 * UpdateLine does that.
 */
#include "screens/widgets/relations/RelationItem.h"

#include "engine/tree/entities/EntityTransforms.h"
#include "engine/view/ui/layout/Rect.h"
#include "framework/core/geometry/MathTools.h"
#include "framework/core/messages/SystemInput.h"
#include "framework/shell/pool/ObjectService.h"
#include "framework/ui/motion/AnimationData.h"
#include "screens/widgets/relations/RelationManager.h"

namespace Qel {

const FieldTable& RelationItem::Fields()
{
    static const FieldTable table =
        FieldTable::Of<RelationItem>("RelationItem")
            .Add("lockFixed", &RelationItem::lockFixed, "It can be neither moved nor deleted")
            .Add("open", &RelationItem::open, "While it is active, the lines that end here run")
            .Add("lineList", &RelationItem::lineList, "The lines that touch it");
    return table;
}

template <class Do>
void RelationItem::EachLine(Do action)
{
    // A copy, since a line may take itself off the list.
    for (const auto& line : std::vector(lineList))
        if (line)
            std::invoke(action, *line);
}

void RelationItem::OnEnable()
{
    if (open)
        On();
}

void RelationItem::OnDisable()
{
    if (open)
        Off();
}

// Starts just the lines that lead here. Those that leave this item depend on the item at their
// other end, whereas StartUp and Stop take both kinds.
void RelationItem::On()
{
    EachLine([this](RelationLine& line) {
        if (line.end.Get() == this)
            line.StartUp();
    });
}

void RelationItem::Off()
{
    EachLine([this](RelationLine& line) {
        if (line.end.Get() == this)
            line.Stop();
    });
}

void RelationItem::StartUp()
{
    EachLine(&RelationLine::StartUp);
}

void RelationItem::Stop()
{
    EachLine(&RelationLine::Stop);
}

void RelationItem::SetParent(Entity parent)
{
    // The entity is made once and kept when the parent changes.
    if (!entity)
        entity = OwnedEntity::Create();
    ObjectService::EntityManager().Set(entity, EntityParent{parent});
    ObjectService::EntityManager().Set(entity, LocalToWorld{Placement(GetPosition(), {}, {1, 1, 1})});
    // Sets the same local position again, since SetPosition skips the entity's transform as long
    // as there is no entity.
    SetPosition(Object().LocalPosition());
}

void RelationItem::SetPosition(Vec3f local)
{
    Object().SetLocalPosition(local);
    if (entity)
        ObjectService::EntityManager().Set(entity, LocalTransform{local * SystemInput::Get().scale});
}

void RelationItem::UpdateLine()
{
    // UpdatePosition has two overloads, so a lambda has to pick the one without arguments.
    EachLine([](RelationLine& line) { line.UpdatePosition(); });
}

void RelationItem::RemoveLine(const RelationLine& line)
{
    std::erase_if(lineList, [&line](const auto& listed) { return listed.Get() == &line; });
}

void RelationItem::Clear()
{
    // The lines go first: they take themselves off the lists at both ends, so the neighbours keep
    // no line to a destroyed item.
    EachLine(&RelationLine::Clear);
    Object().Destroy();
}

const FieldTable& RelationLine::Fields()
{
    static const FieldTable table =
        FieldTable::Of<RelationLine>("RelationLine")
            .Add("startUpColor", &RelationLine::startUpColor, "While it runs or is pointed at")
            .Add("stopColor", &RelationLine::stopColor, "At other times")
            .Add("body", &RelationLine::body, "Draws it")
            .Add("relation", &RelationLine::relation, "Its graph")
            .Add("start", &RelationLine::start, "Where it comes from")
            .Add("end", &RelationLine::end, "Where it leads")
            .Add("arrow", &RelationLine::arrow, "Travels along it");
    return table;
}

void RelationLine::OnLateUpdate()
{
    // Copies the position in the late update, so that it replaces the one UpdatePosition may have
    // given the arrow earlier in the frame.
    if (entity && arrow)
        arrow->SetPosition(ObjectService::EntityManager().Get<LocalTransform>(entity).position);
}

void RelationLine::StartUp()
{
    // The entity is created last, when the line is known to be idle and to have both ends. A
    // second call while it runs changes nothing.
    if (entity || !start || !end || !(entity = OwnedEntity::Create()))
        return;
    Select(true);
    const Vec3f from = start->GetPosition();
    const Vec3f to = end->GetPosition();
    EntityWorld& world = ObjectService::EntityManager();
    world.Set(entity, LocalTransform{from});
    // Dividing by 100 gives the same speed on short and long lines: a distance of 250 takes 2.5 s
    // per round.
    world.Set(entity, AnimationData{.time = Distance(from, to) / 100, .loopType = LoopType::loop});
    world.Set(entity, AnimationTranslationData{from, to});
    world.Set(entity, AnimationEntityData{start->GetEntity(), end->GetEntity()});
}

void RelationLine::Stop()
{
    if (!entity)
        return;
    // Giving up the entity is what marks the line as stopped, so that StartUp can run again.
    entity.Reset();
    Select(false);
}

void RelationLine::Select(bool highlighted)
{
    if (body)
        body->SetColor(highlighted ? startUpColor : stopColor);
}

void RelationLine::UpdatePosition()
{
    // A line without an end yet is drawn from its start to its start, with length 0.
    if (start)
        UpdatePosition((end ? end : start)->GetPosition());
}

void RelationLine::UpdatePosition(Vec3f to)
{
    if (!start)
        return;
    const Vec3f from = start->GetPosition();
    // The distance between the ends includes both scales, while the size of the box is set before
    // scaling. With a graph scale of 1.5 and a screen scale of 2, a distance of 300 needs a height
    // of 100.
    const float pixelsPerUnit = (relation ? relation->GetScale() : 1) * SystemInput::Get().scale;
    Object().FindOrAdd<Rect>()->SetSize({5, Distance(from, to) / pixelsPerUnit});
    // The line's length is the height of its box, not the width, hence the quarter turn taken off
    // the angle.
    const float degrees = MathTools::GetAngle(MathTools::ToUIVector2(to), MathTools::ToUIVector2(from)) - 90;
    Object().SetPlace(MathTools::Midpoint(from, to), FromEuler({0, 0, degrees}));
    if (arrow)
        arrow->SetPosition(from);
}

void RelationLine::Clear()
{
    // Both lists let go of the line before its object is destroyed. That changes lineList, which
    // is why RelationItem walks a copy of it.
    for (const auto& item : {start, end})
        if (item)
            item->RemoveLine(*this);
    Object().Destroy();
}

}
