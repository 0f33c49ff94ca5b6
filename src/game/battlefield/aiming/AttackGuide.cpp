/*
 * Keeps an aiming hint on screen in one of two modes. Set stores the skill and the relation, and
 * has to come before Position, which picks and tints the marker from them. OnUpdate then refreshes
 * the line or marker in each frame until Clear ends the mode.
 */
#include "game/battlefield/aiming/AttackGuide.h"

#include "framework/attributes/definitions/Skill.h"
#include "framework/core/geometry/ModelTools.h"
#include "game/battlefield/markers/Marker.h"

const FieldTable& AttackGuide::Fields()
{
    static const FieldTable table =
        FieldTable::Of<AttackGuide>("AttackGuide")
            .Add("area1", &AttackGuide::area1, "The marker for a skill of range 1")
            .Add("area2", &AttackGuide::area2, "For range 2")
            .Add("areaOffset", &AttackGuide::areaOffset, "From the aimed point")
            .Add("line", &AttackGuide::line, "To the target")
            .Add("green", &AttackGuide::green, "The tint for the player's caster")
            .Add("red", &AttackGuide::red, "For an enemy's")
            .Add("blue", &AttackGuide::blue, "For an ally's");
    return table;
}

void AttackGuide::Set(const Qel::Skill& s)
{
    readyTime = s.readyTime;
    range = s.range;
}

void AttackGuide::Target(Qel::Life& t)
{
    mode = Mode::Target;
    target = &t;
    // Draws the line at once instead of in the next frame.
    OnUpdate();
}

void AttackGuide::Position(Vec3f p)
{
    if (readyTime <= 0)
        return;
    mode = Mode::Position;
    position = p + areaOffset;
    // Other ranges keep the marker chosen before, if there is one.
    if (range == 1 || range == 2)
    {
        area = range == 1 ? area1 : area2;
        (range == 1 ? area2 : area1)->SetActive(false);
    }
    if (!area)
        return;
    area->SetPosition(position);
    area->SetActive(true);
    Change(*area);
}

void AttackGuide::OnUpdate()
{
    // Both ends may move, so they are read again in each frame. Once either is gone, the line is
    // emptied.
    if (mode == Mode::Target && self && target)
        line->points = {self->GetPosition(), target->GetPosition()};
    else if (mode == Mode::Target)
        line->points.clear();
    else if (mode == Mode::Position && area)
        area->SetPosition(position);
}

void AttackGuide::Change(SceneObject& obj) const
{
    if (const auto color = Markers::ByRelation(relation, green, blue, red))
        Qel::ModelTools::Change(obj, "_Color", *color);
}

void AttackGuide::Clear()
{
    mode = Mode::None;
    target = nullptr;
    line->points.clear();
    if (area)
        area->SetActive(false);
}

bool AttackGuide::Check() const
{
    // A point holds until the mode changes; a target holds only while it exists and lives.
    return mode == Mode::Position || (mode == Mode::Target && target && target->IsLive());
}
