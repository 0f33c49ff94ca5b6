/*
 * Plays one encounter between two squads, from their approach to the cloud that hides the fight.
 * OnUpdate leads it through Ready, Find, Near, Battle and End, by the leaders' distance and by the
 * time since the last change of status. At each change it tells both units what to do. BreakOff
 * cuts it short when a unit is gone or has lost its record, and Release gives the show back to
 * BattleService.
 */
#include "game/battlefield/elements/BattleShow.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/fields/FieldTable.h"
#include "game/battlefield/elements/BattleService.h"
#include "game/battlefield/elements/UnitElement.h"
#include "game/skills/effects/EnvironmentEffect.h"

namespace {

Vec3f LeaderPosition(const Velkarn::Elements::UnitElement& unit)
{
    const Qel::Skin* leader = unit.GetObject();
    return leader ? leader->GetPosition() : unit.GetPosition();
}

}

const FieldTable& BattleShow::Fields()
{
    static const FieldTable table =
        FieldTable::Of<BattleShow>("BattleShow")
            .Add("effect", &BattleShow::effect, "The cloud that hides the fight")
            .Add("findTime", &BattleShow::findTime, "Seconds from spotting each other to closing in")
            .Add("showTime", &BattleShow::showTime, "Seconds that the cloud shows at least")
            .Add("findDistance", &BattleShow::findDistance, "At which the leaders spot each other")
            .Add("nearDistance", &BattleShow::nearDistance, "At which the squads vanish into the cloud");
    return table;
}

void BattleShow::Set(UnitElement& first, UnitElement& second, Vec2i cell)
{
    a = &first;
    b = &second;
    point = cell;
}

void BattleShow::Ready()
{
    Enter(Status::Ready);
    gap = LeaderPosition(*b) - LeaderPosition(*a);
    // From here on it only shrinks, so it holds the smallest gap since the encounter began.
    closest = Length(gap);
    a->Ready();
    b->Ready();
}

bool BattleShow::IsBattle() const
{
    const auto hasRecord = [](const auto& unit) { return unit && unit->exist && !unit->destroy; };
    return status == Status::Battle && hasRecord(a) && hasRecord(b);
}

bool BattleShow::Involves(const UnitElement& unit) const
{
    return a.Get() == &unit || b.Get() == &unit;
}

void BattleShow::Open()
{
    const Vec3f middle = (LeaderPosition(*a) + LeaderPosition(*b)) * 0.5f;
    Log::NotAnError("Open: {0} {1} {2}", middle, LeaderPosition(*a), LeaderPosition(*b));
    // Placed before it opens, so that the cloud starts between the leaders.
    effect->Object().SetPosition(middle);
    effect->Open();
}

void BattleShow::Close()
{
    effect->Close();
}

void BattleShow::OnUpdate()
{
    if (status == Status::None)
        return;
    // End lasts until the following update, so the show outlives the calls to Continue.
    if (status == Status::End)
        return Release();
    // Comes before TrackLeaders, which uses both units unchecked.
    if (!a || !b || a->IsEnd() || b->IsEnd())
        return BreakOff();

    TrackLeaders();
    if (status == Status::Ready && closest < findDistance)
    {
        a->Find(*b);
        b->Find(*a);
        Enter(Status::Find);
    }
    else if (status == Status::Find && Clock::GameTime() - time > findTime)
    {
        a->Near();
        b->Near();
        Enter(Status::Near);
    }
    else if (status == Status::Near)
        StepNear();
    else if (status == Status::Battle && Clock::GameTime() - time > showTime)
        StepBattle();
}

void BattleShow::StepNear()
{
    // As `closest` is the smallest gap so far, squads that have already passed each other still
    // count as met.
    if (closest < nearDistance)
    {
        a->Battle();
        b->Battle();
        Open();
        Enter(Status::Battle);
    }
    else if (a->LeavePoint(point) || b->LeavePoint(point))
    {
        a->Safety();
        b->Safety();
    }
}

void BattleShow::StepBattle()
{
    // Both outcomes must be in. One that comes early waits, because OnUpdate calls this only after
    // showTime.
    if (a->battlend && b->battlend)
    {
        a->Continue();
        b->Continue();
        Close();
        Enter(Status::End);
    }
    // A unit without a record gets no outcome any more, and may never stop.
    else if (a->destroy || b->destroy)
        BreakOff();
}

void BattleShow::BreakOff()
{
    // Either unit may be gone already. This can run in Ready too, so Close may come without an
    // Open.
    for (const auto& unit : {a, b})
        if (unit)
            unit->Leave();
    Close();
    Release();
}

void BattleShow::Release()
{
    Enter(Status::None);
    // Has to stay the last step here and in the callers, since HideBattle gives up the object that
    // this show belongs to.
    Qel::BattleService::single()->HideBattle(*this);
}

void BattleShow::Enter(Status next)
{
    status = next;
    // Restarted with each status, so findTime and showTime count from its beginning.
    time = Clock::GameTime();
}

void BattleShow::TrackLeaders()
{
    // Over the whole step, or squads would walk through each other in a long frame.
    const Vec3f from = std::exchange(gap, LeaderPosition(*b) - LeaderPosition(*a));
    const Vec3f step = gap - from;
    // The part of the step at which the gap was smallest. If it goes from 3 to -1 along one axis,
    // this is 12 / 16 = 0.75 and the gap there is 0, though the ends are 3 and 1 apart. Leaders
    // whose gap stays the same give a step of 0, which must not divide.
    const float along = Dot(step, step) > 0 ? std::clamp(-Dot(from, step) / Dot(step, step), 0.0f, 1.0f) : 0;
    closest = std::min(closest, Length(from + step * along));
}
